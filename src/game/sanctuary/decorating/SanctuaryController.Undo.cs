// Brings the home back to how it was saved last.
public partial class SanctuaryController
{
    /// <summary>Remembers the place of an object that the server has sent.</summary>
    private void RememberSavedPlace(SanctuaryObjectBase it)
    {
        if (it.Info is not { } info)
            return;
        _changes.AddSaved(new UpdateItem(it.inventoryId)
        {
            position = info.position, rotation = info.rotation, gridId = info.index, parentItemId = info.parentItemId, state = info.stateId,
        });
    }

    /// <summary>Whether the owner has asked to go back while the server was saving. They may have closed the window since.</summary>
    private bool _goesBack;

    /// <summary>Takes back all changes since the owner began to decorate.</summary>
    public void UndoChanges()
    {
        // What the server is saving now belongs to the saved home as soon as the answer is here.
        if (_changes.AwaitsAnswer)
            _goesBack = true;
        else
            GoBack();
    }

    private void GoBack()
    {
        _goesBack = false;
        if (this.Exists())
            PutAllBack(_changes.WayBack.Places);
        _changes.GoBack();
        if (currentState == EState.None)
            _changes.EndWayBack();
        if (this.Exists())
            StartRoutine(UpdateLights());
    }

    private void PutAllBack(Dictionary<string, UpdateItem> places)
    {
        currentSanctuaryObject = null;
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
