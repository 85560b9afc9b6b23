/// <summary>What the user service does for the player who is logged in.</summary>
public static partial class UserSrvHandler
{
    public static Task<WWWResponse<UserProfilePrivacyResponse>> SetPrivacySettings(UserProfilePrivacyResponse info) =>
        WebUtils.PostJsonAsync<UserProfilePrivacyResponse>($"{NetworkManager.Environment!.serviceApiHost}/u/settings", new UserProfilePrivacyInfo { privacy = info });
}
