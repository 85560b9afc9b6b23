/// <summary>Waits for asynchronous methods.</summary>
public static class AsyncUtils
{
    /// <summary>
    /// Until the condition holds. It is asked on a worker thread, every millisecond: let it read no more than a flag.
    /// </summary>
    /// <returns>False if the time ran out.</returns>
    public static Task<bool> WaitFor(Func<bool> condition, double timeoutSeconds)
    {
        double deadline = Clock.RealTime + timeoutSeconds;
        return Task.Run(() =>
        {
            while (!condition())
            {
                if (Clock.RealTime >= deadline || !GameLoop.IsRunning)
                    return false;
                Thread.Sleep(1);
            }
            return true;
        });
    }

    public static Task<bool> WaitFor(this Component component, Func<bool> condition, double timeoutSeconds) => WaitFor(condition, timeoutSeconds);

    /// <summary>The next message of a class, or none if it does not come in time. Of a pooled class only its arrival counts.</summary>
    public static async Task<T?> WaitForMessage<T>(double timeoutSeconds) where T : class, IMessage
    {
        T? received = null;
        var listener = CoreMessageManager.OnMessage<T>(message => Volatile.Write(ref received, message));
        if (!await WaitFor(() => Volatile.Read(ref received) is not null, timeoutSeconds))
            CoreMessageManager.RemoveListener(listener);
        return received;
    }

    public static Task<T?> WaitForMessage<T>(this Component component, double timeoutSeconds) where T : class, IMessage =>
        WaitForMessage<T>(timeoutSeconds);

    /// <summary>Lets a task run by itself. If it fails, the log says so.</summary>
    public static async void FireAndForget(this Task task) => await task;
}
