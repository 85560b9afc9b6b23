// Lets asynchronous methods wait for messages. A message of a pooled class has gone back to its pool before the waiting
// method continues: don't read its fields.
public partial class CoreMessageManager
{
    private const int OfflineTimeoutMS = 500;

    /// <summary>Waits for the next message of a class. Null if none comes in time.</summary>
    public static Task<T?> AwaitMessage<T>(int timeoutMS) where T : class, IMessage => AwaitTaggedMessage<T>("", timeoutMS);

    public static async Task<T?> AwaitTaggedMessage<T>(string tag, int timeoutMS) where T : class, IMessage
    {
        T? received = null;
        Action<T> listener = message => received = message;
        AddListener(listener, tag);
        await Until(() => received is not null, timeoutMS);
        RemoveListener(listener, tag);
        return received;
    }

    /// <summary>
    /// Waits until one of two messages has come and its callback has run. After a time-out both listeners stay: the first
    /// message to come still calls back.
    /// </summary>
    public static Task AwaitEitherMessage<T1, T2>(Action<T1> first, Action<T2> second, int timeoutMS)
        where T1 : class, IMessage where T2 : class, IMessage =>
        AwaitEitherTaggedMessage("", first, "", second, timeoutMS);

    public static async Task AwaitEitherTaggedMessage<T1, T2>(string firstTag, Action<T1> first, string secondTag, Action<T2> second,
        int timeoutMS) where T1 : class, IMessage where T2 : class, IMessage
    {
        bool done = false;
        OnEitherTaggedMessage<T1, T2>(firstTag, message => { done = true; first(message); }, secondTag, message => { done = true; second(message); });
        await Until(() => done, timeoutMS);
    }

    /// <summary>
    /// Waits until one of several events has come and its callback has run. After a time-out all listeners stay: the first
    /// event to come still calls back.
    /// </summary>
    public static Task AwaitAnyMessage(List<string> eventIDs, List<Action<IMessage>> callbacks, int timeoutMS) =>
        AwaitAnyTaggedMessage(null, eventIDs, callbacks, timeoutMS);

    /// <param name="tags">One tag for each event id, or null if no event has a tag.</param>
    public static async Task AwaitAnyTaggedMessage(List<string>? tags, List<string> eventIDs, List<Action<IMessage>> callbacks, int timeoutMS)
    {
        bool done = false;
        var once = new Once();
        var known = new HashSet<string>();
        for (int i = 0; i < eventIDs.Count; i++)
        {
            if (!known.Add(eventIDs[i]))
                throw new ArgumentException($"The event id \"{eventIDs[i]}\" is awaited twice.", nameof(eventIDs));
            var callback = callbacks[i];
            once.Listen<IMessage>(eventIDs[i], tags?[i] ?? "", message => { done = true; callback(message); });
        }
        await Until(() => done, timeoutMS);
    }

    private static Task Until(Func<bool> arrived, int timeoutMS)
    {
        // Without a server, answers come at once or never.
        double deadline = Clock.UnscaledTime + (NetworkManager.IsFakeServer ? Math.Min(timeoutMS, OfflineTimeoutMS) : timeoutMS) / 1000.0;
        Func<bool> isOver = () => arrived() || Clock.UnscaledTime >= deadline;
        return isOver() ? Task.CompletedTask : Pause.Until(isOver);
    }
}
