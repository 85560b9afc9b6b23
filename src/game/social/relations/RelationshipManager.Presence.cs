using Kx.Waiters;

// Which players are online, and the list of those who follow this player.
public partial class RelationshipManager
{
    private const int FOLLOWER_PAGE_SIZE = 10;
    private const float FOLLOWERS_ALL_CACHED_COOLDOWN = 10;
    private const float ONLINE_CACHE_LIFETIME = 30;

    public class CachedOnlineStatus(OnlineStatus status)
    {
        public readonly OnlineStatus status = status;
        public readonly double cachedAtTime = Clock.RealTime;

        public bool IsExpired => Clock.RealTime > cachedAtTime + ONLINE_CACHE_LIFETIME;
        public bool IsOnline => status != OnlineStatus.Offline;
    }

    private readonly Dictionary<string, CachedOnlineStatus> _onlineStatuses = [];
    private readonly List<Follower> _followers = [];
    private bool _requestingFollowers;

    /// <summary>How often the followers were forgotten. Answers to requests from before that are ignored.</summary>
    private int _timesCleared;

    /// <summary>True after a page without new followers. Stops further requests for a few seconds.</summary>
    private bool _allFollowersCached;

    /// <summary>The followers that were loaded so far.</summary>
    public IReadOnlyList<Follower> Followers => _followers;

    private void OnFollowingList(RelationshipFollowingListResponse list)
    {
        // The list also comes after a lost connection. Somebody may have left meanwhile, and windows still show them as online.
        for (int i = 0; i < list.FollowedUUIDs.Count; i++)
            NoteStatus(list.FollowedUUIDs[i], list.FollowedOnlineStatuses[i]);
    }

    private void OnStatusUpdate(RelationshipFollowOnlineStatusUpdateResponse update) => NoteStatus(update.userUUID, update.onlineStatus);

    private void NoteStatus(string userId, OnlineStatus status)
    {
        _onlineStatuses[userId] = new CachedOnlineStatus(status);
        CoreMessageManager.SendMessage(new UserOnlineStatusMessage(userId, status));
    }

    /// <summary>Asks the server whether a player is online. An answer is used again for half a minute.</summary>
    public static async Task<bool> UserIsOnline(string userId)
    {
        if (string.IsNullOrEmpty(userId))
            return false;
        var manager = instance.OrFail();
        if (manager._onlineStatuses.GetValueOrDefault(userId) is { IsExpired: false } cached)
            return cached.IsOnline;
        // The first answer may have been lost with the connection.
        if ((await RelationshipOnlineStatusXtHandler.RequestOnlineStatus(userId)
            ?? await RelationshipOnlineStatusXtHandler.RequestOnlineStatus(userId)) is not { } answer)
        {
            // No answer comes over a lost connection.
            if (NetworkManager.IsLoggedIn)
                manager.OrNull()?.LogError($"Uh Oh something went wrong when requesting online status for user {userId}!!!");
            return false;
        }
        return (manager._onlineStatuses[userId] = new CachedOnlineStatus(answer.onlineStatus)).IsOnline;
    }

    /// <summary>Returns the last known status without asking the server, however old that is.</summary>
    public static bool UserIsOnlineImmediate(string userId) =>
        !string.IsNullOrEmpty(userId) && instance.OrFail()._onlineStatuses.GetValueOrDefault(userId) is { IsOnline: true };

    /// <returns>The player's id, or null if nobody has this name.</returns>
    public static async Task<string?> SearchForPlayer(string displayName) =>
        await RelationshipOnlineStatusXtHandler.RequestFindPlayerUUID(displayName) is { success: true } found ? found.foundUUID : null;

    /// <summary>Loads the next page of followers, unless a request is running or the last page had no new ones.</summary>
    /// <returns>False if the server has not answered.</returns>
    public async Task<bool> RequestAdditionalFollowers()
    {
        if (UserManager.Me is null || _requestingFollowers || _allFollowersCached)
            return true;
        _requestingFollowers = true;
        int timesCleared = _timesCleared;
        try
        {
            // The last page may have been incomplete. Load it again, and skip the followers that are known already.
            int known = _followers.Count % FOLLOWER_PAGE_SIZE;
            var answer = await RelationshipSrvHandler.RequestFollowers(_followers.Count / FOLLOWER_PAGE_SIZE + 1, FOLLOWER_PAGE_SIZE);
            if (!answer.IsSuccess || !answer.value.IsSuccess || !this.Exists() || timesCleared != _timesCleared)
                return false;
            List<Follower> added = [.. answer.value.followerItems.Skip(known).Select(static item => new Follower(item.uuid, item.favorite))];
            _followers.AddRange(added);
            if (added.Count > 0)
                CoreMessageManager.SendMessage(new FollowersAddedMessage(added));
            else
            {
                _allFollowersCached = true;
                WaitController.DoAfterWait(FOLLOWERS_ALL_CACHED_COOLDOWN, () => _allFollowersCached = false).SetID(this);
            }
            return true;
        }
        finally
        {
            if (timesCleared == _timesCleared)
                _requestingFollowers = false;
        }
    }

    /// <summary>Forgets the loaded followers. The next request begins with the first page, even if one is still running.</summary>
    public void ClearFollowersCache()
    {
        _timesCleared++;
        _followers.Clear();
        _requestingFollowers = _allFollowersCached = false;
    }
}
