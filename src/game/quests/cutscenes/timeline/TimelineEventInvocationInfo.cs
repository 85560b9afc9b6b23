using System.Reflection;

/// <summary>A method of a component that a timeline calls.</summary>
/// <param name="key">The key by which the method was found.</param>
/// <param name="targetBehaviour">The component.</param>
/// <param name="methodInfo">If null, the calls do nothing.</param>
public class TimelineEventInvocationInfo(string key, Component targetBehaviour, MethodInfo? methodInfo)
{
    /// <summary>The types that an argument can have. Enums are allowed too.</summary>
    public static readonly Type[] SupportedTypes = [typeof(string), typeof(float), typeof(int), typeof(bool)];

    public string Key { get; } = key;
    public Component TargetBehaviour { get; } = targetBehaviour;
    public MethodInfo? MethodInfo { get; } = methodInfo;

    /// <param name="isSingleArg">Whether the method takes the value.</param>
    /// <param name="value">Converted to the type that the method takes. Text that doesn't fit becomes 0 or false.</param>
    public void Invoke(bool isSingleArg, string value)
    {
        if (!isSingleArg)
        {
            InvokeNoArgs();
            return;
        }
        if (MethodInfo?.GetParameters() is not [{ ParameterType: var type }])
            return;
        if (type.IsEnum)
            InvokEnum(value.ConvertToType<int>());
        else if (type == typeof(string))
            Invoke(value);
        else if (type == typeof(int))
            Invoke(value.ConvertToType<int>());
        else if (type == typeof(float))
            Invoke(value.ConvertToType<float>());
        else if (type == typeof(bool))
            Invoke(value.ConvertToType<bool>());
        else
            Dbg.LogError($"Could not parse argument value {value} for method {MethodInfo.Name}. Ignoring");
    }

    public void Invoke(object value) => Call([value]);

    public void InvokEnum(int value) => Call([Enum.ToObject(MethodInfo!.GetParameters()[0].ParameterType, value)]);

    public void InvokeNoArgs() => Call(null);

    private void Call(object?[]? arguments)
    {
        try
        {
            MethodInfo?.Invoke(TargetBehaviour, BindingFlags.DoNotWrapExceptions, null, arguments, null);
        }
        catch (Exception exception)
        {
            Dbg.LogError($"Exception while executing timeline event {MethodInfo!.Name} {exception}", TargetBehaviour);
        }
    }
}
