/// <summary>An object of the room, new or changed.</summary>
public partial class WorldObjectInfoMessage : Message
{
    /// <summary>Stands behind the fields of every object: what follows is for its own kind.</summary>
    public INetMessageReader? Data;

    public string Id = "";
    public string DefId = "";

    /// <summary>Empty for objects without an owner.</summary>
    public string OwnerId = "";
    public WorldObjectMoveNodeData LastMove;
}

/// <summary>Where the player's own creature appears.</summary>
public partial class WorldObjectInfoAvatarLocalMessage : Message
{
    public Vector3 SpawnPosition;
    public Quaternion SpawnRotation;
}

public partial class WorldObjectMoveMessage : TaggedMessage
{
    public string ObjectId = "";
    public WorldObjectMoveNodeData Node;

    public override string GetTag() => ObjectId;
}

public partial class WorldObjectActionMessage : TaggedMessage
{
    public string ObjectId = "";
    public string ActionDefId = "";

    public override string GetTag() => ObjectId;
}

public partial class WorldObjectDeleteMessage : TaggedMessage
{
    public string ObjectId = "";

    public override string GetTag() => ObjectId;
}

public partial class WorldObjectBroadcastMessage : TaggedMessage
{
    public string SubCmd = "";
    public string ObjectId = "";
    public string QuestDefId = "";

    public override string GetTag() => ObjectId;
}

/// <summary>The answer to a glide that the player began or ended.</summary>
public partial class WorldObjectGlideMessage : Message
{
    public bool validated;
}

/// <summary>Where a player's creature returns to.</summary>
public partial class WorldObjectRecievedRespawnMessage : TaggedMessage
{
    public string UserUUID = "";
    public Vector3 position;
    public Quaternion rotation;
    public bool isMe;

    public override string GetTag() => UserUUID;
}

/// <summary>Another player's creature has come into the room.</summary>
public partial class NetworkedAvatarSpawnedMessage : Message
{
    public required Avatar_Network Avatar;
    public required WorldObjectInfoMessage InfoMessage;
}
