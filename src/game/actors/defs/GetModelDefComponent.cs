/// <summary>Loads the model of a definition, with its textures, colours and effects.</summary>
public class GetModelDefComponent : DefComponent
{
    private const string EffectNode = "FX_Attach";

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
        SceneObject? model = null, effect = null;
        Texture? texture = null, colorIDs = null;
        var loads = new BundleDownloadCollection(targetObject);
        if (FindModel(path, forcedModelID) is { } bundle)
            loads.AddBundleInstantiate<SceneObject>(bundle, parentNode.Transform, false, loaded => model = loaded, quality, priority);
        loads.AddBundleLoadIfExists<Texture>(path + "/Default_Texture", loaded => texture = loaded, quality);
        loads.AddBundleLoadIfExists<Texture>(path + "/Default_Texture_Mask", loaded => colorIDs = loaded, quality);
        loads.AddBundleInstantiateIfExists<SceneObject>(
            path + "/FXAttachment", parentNode.Transform, false, loaded => effect = loaded, quality, priority);
        yield return loads.WaitForQRoutines();

        if (!model.Exists())
        {
            onResult?.Invoke(new SceneObject("Missing GetModel Stub SceneObject"));
            yield break;
        }
        HideColliders(model.Transform);
        model.Transform.SplitAllMaterials();
        ApplyTextures(model.Transform, texture, colorIDs, item?.GetComponent<ColorableItemComponent>());
        if (effect.Exists())
            Attach(effect, model.Transform);
        if (!targetObject.Exists())
        {
            Dbg.Log($"GetModel {defName} missing targetobject, destroying");
            model.Destroy();
            yield break;
        }
        model.SetActive(true);
        onResult?.Invoke(model);
    }

    private static string? FindModel(string path, string? forced)
    {
        foreach (string name in new[] { forced ?? "", "Model", "Model1" })
        {
            if (name.Length > 0 && CoreBundleManager2.BundleExists($"{path}/{name}"))
                return $"{path}/{name}";
        }
        return null;
    }

    /// <summary>Makes the models for collisions invisible.</summary>
    private static void HideColliders(Transform model)
    {
        foreach (var node in model.FindChildrenByName("MeshCollider", "TouchCollider"))
        {
            var visual = node.Get<Visual>();
            if (visual.Exists())
                visual.Enabled = false;
        }
    }

    /// <summary>Applies textures, and the item's colours or else the usual ones. Also works while the model is inactive.</summary>
    private void ApplyTextures(Transform model, Texture? texture, Texture? colorIDs, ColorableItemComponent? itemColors)
    {
        var defaultColors = GetComponent<DefaultColorsDefComponent>();
        foreach (var material in model.GetAllMaterials("Actor"))
        {
            material.SetKeyword("USEOUTLINE", false);
            if (texture.Exists())
                material.SetTexture("_MainTex", texture);
            // Without a texture, the areas for colours come from the mesh, if its material supports that.
            if (colorIDs.Exists())
            {
                material.SetKeyword("USECOLORID", true);
                material.SetTexture("_ColorIDTex", colorIDs);
            }
            if (itemColors is not null)
                itemColors.ApplyColorsToMaterial(material);
            else
                defaultColors?.ApplyColorsToMaterial(material);
        }
    }

    private static void Attach(SceneObject effect, Transform model)
    {
        var anchor = model.FindChildByName(EffectNode);
        // Each node takes one effect. The new name keeps later searches from finding the node again.
        if (anchor.Exists())
            anchor.Name = $"{Guid.NewGuid()}_{EffectNode}";
        effect.Transform.SetParentAndResetToZero(anchor.OrNull() ?? model);
        effect.SetActive(true);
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

    public override IEnumerator GetModelRoutine(SceneObject targetObject, SceneObject parentNode, Action<SceneObject?>? onResult,
        string? forcedModelID, Item? item, BaseDef? def, BaseInfo? info, AssetQualityLevel quality, BundlePriority priority)
    {
        bool isFinished = false;
        var creature = LookFor(info) is { } look
            ? ActorBase.CreateActor(WorldObjectDefDefines.ACTOR_DUMMY, look.Clone<ActorInfo>(), Vector3.Zero, Quaternion.Identity,
                (built, _) => Finish(built))
            : null;
        if (creature.Exists())
            creature.UseBubble = false;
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

/// <summary>The parts of a creature that are merged into one mesh.</summary>
public enum ActorCombineType { SeparateBodyPartsAndClothing = 0, CombinedBodyPartsAndSeparateClothing = 1, CombinedBodyPartsAndClothing = 2 }

[ChartComponent("Actor Icon Get Model")]
public class ActorIconGetModelDefComponent : CreatureGetModelDefComponent
{
    [ChartEnum] public ActorCombineType combineType;

    protected override ActorInfo? LookFor(BaseInfo? info) => info as ActorInfo;
}
