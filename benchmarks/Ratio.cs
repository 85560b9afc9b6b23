using System.Diagnostics;

namespace Tamsel.Benchmarks;

/// <summary>How long something takes, as a multiple of another thing's time.</summary>
internal abstract class Ratio : Row
{
    private const double SecondsPerRound = 0.02;
    private const int Rounds = 40;

    protected abstract void SetUp();
    protected abstract void Run();
    protected abstract void RunReference();

    /// <summary>After the last run.</summary>
    protected virtual void TearDown() { }

    /// <summary>Removes what the runs have left; its time does not count.</summary>
    protected virtual void CleanUp() { }

    internal sealed override (double Result, string Details) Measure()
    {
        SetUp();
        int runs = Calibrate(Run), references = Calibrate(RunReference);
        // Rounds take turns, so that a busy machine slows both; the quickest one was disturbed least.
        double run = double.MaxValue, reference = double.MaxValue;
        for (int i = 0; i < Rounds; i++)
        {
            run = Math.Min(run, Time(Run, runs));
            reference = Math.Min(reference, Time(RunReference, references));
        }
        TearDown();
        return (run / reference, $"{run * 1e6:0.0} µs / {reference * 1e6:0.0} µs");
    }

    /// <summary>How many calls fill a round, once the compiler has finished with them.</summary>
    private int Calibrate(Action action)
    {
        long start = Stopwatch.GetTimestamp();
        int calls = 0;
        while (Stopwatch.GetElapsedTime(start).TotalSeconds < 0.7)
        {
            action();
            if (++calls % 100 == 0)
                CleanUp();
        }
        return Math.Max(1, (int)(calls * SecondsPerRound / 0.7));
    }

    private double Time(Action action, int calls)
    {
        CleanUp();
        long start = Stopwatch.GetTimestamp();
        for (int i = 0; i < calls; i++)
            action();
        return Stopwatch.GetElapsedTime(start).TotalSeconds / calls;
    }
}
