/*
 * Plays the daily acorn hunt from the client and checks that the reward comes only once. The
 * client and the server run in one process: the test acts as the player, then polls until the
 * other side has caught up. Each acorn must be clicked after the server sees the player nearby, so
 * the loop waits on the server's position first and on the quest's count afterwards.
 */
using Microsoft.Extensions.DependencyInjection;

namespace Tamsel.Quests.Tests;

/// <summary>The acorns that players look for in Fernhollow each day.</summary>
public class AcornTests : WorldTest
{
    private static List<NetworkedObjectInfo> Hidden =>
        Objects.All<NetworkedObjectInfo>().FindAll(static thing => thing.Name == "Daily_Acorns");

    /// <summary>
    /// Runs the work through Turns.Take against the server's own copy of the player; Single throws
    /// unless exactly one is named "Ready".
    /// </summary>
    private T OnServer<T>(Func<Player, T> work) => Server.Services.GetRequiredService<Turns>().Take(() =>
        work(Server.Services.GetRequiredService<Players>().All.Single(static player => player.Name == "Ready")));

    private void Travel(string level)
    {
        RoomManager.instance!.LoadLevel(level);
        UntilIn(level);
    }

    [Fact]
    public void Each_day_there_are_six_and_whoever_finds_all_gets_a_reward_once()
    {
        Arrive();
        Travel(LevelDefDefines.FERNHOLLOW);
        Until(() => Hidden.Count == 6);
        int likes = UserManager.Me!.Likes, found = 0;
        var quest = QuestManager.GetWorldObject("Daily_Acorns")!;
        // FindAll built a separate list, so acorns vanishing during the loop don't disturb it.
        foreach (var acorn in Hidden)
        {
            var place = acorn.Transform.Position;
            Avatar_Local.instance!.Teleport(place + Vector3.UnitY, Quaternion.Identity);
            Until(() => OnServer(player => Vector3.Distance(player.Place.Position, place)) < 6, what: "the way to an acorn");
            WorldXtHandler.RequestWorldObjectInteractionFinish(acorn.uuid);
            found++;
            Until(() => quest.State == found, what: $"acorn {found}");
            // A second click finds nothing more.
            WorldXtHandler.RequestWorldObjectInteractionFinish(acorn.uuid);
        }
        Until(() => UserManager.Me!.Likes == likes + 40);
        Travel(Island);
        Travel(LevelDefDefines.FERNHOLLOW);
        // Gives acorns time to appear, as an immediate check for none could pass too early.
        Run(1);
        Assert.Empty(Hidden);
        Assert.True(UserManager.Me!.Inventory.GetItemByDefId(LevelDefDefines.FERNHOLLOW)!.GetComponent<DailyQuestInteractableItemComponent>()!
            .DailyQuests.ContainsKey("Daily_Acorns"));
        Assert.Equal(likes + 40, UserManager.Me!.Likes);
    }
}
