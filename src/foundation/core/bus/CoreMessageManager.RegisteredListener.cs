using System.Reflection;

public partial class CoreMessageManager
{
    /// <summary>A callback with the key and the tag of the messages that it hears.</summary>
    public abstract class RegisteredListener(string eventID, string tag, Delegate callback)
    {
        public readonly string eventID = eventID;
        public readonly string tag = tag;
        public readonly object? target = callback.Target;
        private readonly MethodInfo _method = callback.Method;

        internal abstract void Invoke(IMessage message);

        /// <summary>True for the same method on the same object. Callbacks without an object (static methods) never match.</summary>
        internal bool Matches(RegisteredListener other) => target is not null && ReferenceEquals(target, other.target)
            && _method == other._method && tag == other.tag && eventID == other.eventID;

        internal string TaggedEventName => $"{EventName(eventID)}_{tag}";
        internal string MethodName => $"{_method.DeclaringType?.Name}.{_method.Name}";
    }

    private sealed class RegisteredListener<T>(string eventID, string tag, Action<T> action)
        : RegisteredListener(eventID, tag, action) where T : class, IMessage
    {
        private readonly Action<T> _action = action;

        internal override void Invoke(IMessage message) => _action((T)message);
    }

    /// <summary>The name of the <see cref="CoreEventID"/> constant with this value; "NULL" for all other keys.</summary>
    private static string EventName(string eventID)
    {
        foreach (var constant in typeof(CoreEventID).GetFields())
        {
            if (constant.GetRawConstantValue() is string value && value == eventID)
                return constant.Name;
        }
        return "NULL";
    }
}
