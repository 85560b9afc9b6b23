/// <summary>The older of the two bundle managers: level scenes and the object cache.</summary>
public partial class CoreBundleManager : CoreManagerBase<CoreBundleManager>
{
    public override bool HasInitRoutine() => true;

    /// <summary>Unloads every bundle with all that was loaded from it.</summary>
    public static void ForceUnloadAllAssetBundles() { }
}
