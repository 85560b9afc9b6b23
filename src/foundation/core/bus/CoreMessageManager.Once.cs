// Listeners that hear one message only.
public partial class CoreMessageManager
{
    /// <summary>Calls back for the next message of a class, once.</summary>
    /// <returns>The listener. To cancel it, pass it to <see cref="RemoveListener{T}(Action{T}, string)"/> with the same key and tag.</returns>
    public static Action<T> OnMessage<T>(Action<T> callback) where T : class, IMessage => OnTaggedMessage("", callback);

    /// <summary>
    /// The key is the full name of T, so this hears what is sent by class under exactly T. A
    /// message sent under a subclass of T has another key and does not arrive here.
    /// </summary>
    public static Action<T> OnTaggedMessage<T>(string tag, Action<T> callback) where T : class, IMessage =>
        OnMessageWithEventID(TypeKey<T>.Name, tag, callback);

    [NotYetUsed("Use AwaitMessage.")]
    public static Action<T> OnMessageWithEventID<T>(string eventID, Action<T> callback) where T : class, IMessage =>
        OnMessageWithEventID(eventID, "", callback);

    /// <summary>
    /// The returned listener is a wrapper around the callback. Cancelling needs this wrapper, since
    /// removal compares the target object and the method, and the callback itself was never
    /// registered.
    /// </summary>
    public static Action<T> OnMessageWithEventID<T>(string eventID, string tag, Action<T> callback) where T : class, IMessage
    {
        var once = new Once();
        return once.Listen(eventID, tag, callback);
    }

    /// <summary>Calls back for the first of two messages, once.</summary>
    [NotYetUsed("Use AwaitMessage.")]
    public static void OnEitherMessage<T1, T2>(Action<T1> first, Action<T2> second) where T1 : class, IMessage where T2 : class, IMessage =>
        OnEitherTaggedMessage("", first, "", second);

    public static void OnEitherTaggedMessage<T1, T2>(string firstTag, Action<T1> first, string secondTag, Action<T2> second)
        where T1 : class, IMessage where T2 : class, IMessage =>
        OnEitherTaggedMessageWithEventID(TypeKey<T1>.Name, firstTag, first, TypeKey<T2>.Name, secondTag, second);

    [NotYetUsed("Use AwaitMessage.")]
    public static void OnEitherMessageWithEventID<T1, T2>(string firstEventID, Action<T1> first, string secondEventID, Action<T2> second)
        where T1 : class, IMessage where T2 : class, IMessage =>
        OnEitherTaggedMessageWithEventID(firstEventID, "", first, secondEventID, "", second);

    public static void OnEitherTaggedMessageWithEventID<T1, T2>(string firstEventID, string firstTag, Action<T1> first,
        string secondEventID, string secondTag, Action<T2> second) where T1 : class, IMessage where T2 : class, IMessage
    {
        // Both listeners share one group, so a message for the first key also ends the wait for
        // the second. Use two different keys or tags: removals wait until the dispatch is over, so
        // a message that fits both would call both.
        var once = new Once();
        once.Listen(firstEventID, firstTag, first);
        once.Listen(secondEventID, secondTag, second);
    }

    /// <summary>A group of listeners. The first one that is called removes them all.</summary>
    private sealed class Once
    {
        /// <summary>
        /// One removal for each Listen call, so any listener of the group can end the others
        /// without knowing their message classes.
        /// </summary>
        private readonly List<Action> _removals = [];

        internal Action<T> Listen<T>(string eventID, string tag, Action<T> callback) where T : class, IMessage
        {
            Action<T> listener = message =>
            {
                // The removal runs even if the callback throws. The exception then goes on to the
                // dispatch loop, which logs it and calls the next listener.
                try
                {
                    callback(message);
                }
                finally
                {
                    // This runs inside a dispatch, so the removals are only queued here. The bus
                    // carries them out before its next dispatch or in its next update.
                    foreach (var remove in _removals)
                        remove();
                }
            };
            // The wrapper captures variables and so has a target object, even if the callback is a
            // static method. Without a target the bus could not match it for removal.
            _removals.Add(() => RemoveListener(eventID, listener, tag));
            AddListener(eventID, listener, tag);
            return listener;
        }
    }
}
