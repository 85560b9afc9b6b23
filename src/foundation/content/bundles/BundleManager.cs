/// <summary>The game's older bundle manager. New code uses <see cref="CoreBundleManager2"/>.</summary>
public partial class BundleManager : CoreBundleManager
{
    [SetInstance] public static BundleManager? instance;
}
