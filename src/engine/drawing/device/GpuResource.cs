using System.Collections.Concurrent;

namespace Tamsel.Engine;

/// <summary>
/// Something in graphics memory. When its last user is collected, the main thread gives the memory back with the next frame.
/// </summary>
internal abstract class GpuResource : IDisposable
{
    private static readonly ConcurrentQueue<GpuResource> _dropped = new();

    private readonly int _age = Gpu.Age;
    private long _size;
    private bool _freed;

    /// <summary>It was neither freed nor lost with its device.</summary>
    internal bool IsAlive => !_freed && _age == Gpu.Age && Gpu.IsReady;

    /// <summary>Bytes it takes, so that the collector knows what hangs on a small object.</summary>
    private protected void SetSize(long size)
    {
        if (_size > 0)
            GC.RemoveMemoryPressure(_size);
        _size = size;
        if (_size > 0)
            GC.AddMemoryPressure(_size);
    }

    private protected abstract void Free();

    /// <summary>Main thread only.</summary>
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

    ~GpuResource() => _dropped.Enqueue(this);

    internal static void FreeDropped()
    {
        while (_dropped.TryDequeue(out var resource))
            resource.Release();
    }
}
