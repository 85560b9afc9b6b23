/// <summary>Loads the model of a definition, with its textures, colours and effect.</summary>
/// <param name="target">Loading ends when this object is destroyed.</param>
/// <param name="parent">The parent of the new model.</param>
/// <param name="path">The path of the textures and the effect.</param>
/// <param name="modelBundle">The bundle with the model. Null if there is none.</param>
public sealed class ModelLoader(SceneObject target, SceneObject parent, string path, string? modelBundle)
{
    private const string EffectNode = "FX_Attach", Untouched = "ignore";

    /// <summary>An item whose colours the model gets.</summary>
    public Item? Item { get; init; }

    /// <summary>The definition whose colours the model gets if the item has none.</summary>
    public BaseDef? Def { get; init; }

    /// <summary>
    /// For parts of homes: every material gets the textures, except on objects that are called "ignore". Otherwise only the materials
    /// for creatures and things do.
    /// </summary>
    public bool ForHome { get; init; }

    /// <summary>Whether the path has a material for the whole model.</summary>
    public bool HasMaterial { get; init; }

    /// <summary>Loads more that belongs to the model. The model is hidden until then.</summary>
    public Func<SceneObject, IEnumerator>? LoadParts { get; init; }
    public AssetQualityLevel Quality { get; init; }
    public BundlePriority Priority { get; init; } = BundlePriority.Normal;

    /// <summary>Finds the model of a path. A forced name counts more than the usual ones.</summary>
    public static string? FindModel(string path, string? forced = null)
    {
        foreach (string name in new[] { forced ?? "", "Model", "Model1" })
        {
            if (name.Length > 0 && CoreBundleManager2.BundleExists($"{path}/{name}"))
                return $"{path}/{name}";
        }
        return null;
    }

    /// <param name="onResult">Called with the active model, or with an empty object if there is none.</param>
    public IEnumerator Load(Action<SceneObject?>? onResult)
    {
        SceneObject? model = null, effect = null;
        Texture? texture = null, colorIDs = null;
        Material? material = null;
        var loads = new BundleDownloadCollection(target);
        if (modelBundle is not null && CoreBundleManager2.BundleExists(modelBundle))
            loads.AddBundleInstantiate<SceneObject>(modelBundle, parent.Transform, false, loaded => model = loaded, Quality, Priority);
        if (HasMaterial)
            loads.AddBundleLoadIfExists<Material>(path + "/Default_Material", loaded => material = loaded, Quality);
        loads.AddBundleLoadIfExists<Texture>(path + "/Default_Texture", loaded => texture = loaded, Quality);
        loads.AddBundleLoadIfExists<Texture>(path + "/Default_Texture_Mask", loaded => colorIDs = loaded, Quality);
        loads.AddBundleInstantiateIfExists<SceneObject>(
            path + "/FXAttachment", parent.Transform, false, loaded => effect = loaded, Quality, Priority);
        yield return loads.WaitForQRoutines();

        if (!model.Exists())
        {
            onResult?.Invoke(new SceneObject("Missing GetModel Stub SceneObject"));
            yield break;
        }
        HideColliders(model.Transform);
        if (material.Exists())
            Cover(model.Transform, material);
        model.Transform.SplitAllMaterials();
        foreach (var own in MaterialsOf(model.Transform))
            Paint(own, texture, colorIDs);
        if (effect.Exists())
            Attach(effect, model.Transform);
        if (LoadParts is not null)
            yield return LoadParts(model);
        if (!target.Exists())
        {
            Dbg.Log($"GetModel {Def?.defName} missing targetobject, destroying");
            model.Destroy();
            yield break;
        }
        model.SetActive(true);
        onResult?.Invoke(model);
    }

    /// <summary>Makes the models for collisions invisible.</summary>
    internal static void HideColliders(Transform model)
    {
        foreach (var node in model.FindChildrenByName("MeshCollider", "TouchCollider"))
        {
            var visual = node.Get<Visual>();
            if (visual.Exists())
                visual.Enabled = false;
        }
    }

    private static bool MayChange(Visual visual) => !visual.Name.Contains(Untouched, StringComparison.OrdinalIgnoreCase);

    private static void Cover(Transform model, Material material)
    {
        foreach (var visual in model.GetAllComponentsOfType<Visual>().Where(MayChange))
        {
            for (int slot = 0; slot < visual.MaterialCount; slot++)
                visual.SetMaterial(slot, material);
        }
    }

    private IEnumerable<Material> MaterialsOf(Transform model) => !ForHome ? model.GetAllMaterials("Actor")
        : model.GetAllComponentsOfType<Visual>().Where(MayChange)
            .SelectMany(static visual => Enumerable.Range(0, visual.MaterialCount).Select(visual.OwnMaterial).OfType<Material>());

    private void Paint(Material material, Texture? texture, Texture? colorIDs)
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
        Dye(material, Item, Def);
    }

    /// <summary>Gives a material the colours of an item, or else the usual ones of its definition.</summary>
    internal static void Dye(Material material, Item? item, BaseDef? def)
    {
        if (def?.GetComponent<ColorableDefComponent>() is { } undyed)
            material.SetUndyedColors(undyed);
        if (item?.GetComponent<ColorableItemComponent>() is { } colors)
            colors.ApplyColorsToMaterial(material);
        else
            def?.GetComponent<DefaultColorsDefComponent>()?.ApplyColorsToMaterial(material);
    }

    /// <summary>Gives a model the colours of its item, also where the model has been loaded before.</summary>
    internal static void Dye(Transform model, Item item)
    {
        foreach (var material in model.GetAllMaterials("Actor"))
            Dye(material, item, item.Def);
    }

    private static void Attach(SceneObject effect, Transform model)
    {
        var anchor = model.FindChildByName(EffectNode);
        // Each node takes one effect. The new name keeps later searches from finding the node again.
        if (anchor.Exists())
            anchor.Name = $"{Guid.NewGuid()}_{EffectNode}";
        // The model is hidden until it is complete.
        FX_ConformColorsToActorShader.SetSource(effect, model.SceneObject.GetInChildren<MeshVisual>(inactive: true));
        effect.Transform.SetParentAndResetToZero(anchor.OrNull() ?? model);
        effect.SetActive(true);
    }
}
