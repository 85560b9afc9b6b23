/// <summary>The cells around a cell that the rules ask for.</summary>
public enum Match3CellConnection
{
    // All cells in a direction, the nearest first.
    North = 0,
    East = 1,
    South = 2,
    West = 3,
    NE = 4,
    NW = 5,
    SE = 6,
    SW = 7,

    // The cell itself, and then the others by their distance.
    Row = 8,
    Column = 9,

    /// <summary>Row and column without the cell itself.</summary>
    RowAndColumn = 10,
    CardinalNeighbors = 11,
    OrdinalNeighbors = 12,

    /// <summary>The eight cells around.</summary>
    Neighbors1 = 13,

    /// <summary>The sixteen cells around those.</summary>
    Neighbors2 = 14,
}
