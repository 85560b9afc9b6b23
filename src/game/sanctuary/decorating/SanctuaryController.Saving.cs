using System.Diagnostics;

// Collects the owner's changes, and saves all of them at once. The server tells everybody in the home then.
public partial class SanctuaryController
{
    /// <summary>Changes that have been sent, until the server has answered.</summary>
    private sealed record Batch(List<UpdateItem> Updates, List<RemoveItem> Removals, List<RoomData> Rooms);

    /// <summary>The lights and names of the rooms: as they are, as the server has saved them, and those to save.</summary>
    private readonly List<RoomData> _serverRoomData = [], _savedRoomData = [], _changedServerRoomData = [];

    private const float SecondsBeforeRetry = 3;

    /// <summary>The longest time that a closing program waits for the server.</summary>
    private const double LongestFarewell = 2;

    /// <summary>After this many failures in a row, changes wait until the owner decorates again or leaves.</summary>
    private const int MaxFailedSaves = 5;

    /// <summary>Whether this home belongs to the player. It stays true while they are already on the way to another home.</summary>
    private bool _isMine;

    private int _failedSaves;
    private Batch? _unanswered;

    /// <summary>Whether the owner has made further changes while the server was saving.</summary>
    private bool _savesAgain;

    /// <summary>The new places of objects.</summary>
    [Runtime] public List<UpdateItem> updateItems = [];

    /// <summary>The objects that were taken out of the home.</summary>
    [Runtime] public List<RemoveItem> removeItems = [];

    /// <summary>Remembers the new place of an object until the next time the home is saved.</summary>
    public void UpdateItem(SanctuaryObjectBase inObject)
    {
        if (!inObject.Exists() || inObject.isDefault || !inObject.SceneObject.Active || inObject.inventoryId.Length == 0)
            return;
        string id = inObject.inventoryId;
        if (inObject.isRoomMaterial)
            RemoveFormerCovering(inObject, inObject.sanctuaryMaterialRoomIndex);
        int known = updateItems.FindIndex(update => update.denItemInvId == id);
        if (known < 0)
            updateItems.Add(Describe(inObject));
        else
            updateItems[known] = Describe(inObject);
        removeItems.RemoveAll(removed => removed.denItemInvId == id);
    }

    private UpdateItem Describe(SanctuaryObjectBase it) => new(it.inventoryId)
    {
        position = it.localSurfacePosition,
        rotation = it.Transform.Rotation,
        gridId = it.isRoomMaterial ? it.sanctuaryMaterialRoomIndex : GetSurfaceIndex(it),
        parentItemId = it.sanctuaryObjectParent.OrNull()?.inventoryId ?? "",
        state = it.interactableState,
    };

    private void RemoveFormerCovering(SanctuaryObjectBase covering, int roomIndex)
    {
        var former = GetRoomIndex(roomIndex).OrNull()?.GetCovering(covering.itemCategory!.Value);
        // The new covering may have loaded already. Then the room shows it now, and it must stay.
        if (former.Exists() && !ReferenceEquals(former, covering))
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
        string id = inObject.inventoryId;
        NoteRemoval(id);
        for (int i = updateItems.Count - 1; i >= 0; i--)
        {
            var update = updateItems[i];
            if (update.parentItemId == id)
                NoteRemoval(update.denItemInvId);
            if (update.parentItemId == id || update.denItemInvId == id)
                updateItems.RemoveAt(i);
        }
        inObject.Transform.TweenScale(Vector3.Zero, ShrinkSeconds).Eased(Ease.InBack).OnComplete(inObject.SceneObject.Destroy);
    }

    /// <summary>
    /// The owner has given a thing away, or taken it apart. The server would refuse to save anything as long as one of the changes is about
    /// that thing. If it knows that the thing was in the home, it takes it away itself.
    /// </summary>
    private void OnItemLost(InventoryItemRemovedEvent message)
    {
        if (!_isMine || !message.IsFullyRemoved)
            return;
        string id = message.Item.Id;
        if (FindPlaced(id).OrNull() is { Id.Length: 0 })
            RemoveFromUI(message.Item);
        updateItems.RemoveAll(update => update.denItemInvId == id);
    }

    private void NoteRemoval(string id)
    {
        if (id.Length > 0 && !removeItems.Exists(known => known.denItemInvId == id))
            removeItems.Add(new RemoveItem(id));
    }

    /// <summary>Collects the rooms whose light or name differs from what the server has saved.</summary>
    public void UpdateChangedServerRoomData()
    {
        if (!_isMine)
            return;
        foreach (var room in _serverRoomData)
        {
            if (!IsUnsaved(room))
                continue;
            int pending = _changedServerRoomData.FindIndex(known => known.roomIndex == room.roomIndex);
            if (pending < 0)
                _changedServerRoomData.Add(room.Clone());
            else
                _changedServerRoomData[pending] = room.Clone();
        }
    }

    private bool IsUnsaved(RoomData room) => room.roomIndex != -1 && !_savedRoomData.Exists(saved =>
        (saved.roomIndex, saved.roomName, saved.brightness, saved.color, saved.rotation)
        == (room.roomIndex, room.roomName, room.brightness, room.color, room.rotation));

    /// <summary>Whether the owner has placed or moved an object, and the server hasn't confirmed it yet.</summary>
    public bool IsUnsaved(SanctuaryObjectBase it) => _isMine
        && (Has(updateItems, it.inventoryId) || _unanswered is not null && Has(_unanswered.Updates, it.inventoryId));

    /// <summary>Whether the owner has taken an object away, and the server hasn't confirmed it yet.</summary>
    private bool IsTakenAway(SanctuaryObjectBase it) => _isMine && !Has(updateItems, it.inventoryId)
        && (Has(removeItems, it.inventoryId) || _unanswered is not null && Has(_unanswered.Removals, it.inventoryId));

