/*
 * Tests the client's arithmetic of points, tiers and challenges by sending the messages that would
 * otherwise follow from a server's answers. Begin makes a season that listens to these messages
 * until DeInit, and the tests read the results from its tiers and lists. The last test sends raw
 * text through the message router instead.
 */
using Tamsel.Server;

namespace Tamsel.Progression.Tests;

/// <summary>How the client counts the points of a season, without a server. Each tier needs 10 points.</summary>
public class SeasonPassTests : NetTest
{
    private const string Gather = "54600", Lands = "54601", Unknown = "54629";

    private static SeasonSrvHandler.ChallengeItem Item(string id, int count) => new() { def_id = id, progress_count = count };

    private SeasonPass Begin(int tier, int points)
    {
        StartGame();
        var season = new SeasonPass("54550", "season-0", tier, points, false, DateTime.UtcNow.AddDays(20));
        // The first list holds the open challenges, the second the finished ones.
        season.SetupChallenges([Item(Gather, 12), Item(Lands, 0)], [Item(Unknown, 1)]);
        return season;
    }

    [Fact]
    public void One_gain_can_fill_several_tiers()
    {
        var season = Begin(2, 4);
        var filled = new List<(int Tier, bool WasCurrent)>();
        CoreMessageManager.AddListener<SeasonPassTierCompletedMessage>(message => filled.Add((message.Tier.TierNumber, message.Tier.IsCurrent)));
        CoreMessageManager.SendMessage(new SeasonPassChallengeCompleteResponse(23, "u", Gather));
        // Tier 2 has 4 points and gets 23, which makes 27: 10 fill it, 10 fill tier 3, and 7 stay
        // in tier 4. Each message comes while its tier is still the current one.
        Assert.Equal([(2, true), (3, true)], filled);
        // The last number is the share of filled tiers, 3 of 30, and leaves out the 7 points.
        Assert.Equal((4, 7, 3f / 30), (season.CurrentTier!.TierNumber, season.AuraPoints, season.NormalizedProgress));
        Assert.Equal([10, 10, 10, 7, 0], season.Tiers.Take(5).Select(static tier => tier.Progress));
        // Tier 3 is filled and costs nothing, tier 4 lacks 3 points, and tier 5 lacks all 10.
        Assert.Equal([0, 3, 10], season.Tiers.Skip(2).Take(3).Select(static tier => tier.UnlockCost));
        Assert.Equal([Lands], season.AvailableChallenges.Select(static challenge => challenge.DefId));
        Assert.True(season.Challenges.Find(static challenge => challenge.DefId == Unknown)!.IsCompleted);

        // Bought points count like earned ones. A season that is replaced no longer counts.
        CoreMessageManager.SendMessage(new SeasonPassTierPurchasedMessage(3));
        Assert.Equal((5, 0), (season.CurrentTier.TierNumber, season.AuraPoints));
        season.DeInit();
        CoreMessageManager.SendMessage(new SeasonPassTierPurchasedMessage(50));
        Assert.Equal(5, season.CurrentTier.TierNumber);
    }

    [Fact]
    public void Progress_never_falls_and_unknown_challenges_bring_nothing()
    {
        var season = Begin(0, 7);
        // Tier 0 stands for a season in which all is done.
        Assert.Equal((null, 1f, 30), (season.CurrentTier, season.NormalizedProgress, season.Tiers.Count(static tier => tier.IsCompleted)));
        CoreMessageManager.SendMessage(new SeasonPassChallengeUpdateResponse(2, "u", Gather, 30));
        ExpectError("Updated challenge has lower progress than current progress!!!");
        // More than the challenge asks for is cut to its target, so 99 becomes 30.
        CoreMessageManager.SendMessage(new SeasonPassChallengeUpdateResponse(99, "u", Gather, 30));
        Assert.Equal(30, season.AvailableChallenges[0].Progress);
        CoreMessageManager.SendMessage(new SeasonPassChallengeCompleteResponse(50, "u", Unknown));
        ExpectError("Updated challenge not found in available challenges!!!");
        Assert.Equal(7, season.AuraPoints);
    }

    [Fact]
    public void Achievements_that_a_service_counts_reach_listeners()
    {
        StartGame();
        var heard = new List<string>();
        CoreMessageManager.AddListener<AchievementUpdateMessage>(message =>
            heard.Add(string.Join(' ', message.ChangedAchievements.Select(static it => $"{it.achievementId}:{it.progress}/{it.count}"))));
        MessageRouter.OnWebServiceMessage(
            """{"eventId":"achievement.event.update","changedAchievements":[{"achievementId":7,"progress":2,"count":5,"didUnlock":true}]}""");
        // A message without a list still reaches listeners, with no achievements in it.
        MessageRouter.OnWebServiceMessage("""{"eventId":"achievement.event.update"}""");
        Assert.Equal(["7:2/5", ""], heard);
    }
}
