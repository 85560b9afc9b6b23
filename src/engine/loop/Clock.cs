using System.Diagnostics;

namespace Tamsel.Engine;

/// <summary>
/// The engine's time. Game time stops and stretches with <see cref="TimeScale"/>; real time does not. Points in time are
/// <c>double</c>: the game may run for weeks, and a <c>float</c> can't tell single frames apart after a day.
/// </summary>
public static class Clock
{
    /// <summary>The game never moves on further in one frame, however long that lasts.</summary>
    public const float MaxFrameSeconds = 0.1f;

    private static long _startStamp;
    private static bool _stepped;

    /// <summary>Game seconds since the engine started.</summary>
    public static double Time { get; private set; }

    /// <summary>Game seconds since the last frame, at most 0.1. During a physics step: the length of that step.</summary>
    public static float DeltaTime { get; private set; }

    /// <summary>Seconds since the last frame, neither scaled nor limited.</summary>
    public static float UnscaledDeltaTime { get; private set; }

    /// <summary>Seconds since the engine started, neither scaled nor limited.</summary>
    public static double UnscaledTime { get; private set; }

    /// <summary>
    /// Real seconds since the engine started. Read from the system's clock, so it also advances during a frame.
    /// When the caller steps the frames itself (headless and off-screen runs), it equals <see cref="UnscaledTime"/>.
    /// </summary>
    public static double RealTime => _stepped ? UnscaledTime : Stopwatch.GetElapsedTime(_startStamp).TotalSeconds;

    /// <summary>Seconds per physics step.</summary>
    public static float FixedDeltaTime { get; set; } = 0.02f;

    /// <summary>Game seconds that the physics steps have covered so far.</summary>
    public static double FixedTime { get; private set; }
    public static bool InFixedStep { get; private set; }

    public static int FrameCount { get; private set; }

    public static float TimeScale { get; set; } = 1;

    /// <summary>When above 0, each frame advances time by exactly this many seconds, however long it really took. For recordings.</summary>
    public static float CaptureStep { get; set; }

    /// <summary>
    /// The time for shaders and endless animations, which calculate with <c>float</c>. To stay exact, it begins again after 20,000
    /// seconds. Whatever repeats itself every second, or every full number of seconds that divides 20,000, goes on without a jump.
    /// </summary>
    public static float Wrap(double time) => (float)(time % 20000);

    internal static void Start(bool stepped)
    {
        _stepped = stepped;
        _startStamp = Stopwatch.GetTimestamp();
        Time = UnscaledTime = FixedTime = 0;
        DeltaTime = UnscaledDeltaTime = 0;
        FrameCount = 0;
        TimeScale = 1;
        CaptureStep = 0;
        FixedDeltaTime = 0.02f;
    }

    internal static void BeginFrame(float seconds)
    {
        FrameCount++;
        UnscaledDeltaTime = CaptureStep > 0 ? CaptureStep : seconds;
        UnscaledTime += UnscaledDeltaTime;
        DeltaTime = MathF.Min(UnscaledDeltaTime * TimeScale, MaxFrameSeconds);
        Time += DeltaTime;
    }

    /// <summary>Begins the next physics step. False when physics has caught up with game time.</summary>
    internal static bool BeginFixedStep(out float frameDelta)
    {
        frameDelta = DeltaTime;
        if (FixedTime + FixedDeltaTime > Time + 1e-5)
            return false;
        FixedTime += FixedDeltaTime;
        DeltaTime = FixedDeltaTime;
        InFixedStep = true;
        return true;
    }

    internal static void EndFixedStep(float frameDelta)
    {
        DeltaTime = frameDelta;
        InFixedStep = false;
    }

    /// <summary>Game time since the last physics step, as a share of one step (0 to 1). Used to draw bodies between two steps.</summary>
    public static float StepShare => Math.Clamp((float)((Time - FixedTime) / FixedDeltaTime), 0, 1);
}
