using Tamsel.Protocol;

/// <summary>The e-mails of a server on this machine. They are files in a folder, which players wouldn't find by themselves.</summary>
public static class LocalMail
{
    /// <summary>Null if the server is elsewhere and sends real e-mails.</summary>
    private static string? Folder => CoreGlobalSettingsManager.ServerTier == ServerTier.LOCAL
        && ServerAddress.Current is { MailFolder.Length: > 0 } server ? server.MailFolder : null;

    /// <summary>Tells the player where the letters are. Null if the server sends real e-mails.</summary>
    public static string? Hint => Folder is { } folder ? LocalizationChartData.Format(LocalizationDefDefines.ACCOUNT_LOCALMAIL, folder) : null;

    /// <summary>Tells the player that an e-mail has come. If it is a file on this machine, the message offers to show its folder.</summary>
    public static void TellOfLetter(string title, string message)
    {
        if (Hint is not { } hint)
            UI_Window_OkPopup.OpenWindow(title, message);
        else
        {
            string open = LocalizationChartData.GetString(LocalizationDefDefines.ACCOUNT_OPENMAILFOLDER);
            UI_Window_OkPopup.OfferAction(title, $"{message}\n\n{hint}", open, ShowFolder);
        }
    }

    public static void ShowFolder()
    {
        if (Folder is { } folder && !Folders.Show(folder))
        {
            UI_Window_OkPopup.OpenWindow(LocalizationChartData.GetString(LocalizationDefDefines.LOGIN_RESETPASSWORDSENT),
                LocalizationChartData.Format(LocalizationDefDefines.ACCOUNT_NOFILEMANAGER, folder));
        }
    }
}
