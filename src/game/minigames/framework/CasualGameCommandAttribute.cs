/// <summary>
/// Marks a method of a <see cref="CasualGame{T}"/>. It gets all commands of the server with this name, and has either no parameter or a
/// class derived from <see cref="CasualGameCommand"/>.
/// </summary>
[AttributeUsage(AttributeTargets.Method, AllowMultiple = true)]
public sealed class CasualGameCommandAttribute(string command) : Attribute
{
    public string Command { get; } = command;
}
