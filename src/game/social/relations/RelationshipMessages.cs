// Messages about changes between this player and others. They are sent after the server has accepted the change.

public class UserFollowedMessage(RelationshipManager.Follow follow) : Message
{
    public readonly RelationshipManager.Follow follow = follow;
}

/// <summary>
/// Carries only the id, because the Follow has already left the manager's list when this is sent.
/// </summary>
public class UserUnfollowedMessage(string userUUID) : Message
{
    public readonly string userUUID = userUUID;
}

public class UserFavoritedMessage(RelationshipManager.Follow follow) : Message
{
    /// <summary>
    /// The manager's own object, not a copy: isFavorite is already true here and changes with later
    /// requests.
    /// </summary>
    public readonly RelationshipManager.Follow follow = follow;
}

public class UserUnfavoritedMessage(RelationshipManager.Follow follow) : Message
{
    public readonly RelationshipManager.Follow follow = follow;
}

public class UserBlockedMessage(RelationshipManager.Block block) : Message
{
    public readonly RelationshipManager.Block block = block;
}

/// <summary>
/// Sent only if a block was removed from the manager's list.
/// </summary>
public class UserUnblockedMessage(string userUUID) : Message
{
    public readonly string userUUID = userUUID;
}

/// <summary>A followed player came online or went offline.</summary>
public class UserOnlineStatusMessage(string userUUID, OnlineStatus onlineStatus) : Message
{
    public readonly string userUUID = userUUID;
    /// <summary>
    /// May equal the last known status, since a following list is announced entry by entry.
    /// </summary>
    public readonly OnlineStatus onlineStatus = onlineStatus;

    public bool IsOnline => onlineStatus != OnlineStatus.Offline;
}

public class FollowersAddedMessage(List<RelationshipManager.Follower> addedFollowers) : Message
{
    /// <summary>
    /// Never empty. With 13 followers known, page 2 is loaded again and its first 3 are left out.
    /// </summary>
    public readonly List<RelationshipManager.Follower> addedFollowers = addedFollowers;
}
