/// <summary>
/// Tells the server that the player begins a small game, and how it has ended. After a lost connection, it repeats all that the server may have
/// missed. Each report names its game by the time at which the game began, so a late report can't change another game.
/// </summary>
public static class GameReport
{
    /// <summary>Whoever is away for longer gets no prize. In seconds.</summary>
    private const double LongestAbsence = 300;

    /// <param name="Name">The name of the game in the server's answers.</param>
    /// <param name="IsClosed">The player has left the game before its end, and sees no result.</param>
    private sealed record Ended(int Name, double Time, bool IsClosed, Action Send);

    /// <summary>The game that the player plays.</summary>
    [CoreResetTarget] private static (string Id, long Begin)? _game;

    /// <summary>True from the loss of the connection until the player is in a room again. Then all is told in its order.</summary>
    [CoreResetTarget] private static bool _isAway;

    /// <summary>Games whose prize the server hasn't told yet.</summary>
    private static readonly List<Ended> _ended = [];

    [AtStart(StartMoment.BeforeFirstScene)]
    private static void Init()
    {
        CoreMessageManager.AddStaticListener<MinigamePrizeGiven>(ShowPickup);
        CoreMessageManager.AddStaticListener<Server.ServerConnectionLostMessage>(static _ => _isAway = true);
        CoreMessageManager.AddStaticListener<RoomJoinSuccessMessage>(static message => Repeat(message.IsReturn));
    }

    /// <summary>Says what the player has got. The likes are also in the result, so only players who don't see that are told of them.</summary>
    private static void ShowPickup(MinigamePrizeGiven prize)
    {
        if (!prize.IsOfQuickGame)
            return;
        if (prize.ItemDefId == CraftableItemDefDefines.CURRENCY_LIKE)
        {
            if (_ended.Find(game => game.Name == prize.PrizeIndex2) is not { } ended)
                return;
            _ended.Remove(ended);
            if (!ended.IsClosed)
                return;
        }
        if (prize.ItemCount == 0)
            NotificationManager.instance.OrFail().AddGameplayNotification(new Notification(BaseDef.GetDef(prize.ItemDefId))
                .SetMessageText(LocalizationChartData.GetString(LocalizationDefDefines.GAMES_NOPRIZE)));
        else
            PickupsController.Collect(prize.ItemDefId, true, prize.ItemCount);
    }

    /// <summary>
    /// Tells all in the order in which it happened: the server measures by that. It pays once for each game, however often it hears of it.
    /// </summary>
    private static void Repeat(bool goesOn)
    {
        _isAway = false;
        _ended.RemoveAll(static game => Clock.UnscaledTime - game.Time > LongestAbsence);
        foreach (var game in _ended)
            game.Send();
        // On a journey, games end.
        if (goesOn)
            SendBegin();
        else
            _game = null;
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
        if (!_isAway && _game is var (id, begin))
            TimedRequests.SendLate(begin, () => MinigameXtHandler.RequestMinigameStart(id));
    }

    /// <summary>Reports the end of a game. Does nothing if the player has begun another one since.</summary>
    /// <param name="tier">A <see cref="QuickGamesBase.EQuickGameRewardTier"/>.</param>
    /// <param name="finds">See <see cref="QuickGamesBase.Finds"/>. For the sled run, its time in milliseconds.</param>
    /// <param name="embers">How many things the player has collected in the game, or hit on the sled run.</param>
    /// <param name="isClosed">Whether the player has left the game, and sees no result.</param>
    public static void End(string gameDefId, int tier, int finds, int embers = 0, bool isClosed = false)
    {
        // The server pays only for one game at a time. Another one may have begun during a longer challenge in the world.
        if (_game is not var (id, begin) || id != gameDefId)
            return;
        _game = null;
        long end = TimedRequests.Now;
        var game = new Ended(MinigamePrizeMessage.IndexOf(begin), Clock.UnscaledTime, isClosed,
            () => TimedRequests.SendLate(end, () => MinigameXtHandler.RequestMinigameProgress(gameDefId, tier, finds, embers, begin)));
        _ended.Add(game);
        if (!_isAway)
            game.Send();
    }

    [CoreResetTarget]
    private static void Forget() => _ended.Clear();
}
