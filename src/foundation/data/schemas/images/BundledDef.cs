/// <summary>A def with a column for its bundle. The path in it is relative to the chart's root folder.</summary>
public class BundledDef : BaseDef
{
    /// <summary>The root folder of each chart, by chart name.</summary>
    public static readonly Dictionary<string, string> bundleRootDict = [];

    public string bundleID = "";
    public string fullBundleID = "";

    /// <summary>Brings a bundle id into its standard form: lower case, with a slash at both ends.</summary>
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

/// <summary>Like <see cref="BundledDef"/>, but as a component.</summary>
public class BundledDefComponent : DefComponent
{
    public static readonly Dictionary<string, string> bundleIDRootFromChartName = [];

    public string bundleID = "";
    private string? _fullBundleID;

    public virtual string FullBundleIDParentPath => BundleIDRoot;
    public string BundleIDRoot => bundleIDRootFromChartName.GetValueOrDefault(def.parentChartName, "");

    /// <summary>The bundle's whole path; "-1" if there is none.</summary>
    public string FullBundleID => _fullBundleID ??= BaseDef.IsValidBundleID(bundleID)
        ? CoreSharedUtils.RepairBundleIDString(FullBundleIDParentPath + bundleID)
        : "-1";

    /// <summary>Reads the bundle from the chart's column, if the def's cells are still there.</summary>
    public override void LoadEntry()
    {
        if (def.headerNameToDataDict is not null)
            bundleID = def.LoadString("BundleID");
    }
}
