/// <summary>Fetches and loads bundles, and keeps them while something uses what they hold.</summary>
public partial class CoreBundleManager2 : CoreManagerBase<CoreBundleManager2>
{
    public override bool HasInitRoutine() => true;

    /// <summary>Unloads every bundle with all that was loaded from it.</summary>
    public static void ForceUnloadAllAssetBundles() { }

    /// <summary>Forgets what is loaded, without unloading it.</summary>
    public static void CoreReset() { }
}
