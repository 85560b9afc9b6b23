/// <summary>Builds a house from its parts. Which ones it has depends on how far the owner has enlarged it.</summary>
[ChartComponent("Sanctuary House Get Model")]
public partial class SanctuaryHouseGetModelDefComponent : GetModelDefComponent
{
    public enum EHouseMod { None = 0, Base = 1, Edge = 2, Decor = 3, Shrub = 4, Door = 5, Light = 6, Roof = 7, Window = 8 }

    private const string AttachmentName = "SanctuaryHouseAttachment", RoofsName = "RoofsParent";

    /// <summary>Houses are built at this height, out of sight, and shown when they are complete.</summary>
    private const float BuildingHeight = 10000;

    /// <summary>The longest wait for the data of the owner's home, in seconds.</summary>
    private const float LongestWait = 30;

    /// <param name="target">Building ends when this object is destroyed.</param>
    /// <param name="parent">The parent of the house.</param>
    /// <param name="onBases">Gets the main parts. Null if the house can't be built. Not called if the home has its house already.</param>
    /// <param name="item">The house of a player.</param>
    /// <param name="def">The kind of house, if there is no item.</param>
    /// <param name="inSanctuary">The house is that of the current home, whose rooms are built too.</param>
    /// <param name="modIndex">The variant of all parts. Less than 0 for the first.</param>
    public QRoutine GetModel(SceneObject target, Transform parent, Action<List<SceneObject>?>? onBases, Item? item, BaseDef? def,
        bool inSanctuary, int modIndex) =>
        target.StartQRoutine(GetModelRoutine(target, parent, onBases, item, def, inSanctuary, modIndex));

    /// <summary>Builds the house in an object of its own. Its materials need no light, since it is shown in windows.</summary>
    public override IEnumerator GetModelRoutine(SceneObject targetObject, SceneObject parentNode, Action<SceneObject?>? onResult,
        string? forcedModelID, Item? item, BaseDef? def, BaseInfo? info, AssetQualityLevel quality, BundlePriority priority)
    {
        var container = new SceneObject("HouseContainer", parentNode);
        container.Transform.ResetLocal();
        return GetModelRoutine(targetObject, container.Transform, _ =>
        {
            ChangeFromStandardShaderToTamselUnlit(container);
            onResult?.Invoke(container);
        }, item, item is null ? def : null, false, -1);
    }

    private IEnumerator GetModelRoutine(SceneObject target, Transform parent, Action<List<SceneObject>?>? onBases, Item? item, BaseDef? def,
        bool inSanctuary, int modIndex)
    {
        if (FindHouse(item, def) is not { } house)
        {
            onBases?.Invoke(null);
            yield break;
        }
        var owned = item?.GetComponent<HouseItemComponent>();
        var home = inSanctuary ? SanctuaryController.instance.OrNull() : null;
        if (home.Exists() && owned is not null)
        {
            if (!home.hasInitialized)
                yield return LoadLayoutData(house, owned, target);
            else
                Dbg.Log("Don't LoadLayoutData for Sanctuary - it has already been built");
            home.InitializeRoomDetails(owned.roomData);
        }
        if (home.OrNull() is { hasInitialized: true })
        {
            Dbg.Log("Don't Build Sanctuary House - it has already been built");
            yield break;
        }

        parent.FindChildByName(AttachmentName).OrNull()?.SceneObject.Destroy();
        yield return null;
        var attachment = new SceneObject(AttachmentName, parent.SceneObject);
        attachment.Transform.SetLocal(new Vector3(0, BuildingHeight, 0), Quaternion.Identity, Vector3.One);
        int stage = owned?.stage ?? 0;
        List<SceneObject> bases = [];
        yield return BuildBases(house, attachment, stage, built => bases = built, modIndex);
        yield return LoadHouseComponents(house, target, attachment, inSanctuary, stage, modIndex);
        attachment.Transform.LocalPosition = Vector3.Zero;
        home.OrNull()?.SetSafeSpawnHouseEntrance(house.entryPortal.safeSpawnPosition, house.entryPortal.safeSpawnRotation);
        onBases?.Invoke(bases);
    }

