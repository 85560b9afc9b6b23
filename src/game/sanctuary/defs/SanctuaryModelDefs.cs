// Components that load the models of things for homes.

/// <summary>Loads the model of a piece of furniture, and what belongs to its states, such as the light of a lamp.</summary>
[ChartComponent("Sanctuary Item Get Model")]
public class SanctuaryItemGetModelDefComponent : GetModelDefComponent
{
    /// <summary>
    /// This is no iterator: the loader is built as soon as the method is called, and Load gives the
    /// steps to run. The loader gets this component's own def, not the argument.
    /// </summary>
    public override IEnumerator GetModelRoutine(SceneObject targetObject, SceneObject parentNode, Action<SceneObject?>? onResult,
        string? forcedModelID, Item? item, BaseDef? def, BaseInfo? info, AssetQualityLevel quality, BundlePriority priority)
    {
        string path = BundleID;
        // LoadParts is set only if the definition has at least one state, so LoadStates can read
        // state 0 without a check. The placed object is looked up when the loader calls LoadParts,
        // not when the loader is built.
        return new ModelLoader(targetObject, parentNode, path, ModelLoader.FindModel(path, forcedModelID))
        {
            Item = item, Def = this.def, Quality = quality, Priority = priority,
            LoadParts = GetComponent<SanctuaryItemDefComponent>() is { availableStates.Count: > 0 } placing
                ? model => LoadStates(targetObject, parentNode.Get<SanctuaryObjectBase>(), model, placing, item, quality, priority) : null,
        }.Load(onResult);
    }

    /// <param name="target">Loading ends when this object is destroyed.</param>
    /// <param name="placed">The object in the home. Without one, such as in icons, the model shows its first state.</param>
    /// <param name="item">The item whose colours the models get.</param>
    private static IEnumerator LoadStates(SceneObject target, SanctuaryObjectBase? placed, SceneObject model, SanctuaryItemDefComponent placing,
        Item? item, AssetQualityLevel quality, BundlePriority priority)
    {
        placed.OrNull()?.SetStates(model.Transform, placing);
        var loads = new BundleDownloadCollection(target);
        // With three states, a placed object loads the parts of 0, 1 and 2. Without a placed
        // object, the loop ends after state 0.
        for (int i = 0; i < (placed.Exists() ? placing.availableStates.Count : 1); i++)
        {
            // A for loop has one variable for all its turns, and the callback may run after the
            // loop has ended. Without this copy, a part of state 0 out of three could then be set
            // up as state 3.
            int state = i;
            foreach (var part in placing.availableStates[i].behaviours.Where(static part => part.bundlePath.Length > 0))
            {
                loads.AddBundleInstantiateIfExists<SceneObject>(part.bundlePath, model.Transform, true,
                    loaded => AddPart(loaded, state), quality, priority);
            }
        }
        yield return loads.WaitForQRoutines();

        void AddPart(SceneObject part, int state)
        {
            placed.OrNull()?.SetupInteractableState(state, part);
            if (item is not null)
                ModelLoader.Dye(part.Transform, item);
            // Inactive visuals count too, so a model that is still switched off can serve as the
            // source.
            FX_ConformColorsToActorShader.SetSource(part, model.GetInChildren<MeshVisual>(inactive: true));
        }
    }
}

/// <summary>Loads a wallpaper, a floor or the like, on a piece of wall or floor that shows it.</summary>
[ChartComponent("Sanctuary Material Get Model")]
public class SanctuaryMaterialGetModelDefComponent : GetModelDefComponent
{
    /// <summary>
    /// The model comes from one of these two shared paths. BundleID names just the material that is
    /// put on it.
    /// </summary>
    private const string Wall = "SanctuaryWallpaper/WallpaperSharedModel", Floor = "SanctuaryFlooring/FlooringSharedModel";

