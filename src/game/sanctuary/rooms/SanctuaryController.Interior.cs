// Builds the rooms of the house, and connects them.
public partial class SanctuaryController
{
    private const string InteriorName = "MySanctuaryInterior";

    /// <summary>Rooms are built here, so that nobody sees them before they are complete.</summary>
    private static readonly Vector3 _outOfSight = new(0, -10000, 0);

    public void BuildInteriorLayout()
    {
        // Stays false until the rooms, surfaces and respawns below are made, so that other code
        // can tell a half-built interior from a finished one.
        hasInitializedInterior = false;
        _anchors.Clear(InteriorName);
        CoreSharedUtils.DestroyChildrenImmediate(portalToInteriorObject.Transform);
        var rooms = new SceneObject("Interior Room Layout", mySanctuaryInterior);
        rooms.Transform.LocalPosition = Vector3.Zero;
        sanctuaryInterior = rooms.Add<SanctuaryInterior>();

        // The order of these steps matters. Neighbours are found from the positions of the rooms,
        // numbers from the neighbours, and sizes from the numbers. The size then selects the
        // model, and the add-ons need the models of the neighbouring rooms too.
        CreateSanctuaryIndoorRooms();
        SetInteriorRoomDoors();
        SetRoomIndexes();
        SetRoomSizes();
        InstanceInteriorRooms();
        SetInteriorRoomAddOns();
        // This routine may have to wait several frames for the house, so the door of the house can
        // still be missing when this method returns.
        StartRoutine(SpawnPortalToInterior());
        CreateSanctuaryGrounds();
        Replace("SkyboxExterior", () => skyboxExteriorObject, _layoutData!.exteriorInfo.skybox);
        Replace("SkyboxInterior", () => skyboxInteriorObject, _layoutData.interiorInfo.skybox);
        // Collected only now, when the rooms and the grounds both exist. Inactive surfaces count
        // too, because SetInteriorRoomAddOns has already hidden some parts, such as the blockers
        // of open doors.
        data.sanctuarySurfaces = Objects.All<SanctuarySurface>(inactive: true);
        foreach (var surface in data.sanctuarySurfaces)
            MakeSurface(surface);
        CreateRespawns();
        hasInitializedInterior = true;
        CoreSharedUtils.ClearAssets(true, false);
    }

    /// <summary>
    /// Swaps the sky below a holder. The holder is passed as a function so that it is fetched only
    /// after the old one has been cleared, and not at all if the layout has no such sky.
    /// </summary>
    private void Replace(string holderName, Func<SceneObject> holder, SanctuaryLayoutData.SkyboxInfo sky)
    {
        _anchors.Clear(holderName);
        if (!sky.skybox.Exists())
            return;
        var made = Instance(sky.skybox, holder().Transform).Transform;
        made.LocalPosition = sky.offset;
        made.LocalScale = new Vector3(sky.scale);
    }

    /// <summary>
    /// Puts a surface on the layer on which the pointer finds it. Creatures and cameras don't touch that layer, so solid surfaces get a
    /// second collider for them.
    /// </summary>
    private static void MakeSurface(SanctuarySurface surface)
    {
        // The list is completed before the first twin is made. Otherwise the search could come
        // across the new twins and copy them again. Triggers are left out because they don't block
        // anything.
        var solids = surface.GetAllInChildren<Collider>(inactive: true).Where(static solid => !solid.IsTrigger).ToList();
        // This has to come before the twins are added, since it sets the layer of everything below
        // the surface and would pull them off their own layer.
        surface.SceneObject.SetLayerBelow(sanctuaryLayer);
        foreach (var solid in solids)
        {
            // The twin is a child of the solid part with a reset local transform, so that both
            // colliders cover the same space.
            var twin = new SceneObject("Solid", solid.SceneObject) { Layer = playerAndCameraCollisionLayer };
            twin.Transform.ResetLocal();
            if (solid is MeshCollider mesh)
                twin.Add<MeshCollider>(made => (made.Mesh, made.IsConvex) = (mesh.Mesh, mesh.IsConvex));
            else if (solid is BoxCollider box)
                twin.Add<BoxCollider>(made => (made.Center, made.Size) = (box.Center, box.Size));
        }
    }

