// The ground on which owners place objects outside, and what catches players who fall.
public partial class SanctuaryController
{
    /// <summary>
    /// The anchors find the grounds by these names. A ground has to be created and cleared under
    /// the same one, or the old ground would stay beside the new one.
    /// </summary>
    private const string DecorationGround = "SanctuaryDecorationGround", BuildGround = "SanctuaryBuildGround", HouseGround = "SanctuaryHouseGround",
        GreenhouseDecorationGround = "GreenhouseDecorationGround", GreenhouseBuildGround = "GreenhouseBuildGround",
        GreenhouseGround = "GreenhouseGround";

    /// <summary>The grounds lie one above the other, so that they don't flicker.</summary>
    private const float GroundGap = 0.02f, HouseGroundGap = 0.025f;

    /// <summary>
    /// Added to the extent of the rooms, so the catcher reaches 250 beyond the outermost room
    /// positions on each side.
    /// </summary>
    private const float CatcherWidth = 500;

    /// <summary>The height at which players who fall off the plot are caught.</summary>
    private const float RespawnExteriorY = -35;

    private static readonly Vector3 _greenhousePlace = new(67, 3.1f, -4.3f);

    /// <summary>
    /// Remembered so that grounds which are created later start out shown or hidden like the
    /// others.
    /// </summary>
    private bool _showsBuildGrounds;

    /// <summary>
    /// Can be called again, since the old grounds are destroyed first. The layout data must be
    /// there. The centres lie at heights of 0.02 for the border, 0.04 for the surface and 0.05 for
    /// the ground below the house.
    /// </summary>
    public void CreateSanctuaryGrounds()
    {
        var sizes = _layoutData!.roomScaleInfo;
        _anchors.Clear("MySanctuaryGround");
        _anchors.Clear(DecorationGround);
        _anchors.Clear(HouseGround);
        _anchors.Clear(BuildGround);
        // Read only after the clearing, because a transform fetched earlier would belong to a
        // destroyed object.
        var parent = mySanctuaryGround.Transform;
        CreateSurface(DecorationGround, parent, sizes.decorateSize, new Vector3(0, 2 * GroundGap, 0));
        CreateFootprint(HouseGround, parent, sizes.houseSize, new Vector3(0, 2 * HouseGroundGap, 0), Vector3.Zero);
        CreateBorder(BuildGround, parent, sizes.decorateSize);
    }

    [NotYetUsed("For furniture around the greenhouse.")]
    public void CreateGreenhouseGrounds()
    {
        var sizes = _layoutData!.roomScaleInfo;
        // All three grounds are created below this parent, so they are destroyed together with it
        // and need no clearing of their own.
        _anchors.Clear("MyGreenhouseGround");
        var parent = myGreenhouseGround.Transform;
        parent.LocalPosition = _greenhousePlace;
        var surface = CreateSurface(GreenhouseDecorationGround, parent, sizes.greenhouseDecorateSize, new Vector3(0, 2 * GroundGap, 0));
        // The greenhouse stands at an angle to its plot: 315 degrees about the upright axis is an
        // eighth of a turn back.
        CreateFootprint(GreenhouseGround, parent, sizes.greenhouseSize, new Vector3(9, GroundGap, 8.28f), new Vector3(0, 315, 0));
        CreateBorder(GreenhouseBuildGround, parent, sizes.greenhouseDecorateSize);
        // Takes the next index after the highest known one: 0, 1 and 4 give 5, and an empty list
        // gives -1. The surface must join the list only afterwards, or its own index would count
        // too.
        surface.SetIndex(data.sanctuarySurfaces.Select(static known => known.GetIndex()).DefaultIfEmpty(-2).Max() + 1);
        data.sanctuarySurfaces.Add(surface);
    }

    /// <summary>Creates an invisible surface on which objects can stand.</summary>
    private SanctuarySurface CreateSurface(string name, Transform parent, Vector3 size, Vector3 place)
    {
        var ground = CreateGround(name, parent, size, place);
        // CreateCubeObject has put the cube on the layer for collisions with player and camera, so
        // the layer has to be set again here.
        ground.SceneObject.SetLayerBelow(sanctuaryLayer);
        // Only the drawing is removed. The box collider stays and gives the surface its extent.
        HideGround(ground);
        return ground.SceneObject.Add<SanctuarySurface>();
    }

