/// <summary>
/// Requests assets of bundles for an object. The bundle stays loaded as long as the object exists, and the request ends with it.
/// </summary>
public static class CoreBundleManager2Extensions
{
    public static QRoutine LoadBundledAsset<T>(this SceneObject inReferenceObject, string inBundleID, Action<T>? inResult,
        AssetQualityLevel inQuality = AssetQualityLevel.None, BundlePriority inPriority = BundlePriority.Normal,
        Action<CoreBundleManager2.LoadedAssetBundleEntry>? inLoadedAssetBundleResult = null) where T : class =>
        CoreBundleManager2.LoadBundledAsset(inBundleID, inReferenceObject, inResult, inQuality, inPriority, inLoadedAssetBundleResult);

    public static QRoutine InstantiateBundledAsset<T>(this SceneObject inReferenceObject, string inBundleID, Transform? inParentTransform,
        bool inActive, Action<T>? inResult, AssetQualityLevel inQuality = AssetQualityLevel.None, BundlePriority inPriority = BundlePriority.Normal,
        Action<CoreBundleManager2.LoadedAssetBundleEntry>? inLoadedAssetBundleResult = null) where T : class =>
        CoreBundleManager2.InstantiateBundledAsset(inBundleID, inReferenceObject, inParentTransform, inActive, inResult, inQuality, inPriority,
            inLoadedAssetBundleResult);

    public static QRoutine LoadGlobalBundledAsset<T>(this SceneObject inReferenceObject, string inBundleID, Action<T?>? inResult,
        AssetQualityLevel inQuality = AssetQualityLevel.None, BundlePriority inPriority = BundlePriority.Normal,
        Action<CoreBundleManager2.LoadedAssetBundleEntry>? inLoadedAssetBundleResult = null) where T : class =>
        CoreBundleManager2.LoadGlobalAsset(inBundleID, inReferenceObject, inResult, inQuality, inPriority, inLoadedAssetBundleResult);

    /// <summary>For use in other routines: waits until the request has ended, successfully or not.</summary>
    public static IEnumerator LoadBundledAssetAndWait<T>(this SceneObject inReferenceObject, string inBundleID, Action<T>? inResult,
        AssetQualityLevel inQuality = AssetQualityLevel.None, BundlePriority inPriority = BundlePriority.Normal) where T : class =>
        CoreBundleManager2.LoadBundledAssetAndWait(inBundleID, inReferenceObject, inResult, inQuality, inPriority);

    /// <inheritdoc cref="LoadBundledAssetAndWait"/>
    public static IEnumerator InstantiateBundledAssetAndWait<T>(this SceneObject inReferenceObject, string inBundleID, Transform? inParentTransform,
        bool inActive, Action<T>? inResult, AssetQualityLevel inQuality = AssetQualityLevel.None,
        BundlePriority inPriority = BundlePriority.Normal) where T : class =>
        CoreBundleManager2.InstantiateBundledAssetAndWait(inBundleID, inReferenceObject, inParentTransform, inActive, inResult, inQuality,
            inPriority);

    /// <summary>"ui/icons:gem" means the asset "gem" in the bundle "ui/icons". Other ids name a bundle with one asset.</summary>
    public static (string? MultiBundleID, string AssetID) MultiBundleElements(string inBundleID) =>
        inBundleID.LastIndexOf(':') is > 0 and var colon ? (inBundleID[..colon], inBundleID[(colon + 1)..]) : (null, inBundleID);
}
