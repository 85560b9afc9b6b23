// Places things from the player's inventory, and takes them back.
public partial class SanctuaryController
{
    private const float GrowSeconds = 0.25f;
    private const float ShrinkSeconds = 0.15f;
    private const float CoveringDepth = 10;
    private const float OutdoorSink = 0.001f, WorldSink = 0.04f;
    private const float PlacingDistance = 200, ProbeLength = 3;

    private readonly PlacedFurniture _furniture = new();

    /// <summary>A new object for which there was no free place, and which the player has dragged out of the list.</summary>
    private SanctuaryObjectBase? _carried;

    /// <summary>All placed objects, in the order in which they came.</summary>
    public List<SanctuaryObjectBase> sanctuaryObjectsInScene => _furniture.All;

    /// <summary>The placed objects whose models have been loaded.</summary>
    public List<SanctuaryObjectBase> activeSanctuaryObjectBases => _furniture.Loaded;

    /// <summary>Objects that stand on others, but aren't linked to them yet.</summary>
    public List<SanctuaryObjectBase> childSanctuaryObjectBases => _furniture.Unlinked;

    public static event Action<SanctuaryObjectBase>? OnSanctuaryObjectAdded;
    public static event Action<SanctuaryObjectBase>? OnSanctuaryObjectRemoved;

    /// <summary>Places an item, and selects it.</summary>
    /// <param name="inItem">One of the player's items.</param>
    /// <param name="inWasDragged">The player drags it out of the list, and goes on dragging it.</param>
    /// <param name="inCallback">Gets the model.</param>
    public void SpawnFromUI(Item inItem, bool inWasDragged, Action<SceneObject>? inCallback = null) =>
        SpawnPlacedItemFromUI(inItem, inWasDragged, inCallback);

    /// <inheritdoc cref="SpawnFromUI"/>
    public void SpawnPlacedItemFromUI(Item inItem, bool inWasDragged, Action<SceneObject>? inCallback = null)
    {
        bool isCovering = IsRoomMaterial(inItem.GetDefComponent<SanctuaryItemCategoryDefComponent>()?.category);
        if (inWasDragged)
            Editor.BeginDragOut();
        if (FindPlace(isCovering, inWasDragged) is not { } info)
        {
            SanctuaryManager.instance!.LogError("SanctuarySurface not found");
            return;
        }
        Build(inItem, info, made =>
        {
            // The owner may have finished decorating while the model was loading.
            _saved = false;
            if (!isCovering)
            {
                bool hasPlace = MovePlacedItemFromUI(made, inWasDragged);
                if (!hasPlace)
                    made.LosePlace();
                if (hasPlace || inWasDragged)
                    Editor.SelectNew(made, GrowSeconds, inWasDragged);
                if (!hasPlace && !Editor.Carries(made))
                {
                    TakeBack(made);
                    return;
                }
                _carried = hasPlace ? _carried : made;
                CheckLimitReached();
                Grow(made, made.model!.Transform);
            }
            made.SetIsSpawnedFromUI(true);
            inCallback?.Invoke(made.model!);
        });
    }

    /// <summary>Puts a new object that fits nowhere back into the list.</summary>
    private void TakeBack(SanctuaryObjectBase it)
    {
        RemoveSanctuaryObject(it);
        UI_Window_OkPopup.OpenWindow(LocalizationChartData.GetString(LocalizationDefDefines.SANCTUARY_NOPLACETITLE),
            LocalizationChartData.GetString(LocalizationDefDefines.SANCTUARY_NOPLACE));
    }

    /// <summary>A new object without a place stays only as long as the player drags it.</summary>
    private void CheckCarried()
    {
        if (_carried.OrNull() is not { } it || !it.HasPlace && Editor.Carries(it))
            return;
        _carried = null;
        // The owner may have put it away already.
        if (!it.HasPlace && sanctuaryObjectsInScene.Contains(it))
            TakeBack(it);
    }

