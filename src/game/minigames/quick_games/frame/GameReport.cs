/// <summary>
/// Tells the server that the player begins a small game, and how it has ended. Without a connection, a report waits until the player is back in a
/// room. Each names its game by the time at which that began, so it changes no other one, however late it is.
/// </summary>
public static class GameReport
{
    /// <summary>Whoever is away for longer gets no prize. In seconds.</summary>
    private const double LongestAbsence = 300;

    /// <summary>If the connection stands and there is still no answer after this time, the server has failed with the report. In seconds.</summary>
    private const double LongestAnswer = 60;

    [CoreResetTarget] private static (string Id, long Begin)? _game;

    /// <summary>The game whose prize the server has told last.</summary>
    private static int _answered;

    [AtStart(StartMoment.BeforeFirstScene)]
    private static void Init()
    {
        CoreMessageManager.AddStaticListener<MinigamePrizeGiven>(static prize => _answered = prize.PrizeIndex2);
        CoreMessageManager.AddStaticListener<RoomJoinSuccessMessage>(static message =>
        {
            // The first report may have been lost with the connection. On a journey, games end.
            if (message.IsReturn)
                SendBegin();
            else
                _game = null;
        });
    }

    /// <returns>The name of this game in the server's answers: see <see cref="MinigamePrizeMessage.IndexOf"/>.</returns>
    public static int Begin(string gameDefId)
    {
        _game = (gameDefId, TimedRequests.Now);
        SendBegin();
        return MinigamePrizeMessage.IndexOf(_game.Value.Begin);
    }

    private static void SendBegin()
    {
        if (_game is var (id, begin))
            TimedRequests.SendLate(begin, () => MinigameXtHandler.RequestMinigameStart(id));
    }

    /// <summary>Reports the end of a game. Does nothing if the player has begun another one since.</summary>
    /// <param name="tier">A <see cref="QuickGamesBase.EQuickGameRewardTier"/>.</param>
    /// <param name="finds">See <see cref="QuickGamesBase.Finds"/>. For the sled run, its time in milliseconds.</param>
    /// <param name="embers">How many things the player has collected in the game, or hit on the sled run.</param>
    public static async Task End(string gameDefId, int tier, int finds, int embers = 0)
    {
        // The server pays only for one game at a time. Another one may have begun during a longer challenge in the world.
        if (_game is not var (id, begin) || id != gameDefId)
            return;
        _game = null;
        string? player = LocalPlayer.Current.UserId;
        int name = MinigamePrizeMessage.IndexOf(begin);
        // Reports and answers can be lost together with the connection. The server pays once for each game, however often it hears of the win.
        while (_answered != name
            && await AsyncUtils.WaitFor(static () => WorldReport.IsPossible, LongestAbsence) && LocalPlayer.Current.UserId == player)
        {
            MinigameXtHandler.RequestMinigameProgress(gameDefId, tier, finds, embers, begin);
            if (!await AsyncUtils.WaitFor(() => _answered == name || !WorldReport.IsPossible, LongestAnswer))
                return;
        }
    }
}
