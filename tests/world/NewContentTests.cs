/*
 * Checks that scores stay with their level when an author inserts a new one in front of it. The
 * player's game still counts the levels in the old order, so the server has to keep answering by
 * that order until FollowContent is called for the player. The second test removes a loot table
 * from the content and still expects a prize from it.
 */
using Tamsel.Server;

namespace Tamsel.World.Tests;

/// <summary>Authors change the content while players are online. The players' games show the old content until their next login.</summary>
public class NewContentTests : WorldTest
{
    [Theory]
    [InlineData(100, false)]
    [InlineData(100, true)]
    [InlineData(0, false)]
    [InlineData(0, true)]
    public void New_scores_belong_to_the_levels_that_the_player_sees(int former, bool hasLostConnection)
    {
        Arrive();
        string me = UserManager.Me!.UUID;
        var (id, kitchen) = Part<WorldFacts>().CodeBreakers.Single();
        // With 0 nothing is stored at all, so this case covers a first level without an entry.
        if (former > 0)
            SetScore(0, former);
        OnServer(() => Deliver(world =>
        {
            var levels = world["codeBreakers"]![id]!["levels"]!.AsArray();
            var first = levels[0]!.DeepClone();
            first["name"] = "new";
            levels.Insert(0, first);
        }));
        if (hasLostConnection)
        {
            LoseConnection();
            UntilReturned();
        }
        SetScore(1, 200);
        // For 100 the player still reads 100, 200, 0, although the inserted level is now first on
        // the server.
        Assert.Equal([former, 200, 0], Scores());
        OnServer(() => Part<ListedValues>().FollowContent(me));
        // Now the new level has index 0, so 100 has moved from 0 to 1 and 200 from 1 to 2.
        Assert.Equal([0, former, 200], Scores());

        void SetScore(int level, int score) => OnServer(player => Part<UserVars>().Set(player, kitchen.ScoreUserVarDefId, score, level));

        long[] Scores() =>
            OnServer(() => Enumerable.Range(0, 3).Select(level => Part<UserVars>().Get(me, kitchen.ScoreUserVarDefId, level)).ToArray());
    }

    /// <summary>Some prizes are given only once: a player who got nothing that time would never get them.</summary>
    [Fact]
    public void Games_still_give_their_prizes_after_an_author_has_replaced_these()
    {
        Arrive();
        string table = Part<WorldFacts>().GamePrizes[Part<WorldFacts>().BuildersYards.Keys.Single()][0][0];
        OnServer(player =>
        {
            Deliver(world => world["loot"]!.AsObject().Remove(table));
            Assert.NotEmpty(Part<RoundPrizes>().Give(player, table, comesOnce: true));
        });
    }
}
