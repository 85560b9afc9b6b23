using Tamsel.Protocol;

/// <summary>The e-mails of a server on this machine. They are files in a folder, which players wouldn't find by themselves.</summary>
public static class LocalMail
{
    /// <summary>Null if the server is elsewhere and sends real e-mails.</summary>
    private static string? Folder => CoreGlobalSettingsManager.ServerTier == ServerTier.LOCAL
        && ServerAddress.Current is { MailFolder.Length: > 0 } server ? server.MailFolder : null;

    /// <summary>Tells the player where the letters are. Null if the server sends real e-mails.</summary>
    public static string? Hint => Folder is { } folder ? LocalizationChartData.Format(LocalizationDefDefines.ACCOUNT_LOCALMAIL, folder) : null;

    public static void ShowFolder()
    {
        if (Folder is { } folder)
            Folders.Show(folder);
    }
}
