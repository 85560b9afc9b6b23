/// <summary>The answer to a glide that the player began or ended.</summary>
public class WorldObjectGlideMessage : ServerMessage
{
    public WorldObjectGlideMessage(bool validated) => this.validated = validated;

    public WorldObjectGlideMessage(INetMessageReader data) : base(data) => validated = data.ReadBool();

    public bool validated { get; }

    public override void Write(INetMessageWriter fields) => fields.WriteBool(validated);
}

/// <summary>The player flies into an updraft that carries several, or out of it.</summary>
public class GlideEnterExitRequest : ServerMessage
{
    public GlideEnterExitRequest(string updraftUUID, bool isEntering) => (UpdraftUUID, IsEntering) = (updraftUUID, isEntering);

    public GlideEnterExitRequest(INetMessageReader data) : base(data) => (UpdraftUUID, IsEntering) = (data.ReadString(), data.ReadBool());

    public string UpdraftUUID { get; }
    public bool IsEntering { get; }

    public override void Write(INetMessageWriter fields) => fields.WriteString(UpdraftUUID).WriteBool(IsEntering);
}

/// <summary>How many players an updraft carries now.</summary>
public class WorldObjectGlideEnterExitMessage : ServerMessage, ITaggedMessage
{
    public WorldObjectGlideEnterExitMessage(string updraftUUID, int players) => (UUID, numPlayersInVolume) = (updraftUUID, players);

    public WorldObjectGlideEnterExitMessage(INetMessageReader data) : base(data) => (UUID, numPlayersInVolume) = (data.ReadString(), data.ReadInt());

    public string UUID { get; }
    public int numPlayersInVolume { get; }

    public string GetTag() => UUID;

    public override void Write(INetMessageWriter fields) => fields.WriteString(UUID).WriteInt(numPlayersInVolume);
}
