/*
 * Sends a player's follow, favourite and block changes to the web service and reads the lists of
 * follows and followers. Changes go through Post or Delete, which share one URL form, so setting
 * and clearing a relation differ only in the HTTP verb. List requests pass through List, which
 * reshapes the answer before it is turned into a response object. The response classes keep the
 * server's times as text, and their date properties parse them on first use through ParseOnce.
 */
using System.Globalization;

/// <summary>Talks to the web service that stores which players follow and block each other.</summary>
public static class RelationshipSrvHandler
{
    [Authored]
    public class RelationshipResponse
    {
        public string error = "";

        /// <summary>
        /// Success is judged by the error text alone; the HTTP status plays no part here.
        /// </summary>
        public bool IsSuccess => string.IsNullOrEmpty(error);
    }

    public class FollowUserResponse : RelationshipResponse;
    public class UnfollowUserResponse : RelationshipResponse;
    public class FavoriteUserResponse : RelationshipResponse;
    public class UnfavoriteUserResponse : RelationshipResponse;

    public class BlockUserResponse : RelationshipResponse
    {
        public string created_at = "";
        private DateTime _blockedAt;

        /// <summary>The server's time of the block. The smallest date if an older server doesn't say it.</summary>
        public DateTime BlockedAt => ParseOnce(ref _blockedAt, created_at);
    }

    public class UnblockUserResponse : RelationshipResponse;

    [Authored]
    public class CheckIsBlockedResponse
    {
        public string created_at = "";
        public string error = "";
        private DateTime _blockedAt;

        /// <summary>
        /// The service answers a missing block with an error text, so any such text reads as "not
        /// blocked".
        /// </summary>
        public bool IsBlocked => string.IsNullOrEmpty(error);
        public DateTime BlockedAt => ParseOnce(ref _blockedAt, created_at);
    }

    public class ListFollowsResponse : RelationshipResponse
    {
        [Authored]
        public class FollowItem
        {
            public string uuid = "";
            public bool favorite;
            public string created_at = "";
            public string updated_at = "";
            private DateTime _createdAt, _updatedAt;

            public DateTime CreatedAt => ParseOnce(ref _createdAt, created_at);
            public DateTime UpdatedAt => ParseOnce(ref _updatedAt, updated_at);
        }

        public FollowItem[] followItems = [];
    }

    public class ListFollowersResponse : RelationshipResponse
    {
        [Authored]
        public class FollowerItem
        {
            public string uuid = "";
            public bool favorite;
        }

        public FollowerItem[] followerItems = [];
    }

    /// <summary>
    /// Text without an offset is taken as UTC, and text with one is converted: 12:00+02:00 becomes
    /// 10:00 UTC.
    /// </summary>
    private static DateTime ParseOnce(ref DateTime parsed, string text)
    {
        // The default date marks "not parsed yet". A failed parse leaves it in place, so the next
        // read tries again; after a success, later changes of the text go unnoticed.
        if (parsed == default)
            DateTime.TryParse(text, CultureInfo.InvariantCulture, DateTimeStyles.AssumeUniversal | DateTimeStyles.AdjustToUniversal, out parsed);
        return parsed;
    }

    /// <summary>
    /// The environment must be set before any request is built, or this throws.
    /// </summary>
    private static string Host => NetworkManager.Environment!.serviceApiHost;

    /// <summary>
    /// Escaping keeps the id within one path segment: "follow" with "a/b" gives /r/follow/a%2Fb.
    /// </summary>
    private static string Url(string relation, string userId) => $"{Host}/r/{relation}/{Uri.EscapeDataString(userId)}";

    private static Task<WWWResponse<T>> Post<T>(string relation, string userId) where T : new() =>
        SecurityController.ChangeWithAccountToken(() => WebUtils.PostAsync<T>(Url(relation, userId), null, true));

    private static Task<WWWResponse<T>> Delete<T>(string relation, string userId) where T : new() =>
        SecurityController.ChangeWithAccountToken(() => WebUtils.DeleteAsync<T>(Url(relation, userId), null, true));

    public static Task<WWWResponse<FollowUserResponse>> FollowUser(string userId) => Post<FollowUserResponse>("follow", userId);
    public static Task<WWWResponse<UnfollowUserResponse>> UnfollowUser(string userId) => Delete<UnfollowUserResponse>("follow", userId);
    public static Task<WWWResponse<FavoriteUserResponse>> FavoriteUser(string userId) => Post<FavoriteUserResponse>("favorite", userId);
    public static Task<WWWResponse<UnfavoriteUserResponse>> UnfavoriteUser(string userId) => Delete<UnfavoriteUserResponse>("favorite", userId);
    public static Task<WWWResponse<BlockUserResponse>> BlockUser(string userId) => Post<BlockUserResponse>("block", userId);
    public static Task<WWWResponse<UnblockUserResponse>> UnblockUser(string userId) => Delete<UnblockUserResponse>("block", userId);
    public static Task<WWWResponse<CheckIsBlockedResponse>> CheckIsBlocked(string userId) =>
        SecurityController.SendWithAccountToken(() => WebUtils.GetAsync<CheckIsBlockedResponse>(Url("block", userId), true));

    /// <summary>
    /// The name must equal the response's array field, as it becomes the JSON key.
    /// </summary>
    public static Task<WWWResponse<ListFollowsResponse>> RequestFollows() => List<ListFollowsResponse>($"{Host}/r/followings", "followItems");

    /// <param name="pageIndex">Pages count from 1. A negative number loads all followers at once.</param>
    public static Task<WWWResponse<ListFollowersResponse>> RequestFollowers(int pageIndex, int pageSize)
    {
        // Page 2 with size 50 gives ?page=2&limit=50. A negative size also drops the whole query.
        string page = pageIndex < 0 || pageSize < 0 ? "" : string.Create(CultureInfo.InvariantCulture, $"?page={pageIndex}&limit={pageSize}");
        return List<ListFollowersResponse>($"{Host}/r/followers{page}", "followerItems");
    }

    /// <summary>Loads a list. The service sends a plain JSON array, which is wrapped into an object so that it fits the response class.</summary>
    private static Task<WWWResponse<T>> List<T>(string url, string name) where T : new() => SecurityController.SendWithAccountToken(async () =>
    {
        var answer = await WebUtils.GetAsync(url, true);
        // Only a successful bare array is wrapped: [1] under followItems becomes
        // {"followItems":[1]}. Anything else, such as an error object, keeps its shape, so its
        // error text can still reach the response.
        if (answer is { status: 200, body: ['[', ..] })
            answer.body = $"{{\"{name}\":{answer.body}}}";
        return new WWWResponse<T>(answer);
    });
}
