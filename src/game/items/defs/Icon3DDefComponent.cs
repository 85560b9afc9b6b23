/// <summary>How the model of a def is placed where it serves as an icon.</summary>
[ChartComponent("Icon 3D")]
public class Icon3DDefComponent : DefComponent
{
    private const string IconModel = "Model1_Icon";

    [ChartVector3] public Vector3 rotation;

    /// <summary>The view finds scale and offset itself.</summary>
    [ChartBool] public bool useAutoCentering = true;
    [ChartFloat(VisibleBoolName = nameof(useAutoCentering), VisibleWhenBoolEquals = false)] public float scale = 1;
    [ChartVector3(VisibleBoolName = nameof(useAutoCentering), VisibleWhenBoolEquals = false)] public Vector3 offset;

    /// <summary>Loads the model, hidden, under a node.</summary>
    /// <param name="onModel">Called once, with nothing if the def has no model.</param>
    public QRoutine? Get3DIconModel(SceneObject target, SceneObject parentNode, Action<SceneObject?>? onModel, Item? item = null, BaseDef? inDef = null,
        BaseInfo? info = null, AssetQualityLevel quality = AssetQualityLevel.None, BundlePriority priority = BundlePriority.Normal)
    {
        if (GetComponent<GetModelDefComponent>() is { } loader)
            return loader.GetModel(target, parentNode, Place, IconModel, item, inDef, info, quality, priority);
        onModel?.Invoke(null);
        return null;

        void Place(SceneObject? model)
        {
            if (model.Exists())
            {
                model.SetActive(false);
                model.Transform.SetAllChildShaderKeywords(["USEOUTLINE"], []);
                model.Transform.SetParentAndResetToZero(parentNode.Transform);
            }
            onModel?.Invoke(model);
        }
    }
}
