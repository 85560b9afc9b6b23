using System.Diagnostics;

namespace Tamsel.Benchmarks;

/// <summary>Measures a time as a multiple of a reference time.</summary>
internal abstract class Ratio : Row
{
    private const double SecondsPerRound = 0.02;
    private const int Rounds = 40;

    protected abstract void SetUp();
    protected abstract void Run();
    protected abstract void RunReference();

    /// <summary>Called once after the last round.</summary>
    protected virtual void TearDown() { }

    /// <summary>Removes the objects that a round has left. Not measured.</summary>
    protected virtual void CleanUp() { }

    internal sealed override (double Result, string Details) Measure()
    {
        SetUp();
        int runs = Calibrate(Run), references = Calibrate(RunReference);
        // Both take turns, so other programs slow both down. The quickest round counts: it was disturbed least.
        double run = double.MaxValue, reference = double.MaxValue;
        for (int i = 0; i < Rounds; i++)
        {
            run = Math.Min(run, Time(Run, runs));
            reference = Math.Min(reference, Time(RunReference, references));
        }
        TearDown();
        return (run / reference, $"{run * 1e6:0.0} µs / {reference * 1e6:0.0} µs");
    }

    /// <summary>The number of calls that fill a round. Found by running the code until the compiler has optimised it.</summary>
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
