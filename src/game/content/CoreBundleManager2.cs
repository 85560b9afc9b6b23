/// <summary>Fetches and loads bundles, and keeps them while something uses what they hold.</summary>
public partial class CoreBundleManager2 : CoreManagerBase<CoreBundleManager2>
{
    public override bool HasInitRoutine() => true;

    /// <summary>Unloads every bundle with all that was loaded from it.</summary>
    public static void ForceUnloadAllAssetBundles() { }

    /// <summary>Forgets what is loaded, without unloading it.</summary>
    public static void CoreReset() { }

    /// <summary>The manifest knows the bundle.</summary>
    public static bool BundleExists(string inBundleID) => false;

    /// <summary>For routines: loads an asset and copies it. Without a result, nobody is called back.</summary>
    public static IEnumerator InstantiateBundledAssetAndWait<T>(string inBundleID, SceneObject? inReferenceObject, Transform? inParentTransform, bool inActive,
        Action<T?>? inResult = null, AssetQualityLevel inQuality = AssetQualityLevel.None, BundlePriority inPriority = BundlePriority.Normal) where T : class
    {
        yield break;
    }
}
