/// <summary>Waits for asynchronous methods.</summary>
public static class AsyncUtils
{
    /// <summary>Until the condition holds; it is asked once a frame, on the main thread. An exception in it is the caller's.</summary>
    /// <returns>False if the time ran out.</returns>
    public static async Task<bool> WaitFor(Func<bool> condition, double timeoutSeconds)
    {
        bool holds = condition();
        double deadline = Clock.ExactUnscaledTime + timeoutSeconds;
        if (!holds && timeoutSeconds > 0)
            await Pause.Until(() => (holds = condition()) || Clock.ExactUnscaledTime >= deadline);
        return holds;
    }

    public static Task<bool> WaitFor(this Component component, Func<bool> condition, double timeoutSeconds) => WaitFor(condition, timeoutSeconds);

    /// <summary>The next message of a class, or none if it does not come in time. Of a pooled class only its arrival counts.</summary>
    public static async Task<T?> WaitForMessage<T>(double timeoutSeconds) where T : class, IMessage
    {
        T? received = null;
        var listener = CoreMessageManager.OnMessage<T>(message => received = message);
        if (!await WaitFor(() => received is not null, timeoutSeconds))
            CoreMessageManager.RemoveListener(listener);
        return received;
    }

    public static Task<T?> WaitForMessage<T>(this Component component, double timeoutSeconds) where T : class, IMessage =>
        WaitForMessage<T>(timeoutSeconds);

    /// <summary>Lets a task run by itself. If it fails, the log says so.</summary>
    public static async void FireAndForget(this Task task) => await task;
}
