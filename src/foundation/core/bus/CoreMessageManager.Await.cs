// Messages for asynchronous methods. The bus has handed a message back to its pool before the waiting method goes on:
// of a pooled class only its arrival counts.
public partial class CoreMessageManager
{
    /// <summary>The next message of a class; none if it does not come in time.</summary>
    public static Task<T?> AwaitMessage<T>(int timeoutMS) where T : class, IMessage => AwaitTaggedMessage<T>("", timeoutMS);

    public static async Task<T?> AwaitTaggedMessage<T>(string tag, int timeoutMS) where T : class, IMessage
    {
        T? received = null;
        Action<T> listener = message => received = message;
        AddListener(listener, tag);
        await Arrival(() => received is not null, timeoutMS);
        RemoveListener(listener, tag);
        return received;
    }

    /// <summary>Until either has come and its callback has run. After a time-out the first to come still calls back.</summary>
    public static Task AwaitEitherMessage<T1, T2>(Action<T1> first, Action<T2> second, int timeoutMS)
        where T1 : class, IMessage where T2 : class, IMessage =>
        AwaitEitherTaggedMessage("", first, "", second, timeoutMS);

    public static async Task AwaitEitherTaggedMessage<T1, T2>(string firstTag, Action<T1> first, string secondTag, Action<T2> second, int timeoutMS)
        where T1 : class, IMessage where T2 : class, IMessage
    {
        bool done = false;
        OnEitherTaggedMessage<T1, T2>(firstTag, message => { done = true; first(message); }, secondTag, message => { done = true; second(message); });
        await Arrival(() => done, timeoutMS);
    }

    /// <summary>Until one of several event ids has come. After a time-out the first to come still calls back.</summary>
    public static Task AwaitAnyMessage(List<string> eventIDs, List<Action<IMessage>> callbacks, int timeoutMS) =>
        AwaitAnyTaggedMessage(null, eventIDs, callbacks, timeoutMS);

    /// <param name="tags">The tag of each event id, or none at all.</param>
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
        await Arrival(() => done, timeoutMS);
    }

    private static Task Arrival(Func<bool> arrived, int timeoutMS)
    {
        double deadline = Clock.ExactUnscaledTime + timeoutMS / 1000.0;
        Func<bool> over = () => arrived() || Clock.ExactUnscaledTime >= deadline;
        return over() ? Task.CompletedTask : Pause.Until(over);
    }
}
