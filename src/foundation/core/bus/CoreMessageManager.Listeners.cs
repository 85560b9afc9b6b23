// Adds and removes listeners, also while messages are being sent.
public partial class CoreMessageManager
{
    /// <summary>Listeners that are copied into each new bus, by key. The keys stand in the order of their first registration.</summary>
    private static readonly OrderedDictionary<string, List<RegisteredListener>> _staticRegisteredListeners = [];

    /// <summary>
    /// Additions and removals requested during a dispatch. They are carried out in this order, so a listener that is removed
    /// and added again in one dispatch is registered afterwards.
    /// </summary>
    private readonly List<(RegisteredListener Listener, bool IsAddition)> _listenerQueue = [];

    /// <summary>True if removals during a dispatch have left empty places in the lists of listeners.</summary>
    private bool _hasGaps;

    public static void AddListener<T>(Action<T> callback, string tag = "") where T : class, IMessage =>
        Register(new RegisteredListener<T>(TypeKey<T>.Name, tag, callback));

    public static void AddListener<T>(string eventID, Action<T> callback, string tag = "") where T : class, IMessage =>
        Register(new RegisteredListener<T>(eventID, tag, callback));

    public static void AddListener(string eventID, Action<Message> callback, string tag = "") => AddListener<Message>(eventID, callback, tag);

    /// <summary>Registers a listener with this bus and all later ones, so that it survives a core reset.</summary>
    public static void AddStaticListener<T>(Action<T> callback, string tag = "") where T : class, IMessage =>
        RegisterStatic(new RegisteredListener<T>(TypeKey<T>.Name, tag, callback));

    public static void AddStaticListener<T>(string eventID, Action<T> callback, string tag = "") where T : class, IMessage =>
        RegisterStatic(new RegisteredListener<T>(eventID, tag, callback));

    public static void AddStaticListener(string eventID, Action<Message> callback, string tag = "") =>
        AddStaticListener<Message>(eventID, callback, tag);

    public static void RemoveListener<T>(Action<T> callback, string tag = "") where T : class, IMessage =>
        Unregister(new RegisteredListener<T>(TypeKey<T>.Name, tag, callback));

    public static void RemoveListener<T>(string eventID, Action<T> callback, string tag = "") where T : class, IMessage =>
        Unregister(new RegisteredListener<T>(eventID, tag, callback));

    public static void RemoveListener(string eventID, Action<Message> callback, string tag = "") =>
        RemoveListener<Message>(eventID, callback, tag);

    private static void Register(RegisteredListener listener)
    {
        if (!coreInstance.Exists())
            AddStatic(listener);
        else if (coreInstance._dispatchingStack > 0)
            coreInstance._listenerQueue.Add((listener, true));
        else
        {
            coreInstance.HandleListenerQueues();
            coreInstance.Add(listener);
        }
    }

    private static void RegisterStatic(RegisteredListener listener)
    {
        AddStatic(listener);
        if (coreInstance.Exists())
            Register(listener);
    }

    private static void AddStatic(RegisteredListener listener)
    {
        if (!_staticRegisteredListeners.TryGetValue(listener.eventID, out var listeners))
            _staticRegisteredListeners[listener.eventID] = listeners = [];
        if (listeners.Exists(listener.Matches))
            Dbg.LogError(AlreadyExists(listener));
        else
            listeners.Add(listener);
    }

    private static void Unregister(RegisteredListener pattern)
    {
        if (!coreInstance.Exists())
            return;
        if (coreInstance._dispatchingStack == 0)
        {
            // The listener may have been added in a dispatch that has just ended.
            coreInstance.HandleListenerQueues();
            while (coreInstance.Remove(pattern)) { }
        }
        else if (coreInstance.Find(pattern) is not null
            || coreInstance._listenerQueue.Exists(queued => queued.IsAddition && queued.Listener.Matches(pattern)))
            coreInstance._listenerQueue.Add((pattern, false));
    }

    private static string AlreadyExists(RegisteredListener listener) =>
        $"Unable to add listener for {listener.TaggedEventName} with method {listener.MethodName} as it already exists";

    private ListenerList ListenersOf(string eventID)
    {
        if (!_registeredListeners.TryGetValue(eventID, out var listeners))
            _registeredListeners[eventID] = listeners = new ListenerList(eventID);
        return listeners;
    }

    private void Add(RegisteredListener listener)
    {
        if (Find(listener) is null)
            ListenersOf(listener.eventID).Add(listener);
        else
            LogError(AlreadyExists(listener));
    }

    private RegisteredListener? Find(RegisteredListener pattern) => ListenersOf(pattern.eventID).Find(pattern);

    private bool Remove(RegisteredListener pattern)
    {
        bool duringDispatch = _dispatchingStack > 0;
        bool removed = ListenersOf(pattern.eventID).Remove(pattern, leaveGap: duringDispatch);
        _hasGaps |= removed && duringDispatch;
        return removed;
    }

    private void CloseGaps()
    {
        _hasGaps = false;
        foreach (var listeners in _registeredListeners.Values)
            listeners.CloseGaps();
    }

    /// <summary>Carries out the queued additions and removals: before the next dispatch, even a nested one, or in the next frame.</summary>
    private void HandleListenerQueues()
    {
        if (_listenerQueue.Count == 0)
            return;
        foreach (var (listener, isAddition) in _listenerQueue)
        {
            string description = $"{listener.TaggedEventName} with method {listener.MethodName}";
            if (!isAddition && !Remove(listener))
                LogError($"Attempted to remove listener that doesn't already exist: {description}");
            else if (isAddition && Find(listener) is not null)
                LogError($"Attempted to add listener that already exists: {description}");
            else if (isAddition)
                Add(listener);
        }
        _listenerQueue.Clear();
    }
}
