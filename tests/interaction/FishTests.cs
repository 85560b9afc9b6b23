namespace Tamsel.Interaction.Tests;

/// <summary>The fish in the tide pools.</summary>
public class FishTests : WorldTest
{
    [Fact]
    public void A_fish_darts_away_until_it_is_counted()
    {
        Arrive();
        Travel(LevelDefDefines.EMBERCOAST);
        QuestScatterFish? pool = null;
        // Beside another pool, the player could count the fish there instead.
        Until(() => (pool = Objects.All<QuestScatterFish>().Find(static found => Objects.All<QuestScatterFish>()
            .TrueForAll(other => other == found || Vector3.Distance(other.Transform.Position, found.Transform.Position) > 8))).Exists());
        var fish = pool!.GetInChildren<Interactable>()!;
        var player = Avatar_Local.instance!.Transform;
        Run(1);
        var before = fish.Transform.Position;
        Run(1);
        Assert.Equal(before, fish.Transform.Position);

        player.Position = pool.Transform.Position + new Vector3(1.8f, 0.4f, 0);
        Until(() => Vector3.Distance(before, fish.Transform.Position) > 0.5f);
        Assert.InRange(Vector3.Distance(pool.Transform.Position, fish.Transform.Position), 0, 1.3f);
        // The server follows the player at the speed of a creature.
        Run(20);
        var quest = Objects.All<SocialExpanseDailyQuestObject>().Find(found => found.GetAllInChildren<QuestScatterFish>().Contains(pool))!;
        Hand.Hold(Key.E);
        Until(() => quest.Get<NetworkedObjectInfo>()!.State == 1, 30);
        Hand.LetGo(Key.E);
        Until(() => !fish.SceneObject.Active);
    }
}
