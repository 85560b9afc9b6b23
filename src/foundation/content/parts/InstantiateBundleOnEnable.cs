/// <summary>Shows the content of a bundle while it is enabled.</summary>
public class InstantiateBundleOnEnable : ManagedBehaviour
{
    /// <summary>The id of a def that names a bundle.</summary>
    public string bundleID = "";
    private SceneObject? _bundleInstance;

    protected override void MOnEnable()
    {
        base.MOnEnable();
        if (BundleIDChartData.GetDefComponentWithDefID<BundleIDDefComponent>(bundleID) is { } bundle)
            SceneObject.InstantiateBundledAsset<SceneObject>(bundle.BundleID, Transform, true, made => _bundleInstance = made);
    }

    protected override void MOnDisable()
    {
        base.MOnDisable();
        _bundleInstance.OrNull()?.Destroy();
        _bundleInstance = null;
    }
}
