using System.Reflection;

namespace Server;

/// <summary>The name under which a command travels.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class CmdAttribute(string cmd) : Attribute
{
    public readonly string cmd = cmd;
}

public static class XtCmdEx
{
    private static readonly Dictionary<XtCmd, string> _names = Enum.GetValues<XtCmd>().ToDictionary(command => command, FindName);

    /// <summary>The name that travels; a command without one travels under its member's name.</summary>
    public static string Cmd(XtCmd command) => _names.GetValueOrDefault(command) ?? command.ToString();

    private static string FindName(XtCmd command) =>
        typeof(XtCmd).GetField(command.ToString())!.GetCustomAttribute<CmdAttribute>()?.cmd ?? command.ToString();
}
