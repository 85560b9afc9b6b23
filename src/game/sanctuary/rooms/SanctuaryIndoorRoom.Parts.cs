// The parts of the room's model, and what they are called.
public partial class SanctuaryIndoorRoom
{
    /// <summary>The parts on one side of the room.</summary>
    public class Data
    {
        /// <summary>
        /// A part that the model doesn't have stays null. The helpers that show, clear or connect
        /// parts accept that, so models needn't have the complete set.
        /// </summary>
        [Runtime] public Transform? main, doorBlockerObject, spawn, portal;
        [Runtime] public Transform? stairWallL, stairWallR, stairL, stairR, stairsPortalL, stairsPortalR, stairsSpawnL, stairsSpawnR;
        [Runtime] public Transform? floorNoStairs, bothStairs, stairsFloorL, stairsFloorR, wallNoStairs, stairBlockerR;
        /// <summary>
        /// These lists can overlap. A part called doorWall, for example, is in doorwayObjects,
        /// doorwayWallObjects and wallObjects.
        /// </summary>
        [Runtime] public List<Transform> objects = [], doorwayObjects = [], doorwayWallObjects = [], wallObjects = [], floorObjects = [];
        [Runtime] public List<Transform> doorTrimObjects = [], ceilingObjects = [], surfaces = [];
    }

    /// <summary>Each part has a name that contains one of these, in any case. The first part with such a name is taken.</summary>
    private static class Naming
    {
        public const string back = "back", front = "front", left = "left", right = "right", main = "main", entry = "entry";
        /// <summary>
        /// Short names also match longer ones: "door" finds everything in this group, and "wall"
        /// finds doorWall. A new part name must therefore be checked against the shorter fragments
        /// here.
        /// </summary>
        public const string doorBlock = "doorBlock", doorCeiling = "doorCeiling", doorWall = "doorWall", doorPortal = "doorPortal",
            doorSpawn = "doorSpawn", doortrim = "doortrim", door = "door", doorFloor = "doorFloor";
        public const string fader = "fader", black = "black", wall = "wall", floor = "floor", ceiling = "ceiling", trim = "trim",
            baseBoard = "baseBoard", crownMolding = "crownMolding", editLine = "editLine", guardRail = "guardRail", cameraStop = "cameraStop",
            creatureStop = "creatureStop";
        public const string stairsBlockerL = "stairsBlockerL", stairsBlockerR = "stairsBlockerR", stairsL = "stairsL", stairsR = "stairsR",
            stairsPortalL = "stairsPortalL", stairsPortalR = "stairsPortalR", stairsSpawnL = "stairsSpawnL", stairsSpawnR = "stairsSpawnR",
            floorNoStairs = "floorNoStairs", bothStairs = "bothStairs", stairsFloorL = "stairsFloorL", stairsFloorR = "stairsFloorR",
            wallNoStairs = "wallNoStairs";
    }

    /// <summary>Pictures farther from a door than this can't reach into it. In metres.</summary>
    private const float DoorReach = 3.5f;

    /// <summary>How far pictures may reach into an open door, in metres. Those that were hung right beside one must stay.</summary>
    private const float DoorOverlap = 0.05f;

    /// <summary>
    /// The size of the triggers in doors and on stairs, in the local space of the part. The centre
    /// is at half the height of 3, so the box reaches from the part's origin at 0 up to 3.
    /// </summary>
    private static readonly Vector3 _doorway = new(3, 3, 0.25f), _stairway = new(3, 3, 1.5f), _doorwayCenter = new(0, 1.5f, 0);

    [Runtime] public List<Transform> allWalls = [], allFloors = [], allTrims = [], allCeilings = [], allFaders = [], allBlacks = [];
    [Runtime] public Transform? mainFloor, mainCeiling, editLine;

    /// <summary>Everything on which objects can stand or hang, and those parts of it that fill a doorway.</summary>
    [Runtime] public List<SanctuarySurface> sanctuarySurfaces = [], sanctuaryDoorSurfaces = [];

