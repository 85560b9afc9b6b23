/// <summary>The web service for accounts: creates them, and keeps the player's profile and privacy settings.</summary>
public static class UserSrvHandler
{
    private static string? Host => NetworkManager.Environment.OrNull()?.serviceApiHost;

    /// <param name="info">What the new player has filled in.</param>
    /// <param name="clientAuth">The client token.</param>
    public static Task<WWWResponse<RegisterUserResponse>> Register(RegisterAccountInfo info, string? clientAuth) =>
        WebUtils.PostJsonAsync<RegisterUserResponse>($"{Host}/u/register", new RegisterUserParams(info), true, clientAuth);

    public static Task<WWWResponse<GetUserResponse>> GetUserProfile() =>
        SecurityController.SendWithAccountToken(() => WebUtils.GetAsync<GetUserResponse>($"{Host}/u/user", true));

    public static Task<WWWResponse<UserProfilePrivacyResponse>> SetPrivacySettings(UserProfilePrivacyResponse info) =>
        SecurityController.ChangeWithAccountToken(() =>
            WebUtils.PostJsonAsync<UserProfilePrivacyResponse>($"{Host}/u/settings", new UserProfilePrivacyInfo { privacy = info }));
}

/// <summary>The profile of the player who is logged in.</summary>
[Authored]
public class GetUserResponse
{
    public string? uuid;
    public string? language;
    public string? country_code;
    public string? birthday;
    public string? gender;

    /// <summary>The e-mail address.</summary>
    public string? username;
    public string? display_name;
    public UserProfilePrivacyResponse privacy;
    public bool enhanced_customization;
    public string? error;

    public bool IsSuccess => string.IsNullOrEmpty(error) && !string.IsNullOrEmpty(uuid);
}
