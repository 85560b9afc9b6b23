using System.Diagnostics;
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>
/// Decides which frames are drawn while a scripted player plays. All frames run, but without a graphics card, drawing takes ten times as
/// long as everything else, and only the frames of the pictures are ever looked at.
/// </summary>
internal static class VisitorEyes
{
    /// <summary>Faults in drawing must still show, so some of the other frames are drawn, too.</summary>
    private const double GlanceSeconds = 0.5;

    private static long _lastGlance;
    private static bool _looks;

    /// <summary>True while the game itself takes pictures. It needs all frames then.</summary>
    internal static bool AreOpen { get; set; }

    /// <summary>Draws the next frame.</summary>
    internal static void Look() => _looks = true;

    /// <summary>Call this between two frames.</summary>
    internal static void Blink()
    {
        bool draws = AreOpen || _looks || Stopwatch.GetElapsedTime(_lastGlance).TotalSeconds > GlanceSeconds;
        FramePace.DrawEvery = draws ? 1 : int.MaxValue;
        if (draws)
            _lastGlance = Stopwatch.GetTimestamp();
        _looks = false;
    }
}
