// Saved looks of the home, and other homes of the player.
public partial class SanctuaryController
{
    /// <summary>Places everything as in a saved look. The server tells when the home has changed.</summary>
    public static void LoadSanctuaryLook(SanctuaryLookItemComponent? inSanctuaryLook)
    {
        if (inSanctuaryLook?.item is { } look && look.Id != UserManager.Me?.ActiveSanctuaryLookItem?.item.Id)
            ReplaceHome(async () => (await SanctuaryXtHandler.RequestSanctuaryLookLoad(look.Id))?.Success).FireAndForget();
    }

    /// <summary>Moves the player into another of their homes.</summary>
    internal static Task MoveInto(string lookId) =>
        ReplaceHome(async () => await SanctuaryXtHandler.RequestSanctuarySwitch(lookId) is { } answer ? answer.Success
            // If the answer was lost with the connection, the login has named the new home since.
            : UserManager.Me?.ActiveSanctuaryLookItem?.item.Id == lookId ? true : null);

    /// <summary>
    /// Asks the server for another look or another home. Changes that it hasn't saved yet belong to the old one, so they are not sent any more.
    /// </summary>
    /// <param name="request">Whether the server has done it. Null if there is no answer.</param>
    private static async Task ReplaceHome(Func<Task<bool?>> request)
    {
        await Pause.Until(static () => instance.OrNull()?.Changes.AwaitsAnswer != true);
        // After a late answer, the player may be decorating the new home already.
        var changes = instance.OrNull()?.Changes;
        bool? isDone = await request();
        if (isDone == true)
            changes?.Forget();
        else if (instance.Exists())
        {
            UI_Window_OkErrorPopup.QueueWindow("", LocalizationChartData.GetString(
                isDone is null ? LocalizationDefDefines.UI_NOANSWER : LocalizationDefDefines.HOUSE_NOTCHANGED));
        }
    }
}
