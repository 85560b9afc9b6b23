/// <summary>Which players may contact this player.</summary>
public static class PrivacySetting
{
    /// <summary>
    /// The numbers are stored with the player's settings and also serve as tab indexes in
    /// UI_SettingsControl_Privacy, so renumbering would change what stored choices and tabs mean.
    /// </summary>
    public enum PrivacyLevel { Everyone = 0, FollowsOnly = 1, NoOne = 2 }

    [NotYetUsed("The settings name the levels themselves.")]
    public static string? PrivacyLevelDisplayText(PrivacyLevel level) => level switch
    {
        PrivacyLevel.Everyone => LocalizationChartData.GetString(LocalizationDefDefines.PRIVACY_EVERYONE),
        PrivacyLevel.FollowsOnly => LocalizationChartData.GetString(LocalizationDefDefines.PRIVACY_FOLLOWSONLY),
        PrivacyLevel.NoOne => LocalizationChartData.GetString(LocalizationDefDefines.PRIVACY_NOONE),
        _ => "Missing",
    };
}

/// <summary>Converts between our privacy levels and the words of the web service.</summary>
[Authored]
public struct UserProfilePrivacyResponse
{
    public string voice_chat;

    /// <summary>
    /// Looks for parts of words and ignores case, so "Following" gives FollowsOnly. Null or an
    /// unknown word falls through to NoOne, the strictest level.
    /// </summary>
    public static PrivacySetting.PrivacyLevel GetPrivacySetting(string? text) => text?.ToLowerInvariant() switch
    {
        { } word when word.Contains("everybody") => PrivacySetting.PrivacyLevel.Everyone,
        { } word when word.Contains("follow") => PrivacySetting.PrivacyLevel.FollowsOnly,
        _ => PrivacySetting.PrivacyLevel.NoOne,
    };
}

[Authored]
public class UserProfilePrivacyInfo
{
    public UserProfilePrivacyResponse privacy;

    /// <summary>
    /// Each word must lead back to its level in GetPrivacySetting: "following" contains "follow",
    /// while "nobody" matches neither test there and so becomes NoOne again.
    /// </summary>
    public static UserProfilePrivacyResponse SetPrivacy(PrivacySetting.PrivacyLevel level) => new()
    {
        voice_chat = level switch
        {
            PrivacySetting.PrivacyLevel.Everyone => "everybody",
            PrivacySetting.PrivacyLevel.FollowsOnly => "following",
            _ => "nobody",
        },
    };
}