    /// <summary>Creates the object for an item. The server doesn't know it yet.</summary>
    private void Build(Item item, SanctuaryObjectBaseInfo info, Action<SanctuaryObjectBase> then)
    {
        var category = item.GetDefComponent<SanctuaryItemCategoryDefComponent>()?.category;
        GetModelDefComponent? loader = IsRoomMaterial(category)
            ? item.GetDefComponent<SanctuaryMaterialGetModelDefComponent>() : item.GetDefComponent<SanctuaryItemGetModelDefComponent>();
        if (loader is null || item.GetDefComponent<SanctuaryItemDefComponent>() is not { } placing)
        {
            SanctuaryManager.instance!.LogError($"{item.Def?.defName} can't be placed: its definition has no model or doesn't say how");
            return;
        }
        var made = new SceneObject($"{item.Def?.defName}_{category}").Add<SanctuaryObjectBase>();
        loader.GetModel(SceneObject, made.SceneObject, model =>
        {
            if (!made.Exists() || !model.Exists())
                return;
            made.SetupPlacedObject(model, item, item.Id, placing, info);
            AddActiveSanctuaryObject(made);
            then(made);
        }, item: item);
        CoreSharedUtils.ClearAssets();
    }

    private static void Grow(SanctuaryObjectBase made, Transform it)
    {
        var size = it.LocalScale;
        it.LocalScale = Vector3.Zero;
        it.TweenScale(size, GrowSeconds).Eased(Ease.OutBack).OnComplete(() => made.OrNull()?.Settle());
    }

    public static bool IsRoomMaterial(SanctuaryItemCategory? inCategory) => inCategory is
        SanctuaryItemCategory.Wallpaper or SanctuaryItemCategory.Flooring or SanctuaryItemCategory.Trim or SanctuaryItemCategory.Ceiling;

    private SanctuaryObjectBaseInfo? FindPlace(bool isCovering, bool wasDragged)
    {
        if (isCovering)
        {
            return currentRoom.OrNull() is { } room
                ? new SanctuaryObjectBaseInfo(room.roomIndex, -Vector3.UnitY * CoveringDepth, Quaternion.Identity, -1) : null;
        }
        if (GetSurfaceFromRay(wasDragged, out var position, out int index).OrNull() is not { } surface)
            return null;
        if (index == NoSurface)
            position.Y -= WorldSink;
        else
        {
            position = surface.Transform.ToLocal(position);
            position.Y -= isInterior ? 0 : OutdoorSink;
        }
        return new SanctuaryObjectBaseInfo(index, position, FacingPlayer(), -1);
    }

