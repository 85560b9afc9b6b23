/// <summary>The game's older bundle manager. New code uses <see cref="CoreBundleManager2"/>.</summary>
public class BundleManager : CoreBundleManager
{
    [SetInstance] public static BundleManager? instance;
}