    /// <summary>
    /// Walks through the layout by floor, column (X) and row (Z) and makes a room for each used
    /// cell. ClearRooms comes first, so that a second call doesn't add to the old list.
    /// </summary>
    public void CreateSanctuaryIndoorRooms()
    {
        var interior = sanctuaryInterior!;
        interior.ClearRooms();
        for (int floor = 0; floor < _layoutData!.floors.Count; floor++)
        {
            var columns = _layoutData.floors[floor].roomsX;
            for (int column = 0; column < columns.Count; column++)
            {
                for (int row = 0; row < columns[column].roomsZ.Count; row++)
                {
                    var room = columns[column].roomsZ[row].roomData;
                    // An unused cell leaves a gap in the grid. The other rooms keep their places,
                    // because positions come from the cell's own column, floor and row.
                    if (room.roomType != SanctuaryLayoutData.ERoomType.NOTUSED)
                        CreateRoom(interior, room, column, floor, row);
                }
            }
        }
    }

    private void CreateRoom(SanctuaryInterior interior, SanctuaryLayoutData.RoomData roomData, int column, int floor, int row)
    {
        int spacing = _layoutData!.worldSpacing;
        var made = new SceneObject($"{roomData.roomType}{column}*{floor}*{row}", interior.SceneObject);
        // With a spacing of 10, the room in column 2, floor 1, row 0 stands at (20, 10, 0).
        // SetInteriorRoomDoors reverses this calculation to find neighbours.
        made.Transform.LocalPosition = new Vector3(column, floor, row) * spacing;
        var room = made.Add<SanctuaryIndoorRoom>();
        room.SetRoomData(roomData);
        if (roomData.roomType == SanctuaryLayoutData.ERoomType.ENTRY)
        {
            interior.entryRoom = room;
            // The room holds the transform itself, so SetSafeSpawnHouseEntrance can move the exit
            // later without assigning it again.
            room.toExterior = safeSpawnHouseEntrance.Transform;
        }
        interior.indoorRooms.Add(room);
        // The box is one unit smaller than the spacing. With a spacing of 10 its edges are 9 long,
        // which leaves a gap of 1 between the triggers of neighbours, so they don't overlap.
        room.SetRoomBoxCollider(made.Add<BoxCollider>(box => (box.Size, box.IsTrigger) = (new Vector3(spacing - 1), true)));
    }

    /// <summary>Finds the neighbours of each room. Only the entry room has stairs to the rooms above and below it.</summary>
    public void SetInteriorRoomDoors()
    {
        var rooms = sanctuaryInterior!.indoorRooms;
        foreach (var room in rooms)
        {
            foreach (var other in rooms.Where(other => !ReferenceEquals(other, room)))
            {
                // Turns the distance into steps on the grid. With a spacing of 10, an offset of
                // (-10, 0, 0) gives (-1, 0, 0), the room on the left. Diagonal rooms and rooms two
                // steps away match no case below.
                var way = (other.Transform.LocalPosition - room.Transform.LocalPosition) / _layoutData!.worldSpacing;
                bool hasStairs = room.entry || other.entry;
                // Rounding removes small floating-point errors, without which the exact comparison
                // with whole numbers could fail.
                switch ((MathF.Round(way.X), MathF.Round(way.Y), MathF.Round(way.Z)))
                {
                    case (1, 0, 0): room.toRoomR = other; break;
                    case (-1, 0, 0): room.toRoomL = other; break;
                    // The front lies towards negative Z and the back towards positive Z, which
                    // means that higher rows are farther back.
                    case (0, 0, -1): room.toRoomF = other; break;
                    case (0, 0, 1): room.toRoomB = other; break;
                    case (0, 1, 0) when hasStairs: room.toUpstairs = other; break;
                    case (0, -1, 0) when hasStairs: room.toDownstairs = other; break;
                }
            }
        }
    }

    /// <summary>Numbers the rooms in the order in which owners buy them.</summary>
    public void SetRoomIndexes()
    {
        // Without an entry room the whole chain below is null, and an error is logged for each of
        // the ten numbers.
        var entry = sanctuaryInterior!.entryRoom;
        var (left, back, up) = (entry.OrNull()?.toRoomL, entry.OrNull()?.toRoomB, entry.OrNull()?.toUpstairs);
        // The place in this array is the room's number: 0 is the entry, 4 the room behind it, 6
        // the room upstairs and 9 the one downstairs. Changing the order would change which entry
        // of enlargedAreas a room uses and where the numbers of its surfaces begin.
        SanctuaryIndoorRoom?[] rooms =
        [
            entry, left, entry.OrNull()?.toRoomR, left.OrNull()?.toRoomB, back, back.OrNull()?.toRoomR,
            up, up.OrNull()?.toRoomL, up.OrNull()?.toRoomR, entry.OrNull()?.toDownstairs,
        ];
        for (int index = 0; index < rooms.Length; index++)
        {
            // A missing room is reported but keeps its number, so the rooms after it don't move
            // up.
            if (rooms[index].OrNull() is { } room)
                room.SetRoomIndex(index);
            else
                SanctuaryManager.instance!.LogError($"The layout \"{_layoutData!.Name}\" has no room {index}.");
        }
    }

