// Saved looks of the home, and other homes of the player.
public partial class SanctuaryController
{
    /// <summary>Places everything as in a saved look. The server tells when the home has changed.</summary>
    public static void LoadSanctuaryLook(SanctuaryLookItemComponent? inSanctuaryLook)
    {
        if (inSanctuaryLook?.item is { } look && look.Id != UserManager.Me?.ActiveSanctuaryLookItem?.item.Id)
            ReplaceHome(async () => await SanctuaryXtHandler.RequestSanctuaryLookLoad(look.Id) is { Success: true }).FireAndForget();
    }

    /// <summary>Moves the player into another of their homes.</summary>
    internal static Task MoveInto(string lookId) =>
        ReplaceHome(async () => await SanctuaryXtHandler.RequestSanctuarySwitch(lookId) is { Success: true }
            // If the answer was lost with the connection, the login has named the new home since.
            || UserManager.Me?.ActiveSanctuaryLookItem?.item.Id == lookId);

    /// <summary>
    /// Asks the server for another look or another home. Changes that it hasn't saved yet belong to the old one, so they are not sent any more.
    /// </summary>
    private static async Task ReplaceHome(Func<Task<bool>> request)
    {
        await Pause.Until(static () => instance.OrNull()?.Changes.AwaitsAnswer != true);
        // After a late answer, the player may be decorating the new home already.
        var changes = instance.OrNull()?.Changes;
        if (await request())
            changes?.Forget();
        else if (instance.Exists())
            UI_Window_OkErrorPopup.QueueWindow("", LocalizationChartData.GetString(LocalizationDefDefines.HOUSE_NOTCHANGED));
    }
}
