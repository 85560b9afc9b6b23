/// <summary>The web service that knows how far the player is in the season.</summary>
public static class SeasonSrvHandler
{
    [Authored]
    public class RequestSeasonPassResponse
    {
        public string def_id = "";
        public string uuid = "";
        public int current_level;
        public int current_points;
        public bool has_pass;
        /// <summary>
        /// When this is set, SeasonPassManager passes tier 0 to the season instead of
        /// current_level.
        /// </summary>
        public bool completed;
        /// <summary>
        /// Starts empty rather than null, because SeasonPassManager checks its length to see
        /// whether a start was given.
        /// </summary>
        public string start_date = "";
        public string end_date = "";
    }

    [Authored]
    public class ListChallengesResponse
    {
        public string error = "";
        public ChallengeItem[]? challenges;

        public bool IsSuccess => string.IsNullOrEmpty(error);
    }

    [Authored]
    public class ChallengeItem
    {
        public string def_id = "";
        public int progress_count;
    }

    /// <summary>
    /// Read anew for each request, so it follows the environment. Without one, only "/bp" is left.
    /// </summary>
    public static string Host => NetworkManager.Environment.OrNull()?.serviceApiHost + "/bp";

    /// <summary>
    /// The request is handed over as a function, so it starts only when SendWithAccountToken calls
    /// it.
    /// </summary>
    public static Task<WWWResponse<RequestSeasonPassResponse>> RequestSeasonPass() =>
        SecurityController.SendWithAccountToken(() => WebUtils.GetAsync<RequestSeasonPassResponse>(Host + "/seasons/player-season", true));

    public static Task<WWWResponse<ListChallengesResponse>> RequestChallenges(string inSeasonUUID) => RequestList(inSeasonUUID, "");

    public static Task<WWWResponse<ListChallengesResponse>> RequestCompletedChallenges(string inSeasonUUID) =>
        RequestList(inSeasonUUID, "/completed");

    /// <summary>
    /// Both lists share this address up to the ending. Escaping keeps the id a single path segment:
    /// "a/b" becomes "a%2Fb".
    /// </summary>
    private static Task<WWWResponse<ListChallengesResponse>> RequestList(string season, string which) =>
        WebUtils.GetAsync<ListChallengesResponse>($"{Host}/challenges/{Uri.EscapeDataString(season)}/player-challenges{which}", true);
}
