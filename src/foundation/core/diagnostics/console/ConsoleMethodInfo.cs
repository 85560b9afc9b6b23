using System.Reflection;

namespace Kx.Debug;

/// <summary>A command or button of the developer console.</summary>
/// <param name="instance">The object to call the method on; null for static methods.</param>
/// <param name="command">What is typed, or the button's label.</param>
public sealed class ConsoleMethodInfo(
    MethodInfo method, Type[] parameterTypes, object? instance, string signature, string command, string group, bool closeOnClick)
{
    public MethodInfo method { get; } = method;
    public Type[] parameterTypes { get; } = parameterTypes;
    public object? instance { get; } = instance;
    public string signature { get; } = signature;
    public string command { get; } = command;
    public string group { get; } = group;
    public bool closeOnClick { get; } = closeOnClick;

    /// <summary>False if the method's object no longer exists.</summary>
    public bool IsValid() => method.IsStatic || (instance is EngineObject target ? target.Exists() : instance is not null);

    /// <summary>Calls the method. If it throws, the exception is logged.</summary>
    public object? Call(params object?[] arguments)
    {
        if (!IsValid())
        {
            Dbg.LogError($"The object of \"{command}\" doesn't exist any more.");
            return null;
        }
        try
        {
            return method.Invoke(instance, arguments);
        }
        catch (TargetInvocationException failure) when (failure.InnerException is { } cause)
        {
            Dbg.LogException(cause);
            return null;
        }
    }
}
