namespace Tamsel.Server;

/// <summary>
/// Decides whether players may open a lock. The game runs on their client; the server sees how long they have played, and takes the picks
/// that break.
/// </summary>
[ServerPart]
internal sealed class LockPicking(Goods goods)
{
    /// <summary>The definition of the game. Nobody wins it in less than this many seconds.</summary>
    private const string Game = BundleIDDefDefines.QUICKGAME_LOCKPICKING;
    private const double ShortestWin = 1;

    /// <summary>Players need a pick for a lock. Their last one breaks only when they lose the game.</summary>
    public bool HasPick(Player player) => goods.CountOf(player.Uuid, Goods.Lockpicks) > 0;

    /// <param name="since">When the player has begun to open the chest.</param>
    /// <param name="now">When the player has opened it.</param>
    public static bool HasPlayed(Player player, Moment since, Moment now) => player.Game is { Id: Game } game
        && game.Start.Own >= since.Own && player.Clock.Measure(game.Start, now) >= ShortestWin;

    public void BreakPick(Player player)
    {
        if (HasPick(player))
            goods.Take(player, Goods.Lockpicks, 1);
    }
}
