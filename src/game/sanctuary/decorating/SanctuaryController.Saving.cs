// Collects the owner's changes, and saves all of them at once. The server tells everybody in the home then.
public partial class SanctuaryController
{
    private SanctuarySaving Saving => field ??= CreateSaving();
    private SanctuaryChanges Changes => Saving.Changes;
    private bool IsMine => Saving.IsMine;

    /// <inheritdoc cref="SanctuaryChanges.updateItems"/>
    public List<UpdateItem> updateItems => Changes.updateItems;

    /// <inheritdoc cref="SanctuaryChanges.removeItems"/>
    public List<RemoveItem> removeItems => Changes.removeItems;

    private SanctuarySaving CreateSaving()
    {
        var made = new SanctuarySaving(this);
        made.PutBack += Remove;
        made.FurnitureGoesBack += PutAllBack;
        made.RoomsWentBack += () =>
        {
            // The window shows the light and the name of the room, too. The garden has neither.
            if (isInterior)
                LookAtRoom(currentRoom);
        };
        return made;
    }

    private void Remove(List<string> ids)
    {
        foreach (string id in ids)
        {
            if (_furniture.Find(id).OrNull() is not { } placed)
                continue;
            Uncover(placed);
            RemoveSanctuaryObject(placed);
        }
    }

    /// <summary>Remembers the new place of an object until the next time the home is saved.</summary>
    public void UpdateItem(SanctuaryObjectBase inObject)
    {
        if (!inObject.Exists() || inObject.isDefault || !inObject.SceneObject.Active || inObject.inventoryId.Length == 0)
            return;
        if (inObject.isRoomMaterial)
            RemoveFormerCoverings(inObject, inObject.sanctuaryMaterialRoomIndex);
        Changes.Update(Describe(inObject));
    }

    private UpdateItem Describe(SanctuaryObjectBase it) => new(it.inventoryId)
    {
        position = it.localSurfacePosition,
        rotation = it.Transform.Rotation,
        gridId = it.isRoomMaterial ? it.sanctuaryMaterialRoomIndex : GetSurfaceIndex(it),
        parentItemId = it.sanctuaryObjectParent.OrNull()?.inventoryId ?? "",
        state = it.interactableState,
    };

    /// <summary>A room has one wallpaper and one floor. The owner may choose another before the room shows the last one.</summary>
    private void RemoveFormerCoverings(SanctuaryObjectBase covering, int roomIndex)
    {
        foreach (var former in sanctuaryObjectsInScene.FindAll(other => other.Exists() && !ReferenceEquals(other, covering)
            && other.itemCategory == covering.itemCategory && other.sanctuaryMaterialRoomIndex == roomIndex))
            RemoveItem(former);
    }

    /// <summary>Takes an object out of the scene, and remembers that until the next time the home is saved.</summary>
    public void RemoveItem(SanctuaryObjectBase inObject)
    {
        if (!inObject.Exists() || !SanctuaryManager.mySanctuary)
            return;
        if (inObject.isDefault || !inObject.SceneObject.Active)
        {
            inObject.SceneObject.Destroy();
            return;
        }
        Changes.Remove(inObject.inventoryId);
        // A covering that is still loading would otherwise appear after it has been removed.
        if (inObject.isRoomMaterial)
        {
            inObject.SceneObject.Destroy();
            return;
        }
        inObject.Transform.TweenScale(Vector3.Zero, ShrinkSeconds).Eased(Ease.InBack).OnComplete(inObject.SceneObject.Destroy);
    }

    /// <summary>
    /// The owner has given a thing away, or taken it apart. If the server knows that it was in the home, it takes it away itself.
    /// </summary>
    private void OnItemLost(InventoryItemRemovedEvent message)
    {
        if (!IsMine || !message.IsFullyRemoved)
            return;
        string id = message.Item.Id;
        if (_furniture.Find(id).OrNull() is { Id.Length: 0 })
            RemoveFromUI(message.Item);
        Changes.ForgetPlace(id);
    }

    /// <inheritdoc cref="SanctuaryChanges.UpdateChangedServerRoomData"/>
    [NotYetUsed("Saving collects the rooms by itself.")]
    public void UpdateChangedServerRoomData()
    {
        if (IsMine)
            Changes.UpdateChangedServerRoomData();
    }

    /// <inheritdoc cref="SanctuaryChanges.IsUnsaved"/>
    public bool IsUnsaved(SanctuaryObjectBase it) => IsMine && Changes.IsUnsaved(it.inventoryId);

    public void SaveChanges() => SaveMySanctuaryState();

    /// <summary>Whether the server hasn't confirmed the latest changes yet. Until then, the player's own copy of the look lacks them.</summary>
    internal bool IsSaving => Changes.AwaitsAnswer;

    /// <summary>Sends all changes to the server.</summary>
    public void SaveMySanctuaryState()
    {
        if (!IsMine)
            return;
        BringPlayerIntoView();
        Saving.Save();
    }

    [AtStart(StartMoment.BeforeFirstScene)]
    private static void TellOnClosing() => WindowClosing.LossAtHome = static () =>
        SanctuarySaving.IsLate || instance.OrNull() is { IsMine: true, Changes.HasUnsent: true } && !WorldReport.IsPossible
            ? LocalizationChartData.GetString(LocalizationDefDefines.SANCTUARY_NOTSAVED) + " " : "";

    protected override void OnQuit()
    {
        base.OnQuit();
        Focus.Select(null); // A room gets the name that the player is typing.
        Saving.SaveBeforeEnd();
    }

    /// <summary>Takes back all changes since the owner began to decorate.</summary>
    public void UndoChanges() => Saving.Undo();

    private void PutAllBack(Dictionary<string, UpdateItem> places)
    {
        currentSanctuaryObject = null;
        foreach (var placed in sanctuaryObjectsInScene.ToArray())
        {
            // A covering that has come from another room is built anew there.
            if (!placed.Exists() || placed.isDefault || places.TryGetValue(placed.inventoryId, out var before)
                && !(placed.isRoomMaterial && before.gridId != placed.sanctuaryMaterialRoomIndex))
                continue;
            RemoveSanctuaryObject(placed);
            RevertMaterialToDefault(placed);
        }
        foreach (var saved in places.Values)
        {
            if (_furniture.Find(saved.denItemInvId).OrNull() is { } placed)
                PutBack(placed, saved);
            else if (UserManager.Me?.Inventory.GetById(saved.denItemInvId) is { } item)
            {
                var info = new SanctuaryObjectBaseInfo(saved.gridId, saved.position, saved.rotation, saved.state);
                // An object may come back before the one on which it stands.
                Placer.Build(item, info, _ => LinkAll(places));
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
            LinkTo(_furniture.Find(saved.denItemInvId), saved.parentItemId);
    }

    private void LinkTo(SanctuaryObjectBase? placed, string parentId)
    {
        if (!placed.Exists() || parentId.Length == 0 || _furniture.Find(parentId).OrNull() is not { } parent
            || ReferenceEquals(placed.sanctuaryObjectParent, parent))
            return;
        placed.SetSanctuaryObjectParent(parent);
        placed.AssumeGoodPlace();
    }

    private void OnNonOwnerUpdateMessage(DenStateUpdateResponse inResponse)
    {
        foreach (string id in inResponse.RemovedItemIds)
        {
            if (WorldObjectManager.GetByObjectId(id).OrNull() is SanctuaryObjectBase removed)
                Uncover(removed);
        }
    }
}
