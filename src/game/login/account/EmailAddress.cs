using System.Text.RegularExpressions;

/// <summary>Checks e-mail addresses.</summary>
public static class EmailAddress
{
    /// <summary>Ends the check of texts for which the pattern would take very long.</summary>
    private static readonly TimeSpan _longestMatch = TimeSpan.FromMilliseconds(100);

    /// <summary>Spaces around an address don't matter: nobody sees them, and they often come along when it is copied. The server agrees.</summary>
    public static bool IsValid(string text)
    {
        string pattern = GlobalChartData.GetStringWithDefID(GlobalDefDefines.REGEXEMAILFULLYVALID);
        try
        {
            return Regex.IsMatch(text.Trim(), pattern.Length > 0 ? pattern : AccountRules.EmailPattern, RegexOptions.IgnoreCase, _longestMatch);
        }
        catch (RegexMatchTimeoutException)
        {
            return false;
        }
    }
}
