using System.Diagnostics.CodeAnalysis;

/// <summary>A track whose clips call methods of the components of its object.</summary>
public class TimelineEventTrack : TimelineTrack;

/// <summary>Calls a method when the timeline comes to this clip.</summary>
public sealed class TimelineEventClip : TimelineClip
{
    public TimelineEventBehaviour template = new();

    protected override void Enter(Director director, SceneObject on) => template.OnBehaviourPlay(on);
}

/// <summary>Which method a <see cref="TimelineEventClip"/> calls. Only methods marked with <see cref="CallableAttribute"/> can be called.</summary>
[Authored]
public class TimelineEventBehaviour
{
    private const string NoHandler = "none";
    private const char Separator = '|';

    /// <summary>The assembly, the full name of the component's class and the method, with "|" between them. "none" or empty for no method.</summary>
    public string HandlerKey = "";
    public bool IsMethodWithParam;
    public string ArgValue = "";

    private static bool IsEmpty(string key) => key.Length == 0 || key.Equals(NoHandler, StringComparison.OrdinalIgnoreCase);

    internal void OnBehaviourPlay(SceneObject? target) =>
        GetInvocationInfo(target, HandlerKey, IsMethodWithParam)?.Invoke(IsMethodWithParam, ArgValue);

    /// <returns>Null if the key names no method.</returns>
    public static TimelineEventInvocationInfo? GetInvocationInfo(SceneObject? target, string methodKey, bool methodWitharg)
    {
        if (!GetBehaviourAndMethod(target, methodKey, out var behaviour, out string name))
            return null;
        var method = behaviour.GetType().GetMethods().FirstOrDefault(method => method.Name == name && method.ReturnType == typeof(void)
            && method.GetParameters().Length == (methodWitharg ? 1 : 0) && method.IsDefined(typeof(CallableAttribute), true));
        return new TimelineEventInvocationInfo(methodKey, behaviour, method);
    }

    /// <exception cref="InvalidOperationException">The key has not three parts, or there is no such component.</exception>
    public static bool GetBehaviourAndMethod(SceneObject? target, string key, [NotNullWhen(true)] out Component? targetBehaviour,
        out string methodName)
    {
        (targetBehaviour, methodName) = (null, "");
        if (IsEmpty(key))
            return false;
        if (key.Split(Separator) is not [var assembly, { Length: > 0 } typeName, { Length: > 0 } method])
            throw new InvalidOperationException($"Unable to parse callback method: {key}");
        if (!target.Exists())
            throw new InvalidOperationException($"No target set for key {key}");
        var type = Type.GetType($"{typeName}, {assembly}");
        methodName = method;
        targetBehaviour = target.Components.FirstOrDefault(component =>
            component.GetType().FullName == typeName || type?.IsInstanceOfType(component) == true);
        return targetBehaviour.Exists() ? true
            : throw new InvalidOperationException($"Unable to find target behaviour: key {key} typename {typeName}");
    }
}
