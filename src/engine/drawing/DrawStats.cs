namespace Tamsel.Engine;

/// <summary>What the last frame took to draw.</summary>
public static class DrawStats
{
    public static int DrawCalls { get; internal set; }
    public static int Triangles { get; internal set; }

    /// <summary>Visuals that were in view, counted once for each camera.</summary>
    public static int Seen { get; internal set; }

    /// <summary>Milliseconds of the main thread for choosing, sorting and handing over.</summary>
    public static float Milliseconds { get; internal set; }

    internal static void Begin() => (DrawCalls, Triangles, Seen) = (0, 0, 0);
}
