/// <summary>Assets of bundles, for whoever wants one: the object that asks keeps the bundle loaded, and the request ends with it.</summary>
public static class CoreBundleManager2Extensions
{
    public static QRoutine LoadBundledAsset<T>(this SceneObject inReferenceObject, string inBundleID, Action<T>? inResult,
        AssetQualityLevel inQuality = AssetQualityLevel.None, BundlePriority inPriority = BundlePriority.Normal,
        Action<CoreBundleManager2.LoadedAssetBundleEntry>? inLoadedAssetBundleResult = null) where T : class =>
        CoreBundleManager2.LoadBundledAsset(inBundleID, inReferenceObject, inResult, inQuality, inPriority, inLoadedAssetBundleResult);

    public static QRoutine InstantiateBundledAsset<T>(this SceneObject inReferenceObject, string inBundleID, Transform? inParentTransform, bool inActive,
        Action<T>? inResult, AssetQualityLevel inQuality = AssetQualityLevel.None, BundlePriority inPriority = BundlePriority.Normal,
        Action<CoreBundleManager2.LoadedAssetBundleEntry>? inLoadedAssetBundleResult = null) where T : class =>
        CoreBundleManager2.InstantiateBundledAsset(inBundleID, inReferenceObject, inParentTransform, inActive, inResult, inQuality, inPriority, inLoadedAssetBundleResult);

    public static QRoutine LoadGlobalBundledAsset<T>(this SceneObject inReferenceObject, string inBundleID, Action<T?>? inResult,
        AssetQualityLevel inQuality = AssetQualityLevel.None, BundlePriority inPriority = BundlePriority.Normal,
        Action<CoreBundleManager2.LoadedAssetBundleEntry>? inLoadedAssetBundleResult = null) where T : class =>
        CoreBundleManager2.LoadGlobalAsset(inBundleID, inReferenceObject, inResult, inQuality, inPriority, inLoadedAssetBundleResult);

    /// <summary>For routines: waits for the end of the request, whether it called back or failed.</summary>
    public static IEnumerator LoadBundledAssetAndWait<T>(this SceneObject inReferenceObject, string inBundleID, Action<T>? inResult,
        AssetQualityLevel inQuality = AssetQualityLevel.None, BundlePriority inPriority = BundlePriority.Normal) where T : class =>
        CoreBundleManager2.LoadBundledAssetAndWait(inBundleID, inReferenceObject, inResult, inQuality, inPriority);

    /// <inheritdoc cref="LoadBundledAssetAndWait"/>
    public static IEnumerator InstantiateBundledAssetAndWait<T>(this SceneObject inReferenceObject, string inBundleID, Transform? inParentTransform, bool inActive,
        Action<T>? inResult, AssetQualityLevel inQuality = AssetQualityLevel.None, BundlePriority inPriority = BundlePriority.Normal) where T : class =>
        CoreBundleManager2.InstantiateBundledAssetAndWait(inBundleID, inReferenceObject, inParentTransform, inActive, inResult, inQuality, inPriority);

    /// <summary>"ui/icons:gem" is the asset "gem" of the bundle "ui/icons"; other ids name a bundle of their own.</summary>
    public static (string? MultiBundleID, string AssetID) MultiBundleElements(string inBundleID) =>
        inBundleID.LastIndexOf(':') is > 0 and var colon ? (inBundleID[..colon], inBundleID[(colon + 1)..]) : (null, inBundleID);
}
