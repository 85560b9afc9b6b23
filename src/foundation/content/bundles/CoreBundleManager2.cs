/// <summary>
/// The bundle manager for all new code. A request downloads the bundle if necessary and calls back with its main asset, or
/// with a copy of it. The bundle stays loaded as long as the object that asked, or the copy, exists.
/// </summary>
/// <remarks>If a request fails, the log says why, and the callback is not called.</remarks>
public partial class CoreBundleManager2 : CoreManagerBase<CoreBundleManager2>
{
    private const int MaxRequestsAtOnce = 25;

    private static readonly Dictionary<BundlePriority, QRoutineGroup> _groupsByPriority = [];
    private static QRoutineGroup? _bundleManagerQRoutineGroup;

    public override bool HasInitRoutine() => true;

    public override IEnumerator InitRoutine()
    {
        _bundleManagerQRoutineGroup = new QRoutineGroup("BundleManager", SceneObject, MaxRequestsAtOnce);
        QRoutineMaster.MasterGroup.AddSubGroup(_bundleManagerQRoutineGroup);
        _groupsByPriority.Clear();
        foreach (var priority in Enum.GetValues<BundlePriority>())
        {
            var group = new QRoutineGroup(priority.ToString());
            _bundleManagerQRoutineGroup.AddSubGroup(group);
            _groupsByPriority.Add(priority, group);
        }
        yield break;
    }

    public override void MUpdate() => MUpdateUnloadAssetBundlesWithNoRefs(false);

    /// <summary>Aborts all downloads. Otherwise they would go on writing after the program has released its folders.</summary>
    protected override void OnQuit() => CoreHTTPRequest.AbortAll();

    /// <summary>Loads the main asset of a bundle. An id like "ui/icons:gem" means one of several assets in a bundle.</summary>
    /// <param name="inReferenceObject">The bundle stays loaded as long as this object exists. The request ends with it.</param>
    /// <param name="inLoadedAssetBundleResult">Gets the bundle's shared entry before anything is loaded, to follow the progress.</param>
    public static QRoutine LoadBundledAsset<T>(string inBundleID, SceneObject? inReferenceObject, Action<T>? inResult,
        AssetQualityLevel inQuality = AssetQualityLevel.None, BundlePriority inPriority = BundlePriority.Normal,
        Action<LoadedAssetBundleEntry>? inLoadedAssetBundleResult = null) where T : class =>
        Start("Load " + inBundleID, GroupOf(inPriority).GetAutomaticSubGroupWithTarget(inReferenceObject),
            ActuallyLoadBundledAsset(new Request<T>(inBundleID, inReferenceObject, BundleLoadType.LoadAsset, inQuality, inResult,
                inLoadedAssetBundleResult)));

    /// <summary>Copies the main asset of a bundle below a parent, at the parent's origin.</summary>
    public static QRoutine InstantiateBundledAsset<T>(string inBundleID, SceneObject? inReferenceObject, Transform? inParentTransform, bool inActive,
        Action<T>? inResult, AssetQualityLevel inQuality = AssetQualityLevel.None, BundlePriority inPriority = BundlePriority.Normal,
        Action<LoadedAssetBundleEntry>? inLoadedAssetBundleResult = null) where T : class
    {
        return Start("Instantiate " + inBundleID, GroupOf(inPriority).GetAutomaticSubGroupWithTarget(inReferenceObject),
            ActuallyLoadBundledAsset(new Request<T>(inBundleID, inReferenceObject, BundleLoadType.InstantiateAsset, inQuality, Place,
                inLoadedAssetBundleResult)));

        void Place(T copy)
        {
            var instance = copy as SceneObject ?? (copy as Component)?.SceneObject;
            if (instance.Exists())
            {
                if (inParentTransform.Exists())
                    instance.Transform.SetParentAndResetToZero(inParentTransform);
                else
                    instance.Transform.ResetToZero();
                if (!inActive && copy is SceneObject)
                    instance.SetActive(false);
            }
            inResult?.Invoke(copy);
        }
    }

