/// <summary>The cells of the pieces, and how their runes move when the player turns a piece.</summary>
public static class RuneShapes
{
    /// <param name="Cells">The first one is the pivot.</param>
    /// <param name="Turn">The places of the cells in the order in which a rune passes them.</param>
    private readonly record struct Shape(HexCoord[] Cells, int[] Turn);

    /// <summary>In the order of <see cref="RuneGroupType"/>.</summary>
    private static readonly Shape[] _shapes =
    [
        new([new(0, 0)], [0]),
        new([new(0, 0), new(0, 1)], [0, 1]),
        new([new(0, 0), new(1, 0)], [0, 1]),
        new([new(0, 0), new(1, -1)], [0, 1]),
        new([new(0, 0), new(0, 1), new(0, -1)], [0, 1, 2]),
        new([new(0, 0), new(1, 0), new(-1, 0)], [0, 1, 2]),
        new([new(0, 0), new(-1, 1), new(1, -1)], [0, 1, 2]),
        new([new(0, 0), new(-1, 0), new(1, -1)], [0, 2, 1]),
        new([new(0, 0), new(-1, 1), new(1, 0)], [0, 2, 1]),
        new([new(0, 0), new(1, 0), new(0, -1)], [0, 1, 2]),
        new([new(0, 0), new(-1, 1), new(0, -1)], [0, 1, 2]),
        new([new(0, 0), new(0, 1), new(1, -1)], [0, 1, 2]),
        new([new(0, 0), new(0, 1), new(-1, 0)], [0, 1, 2]),
        new([new(0, 0), new(0, 1), new(1, 0)], [0, 1, 2]),
        new([new(0, 0), new(0, 1), new(-1, 1)], [0, 2, 1]),
    ];

    public static int Count => _shapes.Length;

    /// <summary>The cells relative to the pivot, which is the first one.</summary>
    public static IReadOnlyList<HexCoord> CellsOf(RuneGroupType type) => Of(type).Cells;

    /// <summary>Where a rune goes when the piece turns. The piece keeps its shape: only the runes change their places.</summary>
    public static HexCoord Turn(RuneGroupType type, HexCoord cell)
    {
        var (cells, turn) = Of(type);
        int at = Array.FindIndex(turn, place => cells[place] == cell);
        return at < 0 ? cell : cells[turn[(at + 1) % turn.Length]];
    }

    private static Shape Of(RuneGroupType type) => _shapes.ElementAtOrDefault((int)type) is { Cells: not null } shape ? shape : _shapes[0];
}
