/// <summary>Sent when another player's creature has appeared in the room.</summary>
public class NetworkedAvatarSpawnedMessage : Message
{
    public required Avatar_Network Avatar;
    public required WorldObjectInfoMessage InfoMessage;
}

/// <summary>Asks for a bubble over a player's creature, or for its removal.</summary>
/// <param name="subCmd">One of <see cref="WorldObjectBroadcastSubCmd.OverheadBubble"/>.</param>
public class OverheadBubbleMessage(string subCmd, string userUUID, string? questDefId) : TaggedMessage(userUUID)
{
    public readonly string SubCmd = subCmd;
    public readonly string UserUUID = userUUID;
    public readonly string? QuestDefId = questDefId;
}
