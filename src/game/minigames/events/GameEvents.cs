// Events with which the parts of a game tell each other what happens. A listener ends with its component.

public sealed class GameEvent
{
    private readonly ListenerList<bool> _listeners = new();

    public void Listen(Component owner, Action call) => _listeners.Add(owner, _ => call());
    public void Raise() => _listeners.Call(true);
}

public sealed class NumberEvent
{
    private readonly ListenerList<int> _listeners = new();

    public void Listen(Component owner, Action<int> call) => _listeners.Add(owner, call);
    public void Raise(int number) => _listeners.Call(number);
}

public sealed class NumberPairEvent
{
    private readonly ListenerList<(int First, int Second)> _listeners = new();

    public void Listen(Component owner, Action<int, int> call) => _listeners.Add(owner, pair => call(pair.First, pair.Second));
    public void Raise(int first, int second) => _listeners.Call((first, second));
}