    public Transform? editline => editLine;
    public Data frontData { get; private set; } = new();
    public Data backData { get; private set; } = new();
    public Data leftData { get; private set; } = new();
    public Data rightData { get; private set; } = new();

    /// <summary>The side with the stairs and the house's door. It takes the place of the front.</summary>
    public Data entryData { get; private set; } = new();

    /// <summary>Finds the parts of the model and prepares them. Called once, when neighbours and number are known.</summary>
    public void Setup(SanctuaryLayoutData inLayoutData)
    {
        var main = Transform.FindChildByName(Naming.main);
        // The exact name is needed here, since other parts, such as floorNoStairs, contain the
        // word too.
        mainFloor = main.FindChildByName(Naming.floor, exactName: true);
        mainCeiling = main.FindChildByName(Naming.ceiling);
        editLine = main.FindChildByName(Naming.editLine);
        allFaders = Transform.FindChildrenByName(Naming.fader);
        allBlacks = Transform.FindChildrenByName(Naming.black);
        allTrims = Transform.FindChildrenByName(Naming.crownMolding, Naming.baseBoard, Naming.doortrim);
        allWalls = Transform.FindChildrenByName(Naming.wall, Naming.stairsBlockerL, Naming.stairsBlockerR, Naming.doorBlock, Naming.guardRail);
        // The names bothStairs, stairsL and stairsR don't contain "floor", so they have to be
        // listed for the stairs to count as floor.
        allFloors = Transform.FindChildrenByName(
            Naming.floor, Naming.stairsFloorL, Naming.stairsFloorR, Naming.bothStairs, Naming.stairsL, Naming.stairsR);
        allCeilings = Transform.FindChildrenByName(Naming.ceiling, Naming.doorCeiling);
        // Only this side is searched as the entry, which keeps its walls and floors from becoming
        // surfaces for objects.
        entryData = FindSide(Naming.entry, isEntry: true);
        frontData = FindSide(Naming.front);
        backData = FindSide(Naming.back);
        leftData = FindSide(Naming.left);
        rightData = FindSide(Naming.right);
        // The main floor belongs to none of the sides, so FindSide doesn't make it a surface.
        SanctuaryController.AddSanctuarySurfaceComponent(mainFloor);
        SanctuaryController.SplitMaterials(Transform);
        foreach (var unshaded in new[] { allFaders, allBlacks, allCeilings })
            SanctuaryController.SetCastAndReceiveShadowsOff(unshaded);
        Paint(inLayoutData.baseMaterialInfo);
        RemoveNeedlessParts();
        MakePortals();
        // Sets the layer of the whole model, so it must come before the exceptions below, which it
        // would otherwise overwrite. The controller later moves the surfaces to their own layer.
        SceneObject.SetLayerBelow(SanctuaryController.playerAndCameraCollisionLayer);
        // Creatures walk through doorways, but the camera stays in the room.
        foreach (var stop in Transform.FindChildrenByName(Naming.cameraStop))
            stop.SceneObject.Layer = Layers.Index("CameraCollision");
        // Creatures keep away from handrails, but the camera looks over them.
        foreach (var stop in Transform.FindChildrenByName(Naming.creatureStop))
            stop.SceneObject.Layer = Layers.Index("PlayerCollision");
        // Comes last, because it numbers the surfaces that the steps above have added.
        SetSurfaceInfo(inLayoutData);
    }

