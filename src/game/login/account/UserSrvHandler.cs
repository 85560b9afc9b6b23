/// <summary>Makes accounts, and knows what belongs to them.</summary>
public static class UserSrvHandler
{
    private static string? Host => NetworkManager.Environment.OrNull()?.serviceApiHost;

    /// <param name="clientAuth">The client's own token.</param>
    public static Task<WWWResponse<RegisterUserResponse>> Register(RegisterAccountInfo info, string? clientAuth) =>
        WebUtils.PostJsonAsync<RegisterUserResponse>($"{Host}/u/register", new RegisterUserParams(info), true, clientAuth);

    public static Task<WWWResponse<GetUserResponse>> GetUserProfile() => WebUtils.GetAsync<GetUserResponse>($"{Host}/u/user", true);

    public static Task<WWWResponse<UserProfilePrivacyResponse>> SetPrivacySettings(UserProfilePrivacyResponse info) =>
        WebUtils.PostJsonAsync<UserProfilePrivacyResponse>($"{Host}/u/settings", new UserProfilePrivacyInfo { privacy = info });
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
