/// <summary>Reports a won game to the server. Without a connection, it waits until the player is back in a room.</summary>
public static class WinReport
{
    /// <summary>Whoever is away for longer gets no prize. In seconds.</summary>
    private const double LongestAbsence = 300;

    /// <summary>The server pays for no game that begins and ends at once. In seconds.</summary>
    private const float PauseAfterReturn = 2;

    public static bool IsPossible => NetworkManager.IsLoggedIn && NetworkManager.RoomID >= 0;

    /// <param name="tier">A <see cref="QuickGamesBase.EQuickGameRewardTier"/>.</param>
    /// <param name="finds">See <see cref="QuickGamesBase.Finds"/>.</param>
    public static async Task Send(string gameDefId, int tier, int finds)
    {
        if (!IsPossible)
        {
            string? player = LocalPlayer.Current.UserId;
            if (!await AsyncUtils.WaitFor(static () => IsPossible, LongestAbsence) || LocalPlayer.Current.UserId != player)
                return;
            // The server has forgotten the game together with the connection.
            MinigameXtHandler.RequestMinigameStart(gameDefId);
            await Pause.Seconds(PauseAfterReturn);
        }
        MinigameXtHandler.RequestMinigameProgress(gameDefId, tier, finds, 0);
    }
}