    /// <summary>New things turn their fronts to the player, parallel to the walls. Their models look towards z.</summary>
    private Quaternion FacingPlayer()
    {
        const float quarter = MathF.PI / 2;
        var ahead = cachedCamera.OrNull()?.Transform.Forward ?? -Vector3.UnitZ;
        return Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.Round(MathF.Atan2(-ahead.X, -ahead.Z) / quarter) * quarter);
    }

    /// <summary>Finds the place for a new object: the middle of the room, or in the garden the point at which the camera looks.</summary>
    public SanctuarySurface? GetSurfaceFromRay(bool inWasDragged, out Vector3 outPosition, out int outIndex)
    {
        var origin = currentRoom.OrNull()?.Transform.Position ?? Avatar_Local.instance.OrNull()?.Transform.Position ?? Vector3.Zero;
        outPosition = origin + Vector3.UnitY;
        outIndex = 0;
        SanctuarySurface? surface = null;
        var camera = cachedCamera;
        if (inWasDragged && camera.Exists() && Physics.Cast(camera.ScreenToRay(Mouse.Position), out var pointed, PlacingDistance))
            surface = SurfaceAt(pointed, ref outPosition, ref outIndex);
        if (!isInterior)
        {
            if (!exteriorSafeSpawnObject.Exists() || !camera.Exists())
                return surface;
            var (eye, ahead) = (camera.Transform.Position, camera.Transform.Forward);
            origin = Physics.Cast(new Ray(eye, ahead), out var seen, PlacingDistance, SanctuaryManager.sanctuaryLayer) ? seen.Point : eye;
        }
        if (SurfaceBelow(origin, ref outPosition, ref outIndex).OrNull() is { } ground)
            return ground;
        // On its way from the house to the garden, the camera sees no ground.
        var safePlace = surface.Exists() || isInterior ? null : exteriorSafeSpawnObject.OrNull()?.GetClosestSafeSpawn(Vector3.Zero);
        return safePlace.Exists() ? SurfaceBelow(safePlace.Position, ref outPosition, ref outIndex) : surface;
    }

    private SanctuarySurface? SurfaceBelow(Vector3 place, ref Vector3 position, ref int index) =>
        Physics.Cast(new Ray(place + Vector3.UnitY, -Vector3.UnitY), out var below, ProbeLength, SanctuaryManager.sanctuaryLayer)
            ? SurfaceAt(below, ref position, ref index) : null;

    private SanctuarySurface? SurfaceAt(CastHit hit, ref Vector3 position, ref int index)
    {
        if (hit.Collider.GetInParents<SanctuarySurface>(inactive: true).OrNull() is not { } surface)
            return null;
        (position, index) = (hit.Point, GetSurfaceIndex(surface));
        return surface;
    }

    /// <summary>Moves a new object to the nearest free place that the player sees. If there is none, to any other in the room or garden.</summary>
    /// <param name="inWasDragged">The player looks at the place to which they drag the object. So the view can't move to another place.</param>
    /// <returns>False if there is no free place.</returns>
    public bool MovePlacedItemFromUI(SanctuaryObjectBase inObject, bool inWasDragged = false)
    {
        if ((inWasDragged || !LooksAtHouse) && Find(IsInPicture))
            return true;
        if (inWasDragged || !Find(place => isInterior || sanctuaryCamera.OrNull()?.IsHiddenByHouse(place) != true))
            return false;
        sanctuaryCamera.OrNull()?.Show(inObject.Transform.Position);
        return true;

        bool Find(Predicate<Vector3> isSeen) => inObject.isWallObject ? FindOnWall(inObject, isSeen) : FindOnGround(inObject, isSeen);
    }

    /// <summary>The view begins with the house. New things belong in front of it, not to the places that one sees behind it.</summary>
    private bool LooksAtHouse => !isInterior && cachedCamera.OrNull() is { } camera && GetSurfaceFromRay(false, out var middle, out _).Exists()
        && SanctuaryCamera.IsHiddenByHouse(middle, camera.Transform.Position);

    /// <summary>Whether the player sees a place now. The tools cover the edges of the picture.</summary>
    private bool IsInPicture(Vector3 place) => cachedCamera.OrNull() is { } camera
        && camera.WorldToViewport(place) is { X: > 0.05f and < 0.95f, Y: > 0.12f and < 0.88f, Z: > 0 }
        && (isInterior || !SanctuaryCamera.IsHiddenByHouse(place, camera.Transform.Position));

    private bool FindOnGround(SanctuaryObjectBase it, Predicate<Vector3> isSeen)
    {
        // The owner may have gone to another room while the model was loading.
        if (GetSurfaceFromRay(false, out var middle, out _).OrNull() is not { } surface)
            return false;
        it.SetSanctuarySurface(surface);
        it.MovePosition(middle);
        // If the view is on the house, look in front of it.
        if (!isInterior && !it.HasFreePlace(out var obstacle) && obstacle.OrNull() is { data.isStatic: true })
            middle = exteriorSafeSpawnObject.OrNull()?.GetClosestSafeSpawn(middle).OrNull()?.Position ?? middle;
        // So furniture stands in rows, although the view moves in between.
        middle = new Vector3(MathF.Round(middle.X), middle.Y, MathF.Round(middle.Z));
        if (!FreePlaces.Find(it, middle, AreaAround(it), isSeen))
            return false;
        if (isInterior)
            return true;
        // The surface lies a little above the grass. But the feet of some furniture reach into the land.
        var place = it.Transform.Position;
        it.MovePosition(place - Vector3.UnitY * WorldSink);
        if (!it.HasFreePlace(out _))
            it.MovePosition(place);
        it.AssumeGoodPlace();
        return true;
    }

    /// <summary>Hangs a picture on one of the walls that the player sees: if possible, in a row with others.</summary>
    private bool FindOnWall(SanctuaryObjectBase it, Predicate<Vector3> isSeen)
    {
        // The owner may have gone into the garden while the model was loading.
        if (currentRoom.OrNull() is not { } room)
            return false;
        var ahead = (cachedCamera.OrNull()?.Transform.Forward ?? Vector3.UnitZ) with { Y = 0 };
        var side = Vector3.Cross(Vector3.UnitY, ahead);
        foreach (bool inRow in (bool[])[true, false])
        {
            foreach (var direction in (Vector3[])[ahead, side, -side])
            {
                // There may be a doorway in the middle.
                foreach (float aside in (float[])[0, 2, -2])
                {
                    var from = room.Transform.Position + Vector3.Cross(Vector3.UnitY, direction).Normalized() * aside;
                    if (!room.HasSurface(FurnitureFinder.FindWall(from, direction, out var wall)))
                        continue;
                    it.MoveRotation(FurnitureMover.RotationOn(it, wall.Normal));
                    if (FreePlaces.Find(it, wall.Point, AreaAround(it), isSeen, inRow))
                        return true;
                    break;
                }
            }
        }
        return false;
    }

    /// <summary>A box around all surfaces on which an object can be: those of the room, or the ground of the garden.</summary>
    private Bounds AreaAround(SanctuaryObjectBase it)
    {
        var area = Bounds.Empty;
        foreach (var surface in currentRoom.OrNull()?.sanctuarySurfaces ?? [it.onSurface!])
            area.Add(surface.GetInChildren<Collider>().OrNull()?.Bounds ?? Bounds.Empty);
        return area;
    }

    /// <summary>Takes an item out of the home.</summary>
    public void RemoveFromUI(Item? inItem)
    {
        if (inItem is null || _furniture.Find(inItem.Id).OrNull() is not { } placed)
            return;
        RemoveSanctuaryObject(placed);
        RevertMaterialToDefault(placed);
    }

    /// <summary>Takes an object out of the home, together with everything that stands on it.</summary>
    public void RemoveSanctuaryObject(SanctuaryObjectBase inObject)
    {
        if (!inObject.Exists() || inObject.inventoryId.Length == 0 || !sanctuaryObjectsInScene.Contains(inObject))
            return;
        foreach (var above in _furniture.FindOn(inObject))
            RemoveSanctuaryObject(above);
        RemoveItem(inObject);
        ForgetSanctuaryObject(inObject);
    }

    /// <summary>Takes an object off all lists. Its removal isn't saved.</summary>
    public void ForgetSanctuaryObject(SanctuaryObjectBase inObject)
    {
        Editor.Forget(inObject);
        if (_furniture.Forget(inObject))
            OnSanctuaryObjectRemoved?.Invoke(inObject);
    }

    /// <summary>Gives a room back the covering that it had at first.</summary>
    public void RevertMaterialToDefault(SanctuaryObjectBase inObject)
    {
        if (inObject.itemCategory is { } category && IsRoomMaterial(category))
            SetDefaultMaterials(GetRoomIndex(inObject.sanctuaryMaterialRoomIndex), category);
    }

    /// <summary>Adds an object whose model has loaded. It replaces the temporary object that was shown until the server had saved it.</summary>
    public void AddSanctuaryObject(SanctuaryObjectBase? inObject)
    {
        if (!inObject.Exists() || sanctuaryObjectsInScene.Contains(inObject))
            return;
        if (inObject.Id.Length > 0 && IsMine && Changes.IsTakenAway(inObject.inventoryId))
        {
            inObject.SceneObject.Destroy();
            return;
        }
        var up = inObject.Transform.Up;
        var down = new Ray(inObject.Transform.Position + up * 0.25f, -up);
        bool isOnWall = Physics.Cast(down, out var hit, 1, SanctuaryManager.sanctuaryLayer, TriggerRule.Ignore)
            && SanctuaryManager.IsWall(hit.Normal);
        inObject.SceneObject.GetInChildren<MeshVisual>().OrNull()?.CastsShadow = !isOnWall;
        var temporary = _furniture.FindTemporary(inObject.inventoryId);
        sanctuaryObjectsInScene.Add(inObject);
        if (temporary.Exists())
            Replace(temporary, inObject);
        else if (inObject.Id.Length > 0)
            RememberSavedPlace(inObject);
        // What stands in the home is no longer new, also if it was dragged out of the list or came with a room.
        inObject.item?.MarkAsRead();
        OnSanctuaryObjectAdded?.Invoke(inObject);
        if (inObject.onSurface.OrNull() is { } surface && GetRoomIndex(surface).OrNull() is { } room
            && (room.IsOpenDoor(surface) || room.HasOpenDoorBehind(inObject)))
            TakeOutOfDoorway(inObject);
    }

    /// <summary>A new room has opened a door where the object hung on the wall. It goes back to the owner's chest.</summary>
    private void TakeOutOfDoorway(SanctuaryObjectBase it)
    {
        if (!IsMine)
        {
            it.SceneObject.SetActive(false);
            return;
        }
        RemoveSanctuaryObject(it);
        Saving.SendChanges();
    }

    /// <summary>Puts an object exactly where its temporary one is: the player may have moved that since it was saved.</summary>
    private void Replace(SanctuaryObjectBase temporary, SanctuaryObjectBase it)
    {
        it.SetSanctuarySurface(temporary.onSurface);
        it.SetSanctuaryObjectParent(temporary.sanctuaryObjectParent);
        it.MovePosition(temporary.Transform.Position);
        it.MoveRotation(temporary.Transform.Rotation);
        foreach (var above in _furniture.FindOn(temporary))
            above.SetSanctuaryObjectParent(it);
        // Last: what stands on the object has moved too, and gets its shadow back with it.
        it.AssumeGoodPlace();
        // Otherwise it would be in the way of the new object.
        temporary.SceneObject.SetActive(false);
        Editor.Exchange(temporary, it);
        ForgetSanctuaryObject(temporary);
        temporary.SceneObject.Destroy();
    }

    /// <summary>Empties a room, or the garden.</summary>
    /// <param name="inRoomIndex">-1 for where the player is.</param>
    /// <param name="inForceSave">Saves at once instead of when the player has finished decorating.</param>
    public void RemoveAllSanctuaryObjectsInRoom(int inRoomIndex = -1, bool inForceSave = false)
    {
        var room = inRoomIndex == -1 ? currentRoom.OrNull() : GetRoomIndex(inRoomIndex);
        foreach (var placed in sanctuaryObjectsInScene.ToArray())
        {
            // Things on a table have already gone with it.
            if (placed.Exists() && (room.Exists() ? placed.GetRoomIndex() == room.roomIndex : placed.onSurface.OrNull()?.GetIndex() == NoSurface))
                RemoveSanctuaryObject(placed);
        }
        SetDefaultMaterials(room);
        if (inForceSave)
            SaveMySanctuaryState();
    }

    /// <summary>Remembers the place of an object that the server has sent.</summary>
    private void RememberSavedPlace(SanctuaryObjectBase it)
    {
        if (it.Info is not { } info)
            return;
        Changes.AddSaved(new UpdateItem(it.inventoryId)
        {
            position = info.position, rotation = info.rotation, gridId = info.index, parentItemId = info.parentItemId, state = info.stateId,
        });
    }

    public void AddChildSanctuaryObject(SanctuaryObjectBase inChild) => childSanctuaryObjectBases.AddIfAbsent(inChild);

    [NotYetUsed("Linking the objects takes them off the list.")]
    public void RemoveChildSanctuaryObject(SanctuaryObjectBase inChild) => childSanctuaryObjectBases.Remove(inChild);

    /// <inheritdoc cref="PlacedFurniture.LinkToParents"/>
    public void UpdateParents() => _furniture.LinkToParents();

    public void AddActiveSanctuaryObject(SanctuaryObjectBase inObject) => activeSanctuaryObjectBases.AddIfAbsent(inObject);

    public void RemoveActiveSanctuaryObject(SanctuaryObjectBase inObject) => activeSanctuaryObjectBases.Remove(inObject);

    /// <summary>
    /// Warns an owner who has placed something in a full home. More objects can still be placed. The coverings of the rooms don't count.
    /// </summary>
    public void CheckLimitReached()
    {
        if (activeSanctuaryObjectBases.Count(static placed => !placed.isRoomMaterial) < placementLimit || !SanctuaryManager.mySanctuary)
            return;
        CoreWindowManager.QueueOkWindow(LocalizationChartData.GetString(LocalizationDefDefines.SANCTUARY_FULLTITLE),
            LocalizationChartData.Format(LocalizationDefDefines.SANCTUARY_FULL, placementLimit), CoreWindowManager.QueuePriority.Low);
    }
}
