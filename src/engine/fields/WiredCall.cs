namespace Tamsel.Engine;

/// <summary>One method that an event calls, with an optional constant as its value.</summary>
[Authored]
public sealed class WiredCall
{
    /// <summary>The object to call. Null for a static method.</summary>
    public EngineObject? target;

    /// <summary>The name of the method. Static methods have their class in front: "GameLoop.Quit".</summary>
    public string method = "";
    public bool hasConstant;
    public CallValue constant;

    // The delegate is kept, so that events with a value don't allocate memory each time, as while a slider is dragged.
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
                    CallableMethod.LogFailure(found.Method.Invoke(found.Method.IsStatic ? null : target, [value]));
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

    /// <summary>Finds the method. Null if the target was destroyed.</summary>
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
