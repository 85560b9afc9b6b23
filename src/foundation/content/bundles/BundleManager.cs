/// <summary>The game's older bundle manager.</summary>
public partial class BundleManager : CoreBundleManager
{
    [SetInstance] public static BundleManager? instance;
}
