/// <summary>Loads the model of a def.</summary>
public partial class GetModelDefComponent : DefComponent
{
    /// <summary>How a stage for previews places the model.</summary>
    [ChartBool] public bool useStageOverrides;
    [ChartFloat] public float stageOverrideScale = 1;
    [ChartVector3] public Vector3 stageOverrideOffset;
    [ChartVector3] public Vector3 stageOverrideRotation;

    public virtual string BundleID
    {
        get
        {
            if (GetComponent<BundleIDDefComponent>() is { } bundle)
                return bundle.BundleID;
            Dbg.LogError($"{defName} {defID} Get model cannot find a bundleiddefcomponent, returning blank");
            return "";
        }
    }

    /// <param name="targetObject">The load ends with it.</param>
    /// <param name="onResult">Gets the model, ready and active, or an empty object if there is none.</param>
    /// <param name="forcedModelID">A model to be taken before the usual ones, if the def has it.</param>
    public QRoutine GetModel(SceneObject targetObject, SceneObject parentNode, Action<SceneObject?>? onResult, string? forcedModelID = null, Item? item = null,
        BaseDef? def = null, BaseInfo? info = null, AssetQualityLevel quality = AssetQualityLevel.None, BundlePriority priority = BundlePriority.Normal) =>
        targetObject.StartQRoutine(GetModelRoutine(targetObject, parentNode, onResult, forcedModelID, item, def, info, quality, priority));

    public virtual IEnumerator GetModelRoutine(SceneObject targetObject, SceneObject parentNode, Action<SceneObject?>? onResult, string? forcedModelID, Item? item,
        BaseDef? def, BaseInfo? info, AssetQualityLevel quality, BundlePriority priority)
    {
        onResult?.Invoke(new SceneObject("Missing GetModel Stub SceneObject"));
        yield break;
    }
}

[ChartComponent("Actor Body Part Get Model")]
public partial class ActorBodyPartGetModelDefComponent : GetModelDefComponent;

[ChartComponent("Actor Clothing Get Model")]
public partial class ActorClothingGetModelDefComponent : GetModelDefComponent;

/// <summary>Builds a creature with the def's own look.</summary>
[ChartComponent("Actor Class Get Model")]
public partial class ActorClassGetModeDefComponent : GetModelDefComponent;

/// <summary>Builds a creature with the look that it is given.</summary>
[ChartComponent("Actor Info Get Model")]
public partial class ActorInfoGetModelDefComponent : GetModelDefComponent;

/// <summary>What of a creature becomes one mesh.</summary>
public enum ActorCombineType { SeparateBodyPartsAndClothing = 0, CombinedBodyPartsAndSeparateClothing = 1, CombinedBodyPartsAndClothing = 2 }

[ChartComponent("Actor Icon Get Model")]
public partial class ActorIconGetModelDefComponent : GetModelDefComponent
{
    [ChartEnum] public ActorCombineType combineType;
}
