/// <summary>Loads what a shop offers when its window opens.</summary>
internal static class ShopOffers
{
    /// <summary>Closes the window and says so if no answer comes. Without offers, the shop would look sold out.</summary>
    /// <returns>The ids of the offers. Null if the window has closed.</returns>
    public static async Task<string[]?> LoadFor(UI_Window window, string shopDefId)
    {
        var answer = await ShopXtHandler.RequestShopList(shopDefId);
        if (!window.Exists() || !window.IsOpenOrOpening)
            return null;
        if (answer is null)
        {
            window.Close();
            UI_Window_OkErrorPopup.QueueWindow(inMessage: LocalizationChartData.GetString(LocalizationDefDefines.UI_CANNOTBEOPENED));
        }
        return answer?.ShopItemIds;
    }
}
