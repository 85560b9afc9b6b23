// Saved looks of the home, and other homes of the player.
public partial class SanctuaryController
{
    /// <summary>Places everything as in a saved look. The server tells when the home has changed.</summary>
    public static void LoadSanctuaryLook(SanctuaryLookItemComponent? inSanctuaryLook)
    {
        if (inSanctuaryLook?.item is { } look && look.Id != UserManager.Me?.ActiveSanctuaryLookItem?.item.Id)
            Load(look.Id).FireAndForget();

        static async Task Load(string id) => TellRefusal(await SanctuaryXtHandler.RequestSanctuaryLookLoad(id) is { Success: true });
    }

    /// <summary>Moves the player into another of their homes.</summary>
    internal static async Task MoveInto(string lookId) =>
        TellRefusal(await SanctuaryXtHandler.RequestSanctuarySwitch(lookId) is { Success: true });

    private static void TellRefusal(bool isDone)
    {
        if (!isDone && instance.Exists())
            UI_Window_OkErrorPopup.QueueWindow("", LocalizationChartData.GetString(LocalizationDefDefines.HOUSE_NOTCHANGED));
    }
}
