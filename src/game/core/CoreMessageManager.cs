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

    private readonly Dictionary<string, List<RegisteredListener?>> _registeredListeners = [];
    private int _dispatchingStack;

    /// <summary>Free messages of the classes that are sent often.</summary>
    public static MessagePool MessagePool => _messagePool ??= new MessagePool(20);

    public static bool IsDispatching => coreInstance.Exists() && coreInstance._dispatchingStack > 0;

    /// <summary>The name of a class as a key.</summary>
    private static class TypeKey<T>
    {
        internal static readonly string Name = typeof(T).FullName!;
    }

    // --- Sending ------------------------------------------------------------------------------------------------

    public static void SendMessage(string eventID)
    {
        if (coreInstance.Exists())
            Dispatch(eventID, new Message(), "");
    }

    /// <summary>Sends under the class that the call names, whatever the message's own class is.</summary>
    public static void SendMessage<T>(T message) where T : class, IMessage => Dispatch(TypeKey<T>.Name, message, "");

    public static void SendMessage<T>(string eventID, T message) where T : class, IMessage => Dispatch(eventID, message, "");

    public static void SendTaggedMessage<T>(T message) where T : class, IMessage, ITaggedMessage =>
        Dispatch(TypeKey<T>.Name, message, message.GetTag() ?? "");

    public static void SendTaggedMessage<T>(string eventID, T message) where T : class, IMessage, ITaggedMessage =>
        Dispatch(eventID, message, message.GetTag() ?? "");

    private static void Dispatch(string key, IMessage message, string tag)
    {
        if (!coreInstance.Exists())
            return;
        message.EventId = key;
        coreInstance.SendMessageToRegisteredListeners(key, message, tag);
    }

    private void SendMessageToRegisteredListeners(string key, IMessage message, string tag)
    {
        HandleListenerQueues();
        if (_registeredListeners.TryGetValue(key, out var listeners))
        {
            _dispatchingStack++;
            int next = 0;
            while (next < listeners.Count)
                CallFrom(ref next, listeners, message, tag);
            if (--_dispatchingStack == 0 && _hasGaps)
                CloseGaps();
        }
        message.ReturnToPool();
    }

    /// <summary>Calls listeners up to the end, or up to one that fails: the guard stands outside the loop to keep it fast.</summary>
    private static void CallFrom(ref int next, List<RegisteredListener?> listeners, IMessage message, string tag)
    {
        RegisteredListener? listener = null;
        try
        {
            while (next < listeners.Count)
            {
                listener = listeners[next++];
                if (listener is not null && (listener.tag.Length == 0 || listener.tag == tag))
                    listener.Invoke(message);
            }
        }
        catch (Exception exception)
        {
            Dbg.LogException(exception, listener!.target as EngineObject);
        }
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

    /// <summary>Forgets every listener but those that are kept for later buses.</summary>
    public void ClearListeners()
    {
        // Emptied one by one: a dispatch that is under way ends with them.
        foreach (var listeners in _registeredListeners.Values)
            listeners.Clear();
        _registeredListeners.Clear();
        _listenerQueue.Clear();
    }

    [AtStart(StartMoment.Earliest)]
    public static void FastPlayModeReset() => _staticRegisteredListeners.Clear();
}
