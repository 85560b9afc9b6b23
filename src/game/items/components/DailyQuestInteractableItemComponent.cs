using System.Text.Json.Nodes;

/// <summary>When the player last finished each daily quest.</summary>
public class DailyQuestInteractableItemComponent : ItemComponent
{
    private const string Key = "dailyQuests";

    /// <summary>By the server's id of the daily quest.</summary>
    public Dictionary<string, DailyQuestData> DailyQuests { get; } = [];

    /// <summary>Those that the JSON does not name stay.</summary>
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

    /// <summary>Whether a completion was today. On the developers' server a day lasts two minutes, so that they can try it.</summary>
    public static bool isTodayDialyQuestCheck(long inLastCompletionTime)
    {
        var now = TimeProvider.System.GetUtcNow().UtcDateTime;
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
    /// <summary>Milliseconds since 1970.</summary>
    public long lastCompletionTime;
}
