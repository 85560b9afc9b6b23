using EItemType = Interactable.EItemType;

// The windows for players who have found all chests, dig spots or acorns of a land.
public partial class QuestManager
{
    /// <summary>How long the window waits for the popup with the last find, in seconds. Not all finds have one.</summary>
    private const float FindPopupDelay = 2;

    /// <summary>The chests of all metals count as one group.</summary>
    private static EItemType GroupOf(NetworkedObjectInfo thing)
    {
        if (thing.Get<SocialExpanseLockpickObject>().Exists())
            return EItemType.SocialExpanseLockpick;
        var type = thing.Get<SocialExpanseChestObject>().OrNull()?.itemType ?? thing.subType;
        return IsChest(type) ? EItemType.SocialExpanseChest : type;
    }

    private static bool IsChest(EItemType type) => type is EItemType.SocialExpanseChest
        or EItemType.SocialExpanseBronzeChest or EItemType.SocialExpanseSilverChest or EItemType.SocialExpanseGoldChest;

    /// <summary>Players who arrive also hear of what they have used up before. That is no news.</summary>
    private void OnUsedUp(InteractableUsedUpMessage message)
    {
        if (!ReferenceEquals(InteractionManager.instance.OrFail().CurrentInteractable, message.Used)
            || message.Used.networkedObjectInfo is var found && !found.Exists())
            return;
        var type = GroupOf(found);
        if (type == EItemType.SocialExpanseChest)
        {
            CoreMessageManager.SendMessage(new SocialExpanseChestUnlockedMessage(UserManager.Me?.Inventory
                .GetItemByDefId(RoomManager.instance.OrFail().CurrentLevelDefID ?? "")?
                .GetComponent<SocialExpanseGroupLinearObjectsProgressItemComponent>()));
        }
        var group = Objects.All<NetworkedObjectInfo>(inactive: true).FindAll(thing => GroupOf(thing) == type);
        if (group.Count > 1 && group.TrueForAll(static thing => thing.Get<Interactable>().OrNull()?.isSnoozing == true))
            HandleQuestGroupLinearObjectsCompleteResponse(type);
    }

    /// <summary>The quest of a day counts the things of a group, such as acorns.</summary>
    private void LookForFullGroup(NetworkedObjectInfo quest)
    {
        if (quest.Get<GroupCount>() is { total: > 0 } count && count.total == quest.State && Objects.All<NetworkedSceneGroupListObjects>()
            .Find(group => group.groupObjects.Exists(thing => thing.Exists() && thing.Name == quest.uuid)).OrNull() is { } found)
            HandleQuestGroupLinearObjectsCompleteResponse(found.groupType);
    }

    public void HandleQuestGroupLinearObjectsCompleteResponse(EItemType type)
    {
        var (title, message, picture) = type switch
        {
            EItemType.SocialExpanseLockpick =>
                (LocalizationDefDefines.FOUNDALL_PICKS, LocalizationDefDefines.FOUNDALL_PICKSTEXT, ImageDefDefines.FOUNDALL_PICKPICTURE),
            EItemType.DigSpot =>
                (LocalizationDefDefines.FOUNDALL_DIGS, LocalizationDefDefines.FOUNDALL_DIGSTEXT, ImageDefDefines.FOUNDALL_DIGPICTURE),
            EItemType.RockFlip =>
                (LocalizationDefDefines.FOUNDALL_ACORNS, LocalizationDefDefines.FOUNDALL_ACORNSTEXT, ImageDefDefines.FOUNDALL_ACORNPICTURE),
            _ when IsChest(type) =>
                (LocalizationDefDefines.FOUNDALL_CHESTS, LocalizationDefDefines.FOUNDALL_CHESTSTEXT, ImageDefDefines.FOUNDALL_CHESTPICTURE),
            _ => ("", "", ""),
        };
        if (title.Length > 0)
            ShowGroupLinearObjectRewardComplete(title, message, picture, waits: type != EItemType.SocialExpanseLockpick).FireAndForget();
    }

    /// <param name="waits">Whether the popup with the last find comes first.</param>
    private async Task ShowGroupLinearObjectRewardComplete(string title, string message, string picture, bool waits)
    {
        if (waits)
        {
            double start = Clock.Time;
            await Pause.Until(() => IsPopupOpen || Clock.Time > start + FindPopupDelay);
            await Pause.Until(static () => !IsPopupOpen);
        }
        if (this.Exists())
        {
            UI_Window_OkImagePopup.QueueWindow(LocalizationChartData.GetString(LocalizationDefDefines.FOUNDALL_HEADER),
                LocalizationChartData.GetString(title), LocalizationChartData.GetString(message),
                LocalizationChartData.GetString(LocalizationDefDefines.UI_OK), picture);
        }
    }

    private static bool IsPopupOpen => CoreWindowManager.GetWindow<UI_Window_ItemPopup>().OrNull() is { IsOpenOrOpening: true };
}
