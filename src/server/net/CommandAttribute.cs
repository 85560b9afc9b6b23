using Server;

namespace Tamsel.Server;

/// <summary>
/// Marks a method of a server part that handles a command of players who are logged in, in a turn of its own. It takes the
/// player and the message, a class of the protocol. If it throws, nothing has happened, and the connection ends.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
internal sealed class CommandAttribute(XtCmd command) : Attribute
{
    public XtCmd Command { get; } = command;
}
