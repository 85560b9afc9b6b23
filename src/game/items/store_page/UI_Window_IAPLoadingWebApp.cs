/// <summary>Shows for a moment that the store page opens in the web browser.</summary>
public class UI_Window_IAPLoadingWebApp : UI_Window
{
    private const float PauseBefore = 0.5f, PauseAfter = 2;

    [Authored] private KxTextLabel _headerText;

    public static void OpenWindow(IAPItem inItem) =>
        CoreWindowManager.OpenWindow<UI_Window_IAPLoadingWebApp>(window => window.Setup(inItem).FireAndForget());

    /// <summary>
    /// OpenWindow starts this without awaiting it, so a failed request is told in a popup here and
    /// not to the caller.
    /// </summary>
    public async Task Setup(IAPItem inItem)
    {
        _headerText.Text = inItem.title;
        await Pause.Seconds(PauseBefore);
        var page = await PaymentsSrvHandler.RequestStorePageURL(inItem.uuid);
        // The request is judged first, so the URL is read and the browser opened only when it
        // succeeded. Null means that the page opened.
        string? problem = !page.IsSuccess ? LocalizationDefDefines.STARSHOP_PAYMENTFAILED
            : !Browser.Open(page.value.payment_url) ? LocalizationDefDefines.STARSHOP_NOBROWSER : null;
        if (problem is not null)
        {
            UI_Window_OkErrorPopup.QueueWindow(
                LocalizationChartData.GetString(LocalizationDefDefines.CHAT_FAILED), LocalizationChartData.GetString(problem));
        }
        await Pause.Seconds(PauseAfter);
        // The window may have been destroyed during the pauses or the request.
        if (this.Exists())
            Close();
    }
}
