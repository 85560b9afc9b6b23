using Kx.Debug;

/// <summary>
/// Keeps the players whom this player follows, marks as favourites and blocks. These lists change only after the server has
/// accepted a request.
/// </summary>
public partial class RelationshipManager : SingletonManagerBase<RelationshipManager>
{
    /// <summary>Another player whom this player follows.</summary>
    public class Follow(string userUUID, bool isFavorite, DateTime followedAt)
    {
        public readonly string userUUID = userUUID;
        public bool isFavorite { get; internal set; } = isFavorite;
        public readonly DateTime followedAt = followedAt;
    }

    /// <summary>Another player who follows this player.</summary>
    public class Follower(string userUUID, bool isFavorite)
    {
        public readonly string userUUID = userUUID;
        public readonly bool isFavorite = isFavorite;
    }

    public class Block(string userUUID, DateTime blockedAtTime)
    {
        public readonly string userUUID = userUUID;
        public readonly DateTime blockedAtTime = blockedAtTime;
    }

    private enum Relation { Follow, Favorite, Block }

    /// <summary>What the player wants of a relation that the server is changing now.</summary>
    private sealed class Wish
    {
        internal bool IsOn;
        internal readonly TaskCompletionSource Done = new();
    }

    private const int Created = 201, Ok = 200, NoAnswer = -1;

    /// <summary>After this many seconds without an answer, players learn what the game is waiting for.</summary>
    private const float LongestSilence = 3;

    [Authored, ChartDef("Localization")] private string _confirmUnfollowTitleDefId = LocalizationDefDefines.RELATION_UNFOLLOW;
    [Authored, ChartDef("Localization")] private string _confirmUnfollowMessageDefId = LocalizationDefDefines.RELATION_UNFOLLOWMESSAGE;
    [Authored, ChartDef("Localization")] private string _confirmUnfollowYesDefId = LocalizationDefDefines.RELATION_UNFOLLOWYES;
    [Authored, ChartDef("Localization")] private string _confirmUnfollowNoDefId = LocalizationDefDefines.RELATION_UNFOLLOWNO;

    private readonly List<Follow> _follows = [];
    private readonly List<Block> _blocks = [];
    private readonly Dictionary<string, bool> _blockChecks = [];
    private readonly List<string> _blockChecksInProgress = [];

    private readonly Dictionary<(Relation, string UserId), Wish> _wishes = [];

    public IReadOnlyList<Follow> Follows => _follows;

    /// <summary>False until the server has sent the followed players.</summary>
    public bool HasLoadedFollows { get; private set; }

    public IReadOnlyList<Block> Blocks => _blocks;

    public override void Init()
    {
        base.Init();
        DebugConsole.AddDebugButtons(this);
        this.Listen<LoginCompleteMessage>(OnLoginComplete);
        this.Listen<RelationshipFollowOnlineStatusUpdateResponse>(OnStatusUpdate);
        this.Listen<RelationshipFollowingListResponse>(OnFollowingList);
        this.Listen<UserBlockedMessage>(OnUserBlocked);
    }

    public override void Deinit()
    {
        base.Deinit();
        DebugConsole.RemoveDebugButtons(this);
    }

    private void OnLoginComplete(LoginCompleteMessage message) => RefreshFollows().FireAndForget();

    private void OnUserBlocked(UserBlockedMessage message) =>
        ShowPopupAbout(message.block.userUUID, LocalizationDefDefines.RELATION_BLOCKED, LocalizationDefDefines.RELATION_BLOCKEDMESSAGE,
            "<color=#FCFF76>", "</color>").FireAndForget();

    /// <summary>Shows a popup. "{0}" in the text becomes the name of another player.</summary>
    private static async Task ShowPopupAbout(string uuid, string titleId, string textId, string before = "", string behind = "")
    {
        var user = await UserManager.GetUserInfoAsync(uuid);
        string text = LocalizationChartData.GetString(textId).Replace("{0}", before + Markup.Literal(user?.Name) + behind);
        CoreWindowManager.QueueOkWindow(LocalizationChartData.GetString(titleId), text, CoreWindowManager.QueuePriority.Medium);
    }

    public static bool UserIsFollowed(string userId) => GetFollow(userId) is not null;

    public static Follow? GetFollow(string userId) => instance.OrNull()?._follows.Find(follow => follow.userUUID == userId);

