// The parts of houses. Doors, windows and so on stand on locators: objects in the main parts whose names begin with the kind of part.
public partial class SanctuaryHouseGetModelDefComponent
{
    /// <summary>
    /// Base and Roof are absent because BuildBases and BuildRoofs handle them without locators. A
    /// kind added here also needs its own arm in the switch of BuildOnLocators, or it gets the
    /// window models.
    /// </summary>
    private static readonly EHouseMod[] _locatorParts =
        [EHouseMod.Edge, EHouseMod.Shrub, EHouseMod.Decor, EHouseMod.Door, EHouseMod.Light, EHouseMod.Window];

    /// <summary>
    /// Runs after BuildBases, since the locators stand in the main parts under the attachment. Each
    /// kind is finished before the next one searches for its locators.
    /// </summary>
    public static IEnumerator LoadHouseComponents(SanctuaryHouseDefComponent house, SceneObject target, SceneObject attachment, bool inSanctuary,
        int expansionIndex, int modIndex)
    {
        yield return BuildRoofs(house, attachment, expansionIndex, null, modIndex);
        foreach (var part in _locatorParts)
            yield return BuildOnLocators(house, part, attachment, expansionIndex, null, modIndex);
    }

    /// <summary>
    /// If the house has reached no base expansion, BuildAll ends without calling onBuilt, so a
    /// caller must start with a usable value, as GetModelRoutine does with its empty list.
    /// </summary>
    public static IEnumerator BuildBases(SanctuaryHouseDefComponent house, SceneObject attachment, int expansionIndex,
        Action<List<SceneObject>> onBuilt, int modIndex) =>
        BuildAll(GetExpansionIndex(house.baseExpansions, expansionIndex), attachment, onBuilt, modIndex);

    public static IEnumerator BuildRoofs(SanctuaryHouseDefComponent house, SceneObject parent, int expansionIndex,
        Action<List<SceneObject>>? onBuilt, int modIndex)
    {
        // The old roofs go before the expansion is looked up, so a stage without roofs also clears
        // them.
        parent.Transform.FindChildByName(RoofsName).OrNull()?.SceneObject.Destroy();
        // GetExpansionIndex goes by list order, not by the highest number, so expansions must be
        // listed in ascending order. With 0, 2 and 5, stage 3 gives 2.
        if (GetExpansionIndex(house.roofExpansions, expansionIndex) is not { } expansion)
            yield break;
        var roofs = new SceneObject(RoofsName, parent);
        roofs.Transform.ResetLocal();
        yield return BuildAll(expansion, roofs, onBuilt, modIndex);
    }

    private static IEnumerator BuildAll(SanctuaryHouseDefComponent.Expansion? expansion, SceneObject parent, Action<List<SceneObject>>? onBuilt,
        int modIndex)
    {
        if (expansion is null)
            yield break;
        yield return SpawnAll([.. expansion.modelLists.Select(list => (list, parent))], onBuilt, modIndex);
    }

