/// <summary>Kinds of <see cref="WorldObjectBroadcastMessage"/>.</summary>
public class WorldObjectBroadcastSubCmd;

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
