/// <summary>
/// A cell of a board of hexagons. q counts towards the north-east and r towards the north; the middle of the board is (0, 0).
/// </summary>
public readonly record struct HexCoord
{
    private readonly int _q, _r;

    public HexCoord(int q, int r) => (_q, _r) = (q, r);

    public int q => _q;
    public int r => _r;

    /// <summary>The third coordinate of a cell. The sum of all three is always 0.</summary>
    public int s => -_q - _r;

    /// <summary>The ways to the six neighbours: north-east, north, north-west, south-west, south, south-east.</summary>
    public static IReadOnlyList<HexCoord> Directions { get; } = [new(1, 0), new(0, 1), new(-1, 1), new(-1, 0), new(0, -1), new(1, -1)];

    public static HexCoord operator +(HexCoord a, HexCoord b) => new(a._q + b._q, a._r + b._r);
    public static HexCoord operator -(HexCoord a, HexCoord b) => new(a._q - b._q, a._r - b._r);

    /// <summary>All cells of a board with six corners. The size is the number of cells between its middle and each corner.</summary>
    public static IEnumerable<HexCoord> Hexagon(int size)
    {
        for (int q = -size; q <= size; q++)
        {
            for (int r = Math.Max(-size, -size - q); r <= Math.Min(size, size - q); r++)
                yield return new HexCoord(q, r);
        }
    }

    public override string ToString() => $"({_q}, {_r})";
}
