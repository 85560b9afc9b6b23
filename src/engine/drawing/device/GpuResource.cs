using System.Collections.Concurrent;

namespace Tamsel.Engine;

/// <summary>
/// A resource in graphics memory. If it is not disposed, the garbage collector finds it some time after its last use, and the
/// main thread then frees the memory in the next frame.
/// </summary>
internal abstract class GpuResource : IDisposable
{
    private static readonly ConcurrentQueue<GpuResource> _toFree = new();

    private readonly int _age = Gpu.Age;
    private long _size;
    private bool _freed;

    /// <summary>False if the resource was freed, or lost together with its device.</summary>
    internal bool IsAlive => !_freed && _age == Gpu.Age && Gpu.IsReady;

    /// <summary>Tells the garbage collector how much memory the resource takes, because the object itself is small.</summary>
    private protected void SetSize(long size)
    {
        if (_size > 0)
            GC.RemoveMemoryPressure(_size);
        _size = size;
        if (_size > 0)
            GC.AddMemoryPressure(_size);
    }

    private protected abstract void Free();

    /// <summary>Call on the main thread only.</summary>
    public void Dispose()
    {
        GC.SuppressFinalize(this);
        Release();
    }

    private void Release()
    {
        if (_freed)
            return;
        if (IsAlive)
            Free();
        _freed = true;
        SetSize(0);
    }

    ~GpuResource() => _toFree.Enqueue(this);

    /// <summary>Frees the resources that the garbage collector has found.</summary>
    internal static void FreeDropped()
    {
        while (_toFree.TryDequeue(out var resource))
            resource.Release();
    }
}
