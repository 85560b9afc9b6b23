/// <summary>
/// Tells the game server what the player has done in the level. What they do without a connection counts as soon as they are back. So does what
/// they did just before the connection ended, because the game notices that late. So the server may hear a report twice, but not more often: if the
/// connection ends each time, the report may be the reason.
/// </summary>
public static class WorldReport
{
    /// <summary>After a lost connection, the server needs a moment until it knows where the player is. In seconds.</summary>
    private const float PauseAfterReturn = 2;

    /// <summary>If the server still talks so many seconds after a report, it has heard that.</summary>
    private const float SecondsUntilHeard = 1;

    private const int MostTries = 2;

    /// <summary>False while the server wouldn't hear a report, or doesn't know where the player is.</summary>
    public static bool IsPossible => NetworkManager.IsLoggedIn && NetworkManager.RoomID >= 0 && !DelayedRequests.IsAway;

    public static void Send(Action report) => LCR.instance.OrNull()?.StartRoutine(SendUntilHeard(report));

    private static IEnumerator SendUntilHeard(Action report)
    {
        for (int tries = 0; tries < MostTries;)
        {
            if (IsPossible)
            {
                tries++;
                report();
                double sent = Clock.UnscaledTime;
                while (IsPossible && NetworkManager.ServerConnection!.LastHeard < sent + SecondsUntilHeard)
                    yield return null;
                if (IsPossible)
                    yield break;
            }
            while (!IsPossible)
                yield return null;
            yield return Wait.Seconds(PauseAfterReturn);
        }
    }
}
