using Server;

/// <summary>An answer of the server to a game in the parlor, of which only the name has been read.</summary>
public sealed class ParlorGameMessage : ServerMessage
{
    public ParlorGameMessage(INetMessageReader data) : base(data) => (ParlorGameCmd, XtReaderData) = (data.ReadString(), data);

    public string ParlorGameCmd { get; }

    /// <summary>The message, with the command's own fields next.</summary>
    public INetMessageReader XtReaderData { get; }
}
