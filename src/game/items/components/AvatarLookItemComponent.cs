/// <summary>A look for the player's creature.</summary>
public class AvatarLookItemComponent : InfoItemComponent<ActorInfo>, ISavedLook<AvatarLookItemComponent>
{
    public enum Gender { Male = 0, Female = 1, Neutral = 2 }

    public Gender gender;

    public bool IsPrimaryLook => item.HasComponent<PrimaryLookItemComponent>();

    /// <summary>The name that the player gave to the look. Stored in the item's <see cref="NameItemComponent"/>, if it has one.</summary>
    public string? Name
    {
        get => item.GetComponent<NameItemComponent>()?.value;
        set => item.GetComponent<NameItemComponent>()?.value = value ?? "";
    }

    public bool IsEmpty => string.IsNullOrEmpty(Name);

    /// <summary>The class of creatures for which the look is. Empty looks know it only from their definition.</summary>
    public string ActorClassDefID => item.GetDefComponent<AvatarLookDefComponent>()?.actorClassDefID ?? info.actorClassDefID;

    private const string LocalLookPreference = "SerializedLocalActorInfo";

    private int _changes;

    /// <summary>The server doesn't accept the look as it is now.</summary>
    private bool _isRefused;

    /// <summary>Whether the look has changed since the server last confirmed that it saved it.</summary>
    public bool IsUnsaved { get; private set; }

    private void NoteChange()
    {
        _changes++;
        (IsUnsaved, _isRefused) = (true, false);
    }

    /// <returns>Whether the server has saved the look as it is now.</returns>
    private async Task<bool> Send()
    {
        int change = _changes, decals = info.DecalCount;
        var answer = await AvatarXtHandler.RequestAvatarLookCustomize(this);
        // After a lost connection, the look has been sent once more, and only one of the two requests gets the answer.
        if (answer is null || change != _changes)
            return !IsUnsaved;
        IsUnsaved = _isRefused = !answer.Success;
        if (info.DecalCount < decals)
        {
            // The server has sent the look as it keeps it.
            info.SetDirty(ActorInfoDirtyType.DecalAddRemove, true);
            CoreMessageManager.SendMessage(new DecalsLeftOutMessage());
        }
        return !IsUnsaved;
    }

    /// <summary>Updates the player's creature to the look, and sends it to the server.</summary>
    /// <param name="inChange">What has changed. By default the creature is built again, and is invisible until then.</param>
    /// <returns>Whether the server has saved it. It also keeps a first creature that isn't finished yet.</returns>
    public async Task<bool> SaveAndApply(ActorInfoDirtyType inChange = ActorInfoDirtyType.FullRebuild)
    {
        NoteChange();
        KeepAlive.instance.OrNull()?.RequestKeepAlive();
        Preferences.Set(LocalLookPreference, FieldJson.Write(info));
        if (UserManager.Me is not { } me)
            return false;
        info.SyncInventoryItems(me.Inventory);
        if (me.ActiveAvatarLookItem == this)
            info.SetDirty(inChange, true);
        return await Send();
    }

    /// <summary>
    /// Sends the look once more if the server hasn't answered. A change that was made while the connection was lost would be gone after
    /// the next login.
    /// </summary>
    public async Task SaveAgain()
    {
        if (IsUnsaved && !_isRefused)
            await Send();
    }

    /// <summary>Saves the look while the program closes. The server may end with the program, so this waits for its answer.</summary>
    public void SaveBeforeEnd(Action save)
    {
        if (!NetworkManager.IsLoggedIn)
            return;
        bool isAnswered = false;
        CoreMessageManager.AddListener<AvatarLookCustomizeResponse>(_ => isAnswered = true);
        save();
        NetworkManager.AwaitBeforeEnd(() => isAnswered || !IsUnsaved);
    }

    /// <summary>Saves a copy of the current look under a name.</summary>
    /// <returns>Whether the server has saved it.</returns>
    public async Task<bool> SaveLookToSlot(AvatarLookItemComponent inTargetSlot, string? inSaveSlotName)
    {
        KeepAlive.instance.OrNull()?.RequestKeepAlive();
        if (!IsPrimaryLook)
            Dbg.LogError("Error: Can Only save primary looks to slots!");
        else if (inTargetSlot.IsPrimaryLook)
            Dbg.LogError("Error: Can't save a primary look into another primary look");
        else if (string.IsNullOrEmpty(inSaveSlotName))
            Dbg.LogError("Error: Save Slot must be given a name!");
        else if (inTargetSlot.IsUnsaved || inTargetSlot.Name != inSaveSlotName || FieldJson.Write(inTargetSlot.info) != FieldJson.Write(info))
        {
            info.CopyOver(inTargetSlot.info);
            inTargetSlot.Name = inSaveSlotName;
            inTargetSlot.NoteChange();
            return await inTargetSlot.Send();
        }
        else
            return true;
        return false;
    }
}
