namespace World_Challenge.Casual_Game.Terra_Farming;

/// <summary>A cell of the hexagonal board. Its line and its place in the line begin at 0.</summary>
public sealed class TerraCell(int row, int column)
{
    /// <summary>How far the first cell of each line lies from the middle: columns to the right, and half cells up.</summary>
    private static readonly (int Across, int Up)[] _lines = [(0, 6), (-1, 5), (-2, 4), (-3, 3), (-3, 1), (-3, -1), (-3, -3)];

    public int Row => row;
    public int Column => column;

    /// <summary>The place on the board, counted from the middle. A step up or down is 2, one to the side 1 and half a cell up or down.</summary>
    public (int Across, int Up) Place { get; } = (_lines[row].Across + column, _lines[row].Up - column);

    /// <summary>A block lies here. A harvested cell stays occupied until its block has left.</summary>
    public bool IsOccupied { get; set; }
    public bool IsHarvested { get; set; }

    /// <summary>Nothing lies here, or what lies here is about to leave.</summary>
    public bool IsFree => !IsOccupied || IsHarvested;

    /// <summary>The number of the element: 0, 1 or 2.</summary>
    public int Element { get; set; }

    /// <summary>What the cell adds to a score.</summary>
    public int Value { get; set; } = 1;
}
