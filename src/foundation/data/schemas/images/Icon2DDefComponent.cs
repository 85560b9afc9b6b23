/// <summary>The picture that stands for a def in lists.</summary>
[ChartComponent("Icon 2D")]
public class Icon2DDefComponent : DefComponent
{
    [ChartDef("Image", Label = "Icon Image")] public string imageDefID = "";

    public ImageDefComponent? IconImageDef => ImageChartData.GetDefComponentWithDefID<ImageDefComponent>(imageDefID, true);

    private string? BundleID => IconImageDef?.GetComponent<BundleIDDefComponent>()?.BundleID;

    /// <param name="target">Keeps the bundle loaded.</param>
    /// <param name="callback">Called once, with nothing if there is no such picture.</param>
    public virtual QRoutine Get2DIconTexture(SceneObject target, Action<Texture?>? callback, AssetQualityLevel quality = AssetQualityLevel.None, BundlePriority priority = BundlePriority.Normal) =>
        target.StartQRoutine(Load(target, callback));

    public virtual QRoutine Get2DIconSprite(SceneObject target, Action<Sprite?>? callback, AssetQualityLevel quality = AssetQualityLevel.None, BundlePriority priority = BundlePriority.Normal) =>
        target.StartQRoutine(Load(target, callback));

    private IEnumerator Load<T>(SceneObject target, Action<T?>? callback) where T : Asset
    {
        T? asset = null;
        if (BundleID is { Length: > 0 } path)
            yield return target.LoadBundledAssetAndWait<T>(path, loaded => asset = loaded);
        callback?.Invoke(asset);
    }
}
