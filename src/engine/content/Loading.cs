using System.Runtime.CompilerServices;

namespace Tamsel.Engine;

/// <summary>A load request in progress. Routines can yield it, and tasks can await it.</summary>
public class Loading : IWait
{
    public bool IsOver { get; private protected set; }

    /// <summary>True if loading has failed. The log has the reason.</summary>
    public bool HasFailed { get; private protected set; }

    public float Progress { get; internal set; }
}

public sealed class Loading<T> : Loading where T : class
{
    /// <summary>The loaded object. Null before the end and after a failure.</summary>
    public T? Result { get; private set; }

    internal static Loading<T> Failed()
    {
        var failed = new Loading<T>();
        failed.End(null);
        return failed;
    }

    internal void End(T? result)
    {
        Result = result;
        HasFailed = result is null;
        Progress = 1;
        IsOver = true;
    }

    public TaskAwaiter<T?> GetAwaiter()
    {
        return Wait().GetAwaiter();

        async Task<T?> Wait()
        {
            if (!IsOver)
                await Pause.Until(() => IsOver);
            return Result;
        }
    }
}
