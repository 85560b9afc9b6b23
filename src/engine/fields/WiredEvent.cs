namespace Tamsel.Engine;

/// <summary>
/// An event that calls the methods set up in content, and listeners added by code. Copies of an object keep only the former.
/// Declare it with <c>= new()</c>.
/// </summary>
[Authored]
public class WiredEvent : WiredCalls
{
    private Action? _listeners;

    /// <summary>Whether anything happens when the event is raised.</summary>
    public bool HasListeners => _calls.Count > 0 || _listeners is not null;

    public void Add(Action listener) => _listeners += listener;
    public void Remove(Action listener) => _listeners -= listener;

    /// <summary>Removes the listeners added by code. The methods set up in content stay.</summary>
    public void RemoveAll() => _listeners = null;

    /// <summary>Calls the methods set up in content, then the listeners added by code. If one fails, the others are still called.</summary>
    public void Invoke()
    {
        // A called method may change the list.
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
                LogFailure(listener, exception);
            }
        }
    }
}

/// <summary>An event with a value. Methods set up in content get this value, unless they have a constant.</summary>
[Authored]
public class WiredEvent<T> : WiredCalls
{
    private Action<T>? _listeners;

    internal override Type Passes => typeof(T);

    public void Add(Action<T> listener) => _listeners += listener;
    public void Remove(Action<T> listener) => _listeners -= listener;

    /// <summary>Removes the listeners added by code. The methods set up in content stay.</summary>
    public void RemoveAll() => _listeners = null;

    /// <summary>Calls the methods set up in content, then the listeners added by code. If one fails, the others are still called.</summary>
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
                LogFailure(listener, exception);
            }
        }
    }
}
