/// <summary>Short ways to listen for changes between this player and others. The listeners end with their component's object.</summary>
public static class RelationshipListeners
{
    /// <summary>Calls back with a player's id when this player follows or unfollows them, or changes whether they are a favourite.</summary>
    public static void ListenForFollows(this Component owner, Action<string> onChanged)
    {
        owner.Listen<UserFollowedMessage>(message => onChanged(message.follow.userUUID));
        owner.Listen<UserUnfollowedMessage>(message => onChanged(message.userUUID));
        owner.Listen<UserFavoritedMessage>(message => onChanged(message.follow.userUUID));
        owner.Listen<UserUnfavoritedMessage>(message => onChanged(message.follow.userUUID));
    }

    /// <summary>Calls back with a player's id and whether this player blocks them now.</summary>
    public static void ListenForBlocks(this Component owner, Action<string, bool> onChanged)
    {
        owner.Listen<UserBlockedMessage>(message => onChanged(message.block.userUUID, true));
        owner.Listen<UserUnblockedMessage>(message => onChanged(message.userUUID, false));
    }
}
