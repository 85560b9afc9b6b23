using Server;

namespace Tamsel.Server;

/// <summary>
/// Marks a method of a server part, <c>(Player player, XtReader fields)</c>: it handles a command of players who are logged
/// in, in a turn of its own. If it throws, nothing has happened, and the connection ends.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
internal sealed class CommandAttribute(XtCmd command) : Attribute
{
    public XtCmd Command { get; } = command;
}