    public override IEnumerator GetModelRoutine(SceneObject targetObject, SceneObject parentNode, Action<SceneObject?>? onResult,
        string? forcedModelID, Item? item, BaseDef? def, BaseInfo? info, AssetQualityLevel quality, BundlePriority priority)
    {
        // The callbacks below fill these two while the routine waits. What can't be loaded stays
        // null: no model ends the routine early, but without a material the model keeps those it
        // has.
        SceneObject? model = null;
        Material? material = null;
        var loads = new BundleDownloadCollection(targetObject);
        // A definition without a category compares null with Wallpaper, which is false, so it gets
        // the floor model, as do Flooring, Trim and Ceiling.
        bool isWall = GetComponent<SanctuaryItemCategoryDefComponent>()?.category == SanctuaryItemCategory.Wallpaper;
        loads.AddBundleInstantiateIfExists<SceneObject>(
            isWall ? Wall : Floor, parentNode.Transform, false, loaded => model = loaded, quality, priority);
        loads.AddBundleLoadIfExists<Material>(BundleID, loaded => material = loaded, quality);
        yield return loads.WaitForQRoutines();
        if (!model.Exists())
        {
            // The caller gets an empty object here, where the greenhouse and plant loaders give
            // null.
            onResult?.Invoke(new SceneObject("Missing GetModel Stub SceneObject"));
            yield break;
        }
        ModelLoader.HideColliders(model.Transform);
        foreach (var visual in model.Transform.GetAllComponentsOfType<Visual>())
        {
            for (int slot = 0; slot < visual.MaterialCount; slot++)
            {
                if (material.Exists())
                    visual.SetMaterial(slot, material);
                // This must come after SetMaterial: the keywords and colours belong on the
                // material that the slot ends up with. A slot without a material is passed over.
                if (visual.OwnMaterial(slot).OrNull() is not { } own)
                    continue;
                own.SetKeyword("USEOUTLINE", false);
                own.SetKeyword("USECOLORID", true);
                ModelLoader.Dye(own, item, this.def);
            }
        }
        // The model is switched on after the last slot is done and before the caller gets it.
        model.SetActive(true);
        onResult?.Invoke(model);
    }
}

/// <summary>Loads a part of a greenhouse.</summary>
public abstract class GreenhouseGetModelDefComponent : GetModelDefComponent
{
    /// <summary>
    /// The base class calls this once it has found the greenhouse component, so overrides needn't
    /// check for null.
    /// </summary>
    protected abstract ChartBundle PartOf(SanctuaryGreenhouseDefComponent greenhouse);

    /// <summary>
    /// The greenhouse is looked up in the def argument, not in this component's own def, and the
    /// item's definition is not tried instead.
    /// </summary>
    public override IEnumerator GetModelRoutine(SceneObject targetObject, SceneObject parentNode, Action<SceneObject?>? onResult,
        string? forcedModelID, Item? item, BaseDef? def, BaseInfo? info, AssetQualityLevel quality, BundlePriority priority)
    {
        if (def?.GetComponent<SanctuaryGreenhouseDefComponent>() is not { } greenhouse)
        {
            // A null def and a def without a greenhouse both end here. The callback runs at once,
            // before the caller has the enumerator, which is empty and ends at its first step.
            onResult?.Invoke(null);
            return Enumerable.Empty<object>().GetEnumerator();
        }
        string path = PartOf(greenhouse).bundlePath;
        // The model's name is the bundle path with a suffix: "homes/door" gives
        // "homes/door/Model".
        return new ModelLoader(targetObject, parentNode, path, path + "/Model") { Item = item, Quality = quality, Priority = priority }
            .Load(onResult);
    }
}

[ChartComponent("Sanctuary Greenhouse Exterior Get Model")]
public class SanctuaryGreenhouseExteriorGetModelDefComponent : GreenhouseGetModelDefComponent
{
    protected override ChartBundle PartOf(SanctuaryGreenhouseDefComponent greenhouse) => greenhouse.exteriorBundle;
}

[ChartComponent("Sanctuary Greenhouse Interior Get Model")]
public class SanctuaryGreenhouseInteriorGetModelDefComponent : GreenhouseGetModelDefComponent
{
    protected override ChartBundle PartOf(SanctuaryGreenhouseDefComponent greenhouse) => greenhouse.interiorBundle;
}

[ChartComponent("Sanctuary Greenhouse Door Get Model")]
public class SanctuaryGreenhouseExteriorDoorGetModelDefComponent : GreenhouseGetModelDefComponent
{
    protected override ChartBundle PartOf(SanctuaryGreenhouseDefComponent greenhouse) => greenhouse.doorBundle;
}

/// <summary>Loads a plant.</summary>
public abstract class SeedGetModelDefComponent : GetModelDefComponent
{
    /// <summary>The bundle with the model. Null if the definition names none.</summary>
    protected abstract string? ModelOf(BaseDef seed);

    /// <summary>
    /// Two definitions take part: BundleID is this component's, while the model's name comes from
    /// the def argument through ModelOf.
    /// </summary>
    public override IEnumerator GetModelRoutine(SceneObject targetObject, SceneObject parentNode, Action<SceneObject?>? onResult,
        string? forcedModelID, Item? item, BaseDef? def, BaseInfo? info, AssetQualityLevel quality, BundlePriority priority)
    {
        if (def is null)
        {
            onResult?.Invoke(null);
            return Enumerable.Empty<object>().GetEnumerator();
        }
        return new ModelLoader(targetObject, parentNode, BundleID, ModelOf(def)) { Item = item, Quality = quality, Priority = priority }
            .Load(onResult);
    }
}

