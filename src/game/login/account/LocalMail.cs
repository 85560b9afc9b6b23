using System.Text.RegularExpressions;
using Tamsel.Protocol;

/// <summary>
/// The e-mails of a server on this machine. They are files in a folder, which players wouldn't find by themselves, so the game reads them. The
/// server's answers never say where: otherwise, a server could make the game read other files.
/// </summary>
public static partial class LocalMail
{
    [GeneratedRegex(@"\b\d{6}\b")]
    private static partial Regex Code { get; }

    [GeneratedRegex(@"\bhttps?://\S+")]
    private static partial Regex Link { get; }

    /// <summary>Null if the server is elsewhere and sends real e-mails.</summary>
    private static string? Folder => CoreGlobalSettingsManager.ServerTier == ServerTier.LOCAL
        && ServerAddress.Current is { MailFolder.Length: > 0 } server ? server.MailFolder : null;

    /// <summary>The code in the latest letter to an address. Null if the server sends real e-mails.</summary>
    public static string? FindCode(string address) => Find(address, Code);

    /// <summary>Tells the player that a link comes by e-mail. If the server is on this machine, the message offers to open the link.</summary>
    public static void TellOfLink(string title, string message, string address)
    {
        if (Folder is null)
            UI_Window_OkPopup.OpenWindow(title, message);
        else
        {
            UI_Window_OkPopup.OfferAction(LocalizationChartData.GetString(LocalizationDefDefines.ACCOUNT_YOURLETTER),
                $"{message}\n\n{LocalizationChartData.GetString(LocalizationDefDefines.ACCOUNT_LOCALMAIL)}",
                LocalizationChartData.GetString(LocalizationDefDefines.ACCOUNT_OPENLINK), () => OpenLink(address));
        }
    }

    /// <summary>Looks for the letter only now, because the server may write it after its answer.</summary>
    private static void OpenLink(string address)
    {
        if (Find(address, Link) is { } link)
            WebLink.OpenAddress(link);
        else
            UI_Window_OkErrorPopup.OpenWindow("", LocalizationChartData.GetString(LocalizationDefDefines.ACCOUNT_NOLETTER));
    }

    /// <summary>Looks for a code or link in the letters to an address, beginning with the latest.</summary>
    private static string? Find(string address, Regex wanted)
    {
        if (Folder is not { } folder || !Directory.Exists(folder))
            return null;
        try
        {
            // The names begin with the date.
            foreach (string file in Directory.GetFiles(folder, "*.txt").OrderDescending(StringComparer.Ordinal))
            {
                if (File.ReadAllText(file).Split("\n\n", 2) is [var head, var text]
                    && head.StartsWith($"To: {address.Trim()}\n", StringComparison.OrdinalIgnoreCase)
                    && wanted.Match(text) is { Success: true } found)
                    return found.Value;
            }
        }
        catch (Exception problem) when (problem is IOException or UnauthorizedAccessException)
        {
            Dbg.LogWarning($"The letters in \"{folder}\" can't be read: {problem.Message}");
        }
        return null;
    }
}
