using System.Text.RegularExpressions;

/// <summary>Whether a text can be an e-mail address.</summary>
public static class EmailAddress
{
    /// <summary>The pattern goes through some texts very often.</summary>
    private static readonly TimeSpan _longestMatch = TimeSpan.FromMilliseconds(100);

    public static bool IsValid(string text)
    {
        string pattern = GlobalChartData.GetStringWithDefID(GlobalDefDefines.REGEXEMAILFULLYVALID);
        try
        {
            return Regex.IsMatch(text, pattern.Length > 0 ? pattern : AccountRules.EmailPattern, RegexOptions.IgnoreCase, _longestMatch);
        }
        catch (RegexMatchTimeoutException)
        {
            return false;
        }
    }
}