[ChartComponent("Seed Sapling Get Model")]
public class SeedSaplingGetModelDefComponent : SeedGetModelDefComponent
{
    protected override string? ModelOf(BaseDef seed) => seed.GetComponent<SeedSaplingBundleComponent>()?.BundleID;
}

[ChartComponent("Seed Matured Get Model")]
public class SeedMaturedGetModelDefComponent : SeedGetModelDefComponent
{
    /// <summary>
    /// The component is tested before the text is joined, because null + "/Model" gives "/Model" in
    /// C#, and a missing bundle would look like a name.
    /// </summary>
    protected override string? ModelOf(BaseDef seed) =>
        seed.GetComponent<SeedMaturedBundleComponent>() is { } plant ? plant.BundleID + "/Model" : null;
}

/// <summary>Loads a part of a house.</summary>
[ChartComponent("Sanctuary House Item Get Model")]
public class SanctuaryHouseItemGetModelDefComponent : DefComponent
{
    /// <summary>
    /// The path is looked up at each read. The routine below reads it twice, so a definition
    /// without a bundle logs its error twice.
    /// </summary>
    public virtual string BundleID => HomeModels.PathOf(def);

    /// <summary>
    /// If def is null, the item's definition stands in for it. This happens here, so code that runs
    /// the routine directly must choose the def itself.
    /// </summary>
    public virtual QRoutine GetModel(SceneObject targetObject, SceneObject parentNode, Action<SceneObject?>? onResult, Item? item = null,
        BaseDef? def = null, BaseInfo? info = null, AssetQualityLevel quality = AssetQualityLevel.None,
        BundlePriority priority = BundlePriority.Normal) =>
        targetObject.StartQRoutine(GetSanctuaryModelRoutine(targetObject, parentNode, onResult, item, def ?? item?.Def, info, quality, priority));

    public IEnumerator GetSanctuaryModelRoutine(SceneObject targetObject, SceneObject parentNode, Action<SceneObject?>? onResult, Item? item,
        BaseDef? def, BaseInfo? info, AssetQualityLevel quality, BundlePriority priority) =>
        new ModelLoader(targetObject, parentNode, BundleID, ModelLoader.FindModel(BundleID))
        {
            Item = item, Def = def, ForHome = true, Quality = quality, Priority = priority,
        }.Load(model =>
        {
            // The scale is reset before the callback, so a scale that the caller sets there stays.
            // A null model skips this step but still reaches the caller.
            model.OrNull()?.Transform.LocalScale = Vector3.One;
            onResult?.Invoke(model);
        });
}

/// <summary>Loads the island on which a home stands.</summary>
[ChartComponent("Sanctuary Island Get Model")]
public class SanctuaryIslandGetModelDefComponent : DefComponent
{
    public virtual string BundleID => HomeModels.PathOf(def);

    public QRoutine GetModel(SceneObject targetObject, SceneObject parentNode, Action<SceneObject?>? onResult, Item? item = null,
        BaseDef? def = null, bool inSanctuary = false, BaseInfo? info = null, AssetQualityLevel quality = AssetQualityLevel.None,
        BundlePriority priority = BundlePriority.Normal) => targetObject.StartQRoutine(
            GetSanctuaryIslandModelRoutine(targetObject, parentNode, onResult, item, def ?? item?.Def, inSanctuary, info, quality, priority));

    public IEnumerator GetSanctuaryIslandModelRoutine(SceneObject targetObject, SceneObject parentNode, Action<SceneObject?>? onResult, Item? item,
        BaseDef? def, bool inSanctuary, BaseInfo? info, AssetQualityLevel quality, BundlePriority priority)
    {
        // The check is made at the routine's first step, not when it is created. If it stops here,
        // onResult isn't called, so callers can't rely on an answer.
        if (SanctuaryController.instance.OrNull() is { hasInitialized: true })
        {
            Dbg.LogError("Don't GetSanctuaryIslandModelRoutine for Sanctuary - it has already been built");
            yield break;
        }
        // This method is an iterator, so it yields Load's steps as a nested routine, where the
        // house loader returns them directly.
        yield return new ModelLoader(targetObject, parentNode, BundleID, ModelLoader.FindModel(BundleID))
        {
            Item = item, Def = def, ForHome = true, HasMaterial = true, Quality = quality, Priority = priority,
        }.Load(onResult);
    }
}

internal static class HomeModels
{
    internal static string PathOf(BaseDef def)
    {
        if (def.GetComponent<BundleIDDefComponent>() is { } bundle)
            return bundle.BundleID;
        // A missing bundle doesn't stop the load: the log names the definition, and the caller
        // goes on with a blank path, not null.
        Dbg.LogError($"{def.defName} {def.defID} Get model cannot find a bundleiddefcomponent, returning blank");
        return "";
    }
}
