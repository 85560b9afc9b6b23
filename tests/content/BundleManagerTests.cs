/*
 * Checks how bundles are shared, counted and unloaded when scene objects ask for their assets. The
 * tests call Start first, which brings the game to its main menu, then request assets and wait
 * with Until for the callbacks. Destroying the requesting object gives up its claim, and Run lets
 * game time pass so that the delayed unloading can happen. The memory test forces the unloading
 * instead of waiting for it.
 */
namespace Tamsel.Content.Tests;

/// <summary>Requests for assets, against the real bundles.</summary>
public class BundleManagerTests : GameTest
{
    private const string Button = "ui/PrimaryButton", Fountain = "environment/effects/Fountain";

    private void Start()
    {
        Scenes.Load("Main");
        UntilMainMenu();
    }

    /// <summary>
    /// The bundle must outlive its last user by a while: it is still there after Run(4) and gone
    /// after a further 1.5, so the delay ends between 4 and 5.5.
    /// </summary>
    [Fact]
    public void A_bundle_is_shared_and_goes_some_time_after_its_last_user()
    {
        Start();
        var first = new SceneObject("first");
        var second = new SceneObject("second");
        var arrived = new List<SceneObject>();
        CoreBundleManager2.LoadedAssetBundleEntry? entry = null;
        first.LoadBundledAsset<SceneObject>(Fountain, arrived.Add, inLoadedAssetBundleResult: shared => entry = shared);
        // Other case, doubled and outer slashes and an underscore in place of a slash must lead to
        // the same bundle as Fountain.
        second.LoadBundledAsset<SceneObject>("/Environment//effects_FOUNTAIN/", arrived.Add);
        Until(() => arrived.Count == 2);

        Assert.Same(arrived[0], arrived[1]);
        Assert.Equal(2, entry!.RefCount);

        first.Destroy();
        // Longer than the delay, so the asset can survive this only because the second user still
        // holds it.
        Run(6);
        Assert.True(arrived[0].Exists());
        second.Destroy();
        Run(4);
        Assert.True(arrived[0].Exists());
        Run(1.5f);
        Assert.False(arrived[0].Exists());
        Assert.False(CoreBundleManager2.HasLoadedBundledAsset(Fountain, BundleLoadType.LoadAsset));
    }

    /// <summary>
    /// The user who asked for the copy goes first. From then on the copy alone has to keep the
    /// bundle loaded, until it is destroyed too.
    /// </summary>
    [Fact]
    public void A_copy_keeps_its_bundle()
    {
        Start();
        var user = new SceneObject("user");
        var parent = new SceneObject("parent");
        parent.Transform.Position = new(1, 2, 3);
        SceneObject? copy = null;
        user.InstantiateBundledAsset<SceneObject>(Fountain, parent.Transform, false, made => copy = made);
        Until(() => copy.Exists());
        // The parent stands away from the origin, so a copy that ignored its parent's place would
        // be noticed.
        Assert.Equal((parent, false, parent.Transform.Position), (copy!.Parent, copy.ActiveSelf, copy.Transform.Position));

        user.Destroy();
        Run(6);
        Assert.True(CoreBundleManager2.HasLoadedBundledAsset(Fountain, BundleLoadType.InstantiateAsset));
        copy.Destroy();
        Run(6);
        Assert.False(CoreBundleManager2.HasLoadedBundledAsset(Fountain, BundleLoadType.InstantiateAsset));
    }

    /// <summary>
    /// The request names no user, so no scene object holds the bundle while it loads. The second
    /// round starts right after the first copy was destroyed.
    /// </summary>
    [Fact]
    public void A_new_level_takes_away_no_bundle_from_which_a_window_is_being_loaded()
    {
        Start();
        for (int i = 0; i < 2; i++)
        {
            SceneObject? copy = null;
            CoreBundleManager2.InstantiateBundledAsset<SceneObject>(Fountain, null, null, false, made => copy = made);
            Until(() =>
            {
                // Unloads unreferenced bundles at every check, so a bundle without a reference
                // during loading would vanish before the copy is made.
                CoreBundleManager2.MUpdateUnloadAssetBundlesWithNoRefs(true);
                return copy.Exists();
            });
            copy!.Destroy();
        }
    }

    [Fact]
    public void Requests_for_missing_assets_end_without_a_result()
    {
        Start();
        var user = new SceneObject("user");
        bool called = false;
        var missing = user.LoadBundledAsset<SceneObject>("no/such/thing", _ => called = true);
        // The callback never comes for a missing asset, so the end of the routine is what can be
        // waited for.
        Until(() => !missing.Running);
        ExpectError("Unable to find manifest def with path: no/such/thing");
        ExpectError("Can't find manifestdef for no/such/thing");

        var downloads = new BundleDownloadCollection(user);
        // A missing asset gives null at once, while an existing one gives a request. The shared
        // flag shows that neither missing request called back.
        Assert.Null(downloads.AddBundleLoadIfExists<SceneObject>("no/such/thing", _ => called = true));
        Assert.NotNull(downloads.AddBundleLoadIfExists<SceneObject>(Button, _ => { }));
        Assert.False(called);
    }

    [Fact]
    public void Hundreds_of_bundles_leave_no_memory_behind()
    {
        Start();
        // Bundles below "levels" hold only scenes, no assets.
        string[] ids = [.. ManifestChartData.GetDefIDs()
            .Where(static id => !id.Contains("_tgz_") && !id.Contains("_audio_") && !id.StartsWith("win32_levels_", StringComparison.Ordinal))
            .Select(ManifestChartData.GetBundleIDFromFilePath)];
        int loaded = 0;
        // The game itself may still load things during the first rounds. A leak grows in every round.
        long left = long.MaxValue;
        // The start value makes the first round run. The loop stops at the first round that leaves
        // at most 6 << 20 = 6,291,456 bytes, so a failure means that four rounds in a row left
        // more.
        for (int round = 0; round < 4 && left > 6 << 20; round++)
        {
            // Passing true collects garbage before measuring, so that dead objects do not count as
            // a leak.
            long before = GC.GetTotalMemory(true);
            LoadAndUnload(ids.Length);
            left = GC.GetTotalMemory(true) - before;
        }
        Assert.True(left <= 6 << 20, $"{left} bytes are left of {ids.Length} bundles.");

        void LoadAndUnload(int count)
        {
            // The step equals the count passed in, so this makes one pass over the bundles.
            for (int i = 0; i < count; i += ids.Length)
            {
                var user = new SceneObject("user");
                var downloads = new BundleDownloadCollection(user);
                loaded = 0;
                foreach (string id in ids)
                    downloads.AddBundleLoad<EngineObject>(id, _ => loaded++);
                // The counter was set to zero for this pass, so equality means that every request
                // has called back.
                Until(() => loaded == ids.Length);
                user.Destroy();
                Frames(2);
                CoreBundleManager2.ForceUnloadUnreferencedBundles();
                // After the forced unloading, whatever is still loaded must have a user.
                Assert.All(CoreBundleManager2.LoadedAssetBundles[BundleLoadType.LoadAsset].Values, kept => Assert.NotEqual(0, kept.RefCount));
                CoreSharedUtils.ClearAssets(garbageCollect: true, onRoutine: false);
            }
        }
    }
}
