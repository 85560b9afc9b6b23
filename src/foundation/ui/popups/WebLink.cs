/// <summary>Opens web pages outside the game.</summary>
public static class WebLink
{
    /// <summary>Opens a page that has its address in <see cref="URLChartData"/>.</summary>
    public static void Open(string urlDefID) => OpenAddress(URLChartData.GetUrlForCurrTierWithDefID(urlDefID));

    /// <summary>Opens a page in the web browser. If there is none, the player gets the address to open it elsewhere.</summary>
    public static void OpenAddress(string address)
    {
        if (Browser.Open(address))
            return;
        Clipboard.Text = address;
        UI_Window_OkErrorPopup.OpenWindow(LocalizationChartData.GetString(LocalizationDefDefines.CHAT_FAILED),
            LocalizationChartData.Format(LocalizationDefDefines.UI_NOBROWSER, address));
    }
}
