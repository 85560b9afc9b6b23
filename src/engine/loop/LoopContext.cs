using System.Collections.Concurrent;

namespace Tamsel.Engine;

/// <summary>
/// Continues asynchronous methods on the main thread, once a frame, in the order in which their tasks completed.
/// Methods that still wait when the context is closed never continue: their engine has ended or their game was reset.
/// </summary>
internal sealed class LoopContext : SynchronizationContext
{
    private readonly ConcurrentQueue<(SendOrPostCallback Callback, object? State)> _posted = new();
    private readonly int _thread = Environment.CurrentManagedThreadId;
    private volatile bool _closed;

    internal static new LoopContext? Current { get; private set; }

    /// <summary>Also true on every thread while no engine runs.</summary>
    internal static bool IsMainThread => Current is not { } current || current._thread == Environment.CurrentManagedThreadId;

    internal static void Open()
    {
        Current?.Close();
        Current = new LoopContext();
        SetSynchronizationContext(Current);
    }

    internal static void CloseCurrent()
    {
        Current?.Close();
        Current = null;
        SetSynchronizationContext(null);
    }

    private void Close()
    {
        _closed = true;
        _posted.Clear();
    }

    public override void Post(SendOrPostCallback callback, object? state)
    {
        if (!_closed)
            _posted.Enqueue((callback, state));
    }

    public override void Send(SendOrPostCallback callback, object? state)
    {
        if (Environment.CurrentManagedThreadId == _thread)
        {
            callback(state);
            return;
        }
        using var done = new ManualResetEventSlim();
        Post(s => { callback(s); done.Set(); }, state);
        done.Wait();
    }

    /// <summary>Runs the callbacks that are queued now. Callbacks that they add run in the next frame.</summary>
    internal void Run()
    {
        for (int left = _posted.Count; left > 0 && _posted.TryDequeue(out var next); left--)
        {
            try
            {
                next.Callback(next.State);
            }
            catch (Exception exception)
            {
                Log.Exception(exception);
            }
        }
    }
}