    private static bool Has<T>(List<T> changes, string id) where T : RemoveItem => changes.Exists(change => change.denItemInvId == id);

    public void SaveChanges() => SaveMySanctuaryState();

    /// <summary>Sends all changes to the server.</summary>
    public void SaveMySanctuaryState()
    {
        if (!_isMine)
            return;
        if (SceneObject.Active)
            TeleportToSafeArea(inFade: false, inSkipUpdateItens: false);
        _failedSaves = 0;
        KeepForUndo();
        SendChanges();
    }

    private void SendChanges()
    {
        if (!_isMine)
            return;
        // An answer doesn't tell to which changes it belongs. So the next ones wait.
        if (_unanswered is not null)
        {
            _savesAgain = true;
            return;
        }
        UpdateChangedServerRoomData();
        if (updateItems.Count == 0 && removeItems.Count == 0 && _changedServerRoomData.Count == 0)
            return;
        _unanswered = new Batch([.. updateItems], [.. removeItems], [.. _changedServerRoomData]);
        updateItems.Clear();
        removeItems.Clear();
        _changedServerRoomData.Clear();
        Send(_unanswered, UserManager.Me?.UUID).FireAndForget();
        CoreSharedUtils.ClearAssets(garbageCollect: _unanswered is { Removals.Count: > 0 } or { Rooms.Count: > 0 });
    }

    /// <summary>
    /// Saves the changes of an owner who closes the program while decorating. The server may end with the program, so this waits for its answer.
    /// </summary>
    protected override void OnQuit()
    {
        base.OnQuit();
        if (!_isMine || !NetworkManager.IsLoggedIn)
            return;
        int answers = _unanswered is null ? 0 : 1;
        CoreMessageManager.AddListener<DenStateUpdateResponse>(_ => answers--);
        if (currentState == EState.Edit)
            UpdateChangedServerRoomData();
        if (updateItems.Count > 0 || removeItems.Count > 0 || _changedServerRoomData.Count > 0)
        {
            answers++;
            SanctuaryXtHandler.RequestUpdateDenState([.. updateItems], [.. removeItems], _changedServerRoomData).FireAndForget();
        }
        for (var wait = Stopwatch.StartNew(); answers > 0 && wait.Elapsed.TotalSeconds < LongestFarewell;)
        {
#pragma warning disable TAMSEL002 // No frame comes after this one, so the engine's clock stands still.
            Thread.Sleep(5);
#pragma warning restore TAMSEL002
            NetworkManager.ServerConnection?.ProcessEventQueue();
        }
    }

    /// <summary>Goes on after the player has left the home, until everything is saved.</summary>
    private async Task Send(Batch batch, string? owner)
    {
        var answer = await SanctuaryXtHandler.RequestUpdateDenState([.. batch.Updates], [.. batch.Removals], batch.Rooms);
        _unanswered = null;
        bool savesAgain = _savesAgain;
        _savesAgain = false;
        if (answer is { status: true })
        {
            _failedSaves = 0;
            RememberSaved(batch);
        }
        else
        {
            KeepForLater(batch);
            if (++_failedSaves > MaxFailedSaves)
                return;
            savesAgain = true;
            await Pause.Seconds(SecondsBeforeRetry * _failedSaves);
        }
        // Changes of an owner who is decorating are sent at the end. Until then, they can be taken back.
        if (savesAgain && UserManager.Me?.UUID == owner && (!this.Exists() || currentState == EState.None))
            SendChanges();
    }

    /// <summary>Puts changes that the server hasn't saved back below newer ones. They are sent again with those.</summary>
    private void KeepForLater(Batch batch)
    {
        foreach (var update in batch.Updates)
        {
            if (!IsNewer(update))
                updateItems.Add(update);
        }
        foreach (var removal in batch.Removals)
        {
            if (!IsNewer(removal))
                removeItems.Add(removal);
        }
        Dbg.LogWarning($"The server has not saved {batch.Updates.Count} changed and {batch.Removals.Count} removed objects of the home");
        if (_failedSaves == 0 && this.Exists())
        {
            CoreWindowManager.QueueOkWindow(LocalizationChartData.GetString(LocalizationDefDefines.SANCTUARY_NOTSAVEDTITLE),
                LocalizationChartData.GetString(LocalizationDefDefines.SANCTUARY_NOTSAVED));
        }

        bool IsNewer(RemoveItem old) => updateItems.Exists(known => known.denItemInvId == old.denItemInvId)
            || removeItems.Exists(known => known.denItemInvId == old.denItemInvId);
    }

    private void ForgetChanges()
    {
        updateItems.Clear();
        removeItems.Clear();
        _savedRoomData.Clear();
        _savedRoomData.AddRange(_serverRoomData.Select(static room => room.Clone()));
        _changedServerRoomData.Clear();
    }

    /// <summary>Gives rooms whose covering was taken away the one that they had at first, unless there is a new one.</summary>
    private void OnNonOwnerUpdateMessage(DenStateUpdateResponse inResponse)
    {
        var added = FindCoverings(inResponse.AddedItemIds);
        foreach (var removed in FindCoverings(inResponse.RemovedItemIds))
        {
            if (!added.Exists(other =>
                other.itemCategory == removed.itemCategory && other.sanctuaryMaterialRoomIndex == removed.sanctuaryMaterialRoomIndex))
                RevertMaterialToDefault(removed);
        }
    }

    private static List<SanctuaryObjectBase> FindCoverings(string[] ids) =>
        [.. ids.Select(WorldObjectManager.GetByObjectId).OfType<SanctuaryObjectBase>().Where(static it => it.Exists() && it.isRoomMaterial)];
}
