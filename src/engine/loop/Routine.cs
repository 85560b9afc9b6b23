using System.Collections;

namespace Tamsel.Engine;

/// <summary>A running routine. It can be stopped, asked whether it still runs, or yielded by another routine to wait for its end.</summary>
public sealed class Routine
{
    private readonly Stack<IEnumerator> _steps = new();
    private readonly Behaviour _host;
    private object? _waitsFor;
    private int _waitingSinceFrame;
    private bool _stepping;

    internal Routine(Behaviour host, IEnumerator steps)
    {
        _host = host;
        _steps.Push(steps);
    }

    public bool IsRunning { get; private set; } = true;

    /// <summary>The exception that ended the routine; null if none did.</summary>
    public Exception? Failure { get; private set; }

    internal bool WaitsForEndOfFrame => _waitsFor is EndOfFrame;

    public void Stop()
    {
        if (!IsRunning)
            return;
        IsRunning = false;
        _host.Forget(this);
        if (!_stepping)
            Unwind();
    }

    /// <summary>Continues the routine if its wait is over.</summary>
    internal void Advance(bool endOfFrame)
    {
        if (!IsRunning || _stepping)
            return;
        if (endOfFrame ? WaitsForEndOfFrame : IsDue())
            Step();
    }

    private bool IsDue()
    {
        if (Clock.FrameCount <= _waitingSinceFrame)
            return false;
        try
        {
            return _waitsFor switch
            {
                null => true,
                EndOfFrame => false,
                IWait wait => wait.IsOver,
                Routine other => !other.IsRunning,
                Task task => task.IsCompleted,
                _ => true,
            };
        }
        catch (Exception exception)
        {
            // The wait asks code of the game, such as the condition of Wait.Until. If that fails, so does the routine.
            Fail(exception);
            return false;
        }
    }

    internal void Step()
    {
        _stepping = true;
        if (_waitsFor is PooledWait used)
            used.Return();
        _waitsFor = null;
        try
        {
            while (IsRunning && _steps.TryPeek(out var current))
            {
                if (!current.MoveNext())
                {
                    (_steps.Pop() as IDisposable)?.Dispose();
                    continue;
                }
                if (current.Current is IEnumerator nested)
                {
                    _steps.Push(nested);
                    continue;
                }
                _waitsFor = current.Current;
                _waitingSinceFrame = Clock.FrameCount;
                break;
            }
        }
        catch (Exception exception)
        {
            Fail(exception);
        }
        _stepping = false;
        if (_steps.Count == 0)
            Stop();
        if (!IsRunning)
            Unwind();
    }

    private void Fail(Exception exception)
    {
        Failure = exception;
        Log.Exception(exception, _host);
        Stop();
    }

    /// <summary>Disposes the enumerators that are left, so that the routine's using and finally blocks run.</summary>
    private void Unwind()
    {
        while (_steps.TryPop(out var left))
        {
            try
            {
                (left as IDisposable)?.Dispose();
            }
            catch (Exception exception)
            {
                Log.Exception(exception, _host);
            }
        }
    }
}
