/// <summary>The kinds of <see cref="WorldObjectBroadcastMessage"/>.</summary>
public static class WorldObjectBroadcastSubCmd
{
    public static class OverheadBubble
    {
        /// <summary>Shows an invitation to join a group over a player's creature.</summary>
        public const string GroupTeamJoin = "obgtj";

        /// <summary>Removes the invitation.</summary>
        public const string GroupTeamJoinCancel = "obgtjc";
    }
}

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
