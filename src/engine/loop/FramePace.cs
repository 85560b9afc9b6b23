using System.Diagnostics;

namespace Tamsel.Engine;

/// <summary>How often frames run and how many of them are drawn. The game's quality level sets the values.</summary>
public static class FramePace
{
    private const double HurriedInterval = 0.002, HurriedDrawing = 1 / 30.0, HiddenWorldDrawing = 0.25, HiddenInterval = 0.1;

    private static long _lastFrame, _lastDrawn, _lastWorldDrawn;
    private static bool _skipsDrawing, _skipsWorld;

    /// <summary>Frames per second while <see cref="VerticalSyncs"/> is 0. With 0 or less, the refresh rate of the display is used.</summary>
    public static int TargetRate { get; set; }

    /// <summary>Each frame lasts this many refreshes of the display; 0 doesn't wait for the display.</summary>
    public static int VerticalSyncs { get; set; } = 1;

    /// <summary>Draws only every n-th frame; 0 and 1 draw all of them.</summary>
    public static int DrawEvery { get; set; }

    /// <summary>
    /// For long chains of steps that each wait for the next frame, such as a login. While it is true, frames follow each other
    /// without a pause, and only 30 a second are drawn.
    /// </summary>
    public static bool Hurries { get; set; }

    /// <summary>
    /// Set by loading screens that hide the world. Frames hurry then, and only some of them draw the world. That sends new
    /// pictures and shaders to the graphics device before the player looks at them.
    /// </summary>
    public static bool HidesWorld { get; set; }

    /// <summary>True while nobody can see the window. The game then goes on with few frames, and draws none of them.</summary>
    public static bool IsHidden { get; internal set; }

    /// <summary>How long the last frame took, without the pause after it.</summary>
    public static double BusyMilliseconds { get; private set; }

    /// <summary>Refreshes per second of the display that the window is on.</summary>
    public static float RefreshRate { get; internal set; } = 60;

    internal static bool DrawsThisFrame => !_skipsDrawing && !IsHidden && (DrawEvery <= 1 || Clock.FrameCount % DrawEvery == 0);

    /// <summary>False if this frame shows only the interface.</summary>
    internal static bool DrawsWorld => !_skipsWorld;

    /// <summary>Whether showing a picture waits for the display's next refresh.</summary>
    internal static bool WaitsForDisplay => VerticalSyncs > 0 && !IsHurrying;

    private static bool IsHurrying => Hurries || HidesWorld;

    private static double Interval => IsHurrying ? HurriedInterval : IsHidden ? HiddenInterval : VerticalSyncs > 0
        // Showing a frame normally waits for the display. The shorter interval only matters on systems where it doesn't.
        ? VerticalSyncs / RefreshRate * 0.95
        : 1.0 / (TargetRate > 0 ? TargetRate : RefreshRate);

    internal static void Start()
    {
        _lastFrame = Stopwatch.GetTimestamp();
        TargetRate = DrawEvery = 0;
        Hurries = HidesWorld = IsHidden = _skipsDrawing = _skipsWorld = false;
        VerticalSyncs = 1;
        RefreshRate = 60;
    }

    /// <summary>Sleeps until the next frame is due.</summary>
    /// <returns>The seconds since the last call, for <see cref="GameLoop.Frame"/>.</returns>
    public static float Next()
    {
        BusyMilliseconds = Stopwatch.GetElapsedTime(_lastFrame).TotalMilliseconds;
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
        _skipsDrawing = IsHurrying && Stopwatch.GetElapsedTime(_lastDrawn, now).TotalSeconds < HurriedDrawing;
        _skipsWorld = HidesWorld && Stopwatch.GetElapsedTime(_lastWorldDrawn, now).TotalSeconds < HiddenWorldDrawing;
        if (!_skipsDrawing)
            _lastDrawn = now;
        if (!_skipsDrawing && !_skipsWorld)
            _lastWorldDrawn = now;
        return seconds;
    }
}
