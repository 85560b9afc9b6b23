/*
 * Posts one player's id, as a JSON array with a single entry, to the web service and reads the
 * answer into the nested response classes. XPManager.GetPlayerLevel takes a level from it only if
 * found holds exactly one item with a current_level.
 */
using System.Text.Json;

/// <summary>The web service that knows the experience of all players.</summary>
public static class XPSrvHandler
{
    [Authored]
    public class RequestXPDetailsResponse
    {
        public XPDetailItem[] found = [];
        public XPDetailItem[] not_found = [];
    }

    [Authored]
    public class XPDetailItem
    {
        public int total_xp;
        public string uuid = "";
        public XPLevelDetailItem current_level = new();
    }

    [Authored]
    public class XPLevelDetailItem
    {
        public int level;
        public int xp;
        public int required;
    }

    public static string Host => NetworkManager.Environment.OrNull()?.serviceApiHost + "/xp";

    /// <summary>
    /// The request is built inside the lambda, so SendWithAccountToken decides when it is made.
    /// </summary>
    public static Task<WWWResponse<RequestXPDetailsResponse>> RequestXPDetails(string inUUID) =>
        SecurityController.SendWithAccountToken(() =>
            WebUtils.PostAsync<RequestXPDetailsResponse>(Host + "/xp-details", JsonSerializer.SerializeToUtf8Bytes(new[] { inUUID }), true));
}
