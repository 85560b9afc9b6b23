/// <summary>A look that the player's creature can take.</summary>
public class AvatarLookItemComponent : InfoItemComponent<ActorInfo>
{
    public enum Gender { Male = 0, Female = 1, Neutral = 2 }

    public Gender gender;

    public bool IsPrimaryLook => item.HasComponent<PrimaryLookItemComponent>();

    /// <summary>Kept by the item's own component; without one there is nothing to name.</summary>
    public string? Name
    {
        get => item.GetComponent<NameItemComponent>()?.value;
        set => item.GetComponent<NameItemComponent>()?.value = value ?? "";
    }

    public bool IsEmpty => string.IsNullOrEmpty(Name);

    /// <summary>What kind of creature it is for: an empty one has only its def to say so.</summary>
    public string ActorClassDefID => item.GetDefComponent<AvatarLookDefComponent>()?.actorClassDefID ?? info.actorClassDefID;

    // --- Keeping it ---------------------------------------------------------------------------------------------

    private const string LocalLookPreference = "SerializedLocalActorInfo";

    /// <summary>The server has not confirmed the last save.</summary>
    public bool IsUnsaved { get; private set; }

    /// <summary>Shows the look on the player's creature, and has the server keep it.</summary>
    /// <returns>Whether that is certain. Before the first creature is chosen, there is nothing to send.</returns>
    public async Task<bool> SaveAndApply()
    {
        IsUnsaved = true;
        KeepAlive.instance.OrNull()?.OnTouchReceived();
        Preferences.Set(LocalLookPreference, FieldJson.Write(info));
        if (UserManager.Me is not { } me)
            return false;
        info.SyncInventoryItems(me.Inventory);
        if (me.ActiveAvatarLookItem == this)
            info.SetDirty(ActorInfoDirtyType.FullRebuild, true);
        IsUnsaved = me.HasCompletedCustomization && await AvatarXtHandler.RequestAvatarLookCustomize(this) is not { Success: true };
        return !IsUnsaved;
    }

    /// <summary>Keeps a copy of a look that the player uses under a name of its own.</summary>
    /// <returns>Whether the server has it.</returns>
    public async Task<bool> SaveLookToSlot(AvatarLookItemComponent inTargetSlot, string? inSaveSlotName)
    {
        KeepAlive.instance.OrNull()?.OnTouchReceived();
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
            inTargetSlot.IsUnsaved = true;
            inTargetSlot.IsUnsaved = await AvatarXtHandler.RequestAvatarLookCustomize(inTargetSlot) is not { Success: true };
            return !inTargetSlot.IsUnsaved;
        }
        else
            return true;
        return false;
    }
}
