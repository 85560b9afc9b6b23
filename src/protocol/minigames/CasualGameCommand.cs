/// <summary>
/// A message between a running game and its side of the server. Its first field is a command that only this game knows. Each game has a class
/// for each of its messages: it reads its fields from <see cref="Data"/> in the constructor that takes a reader, and writes them in
/// <see cref="WriteFields"/>.
/// </summary>
public class CasualGameCommand : ServerMessage
{
    /// <summary>A message to be sent. Commands without fields need no class of their own.</summary>
    public CasualGameCommand(string command) => Command = command;

    /// <summary>Reads the message from its beginning, so several objects can be made from one message.</summary>
    public CasualGameCommand(INetMessageReader received) : base(new XtReader(received.Data, XtReader.FirstField)) => Command = Data.ReadString();

    public string Command { get; }

    /// <summary>The received message, with the command's own fields next.</summary>
    public new INetMessageReader Data => base.Data ?? throw new InvalidOperationException($"\"{Command}\" was not received, so it has no data.");

    public sealed override void Write(INetMessageWriter fields)
    {
        fields.WriteString(Command);
        WriteFields(fields);
    }

    protected virtual void WriteFields(INetMessageWriter fields) { }
}
