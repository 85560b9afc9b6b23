/*
 * Holds a place's tile and, for each kind of connection, an array of the board's cells that belong
 * to it. Connect fills these arrays through PlacesOf and needs the board's cells to exist already,
 * since it looks them up there. After that, the neighbour properties, GetCellConnection and Line
 * only read them. The order within an array is part of the rules: runs are counted outwards along
 * it, and seeded shuffles begin from it.
 */
using System.Globalization;

/// <summary>A place on the board, with at most one tile. The first row is the lowest one.</summary>
public sealed class GameBoardCell(int x, int y)
{
    private static readonly Match3CellConnection[] _allConnections = Enum.GetValues<Match3CellConnection>();

    /// <summary>
    /// Indexed by the connection's number, so the enum's values must stay below their count. Until
    /// Connect has run the entries are null, which Line turns into an empty span but
    /// GetCellConnection passes on.
    /// </summary>
    private readonly GameBoardCell[][] _connections = new GameBoardCell[_allConnections.Length][];

    public int X { get; } = x;
    public int Y { get; } = y;
    public GameBoardTile? Tile { get; set; }

    /// <summary>Eggs can't be swapped.</summary>
    public bool CanBeSwapped => Tile is { Health: 0 };

    public GameBoardCell? North => FirstOf(Match3CellConnection.North);
    public GameBoardCell? East => FirstOf(Match3CellConnection.East);
    public GameBoardCell? South => FirstOf(Match3CellConnection.South);
    public GameBoardCell? West => FirstOf(Match3CellConnection.West);

    /// <summary>The cells around, always in the same order. Empty where the board ends.</summary>
    public IReadOnlyList<GameBoardCell> GetCellConnection(Match3CellConnection inConnection) => _connections[(int)inConnection];

    /// <summary>The same for the search of matches, which asks thousands of times for each move.</summary>
    internal ReadOnlySpan<GameBoardCell> Line(Match3CellConnection direction) => _connections[(int)direction];

    /// <summary>
    /// The first entry is the nearest cell. At the board's edge the array is empty, so the pattern
    /// fails and gives null.
    /// </summary>
    private GameBoardCell? FirstOf(Match3CellConnection direction) => _connections[(int)direction] is [var first, ..] ? first : null;

    internal void Connect(GameBoard board)
    {
        foreach (var connection in _allConnections)
        {
            // PlacesOf also names places beyond the edges. GetCell has null for these, and OfType
            // drops them without changing the order of the rest.
            _connections[(int)connection] =
                [.. PlacesOf(connection, board.Setup).Select(place => board.GetCell(place.X, place.Y)).OfType<GameBoardCell>()];
        }
    }

    /// <summary>
    /// In a row of 8, the cell at X = 2 gets the Row 2, 3, 1, 4, 0, 5, 6, 7 after places outside
    /// are dropped. Row and Column begin with the cell itself, while RowAndColumn leaves it out.
    /// The last case is the ring of 16 places two steps away.
    /// </summary>
    private IEnumerable<(int X, int Y)> PlacesOf(Match3CellConnection connection, GameBoardSetup size) => connection switch
    {
        Match3CellConnection.North => Enumerable.Range(1, size.Height).Select(i => (X, Y + i)),
        Match3CellConnection.East => Enumerable.Range(1, size.Width).Select(i => (X + i, Y)),
        Match3CellConnection.South => Enumerable.Range(1, size.Height).Select(i => (X, Y - i)),
        Match3CellConnection.West => Enumerable.Range(1, size.Width).Select(i => (X - i, Y)),
        Match3CellConnection.NE => [(X + 1, Y + 1)],
        Match3CellConnection.NW => [(X - 1, Y + 1)],
        Match3CellConnection.SE => [(X + 1, Y - 1)],
        Match3CellConnection.SW => [(X - 1, Y - 1)],
        Match3CellConnection.Row => Enumerable.Range(1, size.Width).SelectMany(i => new[] { (X + i, Y), (X - i, Y) }).Prepend((X, Y)),
        Match3CellConnection.Column => Enumerable.Range(1, size.Height).SelectMany(i => new[] { (X, Y + i), (X, Y - i) }).Prepend((X, Y)),
        Match3CellConnection.RowAndColumn => Enumerable.Range(1, Math.Max(size.Width, size.Height))
            .SelectMany(i => new[] { (X + i, Y), (X - i, Y), (X, Y + i), (X, Y - i) }),
        Match3CellConnection.CardinalNeighbors => [(X, Y + 1), (X, Y - 1), (X + 1, Y), (X - 1, Y)],
        Match3CellConnection.OrdinalNeighbors => [(X + 1, Y + 1), (X - 1, Y + 1), (X + 1, Y - 1), (X - 1, Y - 1)],
        Match3CellConnection.Neighbors1 => PlacesOf(Match3CellConnection.CardinalNeighbors, size)
            .Concat(PlacesOf(Match3CellConnection.OrdinalNeighbors, size)),
        _ =>
        [
            (X, Y + 2), (X + 1, Y + 2), (X - 1, Y + 2), (X + 2, Y + 2), (X - 2, Y + 2),
            (X, Y - 2), (X + 1, Y - 2), (X - 1, Y - 2), (X + 2, Y - 2), (X - 2, Y - 2),
            (X + 2, Y), (X + 2, Y + 1), (X + 2, Y - 1), (X - 2, Y), (X - 2, Y + 1), (X - 2, Y - 1),
        ],
    };

    /// <summary>The place as the seeds of the board's moves contain it.</summary>
    public override string ToString() => string.Create(CultureInfo.InvariantCulture, $"({X}, {Y})");
}
