/// <summary>The icon that shows a def in lists.</summary>
[ChartComponent("Icon 2D")]
public class Icon2DDefComponent : DefComponent
{
    [ChartDef("Image", Label = "Icon Image")] public string imageDefID = "";

    public ImageDefComponent? IconImageDef => ImageChartData.GetDefComponentWithDefID<ImageDefComponent>(imageDefID, true);

    /// <summary>The bundle with the picture. Null if the definition has none.</summary>
    public string? BundleID => IconImageDef?.GetComponent<BundleIDDefComponent>()?.BundleID;

    /// <summary>Loads the icon as a texture.</summary>
    /// <param name="target">The object that shows the icon. The bundle stays loaded as long as it exists.</param>
    /// <param name="callback">Called once, with null if there is no icon.</param>
    /// <param name="quality">Ignored here; derived classes may use it.</param>
    /// <param name="priority">Ignored here; derived classes may use it.</param>
    public virtual QRoutine Get2DIconTexture(
        SceneObject target,
        Action<Texture?>? callback,
        AssetQualityLevel quality = AssetQualityLevel.None,
        BundlePriority priority = BundlePriority.Normal) => target.StartQRoutine(Load(target, callback));

    /// <summary>Like <see cref="Get2DIconTexture"/>, but loads a sprite.</summary>
    public virtual QRoutine Get2DIconSprite(
        SceneObject target,
        Action<Sprite?>? callback,
        AssetQualityLevel quality = AssetQualityLevel.None,
        BundlePriority priority = BundlePriority.Normal) => target.StartQRoutine(Load(target, callback));

    private IEnumerator Load<T>(SceneObject target, Action<T?>? callback) where T : Asset
    {
        T? asset = null;
        if (BundleID is { Length: > 0 } path)
            yield return target.LoadBundledAssetAndWait<T>(path, loaded => asset = loaded);
        callback?.Invoke(asset);
    }
}
