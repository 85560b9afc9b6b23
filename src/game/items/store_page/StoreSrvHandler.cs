using System.Text.Json;
using System.Text.Json.Nodes;

/// <summary>Asks the web service for the products that cost real money.</summary>
public static class StoreSrvHandler
{
    public static string? Host => NetworkManager.Environment.OrNull()?.serviceApiHost;

    /// <summary>The store from which players have got the game. Each has products of its own.</summary>
    public static string GetStorePlatformString() => CorePlatformManager.IsMobileDevice ? "google" : "desktop";

    /// <returns>Null if the service has no list, or sends one that can't be read.</returns>
    public static async Task<ListIAPsResponse?> RequestIAPs()
    {
        var answer = await WebUtils.GetAsync($"{Host}/s/{GetStorePlatformString()}/products", true);
        if (!answer.isSuccess || string.IsNullOrEmpty(answer.body) || answer.body.TrimEnd() == "null")
            return null;
        try
        {
            return new ListIAPsResponse { items = [.. JsonNode.Parse(answer.body)!.AsArray().Select(IAPItem.Read)] };
        }
        catch (Exception problem) when (problem is JsonException or InvalidOperationException or FormatException)
        {
            Dbg.LogError($"The products of the store page can't be read: {problem.Message}");
            return null;
        }
    }
}

/// <summary>Asks the payments service for the page on which players pay.</summary>
public static class PaymentsSrvHandler
{
    [Authored]
    public class StorePageURLRequest
    {
        public string product_id = "";
        public string language = "";
    }

    [Authored]
    public class StorePageURLResponse
    {
        public string payment_url = "";
    }

    public static string? Host => NetworkManager.Environment.OrNull()?.paymentsServiceHost;

    public static Task<WWWResponse<StorePageURLResponse>> RequestStorePageURL(string productId) =>
        SecurityController.SendWithAccountToken(() => WebUtils.PostJsonAsync<StorePageURLResponse>($"{Host}/generate_url",
            new StorePageURLRequest { product_id = productId, language = LocalizationChartData.GetCurrentLanguageAbbreviation() }));
}