    /// <summary>
    /// Collects the parts below one side of the model by their names. If the side is missing, the
    /// result has null parts and empty lists, and later steps find nothing to do there.
    /// </summary>
    private Data FindSide(string name, bool isEntry = false)
    {
        var side = new Data { main = Transform.FindChildByName(name, excludeParent: true) };
        if (!side.main.Exists())
            return side;
        var objects = side.objects = side.main.GetAllChildTransforms();
        side.stairWallL = First(Naming.stairsBlockerL);
        // The same part is kept under two names. SetRoomAddOns uses stairBlockerR to show or hide
        // it.
        side.stairWallR = side.stairBlockerR = First(Naming.stairsBlockerR);
        side.stairL = First(Naming.stairsL);
        side.stairR = First(Naming.stairsR);
        side.stairsFloorL = First(Naming.stairsFloorL);
        side.stairsFloorR = First(Naming.stairsFloorR);
        side.floorNoStairs = First(Naming.floorNoStairs);
        side.bothStairs = First(Naming.bothStairs);
        side.wallNoStairs = First(Naming.wallNoStairs);
        side.stairsPortalL = First(Naming.stairsPortalL);
        side.stairsPortalR = First(Naming.stairsPortalR);
        side.stairsSpawnL = First(Naming.stairsSpawnL);
        side.stairsSpawnR = First(Naming.stairsSpawnR);
        side.doorBlockerObject = First(Naming.doorBlock);
        side.spawn = First(Naming.doorSpawn);
        side.portal = First(Naming.doorPortal);
        side.doorwayObjects = All(Naming.door);
        side.doorwayWallObjects = All(Naming.doorWall);
        side.wallObjects = All(Naming.doorWall, Naming.doorCeiling, Naming.doorBlock, Naming.wall);
        side.floorObjects = All(Naming.floor);
        side.doorTrimObjects = All(Naming.doortrim);
        side.ceilingObjects = All(Naming.ceiling, Naming.doorCeiling);
        if (isEntry)
            return side;
        // The blocker of a door counts as a surface, so that pictures can hang on a closed door.
        // It is also what IsOpenDoor later checks.
        side.surfaces = All(Naming.wall, Naming.floor, Naming.doorBlock);
        // The fragments "wall" and "floor" match too much. A part called doorWall or doorFloor, or
        // a wall's trim, is found above and has to be taken out again before the components are
        // added.
        side.surfaces.RemoveAll(static part =>
            IsCalled(part, Naming.doorWall, Naming.trim, Naming.crownMolding, Naming.baseBoard, Naming.doorFloor));
        foreach (var surface in side.surfaces)
            SanctuaryController.AddSanctuarySurfaceComponent(surface);
        return side;

        Transform? First(string fragment) => objects.Find(part => IsCalled(part, fragment));
        List<Transform> All(params string[] fragments) => objects.FindAll(part => IsCalled(part, fragments));
    }

    /// <summary>
    /// A part matches if its name contains at least one fragment, whatever the case.
    /// "Left_DoorBlock_01" matches both "door" and "doorBlock".
    /// </summary>
    private static bool IsCalled(Transform part, params string[] fragments) =>
        Array.Exists(fragments, fragment => part.Name.Contains(fragment, StringComparison.OrdinalIgnoreCase));

    private void Paint(SanctuaryLayoutData.BaseMaterialInfo materials)
    {
        SanctuaryController.SetMaterial(allFaders, materials.fadeMaterial, false);
        SanctuaryController.SetMaterial(allBlacks, materials.blackMaterial, false);
        SanctuaryController.SetMaterial(editLine, materials.editLineMaterial, false);
    }

    private void RemoveNeedlessParts()
    {
        // These parts only mark places, so they must not be seen. Their transforms stay, because
        // portals and spawns use them.
        foreach (var marker in new[] { entryData.stairsSpawnL, entryData.stairsSpawnR, entryData.stairsPortalL, entryData.stairsPortalR })
            SanctuaryController.DestroyMeshRenderer(marker);
        // Trims and faders are only there to be seen. With colliders, they could stop players or
        // the camera at the edge of a wall or door.
        SanctuaryController.RemoveColliders(allTrims);
        SanctuaryController.RemoveColliders(allFaders);
        // Spawns and the edit line lie where players walk, so they must not block the way. Missing
        // ones are null, which RemoveColliders accepts.
        Transform?[] markers = [entryData.stairsSpawnL, entryData.stairsSpawnR, entryData.spawn, frontData.spawn, backData.spawn, leftData.spawn,
            rightData.spawn, editLine];
        foreach (var marker in markers)
            SanctuaryController.RemoveColliders(marker);
    }

