namespace Tamsel.Benchmarks;

/// <summary>Bytes that a frame allocates once everything runs.</summary>
internal abstract class Allocations : Row
{
    private const int Frames = 200;

    protected abstract void SetUp();

    internal sealed override (double Result, string Details) Measure()
    {
        SetUp();
        for (int i = 0; i < Frames; i++)
            GameLoop.Frame(0.02f);
        long before = GC.GetAllocatedBytesForCurrentThread();
        for (int i = 0; i < Frames; i++)
            GameLoop.Frame(0.02f);
        return ((GC.GetAllocatedBytesForCurrentThread() - before) / (double)Frames, "bytes");
    }
}
