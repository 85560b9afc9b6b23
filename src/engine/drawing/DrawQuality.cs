namespace Tamsel.Engine;

/// <summary>What is done against steps along edges.</summary>
public enum EdgeMode
{
    Rough,

    /// <summary>The finished picture is smoothed.</summary>
    Soft,

    /// <summary>Each pixel is drawn from four samples.</summary>
    Fine,
}

/// <summary>How much effort goes into each picture.</summary>
public static class DrawQuality
{
    private static int _level;

    static DrawQuality() => Level = 2;

    /// <summary>The levels from the plainest to the richest.</summary>
    public static IReadOnlyList<string> Levels { get; } = ["Low", "Medium", "High", "Epic"];

    /// <summary>Place in <see cref="Levels"/>. Sets everything below.</summary>
    public static int Level
    {
        get => _level;
        set
        {
            _level = Math.Clamp(value, 0, Levels.Count - 1);
            HasShadows = _level > 0;
            ShadowDistance = 30 + 10 * _level;
            ShadowSize = _level > 2 ? 2048 : 1024;
            Edges = _level switch { 0 => EdgeMode.Rough, 3 => EdgeMode.Fine, _ => EdgeMode.Soft };
        }
    }

    public static bool HasShadows { get; set; }

    /// <summary>How far from the camera things still cast shadows.</summary>
    public static float ShadowDistance { get; set; }

    /// <summary>Side of the shadow map in pixels.</summary>
    public static int ShadowSize { get; set; }

    public static EdgeMode Edges { get; set; }
}
