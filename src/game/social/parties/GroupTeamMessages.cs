/// <summary>The player leads a party now.</summary>
public class RequestGroupTeamCreateSuccessMessage : Message;

/// <summary>The player has joined a party.</summary>
public class RequestGroupTeamJoinSuccessMessage(UserInfo[] groupTeamMembers) : Message
{
    /// <summary>Everybody in the party whose name is known.</summary>
    public readonly UserInfo[] groupTeamMembers = groupTeamMembers;
}

/// <summary>The party that the player wanted to join is full or gone.</summary>
public class RequestGroupTeamJoinFailedMessage : Message;

/// <summary>Somebody else has joined the player's party.</summary>
public class GroupTeamUserJoinedMessage(UserInfo userInfo) : Message
{
    public readonly UserInfo userInfo = userInfo;
}

/// <summary>Somebody else has left the player's party.</summary>
public class GroupTeamUserLeftMessage(UserInfo userInfo) : Message
{
    public readonly UserInfo userInfo = userInfo;
}

/// <summary>The player is in no party any more.</summary>
public class GroupTeamLeaveMessage : Message;

/// <summary>A short way to listen for all changes of the player's party. The listener ends with its component's object.</summary>
public static class PartyListeners
{
    public static void ListenForParty(this Component owner, Action onChanged)
    {
        owner.Listen<RequestGroupTeamCreateSuccessMessage>(_ => onChanged());
        owner.Listen<RequestGroupTeamJoinSuccessMessage>(_ => onChanged());
        owner.Listen<GroupTeamUserJoinedMessage>(_ => onChanged());
        owner.Listen<GroupTeamUserLeftMessage>(_ => onChanged());
        owner.Listen<GroupTeamLeaveMessage>(_ => onChanged());
    }
}
