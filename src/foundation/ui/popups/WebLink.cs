/// <summary>Opens the pages outside the game that have an address in <see cref="URLChartData"/>.</summary>
public static class WebLink
{
    /// <summary>Opens a page in the web browser. If there is none, the player gets the address to open it elsewhere.</summary>
    public static void Open(string urlDefID)
    {
        string address = URLChartData.GetUrlForCurrTierWithDefID(urlDefID);
        if (Browser.Open(address))
            return;
        Clipboard.Text = address;
        UI_Window_OkErrorPopup.OpenWindow(LocalizationChartData.GetString(LocalizationDefDefines.CHAT_FAILED),
            LocalizationChartData.Format(LocalizationDefDefines.UI_NOBROWSER, address));
    }
}
