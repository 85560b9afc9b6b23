/// <summary>Shows an object from a bundle while this component is enabled.</summary>
public class InstantiateBundleOnEnable : ManagedBehaviour
{
    /// <summary>The id of a definition that names the bundle.</summary>
    [ChartDef("BundleID")] public string bundleID = "";
    private SceneObject? _bundleInstance;

    protected override void MOnEnable()
    {
        base.MOnEnable();
        if (BundleIDChartData.GetDefComponentWithDefID<BundleIDDefComponent>(bundleID) is { } bundle)
            SceneObject.InstantiateBundledAsset<SceneObject>(bundle.BundleID, Transform, true, copy => _bundleInstance = copy);
    }

    protected override void MOnDisable()
    {
        base.MOnDisable();
        _bundleInstance.OrNull()?.Destroy();
        _bundleInstance = null;
    }
}