    private static SanctuaryHouseDefComponent? FindHouse(Item? item, BaseDef? def)
    {
        string problem;
        if (item is null && def is null)
            problem = "inItem and inDefs missing";
        else if (item is not null && !item.HasComponent<HouseItemComponent>())
            problem = "HouseItemComponent is missing";
        else if ((item?.Def ?? def)?.GetComponent<SanctuaryHouseDefComponent>() is { } house)
            return house;
        else
            problem = "SanctuaryHouseDefComponent is missing";
        Dbg.LogError(problem);
        return null;
    }

    /// <summary>Loads what the rooms look like, and lets the home begin to build them.</summary>
    public static IEnumerator LoadLayoutData(SanctuaryHouseDefComponent house, HouseItemComponent owned, SceneObject target)
    {
        // Visitors don't know what the owner has bought. It can't be less than what is built.
        var (boughtStage, boughtAreas) = (owned.stage, owned.enlargedAreas);
        if (SanctuaryManager.mySanctuary)
        {
            double end = Clock.Time + LongestWait;
            while (UserManager.Me?.ActiveSanctuaryLookItem is null && Clock.Time < end)
                yield return null;
            string classId = UserManager.Me?.ActiveSanctuaryLookItem?.info.classInvId ?? "";
            if (UserManager.Me?.Inventory.GetById(classId)?.GetComponent<SanctuaryClassItemComponent>() is not { } bought)
            {
                Dbg.LogError($"The player's home belongs to the item \"{classId}\", which is missing or has no SanctuaryClassItemComponent.");
                yield break;
            }
            (boughtStage, boughtAreas) = (bought.stage, bought.enlargedAreas);
        }
        SanctuaryLayoutData? layout = null;
        yield return CoreBundleManager2.LoadBundledAssetAndWait<SanctuaryLayoutData>(house.layoutData.bundlePath, target, loaded => layout = loaded);
        if (layout.Exists())
        {
            SanctuaryController.instance.OrNull()?.InitializeSanctuary(layout, owned.stage, boughtStage, owned.enlargedAreas, boughtAreas,
                house.vazozorBuildLocations);
        }
        else
            Dbg.LogError($"The rooms of the house can't be loaded from \"{house.layoutData.bundlePath}\".");
    }

    /// <summary>Builds a single part for a window.</summary>
    [NotYetUsed("For windows that show one part of a house.")]
    public QRoutine GetHouseMod(SceneObject target, Transform parent, EHouseMod type, Action<SceneObject?>? onResult, Item? item, BaseDef? def,
        int modIndex) => target.StartQRoutine(GetHouseModsRoutine(parent, type, onResult, item, def, modIndex));

    private static IEnumerator GetHouseModsRoutine(Transform parent, EHouseMod type, Action<SceneObject?>? onResult, Item? item, BaseDef? def,
        int modIndex)
    {
        SceneObject? first = null;
        if (FindHouse(item, def) is { } house)
            yield return LoadHouseModComponent(house, type, parent.SceneObject, parts => first = parts.FirstOrDefault(), modIndex);
        onResult?.Invoke(first);
    }

    private static IEnumerator LoadHouseModComponent(SanctuaryHouseDefComponent house, EHouseMod type, SceneObject parent,
        Action<List<SceneObject>> onParts, int modIndex)
    {
        switch (type)
        {
            case EHouseMod.Roof:
                return BuildRoofs(house, parent, 0, onParts, modIndex);
            case EHouseMod.Edge or EHouseMod.Decor or EHouseMod.Shrub or EHouseMod.Door or EHouseMod.Light or EHouseMod.Window:
                return BuildOnLocators(house, type, parent, 0, onParts, modIndex);
            case EHouseMod.Base:
                break;
            default:
                Dbg.LogError("Type not supported " + type);
                break;
        }
        return Enumerable.Empty<object>().GetEnumerator();
    }
}