    /// <summary>
    /// Loads a bundle that stays loaded until it is unloaded by name. If it holds several assets, all of them are loaded, and the
    /// callback gets null.
    /// </summary>
    public static QRoutine LoadGlobalAsset<T>(string inBundleID, SceneObject? inReferenceObject, Action<T?>? inResult,
        AssetQualityLevel inQuality = AssetQualityLevel.None, BundlePriority inPriority = BundlePriority.Normal,
        Action<LoadedAssetBundleEntry>? inLoadedAssetBundleResult = null) where T : class =>
        Start("Load Global " + inBundleID, GroupOf(inPriority),
            ActuallyLoadBundledAsset(new Request<T>(inBundleID, inReferenceObject, BundleLoadType.GlobalAsset, inQuality, inResult,
                inLoadedAssetBundleResult)));

    /// <summary>Loads a bundle of scenes. They can then be loaded by their names.</summary>
    public static QRoutine LoadBundledLevel(string inBundleID, AssetQualityLevel inQuality = AssetQualityLevel.None,
        Action<LoadedAssetBundleEntry>? inLoadedAssetBundleResult = null) =>
        Start("Load Level " + inBundleID, GroupOf(BundlePriority.High),
            ActuallyLoadBundledAsset(new Request<Asset>(inBundleID, null, BundleLoadType.Level, inQuality, null, inLoadedAssetBundleResult)));

    // For use in other routines: the methods below make the requests above and wait until they have ended.
    public static IEnumerator LoadBundledAssetAndWait<T>(string inBundleID, SceneObject? inReferenceObject, Action<T>? inResult,
        AssetQualityLevel inQuality = AssetQualityLevel.None, BundlePriority inPriority = BundlePriority.Normal) where T : class
    {
        yield return LoadBundledAsset(inBundleID, inReferenceObject, inResult, inQuality, inPriority).Wait();
    }

    public static IEnumerator InstantiateBundledAssetAndWait<T>(string inBundleID, SceneObject? inReferenceObject, Transform? inParentTransform,
        bool inActive, Action<T>? inResult, AssetQualityLevel inQuality = AssetQualityLevel.None, BundlePriority inPriority = BundlePriority.Normal,
        Action<LoadedAssetBundleEntry>? inLoadedAssetBundleResult = null) where T : class
    {
        yield return InstantiateBundledAsset(inBundleID, inReferenceObject, inParentTransform, inActive, inResult, inQuality, inPriority,
            inLoadedAssetBundleResult).Wait();
    }

    [NotYetUsed("For routines. Use SceneObject.LoadBundledAsset.")]
    public static IEnumerator LoadGlobalAssetAndWait<T>(string inBundleID, SceneObject? inReferenceObject, Action<T?>? inResult,
        AssetQualityLevel inQuality = AssetQualityLevel.None, BundlePriority inPriority = BundlePriority.Normal) where T : class
    {
        yield return LoadGlobalAsset(inBundleID, inReferenceObject, inResult, inQuality, inPriority).Wait();
    }

    public static IEnumerator LoadBundledLevelAndWait(string inBundleID, AssetQualityLevel inQuality = AssetQualityLevel.None)
    {
        yield return LoadBundledLevel(inBundleID, inQuality).Wait();
    }

    /// <summary>The group for requests of a priority. Without a running manager, this is the standard group.</summary>
    private static QRoutineGroup GroupOf(BundlePriority priority) =>
        _bundleManagerQRoutineGroup is { Removed: false, parentGroup.Removed: false } && _groupsByPriority.TryGetValue(priority, out var group)
            ? group
            : QRoutineMaster.StandardGroup;

    private static QRoutine Start(string name, QRoutineGroup group, IEnumerator routine) =>
        group.StartQRoutine(new StartQRoutineOptions { name = name, routine = routine });
}
