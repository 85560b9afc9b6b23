namespace Kx.Debug;

/// <summary>Makes a method, field or property a button of the developer console.</summary>
/// <param name="inGroup">The button's group. A "/" separates inner groups; a name that begins with "/" belongs to "General".</param>
/// <param name="inPersistent">If true, the button stays in the console when its object is destroyed.</param>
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
