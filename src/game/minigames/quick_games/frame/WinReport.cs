/// <summary>Reports a won game to the server. Without a connection, it waits until the player is back in a room.</summary>
public static class WinReport
{
    /// <summary>Whoever is away for longer gets no prize. In seconds.</summary>
    private const double LongestAbsence = 300;

    /// <summary>The server pays for no game that begins and ends at once. In seconds.</summary>
    private const float PauseAfterReturn = 2;

    /// <summary>The server answers each report, also if it pays nothing. In milliseconds.</summary>
    private const int AnswerTimeout = 10_000;

    /// <param name="tier">A <see cref="QuickGamesBase.EQuickGameRewardTier"/>.</param>
    /// <param name="finds">See <see cref="QuickGamesBase.Finds"/>. For the sled run, its time in milliseconds.</param>
    /// <param name="embers">How many things the player has collected in the game, or hit on the sled run.</param>
    public static async Task Send(string gameDefId, int tier, int finds, int embers = 0)
    {
        string? player = LocalPlayer.Current.UserId;
        bool isLate = !WorldReport.IsPossible;
        if (!isLate)
        {
            MinigameXtHandler.RequestMinigameProgress(gameDefId, tier, finds, embers);
            if (await CoreMessageManager.AwaitMessage<MinigamePrizeGiven>(AnswerTimeout) is not null)
                return;
        }
        // Reports can be lost together with the connection. The server pays once for each game, however often it hears of the win.
        if (!await AsyncUtils.WaitFor(static () => WorldReport.IsPossible, LongestAbsence) || LocalPlayer.Current.UserId != player)
            return;
        if (isLate)
        {
            // A server that was started again knows nothing of the game.
            MinigameXtHandler.RequestMinigameStart(gameDefId);
            await Pause.Seconds(PauseAfterReturn);
        }
        MinigameXtHandler.RequestMinigameProgress(gameDefId, tier, finds, embers);
    }
}
