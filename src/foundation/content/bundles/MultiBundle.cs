/// <summary>Several assets in one bundle, handed out by their ids. Stands on the root of the bundle's main asset.</summary>
public class MultiBundle : Component
{
    public List<MultiBundleEntry> assets = [];

    /// <summary>The first asset of that id decides: none if it is of another kind.</summary>
    public T? GetAsset<T>(string inBundleID) where T : class
    {
        string id = ManifestChartData.RepairBundleID(inBundleID);
        return assets.Find(entry => entry.asset.Exists() && entry.bundleID == id)?.asset as T;
    }
}

[Authored]
public class MultiBundleEntry
{
    /// <summary>In normal form, such as "/gem/".</summary>
    public string bundleID = "";
    public EngineObject? asset;
}
