// The owner's plan for the rooms of the house: which to buy, to enlarge, and to switch on or off. Nothing happens before the plan is
// applied. Rooms are in use one after another, so a single number tells which of them are.
public partial class SanctuaryController
{
    /// <summary>The last room that the house shall have.</summary>
    public int modifiedExpansionIdx { get; private set; }

    /// <summary>1 for each room that shall be large, else 0.</summary>
    public List<int> modifiedEnlargedAreas { get; private set; } = [];

    /// <summary>The room to buy; -1 for none.</summary>
    public int modifiedPurchaseExpansionIdx { get; private set; } = -1;

    private static bool IsWorkerFree => VazozorController.instance.GetAllVazozorsAvailable() > 0;

    /// <param name="inJob">What a worker is doing now, if anything.</param>
    public bool IsPurchasingRoom(int inRoom, VazozorItemComponent? inJob = null) =>
        inJob is { largeRoom: -1 } && inJob.room == inRoom || inRoom == modifiedPurchaseExpansionIdx;

    /// <inheritdoc cref="IsPurchasingRoom"/>
    public bool IsPurchasingRoomUpgrade(int inRoom, VazozorItemComponent? inJob = null) =>
        inJob is not null && inJob.largeRoom == inRoom || modifiedEnlargedAreas[inRoom] == 1 && purchasedEnlargedAreas[inRoom] == 0;

    /// <inheritdoc cref="IsPurchasingRoom"/>
    public bool IsPurchasingRoomOrRoomUpgrade(int inRoom, VazozorItemComponent? inJob = null) =>
        IsPurchasingRoom(inRoom, inJob) || IsPurchasingRoomUpgrade(inRoom, inJob);

    [NotYetUsed("For a plan with one button for each change.")]
    public bool CanPurchaseRoom(int inRoom) => !IsPurchasingRoomOrRoomUpgrade(inRoom) && inRoom == purchasedRoomIdx + 1 && IsWorkerFree;

    [NotYetUsed("For a plan with one button for each change.")]
    public bool CanPurchaseUpgradeRoom(int inRoom) => inRoom <= purchasedRoomIdx && inRoom < purchasedEnlargedAreas.Count
        && !IsPurchasingRoomOrRoomUpgrade(inRoom) && purchasedEnlargedAreas[inRoom] == 0 && IsWorkerFree;

    public bool GetRoomPurchased(int inRoom) => inRoom <= purchasedRoomIdx;

    /// <summary>Whether a room that has been enlarged before can be large again.</summary>
    public bool CanUpgradeRoom(int inRoom) => inRoom < purchasedRoomIdx && GetRoomUpgradePurchased(inRoom) && modifiedEnlargedAreas[inRoom] == 0;

    /// <summary>Whether a large room can have its first size again.</summary>
    [NotYetUsed("For a plan with one button for each change.")]
    public bool CanDowngradeRoom(int inRoom) => inRoom < purchasedRoomIdx && GetRoomUpgradePurchased(inRoom) && modifiedEnlargedAreas[inRoom] == 1;

    [NotYetUsed("For a plan with one button for each change.")]
    public bool CanDisableRoom(int inRoom) => !GetIsEntranceRoom(inRoom) && GetRoomPurchased(inRoom) && GetRoomEnabled(inRoom);

    [NotYetUsed("For a plan with one button for each change.")]
    public bool CanEnableRoom(int inRoom) => !GetIsEntranceRoom(inRoom) && GetRoomPurchased(inRoom) && !GetRoomEnabled(inRoom);

    /// <summary>Whether a room that the owner has bought is not in use.</summary>
    public bool CanAddRoom() => modifiedExpansionIdx < purchasedRoomIdx && IsWorkerFree;

    public static bool GetIsEntranceRoom(int inRoom) => inRoom == 0;
    public bool GetRoomEnabled(int inRoom) => inRoom <= modifiedExpansionIdx;
    public bool GetRoomUpgradePurchased(int inRoom) => inRoom < purchasedEnlargedAreas.Count && purchasedEnlargedAreas[inRoom] == 1;
    public bool GetRoomUpgraded(int inRoom) => modifiedEnlargedAreas[inRoom] == 1;

    public bool HasModifications() => !modifiedEnlargedAreas.SequenceEqual(enlargedAreas) || modifiedPurchaseExpansionIdx != -1
        || modifiedExpansionIdx != expansionIdx;

    [NotYetUsed("For a plan that says what it costs before it is applied.")]
    public bool HasPurchases() => modifiedPurchaseExpansionIdx > purchasedRoomIdx || Rooms.Any(room => IsPurchasingRoomUpgrade(room));

    [NotYetUsed("For a plan that says what it takes away before it is applied.")]
    public bool IsDowngradingAnyRoom() => modifiedExpansionIdx < expansionIdx || Rooms.Any(IsDowngrading);

    private IEnumerable<int> Rooms => Enumerable.Range(0, modifiedEnlargedAreas.Count);
    private bool IsDowngrading(int room) => modifiedEnlargedAreas[room] == 0 && enlargedAreas[room] == 1;

    /// <summary>Whether the plan would put furniture back into the owner's chest.</summary>
    public bool AnyFurnitureInDowngradingRooms() =>
        Rooms.Any(room => (IsDowngrading(room) || room > modifiedExpansionIdx && room <= expansionIdx)
            && SanctuaryObjectExistsInRoom(FindRoom(room)));

    private static SanctuaryIndoorRoom? FindRoom(int room) => Objects.All<SanctuaryIndoorRoom>(inactive: true).Find(other => other.roomIndex == room);

