using System.Text.RegularExpressions;

/// <summary>Whether a text can be an e-mail address.</summary>
public static class EmailAddress
{
    private const string UsualPattern = @"^[\w%+\.-]+@(?:[a-zA-Z0-9-]+[\.{1}])+[a-zA-Z]{2,}$";

    /// <summary>The pattern goes through some texts very often.</summary>
    private static readonly TimeSpan _longestMatch = TimeSpan.FromMilliseconds(100);

    public static bool IsValid(string text)
    {
        string pattern = GlobalChartData.GetStringWithDefID(GlobalDefDefines.REGEXEMAILFULLYVALID);
        try
        {
            return Regex.IsMatch(text, pattern.Length > 0 ? pattern : UsualPattern, RegexOptions.IgnoreCase, _longestMatch);
        }
        catch (RegexMatchTimeoutException)
        {
            return false;
        }
    }
}
