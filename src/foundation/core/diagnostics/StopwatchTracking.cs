/// <summary>Records how long named steps take. Switched off: its methods do nothing.</summary>
[NotYetUsed("For developers who measure how long the game's steps take.")]
public static class StopwatchTracking
{
    public const bool ENABLED = false;

    public static void StartStopwatch(string name) { }

    public static void FinishStopwatch(string name) { }

    public static void WriteStopwatchTrackingToDisk(bool sorted) => Dbg.LogError("Stopwatch tracking not enabled!");
}
