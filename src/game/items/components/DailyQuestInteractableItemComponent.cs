using System.Text.Json.Nodes;

/// <summary>When the player last completed each daily quest.</summary>
public class DailyQuestInteractableItemComponent : ItemComponent
{
    private const string Key = "dailyQuests";

    /// <summary>The completions by the ids of the daily quests.</summary>
    public Dictionary<string, DailyQuestData> DailyQuests { get; } = [];

    /// <summary>Updates the daily quests in the JSON. Others stay as they are.</summary>
    public override ItemComponent ParseJsonOverride(JsonNode? jsonData)
    {
        foreach (var (id, data) in jsonData?[Key]?.AsObject() ?? [])
            DailyQuests[id] = new DailyQuestData { lastCompletionTime = (long)data!["lastCompletionTime"]! };
        return this;
    }

    public override JsonNode ToJsonOverride() => new JsonObject
    {
        [Key] = new JsonObject(DailyQuests.Select(static entry =>
            KeyValuePair.Create(entry.Key, (JsonNode?)new JsonObject { ["lastCompletionTime"] = entry.Value.lastCompletionTime }))),
    };

    /// <summary>Whether the player has completed a daily quest today.</summary>
    /// <param name="quest">The id by which the server knows the quest.</param>
    public static bool IsDoneToday(string quest)
    {
        if (UserManager.Me is not { } me)
            return false;
        foreach (var component in me.Inventory.GetAllWithComponent<DailyQuestInteractableItemComponent>())
        {
            if (((DailyQuestInteractableItemComponent)component).DailyQuests.TryGetValue(quest, out var done)
                && isTodayDialyQuestCheck(done.lastCompletionTime))
                return true;
        }
        return false;
    }

    /// <summary>
    /// Whether a quest was completed today, so that it is not available again. On the developers' server a day lasts two minutes, so that
    /// daily quests can be tested.
    /// </summary>
    public static bool isTodayDialyQuestCheck(long inLastCompletionTime)
    {
        var now = CoreDateUtils.Now;
        var last = DateTime.UnixEpoch.AddMilliseconds(inLastCompletionTime);
        if (now.Date != last.Date)
            return false;
        if (GlobalSettingsManager.instance.OrNull()?.currentServerEnvironment.OrNull()?.tier != ServerTier.DEV || now.Minute == last.Minute)
            return true;
        return now.Minute % 2 != 0 && Math.Abs(now.Minute - last.Minute) < 2;
    }
}

public class DailyQuestData
{
    /// <summary>In milliseconds since 1970.</summary>
    public long lastCompletionTime;
}
