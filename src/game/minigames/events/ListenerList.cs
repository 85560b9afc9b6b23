/// <summary>Methods of components. They are called at once and in order, as long as their components exist.</summary>
internal sealed class ListenerList<T>
{
    private readonly List<(Component Owner, Action<T> Call)> _listeners = [];

    public void Add(Component owner, Action<T> call)
    {
        _listeners.RemoveAll(static listener => !listener.Owner.Exists());
        _listeners.Add((owner, call));
    }

    /// <summary>If one fails, the others are still called.</summary>
    public void Call(T value)
    {
        // A listener may add further listeners while it is called.
        for (int i = 0; i < _listeners.Count; i++)
        {
            var (owner, call) = _listeners[i];
            try
            {
                if (owner.Exists())
                    call(value);
            }
            catch (Exception problem)
            {
                Dbg.LogException(problem, owner);
            }
        }
    }
}
