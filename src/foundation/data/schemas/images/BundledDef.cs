/// <summary>A def with a column for its bundle, relative to the root folder of its chart.</summary>
public class BundledDef : BaseDef
{
    /// <summary>Root folders by chart name.</summary>
    public static readonly Dictionary<string, string> bundleRootDict = [];

    public string bundleID = "";
    public string fullBundleID = "";

    /// <summary>A bundle id in its one form: lower case, with a slash at both ends.</summary>
    public static string RepairBundleIDString(string text)
    {
        text = CoreSharedUtils.RepairBundleIDString(text);
        if (text.Contains('\r'))
            Dbg.LogError($"Bad bundle ID, contains hidden string{text}");
        return text;
    }

    public override void LoadEntry()
    {
        base.LoadEntry();
        bundleID = LoadString("BundleID");
        if (isValidDefID(bundleID))
            fullBundleID = RepairBundleIDString(bundleRootDict.GetValueOrDefault(parentChartName) + bundleID);
    }
}

/// <summary>The same as a component.</summary>
public class BundledDefComponent : DefComponent
{
    public static readonly Dictionary<string, string> bundleIDRootFromChartName = [];

    public string bundleID = "";
    private string? _fullBundleID;

    public virtual string FullBundleIDParentPath => BundleIDRoot;
    public string BundleIDRoot => bundleIDRootFromChartName.GetValueOrDefault(def.parentChartName, "");

    /// <summary>"-1" without a bundle.</summary>
    public string FullBundleID => _fullBundleID ??= BaseDef.IsValidBundleID(bundleID) ? CoreSharedUtils.RepairBundleIDString(FullBundleIDParentPath + bundleID) : "-1";

    /// <summary>A chart with such a column says it there; the cells are gone once the components are made.</summary>
    public override void LoadEntry()
    {
        if (def.headerNameToDataDict is not null)
            bundleID = def.LoadString("BundleID");
    }
}
