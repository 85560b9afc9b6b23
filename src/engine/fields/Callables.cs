namespace Tamsel.Engine;

/// <summary>The methods marked <see cref="CallableAttribute"/>, by class and name. Nothing else can be called by name.</summary>
public static class Callables
{
    /// <summary>Calls the method of that name on every component of an object that has it, as clip events do.</summary>
    /// <returns>Whether there was one.</returns>
    public static bool CallAll(SceneObject on, string method, CallValue value = default) => throw new NotImplementedException();

    /// <summary>Calls a method of one component, scene object or asset. A failure is logged.</summary>
    /// <returns>Whether it has such a method.</returns>
    public static bool Call(EngineObject on, string method, CallValue value = default) => throw new NotImplementedException();

    /// <summary>Whether a class has a callable method of that name that takes such a value.</summary>
    public static bool Has(Type type, string method, CallValueKind value = CallValueKind.None) => throw new NotImplementedException();
}
