/// <summary>Lets asynchronous methods wait for a condition or a message.</summary>
public static class AsyncUtils
{
    /// <summary>Waits until the condition holds, and checks it once a frame on the main thread. The caller gets its exceptions.</summary>
    /// <returns>False if the time ran out first.</returns>
    public static async Task<bool> WaitFor(Func<bool> condition, double timeoutSeconds)
    {
        bool holds = condition();
        double deadline = Clock.UnscaledTime + timeoutSeconds;
        if (!holds && timeoutSeconds > 0)
            await Pause.Until(() => (holds = condition()) || Clock.UnscaledTime >= deadline);
        return holds;
    }

    [NotYetUsed("The game uses Pause.Until and CoreMessageManager.AwaitMessage.")]
    public static Task<bool> WaitFor(this Component component, Func<bool> condition, double timeoutSeconds) => WaitFor(condition, timeoutSeconds);

    /// <summary>
    /// Waits for the next message of a class. Null if none comes in time. A message of a pooled class has already gone back to
    /// its pool: don't read its fields.
    /// </summary>
    public static async Task<T?> WaitForMessage<T>(double timeoutSeconds) where T : class, IMessage
    {
        T? received = null;
        var listener = CoreMessageManager.OnMessage<T>(message => received = message);
        if (!await WaitFor(() => received is not null, timeoutSeconds))
            CoreMessageManager.RemoveListener(listener);
        return received;
    }

    [NotYetUsed("The game uses Pause.Until and CoreMessageManager.AwaitMessage.")]
    public static Task<T?> WaitForMessage<T>(this Component component, double timeoutSeconds) where T : class, IMessage =>
        WaitForMessage<T>(timeoutSeconds);

    /// <summary>Lets a task run without waiting for it. If it fails, the log says so.</summary>
    public static async void FireAndForget(this Task task) => await task;
}