    public bool SanctuaryObjectExistsInRoom(SanctuaryIndoorRoom? inRoom) => inRoom.Exists()
        && sanctuaryObjectsInScene.Exists(thing => thing.Exists() && thing.inventoryId.Length > 0 && thing.GetRoomIndex() == inRoom.roomIndex
            && !IsFirstCovering(thing.item));

    /// <summary>Whether rooms have this covering from the start. So empty rooms have it, too.</summary>
    internal bool IsFirstCovering(Item? item) => item?.defID is { } id && layoutData.OrNull() is { } layout
        && (id == layout.defaultWallpaper || id == layout.defaultFlooring || id == layout.defaultTrim || id == layout.defaultCeiling);

    /// <param name="inRoom">-1 for the room in which the player is.</param>
    [NotYetUsed("For a button that empties one room.")]
    public bool AnyFurnitureInRoom(int inRoom) => SanctuaryObjectExistsInRoom(inRoom == -1 ? currentRoom : FindRoom(inRoom));

    /// <summary>Uses all rooms up to this one.</summary>
    public void SetEnabledRoom(int inRoom)
    {
        if (inRoom == modifiedExpansionIdx)
            return;
        modifiedExpansionIdx = inRoom;
        TellChange();
    }

    /// <summary>Stops using this room and all behind it. Purchases there are forgotten.</summary>
    public void SetDisabledRoom(int inRoom)
    {
        if (inRoom == modifiedExpansionIdx + 1)
            return;
        modifiedExpansionIdx = inRoom - 1;
        if (modifiedPurchaseExpansionIdx >= inRoom)
            modifiedPurchaseExpansionIdx = -1;
        ForgetPurchasedUpgrades(from: inRoom);
        TellChange();
    }

    /// <summary>Plans to buy a room instead of anything else.</summary>
    /// <param name="inRoom">-1 for none.</param>
    public void SetPurchaseRoom(int inRoom)
    {
        if (inRoom == modifiedPurchaseExpansionIdx)
            return;
        if (inRoom != -1)
            ClearPendingPurchases();
        modifiedPurchaseExpansionIdx = inRoom;
        modifiedExpansionIdx = Math.Max(modifiedExpansionIdx, inRoom - 1);
        TellChange();
    }

    public void ClearPendingPurchases()
    {
        ForgetPurchasedUpgrades(from: 0);
        modifiedPurchaseExpansionIdx = -1;
    }

    private void ForgetPurchasedUpgrades(int from)
    {
        for (int room = from; room < modifiedEnlargedAreas.Count; room++)
        {
            if (IsPurchasingRoomUpgrade(room))
                modifiedEnlargedAreas[room] = 0;
        }
    }

    public void SetUpgrade(int inRoom) => SetSize(inRoom, 1);
    public void SetDowngrade(int inRoom) => SetSize(inRoom, 0);

    /// <summary>Plans to enlarge a room for the first time instead of buying anything else.</summary>
    public void SetPurchaseUpgrade(int inRoom, int inUpgrade)
    {
        if (inUpgrade == modifiedEnlargedAreas[inRoom])
            return;
        if (inUpgrade != 0)
            ClearPendingPurchases();
        SetSize(inRoom, inUpgrade);
    }

    private void SetSize(int room, int size)
    {
        if (modifiedEnlargedAreas[room] == size)
            return;
        modifiedEnlargedAreas[room] = size;
        TellChange();
    }

    private static void TellChange() => CoreMessageManager.SendMessage(new SanctuaryBuildStateChangedMessage());

    [NotYetUsed("The plan's window forgets all changes together.")]
    public void ClearPurchase() => ClearPendingPurchases();

    /// <summary>Forgets the whole plan.</summary>
    public void ClearModifications()
    {
        modifiedEnlargedAreas = [.. enlargedAreas];
        ResetSanctuaryJobVariables();
    }

    public void ResetSanctuaryJobVariables() => (modifiedPurchaseExpansionIdx, modifiedExpansionIdx) = (-1, expansionIdx);

    /// <summary>A room that the owner buys is switched on, too.</summary>
    public void VerifyPurchaseVariable()
    {
        if (modifiedPurchaseExpansionIdx != -1 && modifiedPurchaseExpansionIdx == purchasedRoomIdx + 1)
            modifiedExpansionIdx = modifiedPurchaseExpansionIdx;
    }

    /// <summary>
    /// Applies the plan. The server puts the furniture of rooms that become smaller into the owner's chest, and tells when the house has
    /// changed. If it refuses the plan, everything stays.
    /// </summary>
    public void SetSanctuaryJobStart()
    {
        VerifyPurchaseVariable();
        SanctuaryXtHandler.RequestSanctuaryUpgradeStart(modifiedExpansionIdx, modifiedEnlargedAreas,
            onFailed: static _ => Tell(LocalizationDefDefines.EXPANSION_REFUSED),
            onUnanswered: static () => Tell(LocalizationDefDefines.EXPANSION_UNANSWERED));
        ClearModifications();

        static void Tell(string problem) => UI_Window_OkErrorPopup.QueueWindow("", LocalizationChartData.GetString(problem));
    }

    /// <summary>Takes over what a worker has finished, first of all in this home. Players can move while somebody works in their last one.</summary>
    public static void SetSanctuaryJobComplete()
    {
        var workers = VazozorController.instance;
        if ((workers.GetVazozorJobDoneId("", -1) ?? workers.GetFirstVazozorComponentFinished()?.item.Id) is { } worker)
            SanctuaryXtHandler.RequestSanctuaryUpgradeComplete(worker);
    }
}
