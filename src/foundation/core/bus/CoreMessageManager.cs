/// <summary>
/// The message bus: the one channel on which features talk to each other. A send calls every listener of its key at once,
/// inside the sender's call, in the order of registration. Main thread only.
/// </summary>
/// <remarks>
/// A key is an event id or, in the forms without one, the class that the call names. A listener with a tag receives only
/// what is sent with that tag, one without a tag everything of its key. Callbacks without a target object can never be
/// removed. Without a live bus, sends do nothing and listeners are kept for every bus to come.
/// </remarks>
public partial class CoreMessageManager : CoreManagerBase<CoreMessageManager>
{
    private static MessagePool? _messagePool;

    private readonly Dictionary<string, ListenerList> _registeredListeners = [];
    private int _dispatchingStack;

    /// <summary>Free messages of the classes that are sent often.</summary>
    public static MessagePool MessagePool => _messagePool ??= new MessagePool(20);

    public static bool IsDispatching => coreInstance.Exists() && coreInstance._dispatchingStack > 0;

    /// <summary>A class as a key, with its listeners on the bus that it was last sent over.</summary>
    private static class TypeKey<T>
    {
        internal static readonly string Name = typeof(T).FullName!;
        private static CoreMessageManager? _bus;
        private static ListenerList? _listeners;

        internal static ListenerList ListenersOn(CoreMessageManager bus)
        {
            if (!ReferenceEquals(_bus, bus))
                (_bus, _listeners) = (bus, bus.ListenersOf(Name).For(typeof(T)));
            return _listeners!;
        }
    }

    // --- Sending ------------------------------------------------------------------------------------------------

    public static void SendMessage(string eventID) => SendMessage(eventID, new Message());

    /// <summary>Sends under the class that the call names, whatever the message's own class is.</summary>
    public static void SendMessage<T>(T message) where T : class, IMessage => SendByType(message, "");

    public static void SendMessage<T>(string eventID, T message) where T : class, IMessage => SendByEventID(eventID, message, "");

    public static void SendTaggedMessage<T>(T message) where T : class, IMessage, ITaggedMessage => SendByType(message, message.GetTag() ?? "");

    public static void SendTaggedMessage<T>(string eventID, T message) where T : class, IMessage, ITaggedMessage =>
        SendByEventID(eventID, message, message.GetTag() ?? "");

    private static void SendByType<T>(T message, string tag) where T : class, IMessage
    {
        var bus = coreInstance;
        if (!bus.Exists())
            return;
        var listeners = TypeKey<T>.ListenersOn(bus);
        bus.Begin(listeners, message);
        listeners.CallPlain(message, tag);
        bus.End(message);
    }

    private static void SendByEventID(string eventID, IMessage message, string tag)
    {
        var bus = coreInstance;
        if (!bus.Exists())
            return;
        var listeners = bus.ListenersOf(eventID);
        bus.Begin(listeners, message);
        listeners.Call(message, tag);
        bus.End(message);
    }

    private void Begin(ListenerList listeners, IMessage message)
    {
        message.EventId = listeners.Key;
        if (_listenerQueue.Count > 0)
            HandleListenerQueues();
        _dispatchingStack++;
    }

    private void End(IMessage message)
    {
        if (--_dispatchingStack == 0 && _hasGaps)
            CloseGaps();
        message.ReturnToPool();
    }

    // --- Life ---------------------------------------------------------------------------------------------------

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

    /// <summary>How many there are; one that grows and grows belongs to somebody who does not tidy up.</summary>
    public int ListenerCount => _registeredListeners.Values.Sum(listeners => listeners.Count);

    /// <summary>Forgets every listener but those that are kept for later buses.</summary>
    public void ClearListeners()
    {
        foreach (var listeners in _registeredListeners.Values)
            listeners.Clear();
        _listenerQueue.Clear();
    }

    [AtStart(StartMoment.Earliest)]
    public static void FastPlayModeReset() => _staticRegisteredListeners.Clear();
}
