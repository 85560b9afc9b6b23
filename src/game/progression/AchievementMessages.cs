using System.Text.Json.Nodes;

/// <summary>How far the player is with an achievement that a service counts.</summary>
[Authored]
public class Achievement
{
    public int achievementId;
    public int progress;
    public int count;
    public bool collectedAward;

    /// <summary>When the count last changed.</summary>
    public string ts = "";
    public bool didUnlock;
}

[Authored]
public class ChangedAchievements
{
    public Achievement[] changedAchievements = [];
}

/// <summary>Sent when a service has counted something for the player's achievements. The game shows the challenges of the season instead.</summary>
[RoutedMessage("achievement.event.update")]
public class AchievementUpdateMessage(JsonObject data) : ServiceMessage(data)
{
    public readonly List<Achievement> ChangedAchievements = [.. FieldJson.Read<ChangedAchievements>(data.ToJsonString()).changedAchievements];
}
