namespace Tamsel.Engine;

/// <summary>Calls methods by name, as content does. Only methods marked with <see cref="CallableAttribute"/> can be called.</summary>
public static class Callables
{
    /// <summary>Calls a method on all components of an object that have it. Clip events work this way.</summary>
    /// <returns>False if no component has the method.</returns>
    public static bool CallAll(SceneObject on, string method, CallValue value = default)
    {
        bool any = false;
        using var lease = ListPool<Component>.Take(out var components);
        components.AddRange(on.Components);
        foreach (var component in components)
            any |= component.Exists() && Call(component, method, value);
        return any;
    }

    /// <summary>Calls a method of a component, scene object or asset. Exceptions are logged.</summary>
    /// <returns>False if there is no such method.</returns>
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

    /// <summary>True if a class has a callable method with this name that takes such a value, or no value.</summary>
    public static bool Has(Type type, string method, CallValueKind value = CallValueKind.None) =>
        CallableMethod.Find(type, method, value) is not null;
}
