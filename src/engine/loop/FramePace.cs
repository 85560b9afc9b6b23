using System.Diagnostics;

namespace Tamsel.Engine;

/// <summary>How often frames run and how many of them are drawn. The game's quality level sets the values.</summary>
public static class FramePace
{
    private static long _lastFrame;

    /// <summary>Frames per second while <see cref="VerticalSyncs"/> is 0. With 0 or less, the refresh rate of the display is used.</summary>
    public static int TargetRate { get; set; }

    /// <summary>Each frame lasts this many refreshes of the display; 0 doesn't wait for the display.</summary>
    public static int VerticalSyncs { get; set; } = 1;

    /// <summary>Draws only every n-th frame; 0 and 1 draw all of them.</summary>
    public static int DrawEvery { get; set; }

    /// <summary>Refreshes per second of the display that the window is on.</summary>
    public static float RefreshRate { get; internal set; } = 60;

    internal static bool DrawsThisFrame => DrawEvery <= 1 || Clock.FrameCount % DrawEvery == 0;

    private static double Interval => VerticalSyncs > 0
        // Showing a frame normally waits for the display. The shorter interval only matters on systems where it doesn't.
        ? VerticalSyncs / RefreshRate * 0.95
        : 1.0 / (TargetRate > 0 ? TargetRate : RefreshRate);

    internal static void Start()
    {
        _lastFrame = Stopwatch.GetTimestamp();
        TargetRate = DrawEvery = 0;
        VerticalSyncs = 1;
        RefreshRate = 60;
    }

    /// <summary>Sleeps until the next frame is due.</summary>
    /// <returns>The seconds since the last call, for <see cref="GameLoop.Frame"/>.</returns>
    public static float Next()
    {
        double interval = Interval;
        double left;
        while ((left = interval - Stopwatch.GetElapsedTime(_lastFrame).TotalSeconds) > 0)
        {
            // Sleep can last a millisecond too long, so the last stretch is spent yielding.
            if (left > 0.0015)
                Thread.Sleep((int)(left * 1000 - 0.5));
            else
                Thread.Yield();
        }
        long now = Stopwatch.GetTimestamp();
        float seconds = (float)Stopwatch.GetElapsedTime(_lastFrame, now).TotalSeconds;
        _lastFrame = now;
        return seconds;
    }
}
