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

    /// <summary>Calls what content wired, then the listeners of code. A failing one is logged and does not stop the others.</summary>
    public void Invoke()
    {
        // By index: a called method may wire or unwire.
        for (int i = 0; i < _calls.Count; i++)
        {
            try
            {
                _calls[i].Invoke();
            }
            catch (Exception exception)
            {
                Log.Exception(exception, _calls[i].target);
            }
        }
        foreach (var listener in Delegate.EnumerateInvocationList(_listeners))
        {
            try
            {
                listener();
            }
            catch (Exception exception)
            {
                Guard(listener, exception);
            }
        }
    }
}

/// <summary>The same with one value, which wired methods get unless content gives them a constant.</summary>
[Authored]
public class WiredEvent<T> : WiredCalls
{
    private Action<T>? _listeners;

    internal override Type Passes => typeof(T);

    public void Add(Action<T> listener) => _listeners += listener;
    public void Remove(Action<T> listener) => _listeners -= listener;

    /// <summary>Drops what code added; what content wired stays.</summary>
    public void RemoveAll() => _listeners = null;

    /// <summary>Calls what content wired, then the listeners of code. A failing one is logged and does not stop the others.</summary>
    public void Invoke(T value)
    {
        for (int i = 0; i < _calls.Count; i++)
        {
            try
            {
                _calls[i].Invoke(value);
            }
            catch (Exception exception)
            {
                Log.Exception(exception, _calls[i].target);
            }
        }
        foreach (var listener in Delegate.EnumerateInvocationList(_listeners))
        {
            try
            {
                listener(value);
            }
            catch (Exception exception)
            {
                Guard(listener, exception);
            }
        }
    }
}
