// Places things from the player's inventory, and takes them back.
public partial class SanctuaryController
{
    private const float ShrinkSeconds = 0.15f;

    private readonly PlacedFurniture _furniture = new();

    private FurniturePlacer Placer => field ??= new FurniturePlacer(this, Editor);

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
    public void SpawnPlacedItemFromUI(Item inItem, bool inWasDragged, Action<SceneObject>? inCallback = null) =>
        Placer.Place(inItem, inWasDragged, model =>
        {
            // The owner may have finished decorating while the model was loading.
            _saved = false;
            inCallback?.Invoke(model);
        });

    public static bool IsRoomMaterial(SanctuaryItemCategory? inCategory) => inCategory is
        SanctuaryItemCategory.Wallpaper or SanctuaryItemCategory.Flooring or SanctuaryItemCategory.Trim or SanctuaryItemCategory.Ceiling;

    /// <summary>Finds the ground for a new object: in the middle of the room, or in the garden at the point at which the camera looks.</summary>
    [NotYetUsed("The editor asks Placer.Places.")]
    public SanctuarySurface? GetSurfaceFromRay(bool inWasDragged, out Vector3 outPosition, out int outIndex) =>
        Placer.Places.FindMiddle(inWasDragged, out outPosition, out outIndex);

    /// <summary>Moves a new object to the nearest free place that the player sees. If there is none, to any other in the room or garden.</summary>
    /// <param name="inWasDragged">The player looks at the place to which they drag the object. So the view can't move to another place.</param>
    /// <returns>False if there is no free place.</returns>
    [NotYetUsed("The editor asks Placer.Places.")]
    public bool MovePlacedItemFromUI(SanctuaryObjectBase inObject, bool inWasDragged = false) => Placer.Places.Find(inObject, inWasDragged);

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

    [NotYetUsed("PlacedFurniture removes the object from its lists.")]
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