    public void SetRoomSizes()
    {
        // Size 0 stands for the normal room. A larger value makes InstanceRoom choose the upgraded
        // model.
        foreach (var room in sanctuaryInterior!.indoorRooms)
            room.SetRoomSize(RoomIsEnlarged(room.roomIndex) ? enlargedAreas[room.roomIndex] : 0);
    }

    /// <summary>
    /// An index outside the list gives the default 0, so such a room counts as not enlarged, and no
    /// exception is thrown.
    /// </summary>
    public bool RoomIsEnlarged(int inRoomIdx) => enlargedAreas.ElementAtOrDefault(inRoomIdx) > 0;

    public void InstanceInteriorRooms()
    {
        foreach (var room in sanctuaryInterior!.indoorRooms)
            InstanceRoom(null, room, room.Transform);
    }

    public SceneObject InstanceRoom(SanctuaryLayoutData.RoomData? inRoomData, SanctuaryIndoorRoom inSanctuaryIndoorRoom, Transform inParent)
    {
        var info = _layoutData!.interiorInfo;
        // Both lists are read with the same roomTemplateIdx, so a room's normal and upgraded
        // models must be at the same index.
        var templates = inSanctuaryIndoorRoom.roomSizeIndex > 0 ? info.roomsUpgraded : info.rooms;
        var model = templates[inSanctuaryIndoorRoom.roomData.roomTemplateIdx].Copy(_outOfSight, Quaternion.Identity);
        model.SetParent(inParent.SceneObject);
        model.Transform.LocalPosition = Vector3.Zero;
        // Setup searches for parts below the room, so the model must already be attached. It also
        // uses the room's number for its surfaces, which is why SetRoomIndexes has to run earlier.
        inSanctuaryIndoorRoom.Setup(_layoutData);
        SetCastShadowsOff(model, true);
        return model;
    }

    public void SetInteriorRoomAddOns()
    {
        // A separate pass after InstanceInteriorRooms, because the doors of one room lead to spawn
        // points in the models of others.
        foreach (var room in sanctuaryInterior!.indoorRooms)
            room.SetRoomAddOns();
    }

    public SanctuaryIndoorRoom? GetRoomIndex(int inIdx) => sanctuaryInterior.OrNull()?.indoorRooms.Find(room => room.roomIndex == inIdx);

    /// <summary>
    /// Gives null for a missing surface or one that belongs to no room, such as a surface in the
    /// garden.
    /// </summary>
    public SanctuaryIndoorRoom? GetRoomIndex(SanctuarySurface? inSurface) =>
        sanctuaryInterior.OrNull()?.indoorRooms.Find(room => room.HasSurface(inSurface));

    /// <summary>Puts a trigger into the door of the house, as soon as the house is there.</summary>
    public IEnumerator SpawnPortalToInterior()
    {
        // Checks once per frame until the house exists.
        while (!activeSanctuaryObjectBaseHouse.Exists())
            yield return null;
        var house = activeSanctuaryObjectBaseHouse;
        portalToInteriorObject.Transform.Position = house.Transform.Position;
        var door = new SceneObject("PortalExteriorToInterior", portalToInteriorObject) { Layer = playerAndCameraCollisionLayer };
        // A house without a defined entry portal leaves the door at the place of the house, with
        // its default scale.
        if (house.houseDefComponent?.entryPortal is { } place)
            (door.Transform.LocalPosition, door.Transform.LocalScale) = (place.localPosition, place.localScale);
        door.Add<BoxCollider>(static box => box.IsTrigger = true);
        door.Add<SanctuaryPortal>();
        // The rooms skipped the house door in ConnectPortals if it didn't exist yet, so the
        // connection is made here.
        ConnectHouseDoor();
    }

    /// <summary>The door of the house leads into the entry room, and the door of that room leads back.</summary>
    private void ConnectHouseDoor()
    {
        if (portalToInterior.OrNull() is not { } outside || sanctuaryInterior.OrNull()?.entryRoom.OrNull() is not { } entry)
            return;
        if (entry.GetSpawnToEntry.Exists())
            outside.Setup(entry.GetSpawnToEntry);
        // The search includes inactive objects, so the portal is found even while it is hidden.
        entry.entryData.portal.OrNull()?.GetInChildren<SanctuaryPortal>(inactive: true).OrNull()?.Setup(safeSpawnHouseEntrance.Transform);
    }

    public void SetSafeSpawnHouseEntrance(Vector3 inPosition, Vector3 inRotation)
    {
        safeSpawnHouseEntrance.Transform.Position = inPosition;
        safeSpawnHouseEntrance.Transform.Angles = inRotation;
    }
}