    /// <summary>Creates an object that nothing may stand on, such as the ground below the house.</summary>
    private void CreateFootprint(string name, Transform parent, Vector3 size, Vector3 place, Vector3 angles)
    {
        var ground = CreateGround(name, parent, size, place);
        ground.LocalAngles = angles;
        ground.SceneObject.SetLayerBelow(0);
        HideGround(ground);
        // Marks the ground with the same component that the house and the land have, and not with
        // a SanctuarySurface.
        ground.SceneObject.Add<SanctuaryObjectBase>();
    }

    /// <summary>Creates the ground that shows owners where they can place objects.</summary>
    private void CreateBorder(string name, Transform parent, Vector3 size)
    {
        var ground = CreateGround(name, parent, size, new Vector3(0, GroundGap, 0));
        ground.Get<MeshVisual>()!.Material = _layoutData!.baseMaterialInfo.borderMaterial;
        // The border is only a picture. The surface that takes objects is a separate ground,
        // slightly above it.
        RemoveColliders(ground);
        ground.SceneObject.SetLayerBelow(0);
        // ShowBuildGrounds does nothing while its value stays the same, so a ground that is
        // created in the meantime must take over the current state here.
        ground.SceneObject.SetActive(_showsBuildGrounds);
    }

    /// <summary>Homes without a greenhouse lack its ground, and searching the scene for it in each frame would be slow.</summary>
    private void ShowBuildGrounds(bool shown)
    {
        if (_showsBuildGrounds == shown)
            return;
        _showsBuildGrounds = shown;
        exteriorBuildGround.OrNull()?.SetActive(shown);
        exteriorGreenhouseBuildGround.OrNull()?.SetActive(shown);
    }

    /// <summary>
    /// The size becomes the scale of the cube, so mesh and collider grow together. The place is
    /// relative to the parent.
    /// </summary>
    private Transform CreateGround(string name, Transform parent, Vector3 size, Vector3 place)
    {
        var ground = CreateCubeObject(null, parent, false);
        // CreateCubeObject calls everything "Object". Without this name the anchors could not find
        // the ground to clear it.
        ground.Name = name;
        ground.Transform.LocalScale = size;
        ground.Transform.LocalPosition = place;
        // As a trigger the box doesn't stop creatures that walk over the plot.
        ground.Get<BoxCollider>()!.IsTrigger = true;
        return ground.Transform;
    }

    private static void HideGround(Transform ground) => DestroyMeshRenderer(ground);

    /// <summary>
    /// Copies the template, or makes a plain cube if there is none or it has been destroyed. Either
    /// way the result is named "Object" and lies on the collision layer, so callers who need
    /// another name or layer set it afterwards.
    /// </summary>
    public SceneObject CreateCubeObject(SceneObject? inTemplate, Transform? inParent, bool inCastShadows)
    {
        SceneObject cube;
        if (inTemplate.Exists())
            cube = Instance(inTemplate, inParent);
        else
        {
            cube = new SceneObject("Object", inParent.OrNull()?.SceneObject);
            cube.Add<MeshVisual>(static visual => (visual.Mesh, visual.CastsShadow) = (Mesh.Cube, false));
            cube.Add<BoxCollider>();
        }
        cube.Name = "Object";
        cube.SetLayerBelow(playerAndCameraCollisionLayer);
        return cube;
    }

    /// <summary>
    /// The copy gets exactly the template's name, whatever copying has called it. The template must
    /// exist, while the parent may be missing.
    /// </summary>
    public static SceneObject Instance(SceneObject inTemplate, Transform? inParent)
    {
        var made = inTemplate.Copy(inParent.OrNull()?.SceneObject);
        made.Name = inTemplate.Name;
        return made;
    }

    [NotYetUsed("For lands without a fence of their own.")]
    public static SceneObject CreateBoundary(Transform inParent, Vector3 inSize)
    {
        // Has a collider but no mesh, so it can't be seen. The size goes to the box and not to the
        // object's scale, so that children aren't stretched.
        var boundary = new SceneObject("Boundary", inParent.SceneObject);
        boundary.Add<BoxCollider>(box => box.Size = inSize);
        return boundary;
    }

    /// <summary>Puts the gate back to the world on the plot.</summary>
    public void SpawnWorldPortal(Transform? inParent)
    {
        // The error doesn't end the method: the gate is then created without a parent. A layout
        // without a gate creates nothing.
        if (!inParent.Exists())
            SanctuaryManager.instance!.LogError("No parent for WorldPortal");
        if (_layoutData!.portal.OrNull() is { } template)
            Instance(template, inParent).SetLayerBelow(playerAndCameraCollisionLayer);
    }

