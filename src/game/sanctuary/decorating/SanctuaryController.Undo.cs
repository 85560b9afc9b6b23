// Brings the home back to how it was saved last.
public partial class SanctuaryController
{
    /// <summary>The places of all objects as the server knows them, by their ids.</summary>
    private readonly Dictionary<string, UpdateItem> _savedPlaces = [];

    /// <summary>
    /// The home before the owner began to decorate, if it has been saved meanwhile. Saving a look also saves the home, but the owner can still
    /// take back everything.
    /// </summary>
    private (Dictionary<string, UpdateItem> Places, List<RoomData> Rooms)? _before;

    /// <summary>Remembers the home before it is saved while the owner decorates.</summary>
    private void KeepForUndo()
    {
        if (currentState == EState.Edit)
            _before ??= (new(_savedPlaces), [.. _savedRoomData]);
    }

    /// <summary>Remembers the place of an object that the server has sent.</summary>
    private void RememberSavedPlace(SanctuaryObjectBase it)
    {
        if (it.Info is not { } info)
            return;
        _savedPlaces.TryAdd(it.inventoryId, new UpdateItem(it.inventoryId)
        {
            position = info.position, rotation = info.rotation, gridId = info.index, parentItemId = info.parentItemId, state = info.stateId,
        });
    }

    /// <summary>Remembers changes that the server has saved.</summary>
    private void RememberSaved(Batch batch)
    {
        foreach (var removal in batch.Removals)
            _savedPlaces.Remove(removal.denItemInvId);
        foreach (var update in batch.Updates)
            _savedPlaces[update.denItemInvId] = update;
        foreach (var room in batch.Rooms)
        {
            _savedRoomData.RemoveAll(before => before.roomIndex == room.roomIndex);
            _savedRoomData.Add(room);
        }
    }

    /// <summary>Takes back all changes since the owner began to decorate.</summary>
    public async Task UndoChanges()
    {
        // What the server is saving now belongs to the saved home as soon as the answer is here.
        await Pause.Until(() => !this.Exists() || _unanswered is null);
        if (!this.Exists())
            return;
        currentSanctuaryObject = null;
        var (places, rooms) = _before ?? (_savedPlaces, _savedRoomData);
        foreach (var placed in sanctuaryObjectsInScene.ToArray())
        {
            if (!placed.Exists() || placed.isDefault || places.ContainsKey(placed.inventoryId))
                continue;
            RemoveSanctuaryObject(placed);
            RevertMaterialToDefault(placed);
        }
        foreach (var saved in places.Values)
        {
            if (FindPlaced(saved.denItemInvId).OrNull() is { } placed)
                PutBack(placed, saved);
            else if (UserManager.Me?.Inventory.GetById(saved.denItemInvId) is { } item)
            {
                var info = new SanctuaryObjectBaseInfo(saved.gridId, saved.position, saved.rotation, saved.state);
                // An object may come back before the one on which it stands.
                Build(item, info, _ => LinkAll(places));
            }
        }
        LinkAll(places);
        _serverRoomData.Clear();
        _serverRoomData.AddRange(rooms.Select(static room => room.Clone()));
        updateItems.Clear();
        removeItems.Clear();
        // What the server has saved meanwhile must change back there, too.
        updateItems.AddRange(places.Values.Where(place => !ReferenceEquals(_savedPlaces.GetValueOrDefault(place.denItemInvId), place)));
        removeItems.AddRange(_savedPlaces.Keys.Except(places.Keys).Select(static id => new RemoveItem(id)));
        StartRoutine(UpdateLights());
    }

    private void PutBack(SanctuaryObjectBase placed, UpdateItem saved)
    {
        if (placed.isRoomMaterial)
            return;
        placed.SetSanctuaryObjectParent(null);
        placed.SetSanctuarySurface(GetSanctuarySurface(saved.gridId));
        SetPositionAndRotation(placed, saved.gridId, saved.position, saved.rotation);
        placed.ChangeInteractableState(true, saved.state);
        placed.AssumeGoodPlace();
    }

    private void LinkAll(Dictionary<string, UpdateItem> places)
    {
        foreach (var saved in places.Values)
            LinkTo(FindPlaced(saved.denItemInvId), saved.parentItemId);
    }

    private void LinkTo(SanctuaryObjectBase? placed, string parentId)
    {
        if (!placed.Exists() || parentId.Length == 0 || FindPlaced(parentId).OrNull() is not { } parent
            || ReferenceEquals(placed.sanctuaryObjectParent, parent))
            return;
        placed.SetSanctuaryObjectParent(parent);
        placed.AssumeGoodPlace();
    }
}
