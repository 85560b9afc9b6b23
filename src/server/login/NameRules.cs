/*
 * Checks what people type for an account: address, name, password and birthday. Each method is a
 * chain of conditions where the first match decides, so empty input gets its own key before
 * lengths and patterns are tried, and null means that the input passed. The methods keep no state
 * and don't call each other.
 */
using System.Text.RegularExpressions;

namespace Tamsel.Server;

/// <summary>What accounts may be called. Each rule answers with the key of its message, or with none.</summary>
internal static partial class NameRules
{
    private const int ShortestName = 2;
    private const int LongestName = 16;
    private const int ShortestPassword = 6;
    private const int LongestPassword = 128;
    private const int LongestEmail = 254;

    /// <summary>Nobody may speak for those who run the game.</summary>
    private static readonly string[] _reserved = ["admin", "moderator", "support", "system", "tamsel"];

    [GeneratedRegex(@"^[\w%+.-]+@(?:[a-zA-Z0-9-]+\.)+[a-zA-Z]{2,}$")]
    private static partial Regex Email { get; }

    /// <summary>Letters and digits of every script.</summary>
    [GeneratedRegex(@"^[\p{L}\p{M}\p{N}._-]+$")]
    private static partial Regex Name { get; }

    public static string? OfEmail(string email) =>
        email.Length == 0 ? "username_not_present"
        : email.Length > LongestEmail || !Email.IsMatch(email) ? "invalid_username"
        : null;

    /// <summary>
    /// Reserved words count anywhere in the name and in any case, so "MyAdmin7" is rejected.
    /// </summary>
    public static string? OfName(string name) =>
        name.Length == 0 ? "display_name_not_present"
        : name.Length < ShortestName ? "display_name_too_short"
        : name.Length > LongestName ? "display_name_too_long"
        : !Name.IsMatch(name) ? "display_name_invalid_format"
        : Array.Exists(_reserved, word => name.Contains(word, StringComparison.OrdinalIgnoreCase)) ? "display_name_filter_rejected"
        : null;

    /// <summary>
    /// Looks for the password inside the name, not the reverse: for the name "Lanterns", "lantern"
    /// is refused and "lanterns1" passes.
    /// </summary>
    public static string? OfPassword(string password, string name) =>
        password.Length == 0 ? "password_not_present"
        : password.Length < ShortestPassword ? "password_is_too_short"
        : password.Length > LongestPassword ? "password_is_too_long"
        : name.Contains(password, StringComparison.OrdinalIgnoreCase) ? "display_name_cannot_contain_password"
        : null;

    /// <summary>
    /// A birthday is optional, but an empty text isn't null and fails as a wrong format. Today's
    /// date in UTC and 1900-01-01 both still pass.
    /// </summary>
    public static string? OfBirthday(string? birthday, DateTimeOffset now) =>
        birthday is null ? null
        : !DateOnly.TryParseExact(birthday, "yyyy-MM-dd", out var date) ? "invalid_date_format"
        : date > DateOnly.FromDateTime(now.UtcDateTime) ? "future_date_not_allowed"
        : date.Year < 1900 ? "date_out_of_range"
        : null;
}
