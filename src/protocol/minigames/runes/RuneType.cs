/// <summary>What lies in a cell of the rune board.</summary>
public enum RuneType
{
    None = 0,

    /// <summary>An empty cell that is marked because the piece in the player's hand fits there.</summary>
    None_Highlighted = 1,
    Flame = 2,
    Flora = 3,
    Miasma = 4,

    // A cyclone draws the connected runes of its element into one cell.
    Cyclone_Flame = 5,
    Cyclone_Flora = 6,
    Cyclone_Miasma = 7,
    PowerUp_MultiColor = 8,
    PowerUp_Bomb = 9,
    TutorialBlocker = 10,
}

public static class RuneTypes
{
    private const int FromElementToCyclone = RuneType.Cyclone_Flame - RuneType.Flame;

    public static IReadOnlyList<RuneType> Elements { get; } = [RuneType.Flame, RuneType.Flora, RuneType.Miasma];

    public static bool IsEmpty(this RuneType type) => type is RuneType.None or RuneType.None_Highlighted;
    public static bool IsStandardRune(this RuneType type) => type is >= RuneType.Flame and <= RuneType.Cyclone_Miasma;
    public static bool IsCyclone(this RuneType type) => type is >= RuneType.Cyclone_Flame and <= RuneType.Cyclone_Miasma;
    public static bool IsPowerUp(this RuneType type) => type is RuneType.PowerUp_MultiColor or RuneType.PowerUp_Bomb;

    /// <summary>The cyclone of an element. Other runes stay what they are.</summary>
    public static RuneType ToCyclone(this RuneType type) =>
        type is >= RuneType.Flame and <= RuneType.Miasma ? type + FromElementToCyclone : type;

    /// <summary>The element of a cyclone. Other runes stay what they are.</summary>
    public static RuneType ToElement(this RuneType type) => type.IsCyclone() ? type - FromElementToCyclone : type;
}
