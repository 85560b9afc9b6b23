using System.Runtime.CompilerServices;

public partial class CoreMessageManager
{
    /// <summary>
    /// The listeners of one key in the order of their registration. Calling them costs little more than calling the
    /// callbacks directly, because nearly all of a key are of one kind: without tags, and taking just the class that is sent.
    /// </summary>
    private sealed class ListenerList(string key)
    {
        internal readonly string Key = key;
        private readonly List<RegisteredListener?> _listeners = [];
        private Delegate?[] _callbacks = new Delegate?[4];
        private int _count;

        private Type? _keyType;

        /// <summary>All callbacks take the class that the key names, and no listener has a tag.</summary>
        private bool _isPlain = true;
        private bool _hasGaps;
        private int _changes;

        /// <summary>The key is the name of this class. If it is another one's too, callbacks are checked one by one.</summary>
        internal ListenerList For(Type keyType)
        {
            _keyType = _keyType is null || _keyType == keyType ? keyType : typeof(void);
            _isPlain = _listeners.TrueForAll(IsPlain);
            return this;
        }

        private bool IsPlain(RegisteredListener? listener) =>
            listener is null || listener.tag.Length == 0 && listener.messageType == _keyType;

        internal RegisteredListener? Find(RegisteredListener like) => _listeners.Find(listener => listener?.Matches(like) == true);

        internal int Count => _listeners.Count(listener => listener is not null);

        internal void Add(RegisteredListener listener)
        {
            if (_count == _callbacks.Length)
                Array.Resize(ref _callbacks, _count * 2);
            _changes++;
            _callbacks[_count++] = listener.callback;
            _listeners.Add(listener);
            _isPlain &= IsPlain(listener);
        }

        /// <param name="leavesGap">A dispatch walks over the list: nobody may change places.</param>
        internal bool Remove(RegisteredListener like, bool leavesGap)
        {
            int place = _listeners.FindIndex(listener => listener?.Matches(like) == true);
            if (place < 0)
                return false;
            _listeners[place] = null;
            _callbacks[place] = null;
            _changes++;
            _hasGaps = true;
            if (!leavesGap)
                CloseGaps();
            return true;
        }

        internal void CloseGaps()
        {
            if (!_hasGaps)
                return;
            var kept = _listeners.FindAll(static listener => listener is not null);
            Clear();
            foreach (var listener in kept)
                Add(listener!);
        }

        /// <summary>A dispatch that is under way ends with it.</summary>
        internal void Clear()
        {
            _listeners.Clear();
            Array.Clear(_callbacks);
            _count = 0;
            _changes++;
            _isPlain = true;
            _hasGaps = false;
        }

        // --- Calling --------------------------------------------------------------------------------------------

        /// <summary>For a message that is sent under its class.</summary>
        internal void CallPlain<T>(T message, string tag) where T : class, IMessage
        {
            int next = 0;
            while (next < _count)
            {
                try
                {
                    // The guard stands outside the loop; a listener that joins meanwhile is called too.
                    if (_isPlain && !_hasGaps)
                    {
                        var callbacks = _callbacks;
                        int changes = _changes;
                        for (int end = _count; next < end && changes == _changes;)
                            Unsafe.As<Action<T>>(callbacks[next++])!(message);
                        continue;
                    }
                    CallEach(ref next, message, tag);
                }
                catch (Exception exception)
                {
                    Report(exception, next - 1);
                }
            }
        }

        internal void Call(IMessage message, string tag)
        {
            int next = 0;
            while (next < _count)
            {
                try
                {
                    CallEach(ref next, message, tag);
                }
                catch (Exception exception)
                {
                    Report(exception, next - 1);
                }
            }
        }

        private void Report(Exception exception, int place) =>
            Dbg.LogException(exception, place < _listeners.Count ? _listeners[place]?.target as EngineObject : null);

        private void CallEach(ref int next, IMessage message, string tag)
        {
            while (next < _count)
            {
                var listener = _listeners[next++];
                if (listener is not null && (listener.tag.Length == 0 || listener.tag == tag))
                    listener.Invoke(message);
            }
        }
    }
}
