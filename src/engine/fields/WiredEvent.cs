namespace Tamsel.Engine;

/// <summary>
/// An event that content wires to callable methods and that code can listen to. Copies keep what content wired
/// and drop what code added. Declare it with <c>= new()</c>.
/// </summary>
[Authored]
public class WiredEvent : WiredCalls
{
    private Action? _listeners;

    public void Add(Action listener) => _listeners += listener;
    public void Remove(Action listener) => _listeners -= listener;

    /// <summary>Drops what code added; what content wired stays.</summary>
    public void RemoveAll() => _listeners = null;

    public void Invoke() => throw new NotImplementedException();
}

/// <summary>The same with one value, which wired methods get unless content gives them a constant.</summary>
[Authored]
public class WiredEvent<T> : WiredCalls
{
    private Action<T>? _listeners;

    public void Add(Action<T> listener) => _listeners += listener;
    public void Remove(Action<T> listener) => _listeners -= listener;

    /// <summary>Drops what code added; what content wired stays.</summary>
    public void RemoveAll() => _listeners = null;

    public void Invoke(T value) => throw new NotImplementedException();
}
