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
        ReplaceHome(async () => await SanctuaryXtHandler.RequestSanctuarySwitch(lookId) is { Success: true });

    /// <summary>
    /// Asks the server for another look or another home. Changes that it hasn't saved yet belong to the old one, so they are not sent any more.
    /// </summary>
    private static async Task ReplaceHome(Func<Task<bool>> request)
    {
        await Pause.Until(static () => instance.OrNull()?.Changes.AwaitsAnswer != true);
        if (await request())
            instance.OrNull()?.Changes.Forget();
        else if (instance.Exists())
            UI_Window_OkErrorPopup.QueueWindow("", LocalizationChartData.GetString(LocalizationDefDefines.HOUSE_NOTCHANGED));
    }
}
