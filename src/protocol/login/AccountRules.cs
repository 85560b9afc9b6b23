using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;

/// <summary>What players may type for an account. Each check returns the key of the error, or null if the text is fine.</summary>
public static partial class AccountRules
{
    public const int ShortestName = 2;
    public const int LongestName = 16;
    public const int ShortestPassword = 6;
    public const int LongestPassword = 128;
    public const int LongestEmail = 254;
    public const int FirstBirthYear = 1900;
    public const string EmailPattern = @"^[\w%+.-]+@(?:[a-zA-Z0-9-]+\.)+[a-zA-Z]{2,}$";

    /// <summary>Names with these words could pass for the people who run the game.</summary>
    private static readonly string[] _reservedWords = ["admin", "moderator", "support", "system", "tamsel"];

    [GeneratedRegex(EmailPattern)]
    private static partial Regex EmailFormat { get; }

    /// <summary>Letters and digits of every script, but no invisible ones: with these, a name could look like that of somebody else.</summary>
    [GeneratedRegex(@"^[\p{L}\p{M}\p{N}._\--[\u034F\u115F\u1160\u17B4\u17B5\u180B-\u180F\u3164\uFE00-\uFE0F\uFFA0]]+\z")]
    private static partial Regex NameFormat { get; }

    public static string? CheckEmail(string email) =>
        email.Length == 0 ? "username_not_present"
        : email.Length > LongestEmail || !EmailFormat.IsMatch(email) ? "invalid_username"
        : null;

    public static string? CheckName(string name) =>
        name.Length == 0 ? "display_name_not_present"
        : name.Length < ShortestName ? "display_name_too_short"
        : name.Length > LongestName ? "display_name_too_long"
        : !NameFormat.IsMatch(name) ? "display_name_invalid_format"
        : Array.Exists(_reservedWords, NameKey(name).Contains) ? "display_name_filter_rejected"
        : null;

    /// <summary>Names with the same key look alike, so only one player may have them.</summary>
    public static string NameKey(string name) => name.Normalize(NormalizationForm.FormKC).ToLowerInvariant();

    /// <param name="name">The player's name, which must not contain the password; empty if unknown.</param>
    public static string? CheckPassword(string password, string name) =>
        password.Length == 0 ? "password_not_present"
        : password.Length < ShortestPassword ? "password_is_too_short"
        : password.Length > LongestPassword ? "password_is_too_long"
        : name.Contains(password, StringComparison.OrdinalIgnoreCase) ? "display_name_cannot_contain_password"
        : null;

    /// <param name="birthday">Such as "2001-12-31"; null if the player gave none.</param>
    public static string? CheckBirthday(string? birthday, DateTimeOffset now) =>
        birthday is null ? null
        : !DateOnly.TryParseExact(birthday, "yyyy-MM-dd", CultureInfo.InvariantCulture, DateTimeStyles.None, out var date) ? "invalid_date_format"
        : date > DateOnly.FromDateTime(now.UtcDateTime) ? "future_date_not_allowed"
        : date.Year < FirstBirthYear ? "date_out_of_range"
        : null;
}
