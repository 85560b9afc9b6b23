/// <summary>A tile as the rules see it. The client shows it by a <see cref="IGameBoardTileView"/>.</summary>
public sealed class GameBoardTile(GameBoardTileKind kind)
{
    public GameBoardTileKind Kind { get; set; } = kind;

    /// <summary>Shells around the tile. A tile with a shell is an egg, and can't be moved or matched.</summary>
    public int Health { get; set; }

    public BoosterType Booster { get; set; }

    /// <summary>The kind whose colours the booster wears.</summary>
    public GameBoardTileKind? BoosterUnderlyingTileType { get; set; }

    /// <summary>Grows with each move of the player, and with the time at which the tile comes to rest. Boosters appear where it is highest.</summary>
    public float LastMoveTime { get; set; }

    /// <summary>Null on the server.</summary>
    public IGameBoardTileView? View { get; set; }

    public bool IsBoosted => Booster != BoosterType.None;

    /// <summary>A colour bomb goes off when the player swaps it, and never by a match or another booster.</summary>
    public bool BoosterActivatedByUserOnly => Booster == BoosterType.ColorBomb;

    public bool CanMatch => Kind.IsMatchable && Health == 0;
}
