/// <summary>Keeps used messages by class, so that those sent many times a second need not be created each time.</summary>
public class MessagePool(int defaultPoolSize)
{
    private readonly Dictionary<Type, Stack<Message?>> _messagePool = [];
    private readonly Dictionary<Type, int> _poolSizes = [];
    private readonly int _defaultPoolSize = defaultPoolSize;

    /// <summary>Gives a message back for later use. The message is dropped if the pool is full.</summary>
    public void AddMessageToPool<T>(T message) where T : Message
    {
        if (!_messagePool.TryGetValue(typeof(T), out var free))
            free = CreatePool(typeof(T), _defaultPoolSize);
        if (free.Count < _poolSizes[typeof(T)])
            free.Push(message);
    }

    /// <summary>Takes a message out of the pool. Null if the pool is empty: the caller then creates one.</summary>
    public T? RemoveMessageFromPool<T>() where T : Message
    {
        if (!_messagePool.TryGetValue(typeof(T), out var free) || !free.TryPop(out var message) || message is null)
            return null;
        if (message is T match)
            return match;
        Dbg.LogError("Type mismatch between RemoveMessageFromPool call and message stored in pool! "
            + $"{typeof(T).Name} was asked for, a {message.GetType().Name} was stored");
        return null;
    }

    /// <summary>Sets how many messages of a class the pool keeps. The size can only grow.</summary>
    [NotYetUsed("For messages that come in large numbers.")]
    public void SetPoolSize<T>(int size) where T : Message
    {
        if (!_poolSizes.TryGetValue(typeof(T), out int current))
            CreatePool(typeof(T), size);
        else if (size < current)
            Dbg.LogError($"Cannot reduce size of existing pool! {typeof(T).Name}");
        else
            _poolSizes[typeof(T)] = size;
    }

    public Stack<Message?> CreatePool(Type type, int capacity)
    {
        if (_messagePool.TryGetValue(type, out var existing))
        {
            Dbg.LogError($"Trying to create Message Pool that is already present! {type.Name}");
            return existing;
        }
        _poolSizes[type] = capacity;
        return _messagePool[type] = new Stack<Message?>(capacity);
    }
}
