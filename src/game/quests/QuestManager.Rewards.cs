// What players get for quests, and the windows at their end.
public partial class QuestManager
{
    private const float TalkCheckSeconds = 0.5f;

    private readonly Queue<(BaseDef Thing, int Count, int Reason)> _rewards = [];
    private int _openRewards;

    /// <summary>True until the player has seen the last of their rewards.</summary>
    public bool HasMoreRewards => _openRewards > 0;

    /// <summary>The prize for finding everything in the main quest. Empty if there is none or the player has seen it.</summary>
    [field: CoreResetTarget("")] public static string allCompletePrizeDefId { get; private set; } = "";

    private void OnGiftPush(GiftPushMessage message)
    {
        bool isEmpty = _rewards.Count == 0;
        for (int i = 0; i < message.numGifts; i++)
        {
            string id = message.itemIds[i];
            if (UserManager.Me?.Inventory.GetById(id) is not { } item)
                LogError($"Missing inventory item [{id}]");
            else if (item.GetComponent<GiftItemComponent>() is not { } gift)
                LogError($"Missing gift item component [{id}]");
            else if (gift.fromType is not (GiftFromType.Quest or GiftFromType.QuestAllComplete))
                continue;
            else if (BaseDef.GetDef(gift.giftItemDefId) is not { } thing)
                LogError($"Missing basedef [{gift.giftItemDefId}]");
            else if (gift.fromType == GiftFromType.QuestAllComplete)
                allCompletePrizeDefId = thing.defID;
            else
                _rewards.Enqueue((thing, message.itemCounts[i], gift.fromId));
        }
        if (isEmpty && _rewards.Count > 0)
            ShowRewardsAfterTalk().FireAndForget();
    }

    /// <summary>Waits for the end of the talk in which the player got the reward, because the popup would cover it.</summary>
    private async Task ShowRewardsAfterTalk()
    {
        while (this.Exists() && _rewards.Count > 0 && Objects.All<DialogueTreeController>().Exists(static talk => talk.IsRunning))
            await Pause.Seconds(TalkCheckSeconds);
        if (this.Exists())
            ShowRewards();
    }

    /// <summary>Shows the rewards that wait for the end of a talk. Talks call this when the moment has come.</summary>
    public void ShowRewards()
    {
        var shown = _rewards.ToList();
        _rewards.Clear();
        foreach (var (thing, count, _) in shown)
            CoreMessageManager.SendMessage(new QuestRewardShownMessage(thing, count));
        // Likes have a notification. If there is also a thing to look at, a popup for them would only be one more to close.
        if (shown.Exists(static reward => !IsLikes(reward.Thing)))
            shown.RemoveAll(static reward => IsLikes(reward.Thing));
        // Clothes that somebody has put on the player's creature are seen already.
        shown.RemoveAll(static reward => UserManager.Me?.ActiveAvatarLookItem?.info.clothingItems
            .Exists(worn => worn.clothingItemDefID == reward.Thing.defID) == true);
        if (shown.Count > 0)
            _openRewards = (IsPopupOpen ? _openRewards : 0) + shown.Count;
        foreach (var reward in shown)
        {
            UI_Window_ItemPopup.QueueWindow(LocalizationChartData.GetString(LocalizationDefDefines.QUESTEND_REWARD),
                LocalizationChartData.GetString(LocalizationDefDefines.UI_OK), reward.Thing, reward.Count, () => _openRewards--,
                reason: reward.Reason, isAside: !HideHUDCommand.Hidden);
        }
    }

    /// <summary>The prize for finding everything is no surprise any more: the player has seen it, or has left before that.</summary>
    internal static void EndPrize()
    {
        var prize = BaseDef.GetDef(allCompletePrizeDefId);
        allCompletePrizeDefId = "";
        if (prize is not null)
            CoreMessageManager.SendMessage(new QuestRewardShownMessage(prize, 1));
    }

    private static bool IsLikes(BaseDef thing) => thing.defID == CraftableItemDefDefines.CURRENCY_LIKE;

    /// <summary>Opens the window that fits the end of the main quest, and asks the player whether to leave.</summary>
    /// <returns>The name of the window.</returns>
    public string ShowResults(QuestShowResults task)
    {
        if (PrimaryQuest is not { IsCompleted: true } ended)
            return UI_Window_QuestIncompleteSummary.OpenWindow(task.Return);
        return ended.IsChallenge ? UI_Window_ChallengeComplete.OpenWindow(task.Return) : UI_Window_QuestCompleteSummary.OpenWindow(task.Return);
    }
}