    /// <summary>Builds the doors, windows or other parts of one kind.</summary>
    public static IEnumerator BuildOnLocators(SanctuaryHouseDefComponent house, EHouseMod part, SceneObject parent, int expansionIndex,
        Action<List<SceneObject>>? onBuilt, int modIndex)
    {
        // The last arm takes every kind not named above, not just Window.
        var expansions = part switch
        {
            EHouseMod.Edge => house.edgeExpansions,
            EHouseMod.Decor => house.decorExpansions,
            EHouseMod.Shrub => house.shrubExpansions,
            EHouseMod.Door => house.doorExpansions,
            EHouseMod.Light => house.lightExpansions,
            _ => house.windowExpansions,
        };
        if (GetExpansionIndex(expansions, expansionIndex) is not { } expansion)
            yield break;
        var parts = new List<(ChartDef ModelList, SceneObject Parent)>();
        foreach (var locator in parent.Transform.FindChildrenByName(part.ToString()))
        {
            // A locator inside another one has gone with the old content of that one.
            if (!locator.Exists() || !GetLocatorEnabled(locator, expansionIndex) || !locator.Name.Any(char.IsAsciiDigit))
                continue;
            SanctuaryController.DestroyMeshRenderer(locator);
            // The digit in the locator's name picks the list, counted from 1: "Door2" takes the
            // second. Only the first digit counts, so "Door12" takes the first.
            var list = expansion.modelLists[ModifyIdx(GetIndex(locator), expansion.modelLists.Count)];
            // This also removes the "on" and "off" markers, so GetLocatorEnabled has to read them
            // earlier in the loop.
            CoreSharedUtils.DestroyChildrenImmediate(locator);
            parts.Add((list, locator.SceneObject));
        }
        yield return SpawnAll(parts, built =>
        {
            // Doors get their component before onBuilt runs, so callers receive them complete.
            if (part == EHouseMod.Door)
                built.ForEach(static door => door.Add<SanctuaryDoor>());
            onBuilt?.Invoke(built);
        }, modIndex);
    }

    /// <summary>The last expansion that the house has reached. Null if there is none.</summary>
    public static SanctuaryHouseDefComponent.Expansion? GetExpansionIndex(List<SanctuaryHouseDefComponent.Expansion> expansions, int index) =>
        expansions.FindLast(expansion => expansion.number <= index);

    /// <summary>
    /// Whether a locator has its part at a stage of the house. Its children say so: "on3" switches it on from the third stage, "off2" off from
    /// the second.
    /// </summary>
    public static bool GetLocatorEnabled(Transform locator, int expansionIndex)
    {
        int next = expansionIndex + 1;
        // Indexes 0, 1 and 2 give stages 1, 2 and 3. From index 3 on, the halving rounds down: 3
        // and 4 give 2, 5 and 6 give 3, 7 gives 4.
        int stage = next < 4 ? next : next / 2;
        // Equal values mean enabled, so a locator without a counting marker has its part. "on3"
        // alone therefore doesn't keep it empty at stage 1; "off1" beside it does, until 3
        // outranks 1.
        int on = -1, off = -1;
        foreach (var marker in locator.SceneObject.Children)
        {
            int number = GetIndex(marker.Transform);
            // Skips markers without a digit, and those of stages still to come.
            if (number == 0 || number > stage)
                continue;
            if (CoreSharedUtils.CaseInsensitiveContains(marker.Name, "on"))
                on = Math.Max(on, number);
            if (CoreSharedUtils.CaseInsensitiveContains(marker.Name, "off"))
                off = Math.Max(off, number);
        }
        return on >= off;
    }

    /// <summary>The first digit of the name. 0 if it has none.</summary>
    public static int GetIndex(Transform transform) => transform.Name.FirstOrDefault(char.IsAsciiDigit, '0') - '0';

    /// <summary>
    /// Turns a number counted from 1 into a valid list index. With 3 lists, 0 and 1 give 0, 2 gives
    /// 1, and 7 gives 2. The count must be at least 1, because Math.Clamp throws when its upper
    /// bound is below the lower.
    /// </summary>
    public static int ModifyIdx(int index, int count) => Math.Clamp(index - 1, 0, count - 1);

    /// <summary>All parts that a house of this size may need, in their usual variants.</summary>
    internal static IEnumerable<SanctuaryHouseItemGetModelDefComponent> PartsOf(SanctuaryHouseDefComponent house, int expansionIndex)
    {
        List<SanctuaryHouseDefComponent.Expansion>[] kinds =
        [
            house.baseExpansions, house.roofExpansions, house.edgeExpansions, house.shrubExpansions, house.decorExpansions, house.doorExpansions,
            house.lightExpansions, house.windowExpansions,
        ];
        // Evaluated lazily, so each enumeration repeats the lookups and their error messages.
        // OfType drops the nulls of lists without a loader.
        return kinds.SelectMany(kind => GetExpansionIndex(kind, expansionIndex)?.modelLists ?? []).Select(static list => LoaderOf(list, 0))
            .OfType<SanctuaryHouseItemGetModelDefComponent>();
    }

