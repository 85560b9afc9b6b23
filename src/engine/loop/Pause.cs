namespace Tamsel.Engine;

/// <summary>
/// Delays for asynchronous methods, measured by the engine's clock: <c>await Pause.Frames(3)</c>.
/// A cancelled delay ends with <see cref="OperationCanceledException"/>.
/// </summary>
public static class Pause
{
    private sealed class Waiting(Func<bool> over, CancellationToken cancel)
    {
        internal readonly TaskCompletionSource Source = new(TaskCreationOptions.RunContinuationsAsynchronously);
        internal readonly Func<bool> Over = over;
        internal readonly CancellationToken Cancel = cancel;
    }

    private static readonly List<Waiting> _waiting = [];

    public static Task NextFrame(CancellationToken cancel = default) => Frames(1, cancel);

    public static Task Frames(int count, CancellationToken cancel = default)
    {
        int last = Clock.FrameCount + count;
        return Until(() => Clock.FrameCount >= last, cancel);
    }

    /// <summary>Waits in game time, which stands still while <see cref="Clock.TimeScale"/> is 0.</summary>
    public static Task Seconds(float seconds, CancellationToken cancel = default)
    {
        double end = Clock.Time + seconds - 1e-6;
        return Until(() => Clock.Time >= end, cancel);
    }

    /// <summary>Waits in real time, whatever the time scale; always at least until the next frame.</summary>
    public static Task Milliseconds(int milliseconds, CancellationToken cancel = default)
    {
        double end = Clock.UnscaledTime + milliseconds / 1000.0 - 1e-6;
        int frame = Clock.FrameCount;
        return Until(() => Clock.FrameCount > frame && Clock.UnscaledTime >= end, cancel);
    }

    /// <summary>Waits until the condition is true; it is checked once a frame. If it throws, the task fails with that exception.</summary>
    public static Task Until(Func<bool> condition, CancellationToken cancel = default)
    {
        if (cancel.IsCancellationRequested)
            return Task.FromCanceled(cancel);
        var waiting = new Waiting(condition, cancel);
        _waiting.Add(waiting);
        return waiting.Source.Task;
    }

    internal static void Step()
    {
        int kept = 0;
        int end = _waiting.Count;
        for (int i = 0; i < end; i++)
        {
            var waiting = _waiting[i];
            if (!Settle(waiting))
                _waiting[kept++] = waiting;
        }
        _waiting.RemoveRange(kept, end - kept);
    }

    private static bool Settle(Waiting waiting)
    {
        try
        {
            if (waiting.Cancel.IsCancellationRequested)
                waiting.Source.SetCanceled(waiting.Cancel);
            else if (waiting.Over())
                waiting.Source.SetResult();
            else
                return false;
        }
        catch (Exception exception)
        {
            waiting.Source.SetException(exception);
        }
        return true;
    }

    internal static void Clear() => _waiting.Clear();
}
