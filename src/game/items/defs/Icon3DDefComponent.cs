/// <summary>How to place the model of a definition when it is shown as an icon.</summary>
[ChartComponent("Icon 3D")]
public class Icon3DDefComponent : DefComponent
{
    private const string IconModel = "Model1_Icon";

    [ChartVector3] public Vector3 rotation;

    /// <summary>Whether the camera finds scale and offset by itself, so that the model fills the icon.</summary>
    [ChartBool] public bool useAutoCentering = true;
    [ChartFloat(VisibleBoolName = nameof(useAutoCentering), VisibleWhenBoolEquals = false)] public float scale = 1;
    [ChartVector3(VisibleBoolName = nameof(useAutoCentering), VisibleWhenBoolEquals = false)] public Vector3 offset;

    /// <summary>Loads the model. It is inactive at first.</summary>
    /// <param name="target">Loading ends when this object is destroyed.</param>
    /// <param name="parentNode">The parent of the model.</param>
    /// <param name="onModel">Called once. Gets null if the definition has no model.</param>
    /// <param name="item">The item to show, if there is one.</param>
    /// <param name="inDef">The definition to show.</param>
    /// <param name="info">The look, if the model is a creature.</param>
    /// <param name="quality">The quality of the assets.</param>
    /// <param name="priority">The priority in the queue of downloads.</param>
    public QRoutine? Get3DIconModel(SceneObject target, SceneObject parentNode, Action<SceneObject?>? onModel, Item? item = null,
        BaseDef? inDef = null, BaseInfo? info = null,
        AssetQualityLevel quality = AssetQualityLevel.None, BundlePriority priority = BundlePriority.Normal)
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
