/// <summary>Several bundle requests of one object. Code can wait for all of them together.</summary>
public class BundleDownloadCollection(SceneObject targetObject) : QRoutineCollection
{
    /// <summary>
    /// The request is made on the target object, and the routine it returns joins the collection
    /// through Add. Code that waits for the collection therefore waits for this request too, and
    /// the caller can also use the returned routine alone.
    /// </summary>
    public QRoutine AddBundleLoad<T>(string inBundleID, Action<T>? inResultAction, AssetQualityLevel inQuality = AssetQualityLevel.None,
        BundlePriority inPriority = BundlePriority.Normal) where T : class =>
        Add(targetObject.LoadBundledAsset(inBundleID, inResultAction, inQuality, inPriority));

    public QRoutine AddBundleInstantiate<T>(string inBundleID, Transform? inParentTransform, bool inActive, Action<T>? inResultAction,
        AssetQualityLevel inQuality = AssetQualityLevel.None, BundlePriority inPriority = BundlePriority.Normal) where T : class =>
        Add(targetObject.InstantiateBundledAsset(inBundleID, inParentTransform, inActive, inResultAction, inQuality, inPriority));

    /// <summary>
    /// Unlike the callbacks of the other requests here, this one is declared to take null, so the
    /// caller has to handle a missing asset.
    /// </summary>
    public QRoutine AddBundleGlobalLoad<T>(string inBundleID, Action<T?>? inResultAction, AssetQualityLevel inQuality = AssetQualityLevel.None,
        BundlePriority inPriority = BundlePriority.Normal) where T : class =>
        Add(targetObject.LoadGlobalBundledAsset(inBundleID, inResultAction, inQuality, inPriority));

    // The following requests start nothing, and return null, if there is no such bundle.
    public QRoutine? AddBundleLoadIfExists<T>(string inBundleID, Action<T>? inResultAction, AssetQualityLevel inQuality = AssetQualityLevel.None,
        BundlePriority inPriority = BundlePriority.Normal) where T : class =>
        CoreBundleManager2.BundleExists(inBundleID) ? AddBundleLoad(inBundleID, inResultAction, inQuality, inPriority) : null;

    /// <summary>
    /// The check comes before the request. For an unknown id, nothing joins the collection, so
    /// nothing holds up a wait for all, and the callback is not called. Callers must not count on
    /// the callback for their own progress, and must check the returned routine for null.
    /// </summary>
    public QRoutine? AddBundleInstantiateIfExists<T>(string inBundleID, Transform? inParentTransform, bool inActive, Action<T>? inResultAction,
        AssetQualityLevel inQuality = AssetQualityLevel.None, BundlePriority inPriority = BundlePriority.Normal) where T : class =>
        CoreBundleManager2.BundleExists(inBundleID) ? AddBundleInstantiate(inBundleID, inParentTransform, inActive, inResultAction, inQuality,
            inPriority) : null;
}
