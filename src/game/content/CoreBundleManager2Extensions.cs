/// <summary>Assets of bundles, for whoever wants one: the object that asks keeps the bundle loaded.</summary>
public static partial class CoreBundleManager2Extensions
{
    /// <summary>For routines: loads an asset and calls back with it, or with nothing when that fails.</summary>
    public static IEnumerator LoadBundledAssetAndWait<T>(this SceneObject holder, string bundleID, Action<T?> callback,
        AssetQualityLevel quality = AssetQualityLevel.None, BundlePriority priority = BundlePriority.Normal) where T : class
    {
        callback(null);
        yield break;
    }

    /// <summary>For routines: loads an asset, copies it below a parent and calls back with the copy, or with nothing when that fails.</summary>
    public static IEnumerator InstantiateBundledAssetAndWait<T>(this SceneObject holder, string bundleID, Transform parent, bool active, Action<T?> callback,
        AssetQualityLevel quality = AssetQualityLevel.None, BundlePriority priority = BundlePriority.Normal) where T : class
    {
        callback(null);
        yield break;
    }
}
