namespace Tamsel.Engine;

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
            HasShadows = SmoothEdges = _level > 0;
            ShadowDistance = 30 + 10 * _level;
            ShadowSize = _level > 2 ? 2048 : 1024;
        }
    }

    public static bool HasShadows { get; set; }

    /// <summary>How far from the camera things still cast shadows.</summary>
    public static float ShadowDistance { get; set; }

    /// <summary>Side of the shadow map in pixels.</summary>
    public static int ShadowSize { get; set; }

    /// <summary>Hides the steps along edges.</summary>
    public static bool SmoothEdges { get; set; }

    /// <summary>
    /// Samples for each pixel of the world. Four look best and cost a graphics card next to nothing; where the processor
    /// has to draw, the finished picture is smoothed instead, save at the richest level.
    /// </summary>
    internal static int Samples => SmoothEdges && (!Gpu.IsSoftware || _level == Levels.Count - 1) ? 4 : 1;
}
