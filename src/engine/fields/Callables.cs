namespace Tamsel.Engine;

/// <summary>The methods marked <see cref="CallableAttribute"/>, by class and name. Nothing else can be called by name.</summary>
public static class Callables
{
    /// <summary>Calls the method of that name on every component of an object that has it, as clip events do.</summary>
    /// <returns>Whether there was one.</returns>
    public static bool CallAll(SceneObject on, string method, CallValue value = default)
    {
        bool any = false;
        using var lease = ListPool<Component>.Take(out var components);
        components.AddRange(on.Components);
        foreach (var component in components)
            any |= component.Exists() && Call(component, method, value);
        return any;
    }

    /// <summary>Calls a method of one component, scene object or asset. A failure is logged.</summary>
    /// <returns>Whether it has such a method.</returns>
    public static bool Call(EngineObject on, string method, CallValue value = default)
    {
        if (CallableMethod.Find(on.GetType(), method, value.Kind) is not { } found)
            return false;
        try
        {
            found.Call(on, value);
        }
        catch (Exception exception)
        {
            Log.Exception(exception, on);
        }
        return true;
    }

    /// <summary>Whether a class has a callable method of that name that takes such a value, or none.</summary>
    public static bool Has(Type type, string method, CallValueKind value = CallValueKind.None) => CallableMethod.Find(type, method, value) is not null;
}
