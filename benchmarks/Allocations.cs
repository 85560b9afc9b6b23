/*
 * Lets a subclass set up, runs 200 unmeasured frames, then averages the allocations of 200 more.
 */
namespace Tamsel.Benchmarks;

/// <summary>The bytes that one frame allocates after the warm-up.</summary>
internal abstract class Allocations : Row
{
    private const int Frames = 200;

    protected abstract void SetUp();

    internal sealed override (double Result, string Details) Measure()
    {
        SetUp();
        for (int i = 0; i < Frames; i++)
            GameLoop.Frame(0.02f);
        // Counts only this thread, so allocations on other threads are missing from the result.
        long before = GC.GetAllocatedBytesForCurrentThread();
        for (int i = 0; i < Frames; i++)
            GameLoop.Frame(0.02f);
        return ((GC.GetAllocatedBytesForCurrentThread() - before) / (double)Frames, "bytes");
    }
}
