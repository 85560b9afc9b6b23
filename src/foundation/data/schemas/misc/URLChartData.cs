/// <summary>One address for each server tier.</summary>
[ChartComponent("URL")]
public class URLDefComponent : DefComponent
{
    [ChartString] public string dev = "";
    [ChartString] public string stage = "";
    [ChartString] public string prod = "";
}

/// <summary>The addresses of services and pages.</summary>
[ChartEntry("Address", typeof(URLDefComponent), "URLTemplate")]
public class URLChartData : ChartDataObject<BaseDef, URLChartData>
{
    /// <summary>Empty without such a def.</summary>
    public static string GetUrlForCurrTierWithDefID(string defID) => GetDefComponentWithDefID<URLDefComponent>(defID, true) is not { } url ? ""
        : CoreGlobalSettingsManager.ServerTier switch
        {
            ServerTier.STAGE => url.stage,
            ServerTier.PROD => url.prod,
            _ => url.dev,
        };
}
