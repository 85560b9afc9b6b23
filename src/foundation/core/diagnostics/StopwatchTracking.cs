/// <summary>A register of how long things take. It is switched off.</summary>
public static class StopwatchTracking
{
    public const bool ENABLED = false;

    public static void StartStopwatch(string name) { }

    public static void FinishStopwatch(string name) { }

    public static void WriteStopwatchTrackingToDisk(bool sorted) => Dbg.LogError("Stopwatch tracking not enabled!");
}
