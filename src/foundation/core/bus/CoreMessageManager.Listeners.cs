using System.Reflection;

// Who listens, and how listeners come and go while messages are on their way.
public partial class CoreMessageManager
{
    /// <summary>In the order in which their keys appeared; copied into each new bus.</summary>
    private static readonly OrderedDictionary<string, List<RegisteredListener>> _staticRegisteredListeners = [];

    /// <summary>What was asked for while a dispatch ran, in that order: who goes and comes back in one dispatch has come back.</summary>
    private readonly List<(RegisteredListener Listener, bool Comes)> _listenerQueue = [];

    /// <summary>Lists hold places of removed listeners, left open because a dispatch walks over them.</summary>
    private bool _hasGaps;

    public abstract class RegisteredListener(string eventID, string tag, Delegate callback)
    {
        public readonly string eventID = eventID;
        public readonly string tag = tag;
        public readonly object? target = callback.Target;
        internal readonly Delegate callback = callback;
        private readonly MethodInfo _method = callback.Method;

        /// <summary>What the callback takes.</summary>
        internal abstract Type messageType { get; }

        internal abstract void Invoke(IMessage message);

        /// <summary>The same function on the same object. A callback without an object is like no other, not even itself.</summary>
        internal bool Matches(RegisteredListener other) => target is not null && ReferenceEquals(target, other.target)
            && _method == other._method && tag == other.tag && eventID == other.eventID;

        internal string TaggedEventName => $"{EventName(eventID)}_{tag}";
        internal string MethodName => $"{_method.DeclaringType?.Name}.{_method.Name}";
    }

    private sealed class RegisteredListener<T>(string eventID, string tag, Action<T> action)
        : RegisteredListener(eventID, tag, action) where T : class, IMessage
    {
        internal override Type messageType => typeof(T);

        internal override void Invoke(IMessage message) => ((Action<T>)callback)((T)message);
    }

    /// <summary>The constant that holds an event id; "NULL" for all other keys.</summary>
    private static string EventName(string eventID)
    {
        foreach (var constant in typeof(CoreEventID).GetFields())
        {
            if (constant.GetRawConstantValue() is string value && value == eventID)
                return constant.Name;
        }
        return "NULL";
    }

    // --- Registration -------------------------------------------------------------------------------------------

    public static void AddListener<T>(Action<T> callback, string tag = "") where T : class, IMessage =>
        Register(new RegisteredListener<T>(TypeKey<T>.Name, tag, callback));

    public static void AddListener<T>(string eventID, Action<T> callback, string tag = "") where T : class, IMessage =>
        Register(new RegisteredListener<T>(eventID, tag, callback));

    public static void AddListener(string eventID, Action<Message> callback, string tag = "") => AddListener<Message>(eventID, callback, tag);

    /// <summary>Registers with this bus and with every one to come: a core reset does not end it.</summary>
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
            coreInstance.Add(listener);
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

    private static void Unregister(RegisteredListener like)
    {
        if (!coreInstance.Exists())
            return;
        if (coreInstance._dispatchingStack == 0)
            while (coreInstance.Remove(like)) { }
        else if (coreInstance.Find(like) is not null || coreInstance._listenerQueue.Exists(queued => queued.Comes && queued.Listener.Matches(like)))
            coreInstance._listenerQueue.Add((like, false));
    }

    private static string AlreadyExists(RegisteredListener listener) =>
        $"Unable to add listener for {listener.TaggedEventName} with method {listener.MethodName} as it already exists";

    // --- The live table -----------------------------------------------------------------------------------------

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

    private RegisteredListener? Find(RegisteredListener like) => ListenersOf(like.eventID).Find(like);

    private bool Remove(RegisteredListener like)
    {
        bool duringDispatch = _dispatchingStack > 0;
        bool removed = ListenersOf(like.eventID).Remove(like, leavesGap: duringDispatch);
        _hasGaps |= removed && duringDispatch;
        return removed;
    }

    private void CloseGaps()
    {
        _hasGaps = false;
        foreach (var listeners in _registeredListeners.Values)
            listeners.CloseGaps();
    }

    /// <summary>Carries out what was asked for while a dispatch ran: before the next dispatch, also one inside it, or in the next frame.</summary>
    private void HandleListenerQueues()
    {
        if (_listenerQueue.Count == 0)
            return;
        foreach (var (listener, comes) in _listenerQueue)
        {
            string who = $"{listener.TaggedEventName} with method {listener.MethodName}";
            if (!comes && !Remove(listener))
                LogError($"Attempted to remove listener that doesn't already exist: {who}");
            else if (comes && Find(listener) is not null)
                LogError($"Attempted to add listener that already exists: {who}");
            else if (comes)
                Add(listener);
        }
        _listenerQueue.Clear();
    }
}
