namespace Kx.Debug;

/// <summary>Makes a method, field or property a button of the developer console.</summary>
/// <param name="inGroup">Its group, with inner ones after a "/". One that begins with "/" lies in "General".</param>
/// <param name="inPersistent">It stays in the console when its object goes.</param>
[AttributeUsage(AttributeTargets.Method | AttributeTargets.Field | AttributeTargets.Property)]
public sealed class DebugButtonAttribute(string inName, string inGroup = "/", bool inPersistent = false, bool inCloseOnClick = false) : Attribute
{
    public string Name { get; } = inName;
    public string Group { get; } = inGroup.StartsWith('/') ? "General" + inGroup : inGroup;
    public bool Persistent { get; } = inPersistent;
    public bool CloseOnClick { get; } = inCloseOnClick;
}

/// <summary>Makes a static method a command of the developer console.</summary>
[AttributeUsage(AttributeTargets.Method, AllowMultiple = true)]
public sealed class ConsoleCommandAttribute(string inCommand, string inDescription) : Attribute
{
    public string Command { get; } = inCommand;
    public string Description { get; } = inDescription;
}

public static partial class DebugConsole
{
    public static void AddDebugButtons(object target) { }

    public static void RemoveDebugButtons(object target) { }
}
