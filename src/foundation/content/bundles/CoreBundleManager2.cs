/// <summary>
/// The bundle manager for everybody. A request downloads the bundle of an id if necessary, takes its main asset out and calls
/// back with it, or with a copy of it. The bundle stays loaded while the object that asked, or the copy, lives.
/// </summary>
/// <remarks>A request that fails writes why to the log and ends without calling back.</remarks>
public partial class CoreBundleManager2 : CoreManagerBase<CoreBundleManager2>
{
    private const int MostRequestsAtOnce = 25;

    private static readonly Dictionary<BundlePriority, QRoutineGroup> _groupsByPriority = [];
    private static QRoutineGroup? _bundleManagerQRoutineGroup;

    public override bool HasInitRoutine() => true;

    public override IEnumerator InitRoutine()
    {
        _bundleManagerQRoutineGroup = new QRoutineGroup("BundleManager", SceneObject, MostRequestsAtOnce);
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

    /// <summary>Nobody waits for them any more, and they would go on writing after the program has let go of its folders.</summary>
    protected override void OnQuit() => CoreHTTPRequest.AbortAll();

    // --- Requests -----------------------------------------------------------------------------------------------

    /// <summary>Loads the main asset of a bundle. "ui/icons:gem" is one of several assets in a bundle.</summary>
    /// <param name="inReferenceObject">Keeps the bundle loaded; the request ends with it.</param>
    /// <param name="inLoadedAssetBundleResult">Gets the shared entry before anything is loaded, to follow its progress.</param>
    public static QRoutine LoadBundledAsset<T>(string inBundleID, SceneObject? inReferenceObject, Action<T>? inResult,
        AssetQualityLevel inQuality = AssetQualityLevel.None, BundlePriority inPriority = BundlePriority.Normal,
        Action<LoadedAssetBundleEntry>? inLoadedAssetBundleResult = null) where T : class =>
        Start("Load " + inBundleID, GroupOf(inPriority).GetAutomaticSubGroupWithTarget(inReferenceObject),
            ActuallyLoadBundledAsset(new Request<T>(inBundleID, inReferenceObject, BundleLoadType.LoadAsset, inQuality, inResult, inLoadedAssetBundleResult)));

    /// <summary>Copies the main asset of a bundle below a parent, at its origin.</summary>
    public static QRoutine InstantiateBundledAsset<T>(string inBundleID, SceneObject? inReferenceObject, Transform? inParentTransform, bool inActive,
        Action<T>? inResult, AssetQualityLevel inQuality = AssetQualityLevel.None, BundlePriority inPriority = BundlePriority.Normal,
        Action<LoadedAssetBundleEntry>? inLoadedAssetBundleResult = null) where T : class
    {
        return Start("Instantiate " + inBundleID, GroupOf(inPriority).GetAutomaticSubGroupWithTarget(inReferenceObject),
            ActuallyLoadBundledAsset(new Request<T>(inBundleID, inReferenceObject, BundleLoadType.InstantiateAsset, inQuality, Place, inLoadedAssetBundleResult)));

        void Place(T made)
        {
            var instance = made as SceneObject ?? (made as Component)?.SceneObject;
            if (instance.Exists())
            {
                if (inParentTransform.Exists())
                    instance.Transform.SetParentAndResetToZero(inParentTransform);
                else
                    instance.Transform.ResetToZero();
                if (!inActive && made is SceneObject)
                    instance.SetActive(false);
            }
            inResult?.Invoke(made);
        }
    }

    /// <summary>Loads a bundle that stays until it is unloaded by name. One of several assets is taken in whole, and calls back with nothing.</summary>
    public static QRoutine LoadGlobalAsset<T>(string inBundleID, SceneObject? inReferenceObject, Action<T?>? inResult,
        AssetQualityLevel inQuality = AssetQualityLevel.None, BundlePriority inPriority = BundlePriority.Normal,
        Action<LoadedAssetBundleEntry>? inLoadedAssetBundleResult = null) where T : class =>
        Start("Load Global " + inBundleID, GroupOf(inPriority),
            ActuallyLoadBundledAsset(new Request<T>(inBundleID, inReferenceObject, BundleLoadType.GlobalAsset, inQuality, inResult, inLoadedAssetBundleResult)));

    /// <summary>Loads a bundle of scenes, which can then be loaded by their names.</summary>
    public static QRoutine LoadBundledLevel(string inBundleID, AssetQualityLevel inQuality = AssetQualityLevel.None,
        Action<LoadedAssetBundleEntry>? inLoadedAssetBundleResult = null) =>
        Start("Load Level " + inBundleID, GroupOf(BundlePriority.High),
            ActuallyLoadBundledAsset(new Request<Asset>(inBundleID, null, BundleLoadType.Level, inQuality, null, inLoadedAssetBundleResult)));

    // --- For routines: the same, with their end to wait for -----------------------------------------------------

    public static IEnumerator LoadBundledAssetAndWait<T>(string inBundleID, SceneObject? inReferenceObject, Action<T>? inResult,
        AssetQualityLevel inQuality = AssetQualityLevel.None, BundlePriority inPriority = BundlePriority.Normal) where T : class
    {
        yield return LoadBundledAsset(inBundleID, inReferenceObject, inResult, inQuality, inPriority).Wait();
    }

    public static IEnumerator InstantiateBundledAssetAndWait<T>(string inBundleID, SceneObject? inReferenceObject, Transform? inParentTransform, bool inActive,
        Action<T>? inResult, AssetQualityLevel inQuality = AssetQualityLevel.None, BundlePriority inPriority = BundlePriority.Normal,
        Action<LoadedAssetBundleEntry>? inLoadedAssetBundleResult = null) where T : class
    {
        yield return InstantiateBundledAsset(inBundleID, inReferenceObject, inParentTransform, inActive, inResult, inQuality, inPriority, inLoadedAssetBundleResult).Wait();
    }

    public static IEnumerator LoadGlobalAssetAndWait<T>(string inBundleID, SceneObject? inReferenceObject, Action<T?>? inResult,
        AssetQualityLevel inQuality = AssetQualityLevel.None, BundlePriority inPriority = BundlePriority.Normal) where T : class
    {
        yield return LoadGlobalAsset(inBundleID, inReferenceObject, inResult, inQuality, inPriority).Wait();
    }

    public static IEnumerator LoadBundledLevelAndWait(string inBundleID, AssetQualityLevel inQuality = AssetQualityLevel.None)
    {
        yield return LoadBundledLevel(inBundleID, inQuality).Wait();
    }

    /// <summary>Before the manager is ready, and in scenes without one, requests run among all others.</summary>
    private static QRoutineGroup GroupOf(BundlePriority priority) =>
        _bundleManagerQRoutineGroup is { Removed: false, parentGroup.Removed: false } && _groupsByPriority.TryGetValue(priority, out var group)
            ? group
            : QRoutineMaster.StandardGroup;

    private static QRoutine Start(string name, QRoutineGroup group, IEnumerator routine) =>
        group.StartQRoutine(new StartQRoutineOptions { name = name, routine = routine });
}