    private static SanctuaryHouseItemGetModelDefComponent? LoaderOf(ChartDef modelList, int modIndex)
    {
        // An empty list of variants fails this pattern too, and so logs the same message as a
        // missing component.
        if (modelList.Def?.GetComponent<SanctuaryModelListDefComponent>() is not { modelList: { Count: > 0 } variants })
        {
            Dbg.LogError("SanctuaryModelListDefComponent missing on " + modelList.DefID);
            return null;
        }
        // An index outside the list falls back to the first variant: with 3 variants, both -1 and
        // 5 give 0.
        var variant = variants[modIndex >= 0 && modIndex < variants.Count ? modIndex : 0];
        if (variant.Def?.GetComponent<SanctuaryHouseItemGetModelDefComponent>() is { } loader)
            return loader;
        Dbg.LogError($"The part {variant.DefID} of a house has no model.");
        return null;
    }

    /// <summary>Loads one model of each list, all at the same time.</summary>
    private static IEnumerator SpawnAll(List<(ChartDef ModelList, SceneObject Parent)> parts, Action<List<SceneObject>>? onBuilt, int modIndex)
    {
        // One slot per part keeps the results in the order of the parts, whichever load ends
        // first.
        var made = new SceneObject?[parts.Count];
        var loads = new QRoutineCollection();
        for (int i = 0; i < parts.Count; i++)
        {
            // The callback needs its own copy: a for loop has a single i, which may have moved on
            // when the model arrives.
            int index = i;
            if (LoaderOf(parts[i].ModelList, modIndex) is { } loader)
                loads.Add(loader.GetModel(parts[i].Parent, parts[i].Parent, model => made[index] = model));
        }
        yield return loads.WaitForQRoutines();
        // Runs even if nothing was made, then with an empty list. Failed parts leave no gap, so
        // positions here needn't match those in parts.
        onBuilt?.Invoke([.. made.Where(static model => model.Exists()).OfType<SceneObject>()]);
    }

    /// <summary>Replaces materials that need light.</summary>
    public static void ChangeFromStandardShaderToTamselUnlit(SceneObject? model)
    {
        if (!model.Exists())
            return;
        foreach (var material in model.Transform.GetAllMaterials("standard"))
        {
            // Materials without "_Mode" keep their shader. Any value but 0 selects the cutout one.
            if (material.Has("_Mode"))
                material.Shader = Shader.Find(material.GetFloat("_Mode") != 0 ? "Tamsel/Unlit Cutout World" : "Tamsel/Unlit World")!;
        }
    }
}

/// <summary>Builds the house of a complete home that players can get.</summary>
[ChartComponent("Sanctuary Class Get Model")]
public class SanctuaryClassGetModelDefComponent : SanctuaryHouseGetModelDefComponent
{
    /// <summary>
    /// The item is withheld because the base method ignores def when it gets an item, and would
    /// then look for a HouseItemComponent on it. Without an item, the house is built at stage 0.
    /// </summary>
    public override IEnumerator GetModelRoutine(SceneObject targetObject, SceneObject parentNode, Action<SceneObject?>? onResult,
        string? forcedModelID, Item? item, BaseDef? def, BaseInfo? info, AssetQualityLevel quality, BundlePriority priority) =>
        base.GetModelRoutine(targetObject, parentNode, onResult, null, null, def is null ? null : HouseOf(def), info, quality, priority);

    private static BaseDef? HouseOf(BaseDef home) =>
        CraftableItemChartData.GetDefWithDefID(home.GetComponent<SanctuaryClassDefComponent>()?.serializedSanctuaryInfo.houseDefID ?? "");
}