    private void MakePortals()
    {
        // MakePortal must run before ConnectPortals, which looks for the components that are added
        // here.
        MakePortal<SanctuaryPortal>(entryData.portal, _doorway);
        MakePortal<SanctuaryStairs>(entryData.stairsPortalL, _doorway);
        // The trigger of the right stairs is 1.5 deep instead of 0.25. This side leads down, and
        // SetRoomAddOns shows it only if the room below is open.
        MakePortal<SanctuaryStairs>(entryData.stairsPortalR, _stairway);
        foreach (var side in new[] { frontData, backData, leftData, rightData })
            MakePortal<SanctuaryPortal>(side.portal, _doorway);
    }

    private static void MakePortal<T>(Transform? place, Vector3 size) where T : ManagedBehaviour, new()
    {
        if (!place.Exists())
            return;
        // The model's own colliders have to go before the trigger is added. In the reverse order,
        // the new trigger would be removed with them.
        SanctuaryController.RemoveColliders(place);
        SanctuaryController.DestroyMeshRenderer(place);
        place.SceneObject.Add<BoxCollider>(box => (box.Center, box.Size, box.IsTrigger) = (_doorwayCenter, size, true));
        // Only adds the component. Where it leads is set later by ConnectPortals, when the other
        // rooms have their models.
        place.SceneObject.GetOrAdd<T>();
    }

    public void SetSurfaceInfo(SanctuaryLayoutData inLayoutData) =>
        SetSurfaceInfos(inLayoutData.safeBeginningGridIndexMultiplier * (roomIndex + 1));

    /// <summary>Numbers the surfaces. Saved objects name their surface by this number.</summary>
    public void SetSurfaceInfos(int inStartIdx)
    {
        // The number depends on the order in which the surfaces are found. Adding, removing or
        // reordering surfaces in a model shifts the numbers after that place, and saved objects
        // would then refer to other surfaces.
        sanctuarySurfaces = Transform.GetAllComponentsOfType<SanctuarySurface>();
        for (int i = 0; i < sanctuarySurfaces.Count; i++)
            sanctuarySurfaces[i].SetIndex(inStartIdx + i);
        // Kept apart because these surfaces disappear when a door opens. IsOpenDoor and
        // HasOpenDoorBehind only have to look at them.
        sanctuaryDoorSurfaces = sanctuarySurfaces.FindAll(static surface => IsCalled(surface.Transform, Naming.door));
    }

    /// <summary>Whether a surface has given way to an open door.</summary>
    public bool IsOpenDoor(SanctuarySurface inSurface) => sanctuaryDoorSurfaces.Contains(inSurface) && !inSurface.SceneObject.ActiveSelf;

    /// <summary>Whether a picture beside an open door reaches into it. The door was still closed when the picture was hung.</summary>
    internal bool HasOpenDoorBehind(SanctuaryObjectBase picture) => picture.isWallObject
        && sanctuaryDoorSurfaces.Exists(door => IsOpenDoor(door)
            && Vector3.Distance(door.Transform.Position, picture.Transform.Position) < DoorReach)
        && !picture.FitsOnSurface(DoorOverlap);

    /// <summary>
    /// A missing surface belongs to no room, so callers can pass null.
    /// </summary>
    public bool HasSurface(SanctuarySurface? inSanctuarySurface) => inSanctuarySurface.Exists() && sanctuarySurfaces.Contains(inSanctuarySurface);

