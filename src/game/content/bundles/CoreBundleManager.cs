/// <summary>The older of the two bundle managers: level scenes and the object cache.</summary>
public partial class CoreBundleManager : CoreManagerBase<CoreBundleManager>
{
    /// <summary>The bundles that ship with the program: the hashed name of each file, and its path below their folder.</summary>
    public static readonly Dictionary<string, string> streamingAssetsFileList = [];

    public override bool HasInitRoutine() => true;

    /// <summary>Unloads every bundle with all that was loaded from it.</summary>
    public static void ForceUnloadAllAssetBundles() { }
}