    /// <summary>Puts a floor far below the rooms and the plot. Players who fall on it return to a safe place.</summary>
    public void CreateRespawns()
    {
        // The house needs at least one room, because Aggregate throws on an empty list.
        var rooms = sanctuaryInterior!.indoorRooms.Select(static room => room.Transform.Position).ToList();
        int spacing = _layoutData!.worldSpacing;
        // Smallest and largest values for each axis by itself. Rooms at (0, 0, 0) and (40, 10,
        // -20) give (0, 0, -20) and (40, 10, 0). With a spacing of 40 the catcher is then centred
        // at (20, -20, -10) and is 540 by 520 wide.
        var (low, high) = (rooms.Aggregate(Vector3.Min), rooms.Aggregate(Vector3.Max));
        // Rooms are up to as high and deep as the distance between them. The catcher must not reach into one.
        var below = ((low + high) / 2) with { Y = low.Y - spacing / 2f };
        CreateRespawn("RespawnInterior", mySanctuaryInterior, below, high - low + new Vector3(CatcherWidth), safeSpawnInterior);
        CreateRespawn("RespawnExterior", mySanctuaryExterior, new Vector3(0, RespawnExteriorY, 0), new Vector3(CatcherWidth), safeSpawnExterior);
    }

    /// <summary>
    /// The place is in world coordinates, whatever the parent. The height in size is ignored: a
    /// catcher is always a slab of thickness 1.
    /// </summary>
    private void CreateRespawn(string name, SceneObject parent, Vector3 place, Vector3 size, SceneObject? point)
    {
        _anchors.Clear(name);
        var catcher = new SceneObject(name, parent) { Layer = playerAndCameraCollisionLayer };
        catcher.Transform.Position = place;
        // As a trigger it notices the player without holding them up. SanctuaryRespawn has the
        // point to which they return.
        catcher.Add<BoxCollider>(box => (box.Size, box.IsTrigger) = (size with { Y = 1 }, true));
        catcher.Add<SanctuaryRespawn>().respawnPoint = point.OrNull()?.Transform;
    }

    /// <summary>Builds the model of a house for a window.</summary>
    [NotYetUsed("For windows that show a house without a stage.")]
    public static void BuildSanctuaryForUI(Action<SceneObject?> inResult, Item? inItem, BaseDef? inDef, int inModIndex)
    {
        // FindBuilder has already passed null to inResult, so calling it here would report the
        // failure twice.
        if (FindBuilder(inItem, inDef, inResult) is not { } builder)
            return;
        var made = new SceneObject($"Sanctuary [{builder.defID}]");
        // The callback ignores its argument, because the model is built into the object made
        // above, and that is what the window gets.
        builder.GetModel(made, made.Transform, _ => Finish(made, inResult), inItem, inDef, false, inModIndex);
    }

    /// <summary>Builds one part of a house for a window.</summary>
    [NotYetUsed("For windows that show parts of a house without a stage.")]
    public static void BuildHouseModForUI(SanctuaryHouseGetModelDefComponent.EHouseMod inType, Action<SceneObject?> inResult, Item? inItem,
        BaseDef? inDef, int inModIndex)
    {
        if (FindBuilder(inItem, inDef, inResult) is not { } builder)
            return;
        var made = new SceneObject($"Sanctuary [{builder.defID}] mod");
        builder.GetHouseMod(made, made.Transform, inType, _ => Finish(made, inResult), inItem, inDef, inModIndex);
    }

    /// <summary>
    /// The item's definition comes before the given one. If there is no builder, the caller is told
    /// through result at once and must only return.
    /// </summary>
    private static SanctuaryHouseGetModelDefComponent? FindBuilder(Item? item, BaseDef? def, Action<SceneObject?> result)
    {
        var builder = (item?.Def ?? def)?.GetComponent<SanctuaryHouseGetModelDefComponent>();
        if (builder is null)
        {
            SanctuaryManager.instance!.LogError("SanctuaryHouseGetModelDefComponent is null");
            result(null);
        }
        return builder;
    }

    private static void Finish(SceneObject made, Action<SceneObject?> result)
    {
        // The object may have been destroyed while its model was being built. The result is then
        // never reported.
        if (!made.Exists())
            return;
        // The model is only looked at. Inactive parts are included, so that none brings a collider
        // along when it is switched on later.
        foreach (var collider in made.GetAllInChildren<Collider>(inactive: true))
            collider.Destroy();
        // Nothing here keeps the object, so whoever receives it has to destroy it.
        result(made);
    }
}
