using System.Numerics;

/// <summary>
/// A new or changed object of the room. More fields follow for some kinds of objects. The client reads them from
/// <see cref="ServerMessage.Data"/>.
/// </summary>
[RoutedMessage(XtCmd.WorldObjectInfo)]
public class WorldObjectInfoMessage : ServerMessage
{
    private readonly IXtDataWriter? _details;

    /// <param name="details">An <see cref="AvatarDetails"/> or <see cref="ThingDetails"/>; null for objects without more to say.</param>
    public WorldObjectInfoMessage(string id, string defId, string ownerId, WorldObjectMoveNodeData lastMove, IXtDataWriter? details) =>
        (Id, DefId, OwnerId, LastMove, _details) = (id, defId, ownerId, lastMove, details);

    public WorldObjectInfoMessage(INetMessageReader data) : base(data) =>
        (Id, DefId, OwnerId, LastMove) = (data.ReadString(), data.ReadDefId(), data.ReadString(), WorldObjectMoveNodeData.Read(data));

    public string Id { get; }
    public string DefId { get; }

    /// <summary>Empty for objects without an owner.</summary>
    public string OwnerId { get; }
    public WorldObjectMoveNodeData LastMove { get; }

    public override void Write(INetMessageWriter fields)
    {
        fields.WriteString(Id).WriteDefId(DefId).WriteString(OwnerId);
        LastMove.Write(fields);
        _details?.WriteData(fields);
    }
}

/// <summary>What the server adds for the creature of a player.</summary>
/// <param name="Look">JSON.</param>
/// <param name="IsHostingGroupTeam">The player looks for others to do a quest with.</param>
public readonly record struct AvatarDetails(string Look, string Name, bool IsHostingGroupTeam, string? HostingQuestDefId = null) : IXtDataWriter
{
    public static AvatarDetails Read(INetMessageReader data) =>
        new(data.ReadString(), data.ReadString(), data.ReadBool(), data.HasNext ? data.ReadDefId() : null);

    public void WriteData(INetMessageWriter writer)
    {
        writer.WriteString(XtText.JsonToField(Look)).WriteString(Name).WriteBool(IsHostingGroupTeam);
        if (HostingQuestDefId is not null)
            writer.WriteDefId(HostingQuestDefId);
    }
}

/// <summary>What the server adds for a thing that can be used up.</summary>
/// <param name="CoolDown">Seconds until it can be used again.</param>
/// <param name="IsUsed">It is used up for good.</param>
public readonly record struct ThingDetails(long CoolDown, bool IsUsed) : IXtDataWriter
{
    public static ThingDetails Read(INetMessageReader data) => new(data.ReadLong(), data.ReadBool());

    public void WriteData(INetMessageWriter writer) => writer.WriteLong(CoolDown).WriteBool(IsUsed);
}

/// <summary>Where the player's own creature appears.</summary>
[RoutedMessage(XtCmd.WorldObjectInfoAvatarLocal)]
public class WorldObjectInfoAvatarLocalMessage : ServerMessage
{
    public WorldObjectInfoAvatarLocalMessage(Vector3 position, Quaternion rotation) => (SpawnPosition, SpawnRotation) = (position, rotation);

    public WorldObjectInfoAvatarLocalMessage(INetMessageReader data) : base(data) =>
        (SpawnPosition, SpawnRotation) = (data.ReadVector3(), data.ReadQuaternion());

    public Vector3 SpawnPosition { get; }
    public Quaternion SpawnRotation { get; }

    public override void Write(INetMessageWriter fields) => fields.WriteVector3(SpawnPosition).WriteQuaternion(SpawnRotation);
}
