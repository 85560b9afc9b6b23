namespace Tamsel.Engine;

/// <summary>The part of an event that content wires.</summary>
[Authored]
public abstract class WiredCalls
{
    [Authored] private protected List<WiredCall> _calls = [];

    public int WiredCount => _calls.Count;

    /// <summary>The type of the value that the event passes on; none for an event without.</summary>
    internal virtual Type? Passes => null;

    internal void Wire(WiredCall call) => _calls.Add(call);

    private protected static void Guard(Delegate listener, Exception exception) => Log.Exception(exception, listener.Target as EngineObject);
}

/// <summary>One line of wiring: whom to call, which method, and the constant it gets, if any.</summary>
[Authored]
public sealed class WiredCall
{
    /// <summary>None for a static method.</summary>
    public EngineObject? target;

    /// <summary>For a static method its class stands before it: "GameLoop.Quit".</summary>
    public string method = "";
    public bool hasConstant;
    public CallValue constant;

    // Calls with a value of the event are bound once, so that a slider that is dragged allocates nothing.
    private Delegate? _bound;

    internal void Invoke()
    {
        if (Resolve(null) is { } found)
            Run(found);
    }

    internal void Invoke<T>(T value)
    {
        if (_bound is not Action<T> bound)
        {
            if (Resolve(hasConstant ? null : typeof(T)) is not { } found)
                return;
            if (hasConstant || found.Parameter != typeof(T) || found.Method.ReturnType != typeof(void))
            {
                if (found.Parameter is not null && !hasConstant)
                    CallableMethod.Watch(found.Method.Invoke(found.Method.IsStatic ? null : target, [value]));
                else
                    Run(found);
                return;
            }
            _bound = bound = found.Method.CreateDelegate<Action<T>>(found.Method.IsStatic ? null : target);
        }
        else if (target is { IsDead: true })
            return;
        bound(value);
    }

    private void Run(CallableMethod found) => found.Call(target!, hasConstant ? constant : default);

    /// <summary>The method; none if its target is gone.</summary>
    private CallableMethod? Resolve(Type? passed)
    {
        if (target is { IsDead: true })
            return null;
        int dot = method.IndexOf('.');
        var type = target?.GetType() ?? (dot > 0 ? TypeRegistry.Find(method[..dot]) : null);
        string name = target is null ? method[(dot + 1)..] : method;
        var found = type is null ? null : hasConstant ? CallableMethod.Find(type, name, constant.Kind) : CallableMethod.Find(type, name, passed);
        if (found is null)
            Log.Error($"An event calls {(target is null ? method : $"{type!.Name}.{method}")}, which is no [Callable] method.", target);
        return found;
    }
}
