/// <summary>The server's clock, in milliseconds since 1970.</summary>
public class ClockMessage : ServerMessage
{
    public ClockMessage(long serverTime) => ServerTime = serverTime;

    public ClockMessage(INetMessageReader data) : base(data) => ServerTime = data.ReadLong();

    public readonly long ServerTime;

    public override void Write(INetMessageWriter fields) => fields.WriteLong(ServerTime);
}

/// <summary>
/// When that happened which the client reports with its next command, in milliseconds of its own clock. A command can be held up on its way, so
/// its arrival says little about how long something lasted.
/// </summary>
public class ClientTimeMessage : ServerMessage
{
    public ClientTimeMessage(long time) => Time = time;

    public ClientTimeMessage(INetMessageReader data) : base(data) => Time = data.ReadLong();

    public long Time { get; }

    public override bool NoReset => true;

    public override void Write(INetMessageWriter fields) => fields.WriteLong(Time);
}

/// <summary>The node of the game server to which the player moves.</summary>
public class NodeHopDrainGoResponse : ServerMessage
{
    public NodeHopDrainGoResponse(string newIssIP) => this.newIssIP = newIssIP;

    public NodeHopDrainGoResponse(INetMessageReader data) : base(data) => newIssIP = data.ReadString();

    public readonly string newIssIP;

    public override void Write(INetMessageWriter fields) => fields.WriteString(newIssIP);
}
