/// <summary>
/// Several assets in one bundle, found by their ids. This component belongs on the root object of the bundle's main asset.
/// </summary>
public class MultiBundle : Component
{
    public List<MultiBundleEntry> assets = [];

    /// <summary>The first asset with this id. Null if it has another type.</summary>
    public T? GetAsset<T>(string inBundleID) where T : class
    {
        string id = ManifestChartData.RepairBundleID(inBundleID);
        return assets.Find(entry => entry.asset.Exists() && entry.bundleID == id)?.asset as T;
    }
}

/// <summary>One asset of a <see cref="MultiBundle"/>.</summary>
[Authored]
public class MultiBundleEntry
{
    /// <summary>The asset's id in the normal form of bundle ids, e.g. "/gem/".</summary>
    public string bundleID = "";
    public EngineObject? asset;
}