    /// <summary>Loads the followed players. If that fails, the old list stays.</summary>
    /// <returns>Whether the server has answered.</returns>
    public async Task<bool> RefreshFollows()
    {
        if (UserManager.Me is null)
            return false;
        var answer = await RelationshipSrvHandler.RequestFollows();
        if (!answer.IsSuccess || !answer.value.IsSuccess || !this.Exists())
            return false;
        HasLoadedFollows = true;
        _follows.Clear();
        foreach (var item in answer.value.followItems)
        {
            _follows.Add(new Follow(item.uuid, item.favorite, item.CreatedAt));
            UserIsOnline(item.uuid).FireAndForget();
        }
        return true;
    }

    /// <summary>
    /// Changes a relation until it is as the player wants it. They may click again before the server has answered, and requests can overtake each
    /// other. So there is only one at a time, and the game shows only what has come of the last one.
    /// </summary>
    /// <param name="ask">Asks the server. Returns what shows the change in the game; null if the server hasn't made it.</param>
    private static async Task Change(Relation relation, string userId, bool isOn, Func<bool, Task<Action?>> ask)
    {
        var manager = instance.OrFail();
        if (manager._wishes.TryGetValue((relation, userId), out var wish))
        {
            wish.IsOn = isOn;
            await wish.Done.Task;
            return;
        }
        manager._wishes[(relation, userId)] = wish = new Wish { IsOn = isOn };
        Action? show = null;
        try
        {
            do
            {
                isOn = wish.IsOn;
                var answer = ask(isOn);
                if (!await AsyncUtils.WaitFor(() => answer.IsCompleted, LongestSilence))
                {
                    NotificationManager.instance.OrNull()?.AddGameplayNotification(
                        new Notification(null, null).SetMessageTextByDefId(LocalizationDefDefines.CONNECTION_CONTACTINGSERVER));
                }
                var change = await answer;
                show = change ?? show;
                if (change is null)
                    break;
            }
            while (wish.IsOn != isOn && manager.Exists());
            if (manager.Exists())
                show?.Invoke();
        }
        finally
        {
            manager._wishes.Remove((relation, userId));
            wish.Done.SetResult();
        }
    }

    [DebugButton("Follow User", "Relationships")]
    public static Task FollowUser(string userId) => Change(Relation.Follow, userId, true, isOn => AskToFollow(userId, isOn));

    [DebugButton("Unfollow User", "Relationships")]
    public static Task UnfollowUser(string userId) => Change(Relation.Follow, userId, false, isOn => AskToFollow(userId, isOn));

    private static async Task<Action?> AskToFollow(string userId, bool follows)
    {
        if (!follows)
        {
            return !IsDone((await RelationshipSrvHandler.UnfollowUser(userId)).status, Ok) ? null : () =>
            {
                if (GetFollow(userId) is { } former && instance!._follows.Remove(former))
                    CoreMessageManager.SendMessage(new UserUnfollowedMessage(userId));
            };
        }
        int result = (await RelationshipSrvHandler.FollowUser(userId)).status;
        if (result is not (Created or NoAnswer))
        {
            await ShowPopupAbout(userId, LocalizationDefDefines.RELATION_NOTFOLLOWED, LocalizationDefDefines.RELATION_NOTFOLLOWEDMESSAGE);
            return null;
        }
        if (!IsDone(result, Created))
            return null;
        var status = await RelationshipOnlineStatusXtHandler.RequestOnlineStatus(userId);
        return () =>
        {
            var manager = instance!;
            if (status is not null)
                manager._onlineStatuses[userId] = new CachedOnlineStatus(status.onlineStatus);
            if (UserIsFollowed(userId))
                return;
            var follow = new Follow(userId, false, CoreDateUtils.Now);
            manager._follows.Add(follow);
            CoreMessageManager.SendMessage(new UserFollowedMessage(follow));
        };
    }

    /// <summary>Asks the player whether to stop following somebody, and does so after "yes".</summary>
    public static void ConfirmUnfollowUser(string userId)
    {
        var manager = instance.OrFail();
        UI_Window_YesNoPopup.OpenWindow(Text(manager._confirmUnfollowTitleDefId), Text(manager._confirmUnfollowMessageDefId),
            Text(manager._confirmUnfollowYesDefId), Text(manager._confirmUnfollowNoDefId), yes =>
            {
                if (yes)
                    UnfollowUser(userId).FireAndForget();
            });

        static string Text(string id) => LocalizationChartData.GetString(id);
    }

    /// <summary>Tells the player if the server hasn't changed a relation. Otherwise they would rely on it, for example on a block.</summary>
    /// <returns>Whether the server has done what it was asked for.</returns>
    private static bool IsDone(int status, int expected)
    {
        if (status != expected && !Core.IsResetting)
        {
            UI_Window_OkErrorPopup.QueueWindow("", LocalizationChartData.GetString(
                status == NoAnswer ? LocalizationDefDefines.UI_NOANSWER : LocalizationDefDefines.UI_FAILED));
        }
        return status == expected;
    }

