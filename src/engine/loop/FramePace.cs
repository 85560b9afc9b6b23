using System.Diagnostics;

namespace Tamsel.Engine;

/// <summary>How often frames come and how many of them are drawn; the game's quality tier decides.</summary>
public static class FramePace
{
    private static long _last;

    /// <summary>Frames a second while <see cref="VerticalSyncs"/> is 0; 0 or less means as many as the screen can show.</summary>
    public static int TargetRate { get; set; }

    /// <summary>Each frame lasts this many refreshes of the screen; 0 does not wait for the screen.</summary>
    public static int VerticalSyncs { get; set; } = 1;

    /// <summary>Draws one of so many frames; 0 and 1 draw each.</summary>
    public static int DrawEvery { get; set; }

    /// <summary>Refreshes a second of the screen that the window is on.</summary>
    public static float RefreshRate { get; internal set; } = 60;

    internal static bool DrawsThisFrame => DrawEvery <= 1 || Clock.FrameCount % DrawEvery == 0;

    private static double Interval => VerticalSyncs > 0
        // The screen itself sets the pace; this only holds back where showing a frame does not wait for it.
        ? VerticalSyncs / RefreshRate * 0.95
        : 1.0 / (TargetRate > 0 ? TargetRate : RefreshRate);

    internal static void Start()
    {
        _last = Stopwatch.GetTimestamp();
        TargetRate = DrawEvery = 0;
        VerticalSyncs = 1;
        RefreshRate = 60;
    }

    /// <summary>Sleeps until the next frame is due.</summary>
    /// <returns>The seconds since the last one: what <see cref="GameLoop.Frame"/> wants to know.</returns>
    public static float Next()
    {
        double interval = Interval;
        double left;
        while ((left = interval - Stopwatch.GetElapsedTime(_last).TotalSeconds) > 0)
        {
            // The system wakes a sleeper up to a millisecond late.
            if (left > 0.0015)
                Thread.Sleep((int)(left * 1000 - 0.5));
            else
                Thread.Yield();
        }
        long now = Stopwatch.GetTimestamp();
        float seconds = (float)Stopwatch.GetElapsedTime(_last, now).TotalSeconds;
        _last = now;
        return seconds;
    }
}
