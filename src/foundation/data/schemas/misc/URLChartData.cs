/// <summary>
/// An address for each kind of server: development, staging and production. If it begins with a slash, it is a page of that server itself.
/// </summary>
[ChartComponent("URL")]
public class URLDefComponent : DefComponent
{
    [ChartString] public string dev = "";
    [ChartString] public string stage = "";
    [ChartString] public string prod = "";
}

/// <summary>Addresses of services and web pages.</summary>
[ChartEntry("Address", typeof(URLDefComponent), "URLTemplate")]
public class URLChartData : ChartDataObject<BaseDef, URLChartData>
{
    /// <summary>The address for the kind of server that the game runs on; empty if there is no such def.</summary>
    public static string GetUrlForCurrTierWithDefID(string defID)
    {
        if (GetDefComponentWithDefID<URLDefComponent>(defID, true) is not { } url)
            return "";
        string address = CoreGlobalSettingsManager.ServerTier switch
        {
            ServerTier.STAGE => url.stage,
            ServerTier.PROD => url.prod,
            _ => url.dev,
        };
        return address.StartsWith('/') && NetworkManager.Environment.OrNull() is { } server
            ? $"{server.serviceApiHost}{address}?language={LocalizationChartData.GetCurrentLanguageAbbreviation()}"
            : address;
    }
}