    [DebugButton("Favorite User", "Relationships")]
    public static Task FavoriteUser(string userId) => Change(Relation.Favorite, userId, true, isOn => AskForFavorite(userId, isOn));

    [DebugButton("Unfavorite User", "Relationships")]
    public static Task UnfavoriteUser(string userId) => Change(Relation.Favorite, userId, false, isOn => AskForFavorite(userId, isOn));

    private static async Task<Action?> AskForFavorite(string userId, bool isFavorite)
    {
        bool isDone = isFavorite ? IsDone((await RelationshipSrvHandler.FavoriteUser(userId)).status, Created)
            : IsDone((await RelationshipSrvHandler.UnfavoriteUser(userId)).status, Ok);
        return !isDone ? null : () =>
        {
            if (GetFollow(userId) is not { } follow || follow.isFavorite == isFavorite)
                return;
            follow.isFavorite = isFavorite;
            if (isFavorite)
                CoreMessageManager.SendMessage(new UserFavoritedMessage(follow));
            else
                CoreMessageManager.SendMessage(new UserUnfavoritedMessage(follow));
        };
    }

    /// <summary>
    /// Makes another player a favourite, or no longer one, after a click on the star beside their name. Only followed players can be favourites,
    /// so the star of another one also follows them.
    /// </summary>
    /// <param name="star">The row or window with the star.</param>
    /// <param name="userId">The other player.</param>
    /// <param name="isFavorite">What the star shows since the click.</param>
    /// <param name="refresh">Shows the star as it is now. If the server has refused, that switches it back.</param>
    public static async Task SetFavorite(Component star, string userId, bool isFavorite, Action refresh)
    {
        if (isFavorite && !UserIsFollowed(userId))
            await FollowUser(userId);
        if (UserIsFollowed(userId))
            await (isFavorite ? FavoriteUser(userId) : UnfavoriteUser(userId));
        if (star.Exists())
            refresh();
    }

    [DebugButton("Block User", "Relationships")]
    public static Task BlockUser(string userId) => Change(Relation.Block, userId, true, isOn => AskToBlock(userId, isOn));

    [DebugButton("Unblock User", "Relationships")]
    public static Task UnblockUser(string userId) => Change(Relation.Block, userId, false, isOn => AskToBlock(userId, isOn));

    private static async Task<Action?> AskToBlock(string userId, bool blocks)
    {
        if (!blocks)
        {
            return !IsDone((await RelationshipSrvHandler.UnblockUser(userId)).status, Ok) ? null : () =>
            {
                if (instance!._blocks.RemoveAll(block => block.userUUID == userId) == 0)
                    return;
                instance._blockChecks[userId] = false;
                CoreMessageManager.SendMessage(new UserUnblockedMessage(userId));
            };
        }
        var answer = await RelationshipSrvHandler.BlockUser(userId);
        return !IsDone(answer.status, Created) ? null : () =>
        {
            var manager = instance!;
            // The game's clock can be ahead of the server's, and messages have the server's time.
            var blockedAt = answer.value.BlockedAt;
            var block = new Block(userId, blockedAt == default ? CoreDateUtils.Now : blockedAt);
            manager._blocks.RemoveAll(known => known.userUUID == userId);
            manager._blocks.Add(block);
            manager._blockChecks[userId] = true;
            CoreMessageManager.SendMessage(new UserBlockedMessage(block));
        };
    }

    /// <summary>Asks the server whether a player is blocked. Callers that ask at the same time share one request.</summary>
    public static async Task<bool> UserIsBlocked(string userId)
    {
        var manager = instance.OrFail();
        if (manager._blockChecksInProgress.Contains(userId))
            await Pause.Until(() => !manager._blockChecksInProgress.Contains(userId));
        if (manager._blockChecks.TryGetValue(userId, out bool known))
            return known;
        manager._blockChecksInProgress.Add(userId);
        try
        {
            var answer = await RelationshipSrvHandler.CheckIsBlocked(userId);
            // The request failed, so store nothing. The next call asks again.
            if (answer.body?.StartsWith('{') != true)
                return manager._blockChecks.GetValueOrDefault(userId);
            bool isBlocked = manager._blockChecks[userId] = answer.value.IsBlocked;
            if (isBlocked && !manager._blocks.Exists(block => block.userUUID == userId))
                manager._blocks.Add(new Block(userId, answer.value.BlockedAt));
            return isBlocked;
        }
        finally
        {
            manager._blockChecksInProgress.Remove(userId);
        }
    }
}
