namespace Kx.Debug;

/// <summary>Makes a method a button of the developer console.</summary>
/// <param name="inGroup">The button's group. A "/" separates inner groups; a name that begins with "/" belongs to "General".</param>
/// <param name="inPersistent">True for static methods that are always listed. The others are listed while an object has registered itself.</param>
[AttributeUsage(AttributeTargets.Method)]
public sealed class DebugButtonAttribute(string inName, string inGroup = "/", bool inPersistent = false, bool inCloseOnClick = false) : Attribute
{
    public string Name { get; } = inName;
    public string Group { get; } = inGroup.StartsWith('/') ? "General" + inGroup : inGroup;
    public bool Persistent { get; } = inPersistent;
    public bool CloseOnClick { get; } = inCloseOnClick;
}

/// <summary>Shows a field or property in the developer console, where it can be changed unless it is read-only.</summary>
/// <param name="inName">If empty, the member's own name is shown.</param>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class DebugFieldAttribute(string inName, string inGroup, bool inReadonly = false, bool inPersistent = false) : Attribute
{
    public string Name { get; } = inName;
    public string Group { get; } = inGroup;
    public bool Readonly { get; } = inReadonly;
    public bool Persistent { get; } = inPersistent;
}

/// <summary>Makes a static method a command of the developer console.</summary>
[AttributeUsage(AttributeTargets.Method, AllowMultiple = true)]
public sealed class ConsoleCommandAttribute(string inCommand, string inDescription) : Attribute
{
    public string Command { get; } = inCommand;
    public string Description { get; } = inDescription;
}
