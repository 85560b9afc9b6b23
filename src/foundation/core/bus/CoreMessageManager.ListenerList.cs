public partial class CoreMessageManager
{
    /// <summary>The listeners of one key, in the order of their registration.</summary>
    private sealed class ListenerList(string key)
    {
        internal readonly string Key = key;

        /// <summary>Removals during a dispatch leave null, so that the other listeners keep their places.</summary>
        private readonly List<RegisteredListener?> _listeners = [];

        internal int Count => _listeners.Count(listener => listener is not null);

        internal RegisteredListener? Find(RegisteredListener pattern) => _listeners.Find(listener => listener?.Matches(pattern) == true);

        internal void Add(RegisteredListener listener) => _listeners.Add(listener);

        internal bool Remove(RegisteredListener pattern, bool leaveGap)
        {
            int index = _listeners.FindIndex(listener => listener?.Matches(pattern) == true);
            if (index < 0)
                return false;
            if (leaveGap)
                _listeners[index] = null;
            else
                _listeners.RemoveAt(index);
            return true;
        }

        internal void CloseGaps() => _listeners.RemoveAll(static listener => listener is null);

        /// <summary>Removes all listeners. A dispatch that is running ends.</summary>
        internal void Clear() => _listeners.Clear();

        internal void Call(IMessage message, string tag)
        {
            // The count is read each time: listeners that are added meanwhile are called too.
            for (int i = 0; i < _listeners.Count; i++)
            {
                var listener = _listeners[i];
                if (listener is null || listener.tag.Length > 0 && listener.tag != tag)
                    continue;
                try
                {
                    listener.Invoke(message);
                }
                catch (Exception exception)
                {
                    Dbg.LogException(exception, listener.target as EngineObject);
                }
            }
        }
    }
}
