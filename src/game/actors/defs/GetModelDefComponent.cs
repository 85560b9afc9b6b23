/// <summary>Loads the model of a definition, with its textures, colours and effects.</summary>
public class GetModelDefComponent : DefComponent
{
    /// <summary>Whether stages place the model with the values below instead of the usual ones.</summary>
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

    /// <param name="targetObject">Loading ends when this object is destroyed.</param>
    /// <param name="parentNode">The parent of the new model.</param>
    /// <param name="onResult">Called with the active model, or with an empty object if there is none.</param>
    /// <param name="forcedModelID">The name of a model to prefer to the usual ones, if it exists.</param>
    /// <param name="item">The item to show, if there is one.</param>
    /// <param name="def">The definition to show. If null, that of the item.</param>
    /// <param name="info">The look, if the model is a creature. If null, that of the item.</param>
    /// <param name="quality">The quality of the assets.</param>
    /// <param name="priority">The priority in the queue of downloads.</param>
    public QRoutine GetModel(SceneObject targetObject, SceneObject parentNode, Action<SceneObject?>? onResult, string? forcedModelID = null,
        Item? item = null, BaseDef? def = null, BaseInfo? info = null,
        AssetQualityLevel quality = AssetQualityLevel.None, BundlePriority priority = BundlePriority.Normal) =>
        targetObject.StartQRoutine(GetModelRoutine(targetObject, parentNode, onResult, forcedModelID, item, def ?? item?.Def,
            info ?? item?.GetComponent<InfoItemComponent>()?.Info, quality, priority));

    public virtual IEnumerator GetModelRoutine(SceneObject targetObject, SceneObject parentNode, Action<SceneObject?>? onResult,
        string? forcedModelID, Item? item, BaseDef? def, BaseInfo? info, AssetQualityLevel quality, BundlePriority priority)
    {
        string path = BundleID;
        return new ModelLoader(targetObject, parentNode, path, ModelLoader.FindModel(path, forcedModelID))
        {
            Item = item, Def = this.def, Quality = quality, Priority = priority,
        }.Load(onResult);
    }
}

[ChartComponent("Actor Body Part Get Model")]
public class ActorBodyPartGetModelDefComponent : GetModelDefComponent;

[ChartComponent("Actor Clothing Get Model")]
public class ActorClothingGetModelDefComponent : GetModelDefComponent;

/// <summary>Creates a creature instead of loading a model.</summary>
public abstract class CreatureGetModelDefComponent : GetModelDefComponent
{
    /// <summary>The look of the creature. If null, there is no model.</summary>
    protected abstract ActorInfo? LookFor(BaseInfo? info);

    /// <summary>How the creature's meshes are merged.</summary>
    protected virtual ActorCombineType CombineType => ActorCombineType.SeparateBodyPartsAndClothing;

    public override IEnumerator GetModelRoutine(SceneObject targetObject, SceneObject parentNode, Action<SceneObject?>? onResult,
        string? forcedModelID, Item? item, BaseDef? def, BaseInfo? info, AssetQualityLevel quality, BundlePriority priority)
    {
        bool isFinished = false;
        var creature = LookFor(info) is { } look
            ? ActorBase.CreateActor(WorldObjectDefDefines.ACTOR_DUMMY, look.Clone<ActorInfo>(), Vector3.Zero, Quaternion.Identity,
                (built, _) => Finish(built))
            : null;
        if (creature.Exists())
            (creature.UseBubble, creature.combineType) = (false, CombineType);
        else
            onResult?.Invoke(null);
        while (creature.Exists() && !isFinished)
            yield return null;

        void Finish(SceneObject built)
        {
            isFinished = true;
            if (targetObject.Exists())
                onResult?.Invoke(built);
            else
                built.Destroy();
        }
    }
}

/// <summary>Creates a creature with the look of the definition.</summary>
[ChartComponent("Actor Class Get Model")]
public class ActorClassGetModeDefComponent : CreatureGetModelDefComponent
{
    protected override ActorInfo? LookFor(BaseInfo? info) => GetComponent<ActorInfoDefComponent>()?.serializedActorInfo;
}

/// <summary>Creates a creature with a look that the caller passes.</summary>
[ChartComponent("Actor Info Get Model")]
public class ActorInfoGetModelDefComponent : CreatureGetModelDefComponent
{
    protected override ActorInfo? LookFor(BaseInfo? info) => info as ActorInfo;
}

/// <summary>The parts of a creature that may be merged into one mesh. Nothing is merged yet: each part keeps its own mesh.</summary>
public enum ActorCombineType { SeparateBodyPartsAndClothing = 0, CombinedBodyPartsAndSeparateClothing = 1, CombinedBodyPartsAndClothing = 2 }

[ChartComponent("Actor Icon Get Model")]
public class ActorIconGetModelDefComponent : CreatureGetModelDefComponent
{
    [ChartEnum] public ActorCombineType combineType;

    protected override ActorCombineType CombineType => combineType;

    protected override ActorInfo? LookFor(BaseInfo? info) => info as ActorInfo;
}
