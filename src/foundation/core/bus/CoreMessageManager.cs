/// <summary>
/// The message bus, through which features talk to each other. Sending calls all listeners of the message's key at once,
/// inside the sender's call, in the order of their registration. Main thread only.
/// </summary>
/// <remarks>
/// The key is an event id or, in the forms without one, the message class that the call names. A listener with a tag hears
/// only messages with the same tag; a listener without a tag hears all messages of its key. Callbacks without a target
/// object (static methods) cannot be removed. Without a live bus, sending does nothing, and new listeners are kept for
/// every later bus.
/// </remarks>
public partial class CoreMessageManager : CoreManagerBase<CoreMessageManager>
{
    private static MessagePool? _messagePool;

    private readonly Dictionary<string, ListenerList> _registeredListeners = [];
    private int _dispatchingStack;

    /// <summary>Reusable messages of the classes that are sent often.</summary>
    public static MessagePool MessagePool => _messagePool ??= new MessagePool(20);

    public static bool IsDispatching => coreInstance.Exists() && coreInstance._dispatchingStack > 0;

    /// <summary>The key of a message class, with a cached reference to its listeners on the current bus.</summary>
    private static class TypeKey<T>
    {
        internal static readonly string Name = typeof(T).FullName!;
        private static CoreMessageManager? _bus;
        private static ListenerList? _listeners;

        internal static ListenerList ListenersOn(CoreMessageManager bus)
        {
            if (!ReferenceEquals(_bus, bus))
                (_bus, _listeners) = (bus, bus.ListenersOf(Name));
            return _listeners!;
        }
    }

    public static void SendMessage(string eventID) => SendMessage(eventID, new Message());

    /// <summary>Sends under the class that the call names, even if the message is of a subclass.</summary>
    public static void SendMessage<T>(T message) where T : class, IMessage => SendByType(message, "");

    public static void SendMessage<T>(string eventID, T message) where T : class, IMessage => SendByEventID(eventID, message, "");

    public static void SendTaggedMessage<T>(T message) where T : class, IMessage, ITaggedMessage => SendByType(message, message.GetTag() ?? "");

    [NotYetUsed("For tagged messages that listeners know by an id and not by their class.")]
    public static void SendTaggedMessage<T>(string eventID, T message) where T : class, IMessage, ITaggedMessage =>
        SendByEventID(eventID, message, message.GetTag() ?? "");

    private static void SendByType<T>(T message, string tag) where T : class, IMessage
    {
        var bus = coreInstance;
        if (bus.Exists())
            bus.Dispatch(TypeKey<T>.ListenersOn(bus), message, tag);
    }

    private static void SendByEventID(string eventID, IMessage message, string tag)
    {
        var bus = coreInstance;
        if (bus.Exists())
            bus.Dispatch(bus.ListenersOf(eventID), message, tag);
    }

    private void Dispatch(ListenerList listeners, IMessage message, string tag)
    {
        message.EventId = listeners.Key;
        HandleListenerQueues();
        _dispatchingStack++;
        listeners.Call(message, tag);
        _dispatchingStack--;
        if (_dispatchingStack == 0 && _hasGaps)
            CloseGaps();
        message.ReturnToPool();
    }

    public override void Init()
    {
        base.Init();
        foreach (var listeners in _staticRegisteredListeners.Values)
        {
            foreach (var listener in listeners)
                Add(listener);
        }
    }

    public override void MUpdate()
    {
        if (_dispatchingStack == 0)
            HandleListenerQueues();
    }

    /// <summary>Lets go of all listeners. Otherwise the cached lists of message classes would keep a whole ended game in memory.</summary>
    protected override void OnDestroy()
    {
        base.OnDestroy();
        ClearListeners();
    }

    /// <summary>The number of all listeners. If it keeps growing, some feature does not remove its own.</summary>
    public int ListenerCount => _registeredListeners.Values.Sum(listeners => listeners.Count);

    /// <summary>Removes all listeners from this bus. Those kept for later buses return with the next one.</summary>
    public void ClearListeners()
    {
        foreach (var listeners in _registeredListeners.Values)
            listeners.Clear();
        _listenerQueue.Clear();
    }

    [AtStart(StartMoment.Earliest)]
    public static void FastPlayModeReset() => _staticRegisteredListeners.Clear();
}
