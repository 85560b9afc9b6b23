using System.Diagnostics;

// Collects the owner's changes, and saves all of them at once. The server tells everybody in the home then.
public partial class SanctuaryController
{
    private const float SecondsBeforeRetry = 3;

    /// <summary>The longest time that a closing program waits for the server.</summary>
    private const double LongestFarewell = 2;

    /// <summary>After this many failures in a row, changes wait until the owner decorates again or leaves.</summary>
    private const int MaxFailedSaves = 5;

    /// <summary>Whether this home belongs to the player. It stays true while they are already on the way to another home.</summary>
    private bool _isMine;

    private readonly SanctuaryChanges _changes = new();
    private int _failedSaves;

    /// <summary>Whether the owner has made further changes while the server was saving.</summary>
    private bool _savesAgain;

    /// <inheritdoc cref="SanctuaryChanges.updateItems"/>
    public List<UpdateItem> updateItems => _changes.updateItems;

    /// <inheritdoc cref="SanctuaryChanges.removeItems"/>
    public List<RemoveItem> removeItems => _changes.removeItems;

    /// <summary>Remembers the new place of an object until the next time the home is saved.</summary>
    public void UpdateItem(SanctuaryObjectBase inObject)
    {
        if (!inObject.Exists() || inObject.isDefault || !inObject.SceneObject.Active || inObject.inventoryId.Length == 0)
            return;
        if (inObject.isRoomMaterial)
            RemoveFormerCovering(inObject, inObject.sanctuaryMaterialRoomIndex);
        _changes.Update(Describe(inObject));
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
        _changes.Remove(inObject.inventoryId);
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
        _changes.ForgetPlace(id);
    }

    /// <inheritdoc cref="SanctuaryChanges.UpdateChangedServerRoomData"/>
    [NotYetUsed("Saving collects the rooms by itself.")]
    public void UpdateChangedServerRoomData()
    {
        if (_isMine)
            _changes.UpdateChangedServerRoomData();
    }

    /// <inheritdoc cref="SanctuaryChanges.IsUnsaved"/>
    public bool IsUnsaved(SanctuaryObjectBase it) => _isMine && _changes.IsUnsaved(it.inventoryId);

    public void SaveChanges() => SaveMySanctuaryState();

    /// <summary>Sends all changes to the server.</summary>
    public void SaveMySanctuaryState()
    {
        if (!_isMine)
            return;
        if (SceneObject.Active)
            TeleportToSafeArea(inFade: false, inSkipUpdateItens: false);
        _failedSaves = 0;
        if (currentState == EState.Edit)
            _changes.KeepWayBack();
        SendChanges();
    }

    private void SendChanges()
    {
        if (!_isMine)
            return;
        // An answer doesn't tell to which changes it belongs. So the next ones wait.
        if (_changes.AwaitsAnswer)
        {
            _savesAgain = true;
            return;
        }
        if (_changes.Send() is not { } batch)
            return;
        Send(batch, UserManager.Me?.UUID).FireAndForget();
        CoreSharedUtils.ClearAssets(garbageCollect: batch.Removals.Length > 0 || batch.Rooms.Count > 0);
    }

    /// <summary>
    /// Saves the changes of an owner who closes the program while decorating. The server may end with the program, so this waits for its answer.
    /// </summary>
    protected override void OnQuit()
    {
        base.OnQuit();
        if (!_isMine || !NetworkManager.IsLoggedIn)
            return;
        int answers = _changes.AwaitsAnswer ? 1 : 0;
        CoreMessageManager.AddListener<DenStateUpdateResponse>(_ => answers--);
        if (_changes.Send() is { } batch)
        {
            answers++;
            Request(batch).FireAndForget();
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
    private async Task Send(SanctuaryChanges.Batch batch, string? owner)
    {
        bool isSaved = await Request(batch) is { status: true };
        if (isSaved)
            _changes.Confirm();
        else
            _changes.Refuse();
        bool savesAgain = _savesAgain || _goesBack;
        _savesAgain = false;
        if (_goesBack)
            GoBack();
        if (isSaved)
            _failedSaves = 0;
        else
        {
            Dbg.LogWarning($"The server has not saved {batch.Updates.Length} changed and {batch.Removals.Length} removed objects of the home");
            if (_failedSaves == 0 && this.Exists())
                TellNotSaved();
            if (++_failedSaves > MaxFailedSaves)
                return;
            savesAgain = true;
            await Pause.Seconds(SecondsBeforeRetry * _failedSaves);
        }
        // Changes of an owner who is decorating are sent at the end. Until then, they can be taken back.
        if (savesAgain && UserManager.Me?.UUID == owner && (!this.Exists() || currentState == EState.None))
            SendChanges();
    }

    private static Task<DenStateUpdateResponse?> Request(SanctuaryChanges.Batch batch) =>
        SanctuaryXtHandler.RequestUpdateDenState(batch.Updates, batch.Removals, batch.Rooms);

    private static void TellNotSaved() => CoreWindowManager.QueueOkWindow(
        LocalizationChartData.GetString(LocalizationDefDefines.SANCTUARY_NOTSAVEDTITLE),
        LocalizationChartData.GetString(LocalizationDefDefines.SANCTUARY_NOTSAVED));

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
