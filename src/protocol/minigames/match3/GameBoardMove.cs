/// <summary>What the player does: swaps two tiles, or sets off a booster in its place.</summary>
public readonly struct GameBoardMove(GameBoardCell cell1, GameBoardCell? cell2) : IEquatable<GameBoardMove>
{
    private readonly GameBoardTileKind? _cachedTileType1 = cell1.Tile?.Kind, _cachedTileType2 = cell2?.Tile?.Kind;

    public GameBoardCell Cell1 { get; } = cell1;

    /// <summary>Null if a booster is set off in its place.</summary>
    public GameBoardCell? Cell2 { get; } = cell2;

    /// <summary>Both tiles are boosters, which join.</summary>
    public bool MoveCombinesBoosters { get; init; }

    [NotYetUsed("For rules that ask about one cell of a move.")]
    public bool CellPartOfMove(GameBoardCell cell) => cell == Cell1 || cell == Cell2;

    /// <summary>The kind of the tile that lay on the cell before the move. Null if the cell has no part in the move.</summary>
    public GameBoardTileKind? GetTileTypeFromMove(GameBoardCell cell) => cell == Cell1 ? _cachedTileType1 : cell == Cell2 ? _cachedTileType2 : null;

    public bool Equals(GameBoardMove other) =>
        Cell1 == other.Cell1 && Cell2 == other.Cell2 || Cell1 == other.Cell2 && Cell2 == other.Cell1;

    public override bool Equals(object? other) => other is GameBoardMove move && Equals(move);
    public override int GetHashCode() => Cell1.GetHashCode() ^ (Cell2?.GetHashCode() ?? 0);
    public static bool operator ==(GameBoardMove one, GameBoardMove other) => one.Equals(other);
    public static bool operator !=(GameBoardMove one, GameBoardMove other) => !one.Equals(other);
}