    /// <summary>Opens the doors and stairs that lead to open rooms, and closes the others. Called when all rooms are set up.</summary>
    public void SetRoomAddOns()
    {
        // Works on hidden portals too, so it doesn't matter that the parts are shown or hidden
        // only afterwards.
        ConnectPortals();
        bool up = IsOpen(toUpstairs), down = IsOpen(toDownstairs);
        // The stair side replaces the front as soon as a room above or below exists, even if that
        // room is still closed. The side then shows its walls and floor without stairs.
        bool hasStairSide = entry || toUpstairs.Exists() || toDownstairs.Exists();
        Show(entryData.portal, entry);
        Show(entryData.main, hasStairSide);
        Show(frontData.main, !hasStairSide);
        Show(entryData.stairL, up);
        Show(entryData.stairR, down);
        // The wall and the blocker on the right depend only on the stairs down, so opening the
        // room above doesn't change them.
        Show(entryData.wallNoStairs, !down);
        Show(entryData.stairBlockerR, !down);
        // Exactly one of the next four floors is shown, because they cover the four combinations
        // of up and down. With only the upper room open, it is stairsFloorL. With both open, it is
        // bothStairs.
        Show(entryData.floorNoStairs, !up && !down);
        Show(entryData.stairsFloorL, up && !down);
        Show(entryData.stairsFloorR, down && !up);
        Show(entryData.bothStairs, up && down);
        Show(entryData.stairsPortalL, up);
        Show(entryData.stairsPortalR, down);
        // The door of the house is open in the entry room, whatever else the owner has bought. In
        // other rooms this side keeps its door closed.
        ShowDoor(entryData, entry);
        ShowDoor(frontData, IsOpen(toRoomF));
        ShowDoor(leftData, IsOpen(toRoomL));
        ShowDoor(rightData, IsOpen(toRoomR));
        ShowDoor(backData, IsOpen(toRoomB));
        // The line is hidden by default, so a call of this method also hides it if it was shown
        // before.
        Show(editLine, false);
    }

    private static void Show(Transform? part, bool isShown) => CoreSharedUtils.SetActive(part, isShown);

    /// <summary>
    /// An open door shows its portal and trim and hides its blocker. Hiding the blocker is also
    /// what makes IsOpenDoor true for its surface.
    /// </summary>
    private static void ShowDoor(Data side, bool isOpen)
    {
        Show(side.portal, isOpen);
        Show(side.doorBlockerObject, !isOpen);
        CoreSharedUtils.SetActive(side.doorTrimObjects, isOpen);
    }

    private void ConnectPortals()
    {
        // While the interior is being built, the house may not have its door yet. This part is
        // then skipped, and ConnectHouseDoor sets up both directions when the door appears.
        if (entry && SanctuaryController.instance.OrNull()?.portalToInterior.OrNull() is { } houseDoor)
        {
            Lead(entryData.portal, toExterior);
            houseDoor.Setup(entryData.spawn);
        }
        // The target is a spawn point in the neighbour's model, so that room must have been
        // through Setup. Without a neighbour, null is passed on.
        Lead(leftData.portal, toRoomL.OrNull()?.GetSpawnToRoomL);
        Lead(rightData.portal, toRoomR.OrNull()?.GetSpawnToRoomR);
        Lead(frontData.portal, toRoomF.OrNull()?.GetSpawnToRoomF);
        Lead(backData.portal, toRoomB.OrNull()?.GetSpawnToRoomB);
        Climb(entryData.stairsPortalL, toUpstairs, isUp: true);
        Climb(entryData.stairsPortalR, toDownstairs, isUp: false);
    }

    /// <summary>
    /// A portal that the model doesn't have is skipped. A missing target still reaches Setup,
    /// unlike in Climb.
    /// </summary>
    private static void Lead(Transform? portal, Transform? to) => portal.OrNull()?.Get<SanctuaryPortal>().OrNull()?.Setup(to);

    private static void Climb(Transform? stairs, SanctuaryIndoorRoom? to, bool isUp)
    {
        // Without a room to climb to, the stairs are left as they are. SetRoomAddOns controls
        // whether their portal is shown.
        if (to.Exists())
            stairs.OrNull()?.Get<SanctuaryStairs>().OrNull()?.Setup(to, isUp);
    }
}
