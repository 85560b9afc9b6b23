namespace Tamsel.Engine;

/// <summary>Numbers about the last frame.</summary>
public static class DrawStats
{
    public static int DrawCalls { get; internal set; }
    public static int Triangles { get; internal set; }

    /// <summary>The number of visible objects, counted once per camera.</summary>
    public static int Seen { get; internal set; }

    /// <summary>How long the main thread took for drawing.</summary>
    public static float Milliseconds { get; internal set; }

    /// <summary>Whether <see cref="GraphicsMilliseconds"/> is measured.</summary>
    public static bool TimesGraphics { get; set; }

    /// <summary>How long the graphics device took for one of the last frames.</summary>
    public static double GraphicsMilliseconds { get; internal set; }

    internal static void Begin() => (DrawCalls, Triangles, Seen) = (0, 0, 0);
}
