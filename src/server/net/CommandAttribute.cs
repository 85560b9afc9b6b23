using Server;

namespace Tamsel.Server;

/// <summary>
/// Marks a method of a server part that handles a command of players who are logged in. It takes the player and the message (a class
/// of the protocol), and runs in a turn of its own. If it throws, the turn changes nothing, and the player goes on.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
internal sealed class CommandAttribute(XtCmd command) : Attribute
{
    public XtCmd Command { get; } = command;

    /// <summary>How many ordinary commands this one counts as. Clients that send too much are read more slowly.</summary>
    public double Weight { get; init; } = 1;

    /// <summary>Clients that send this command with more characters lose their connection.</summary>
    public int MaxLength { get; init; } = 8000;
}
