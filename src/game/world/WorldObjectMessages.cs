using EActorType = NetworkedObjectInfo.EActorType;

/// <summary>An object of the room, new or changed. What its class adds follows in <see cref="ServerMessage.Data"/>.</summary>
[RoutedMessage(XtCmd.WorldObjectInfo)]
public class WorldObjectInfoMessage(INetMessageReader data) : ServerMessage(data)
{
    public string Id { get; } = data.ReadString();
    public string DefId { get; } = data.ReadDefId();

    /// <summary>Empty for objects without an owner.</summary>
    public string OwnerId { get; } = data.ReadString();
    public WorldObjectMoveNodeData LastMove { get; } = WorldObjectMoveNodeData.Read(data);
}

/// <summary>Where the player's own creature appears.</summary>
[RoutedMessage(XtCmd.WorldObjectInfoAvatarLocal)]
public class WorldObjectInfoAvatarLocalMessage(INetMessageReader data) : ServerMessage(data)
{
    public Vector3 SpawnPosition { get; } = data.ReadVector3();
    public Quaternion SpawnRotation { get; } = data.ReadQuaternion();
}

/// <summary>A message about one object: only that object hears it. Subclasses read on in their constructors, after the id.</summary>
public abstract class WorldObjectMessage(INetMessageReader? data) : ServerMessage(data), ITaggedMessage
{
    public string ObjectId { get; } = data?.ReadString() ?? "";

    public string GetTag() => ObjectId;
}

public class WorldObjectMoveMessage : WorldObjectMessage
{
    public WorldObjectMoveMessage(INetMessageReader data) : base(data) => Node = WorldObjectMoveNodeData.Read(data);

    /// <summary>Made here, for an object that it is handed to directly.</summary>
    internal WorldObjectMoveMessage(WorldObjectMoveNodeData node) : base(null) => Node = node;

    public WorldObjectMoveNodeData Node { get; }
}

public class WorldObjectActionMessage : WorldObjectMessage
{
    public WorldObjectActionMessage(INetMessageReader data) : base(data) => ActionDefId = data.ReadString();

    public string ActionDefId { get; }
}

/// <summary>A player begins to interact with an object.</summary>
public class WorldObjectActionStartMessage : WorldObjectMessage
{
    public WorldObjectActionStartMessage(INetMessageReader data) : base(data) => userUUID = data.ReadString();

    public string userUUID { get; }
}

public class WorldObjectActionCancelMessage(INetMessageReader data) : WorldObjectMessage(data);

public class WorldObjectActionFinishMessage : WorldObjectMessage
{
    public WorldObjectActionFinishMessage(INetMessageReader data) : base(data)
    {
        if ((EActorType)data.ReadInt() is EActorType.treasure or EActorType.harvestItem or EActorType.dailyQuest)
            interactableState = data.ReadEnum<InteractableState>();
    }

    /// <summary>Only things that can be used up say how they are afterwards.</summary>
    public InteractableState interactableState { get; }
}

[RoutedMessage(XtCmd.WorldObjectDelete)]
public class WorldObjectDeleteMessage(INetMessageReader data) : WorldObjectMessage(data);

/// <summary>Something about an object that everybody in the room is told.</summary>
[RoutedMessage(XtCmd.WorldObjectBroadcast)]
public class WorldObjectBroadcastMessage(INetMessageReader data) : ServerMessage(data), ITaggedMessage
{
    public string SubCmd { get; } = data.ReadString();
    public string ObjectId { get; } = data.ReadString();

    /// <summary>None unless it is about a quest.</summary>
    public string? QuestDefId { get; } = data.HasNext ? data.ReadDefId() : null;

    public string GetTag() => ObjectId;
}

/// <summary>Kinds of broadcasts.</summary>
public class WorldObjectBroadcastSubCmd;

/// <summary>The answer to a glide that the player began or ended.</summary>
public class WorldObjectGlideMessage(INetMessageReader data) : ServerMessage(data)
{
    public bool validated { get; } = data.ReadBool();
}

/// <summary>How many players an updraft carries now.</summary>
public class WorldObjectGlideEnterExitMessage(INetMessageReader data) : ServerMessage(data), ITaggedMessage
{
    public string UUID { get; } = data.ReadString();
    public int numPlayersInVolume { get; } = data.ReadInt();

    public string GetTag() => UUID;
}

/// <summary>Where a player's creature returns to.</summary>
public class WorldObjectRecievedRespawnMessage(INetMessageReader data) : ServerMessage(data), ITaggedMessage
{
    public string UserUUID { get; } = data.ReadString();
    public Vector3 position { get; } = data.ReadVector3();
    public Quaternion rotation { get; } = data.ReadQuaternion();
    public bool isMe => UserManager.Me?.UUID == UserUUID;

    public string GetTag() => UserUUID;
}

/// <summary>Another player's creature has come into the room.</summary>
public class NetworkedAvatarSpawnedMessage : Message
{
    public required Avatar_Network Avatar;
    public required WorldObjectInfoMessage InfoMessage;
}

/// <summary>Something to show over a player's creature.</summary>
public class OverheadBubbleMessage(string subCmd, string userUUID, string? questDefId) : TaggedMessage(userUUID)
{
    public readonly string SubCmd = subCmd;
    public readonly string UserUUID = userUUID;
    public readonly string? QuestDefId = questDefId;
}
