/*
 * Checks the variables that the server keeps for a player, both as the client caches them and as
 * lists whose places follow the world's content. The first test sets values lazily on the client
 * and compares the cache before and after the server's answer. The others run within OnServer:
 * they change the content through Deliver, let ListedValues.FollowContent adapt the player's
 * values, and read them back from UserVars.
 */
using System.Text.Json.Nodes;
using Tamsel.Server;

namespace Tamsel.Settings.Tests;

public class UserVariableTests : ItemsTest
{
    [Fact]
    public void Variables_change_together_once_the_server_has_said_so()
    {
        Enter();
        Part<WorldFacts>().Variables["40301"] =
            new VariableFacts(UserVarType.Any, ClientMaySet: true, HasSeveralValues: true);
        var scores = new CachedUserVar("40301");
        scores.SetValueLazy(1, 10, 0);
        // This value doesn't fit into 32 bits, so it would come back changed if a step on the way
        // used an int.
        scores.SetValueLazy(2, 20_000_000_000, 0);
        // Place 1 is set twice before anything is sent. The later 11 has to win over 10.
        scores.SetValueLazy(1, 11, 0);
        scores.ApplyPendingSetOperations();
        // The cache still shows 1 for both places, the same as place 3 below, which is not set at
        // all.
        Assert.Equal((1, 1), (scores[1], scores[2]));
        var answer = Await(CoreMessageManager.AwaitMessage<InventoryListResponse>(5000));
        Assert.Single(answer!.Items);
        Assert.Equal((11, 20_000_000_000, 1), (scores[1], scores[2], scores[3]));
    }

    /// <summary>
    /// A bar separates lists that are offered one after the other. The start is a b c d with the
    /// scores 1 2 3 and three open levels. With "a c d", b's 2 disappears, which leaves 1 3 0 and
    /// two open levels.
    /// </summary>
    [Theory]
    [InlineData("a b c d", "1 2 3 0", 3)]
    [InlineData("a x b c d", "1 0 2 3 0", 4)]
    [InlineData("a c d", "1 3 0", 2)]
    [InlineData("d c b a", "0 3 2 1", 4)]
    // Other names in the same places are other names for the same levels, unless they belong to levels that were removed before.
    [InlineData("w x y z", "1 2 3 0", 3)]
    [InlineData("a x c d", "1 2 3 0", 3)]
    [InlineData("a c d|a b d", "1 2 0", 2)]
    // Authors can do several things between two logins.
    [InlineData("w x y z v", "1 2 3 0 0", 3)]
    [InlineData("x y", "1 2", 2)]
    [InlineData("v a x d", "0 1 2 0", 3)]
    // Without different names, nobody can tell the levels apart.
    [InlineData("a a b c", "1 2 3 0", 3)]
    public void Scores_stay_with_their_levels_when_authors_change_the_list(string levels, string scores, int open)
    {
        const string first = "a b c d";
        Enter();
        OnServer(() =>
        {
            var player = Part<Players>().Find(Me.UUID)!;
            var (id, kitchen) = Part<WorldFacts>().CodeBreakers.Single();
            var variables = Part<UserVars>();
            Offer(first);
            variables.Set(player, kitchen.ScoreUserVarDefId, [new(0, 1, 0), new(1, 2, 0), new(2, 3, 0), new(CodeBreakerRules.PlaceOfTotal, 6, 0)]);
            variables.Set(player, kitchen.LevelsUnlockedUserVarDefId, 3);
            foreach (string list in levels.Split('|'))
                Offer(list);
            Assert.Equal((scores, open, 6), (Scores(), variables.Get(player.Uuid, kitchen.LevelsUnlockedUserVarDefId),
                variables.Get(player.Uuid, kitchen.ScoreUserVarDefId, CodeBreakerRules.PlaceOfTotal)));
            // The scores of removed levels are kept, so the first list brings them back. The
            // number of open levels may have grown on the way, as "d c b a" opens four.
            Offer(first);
            Assert.Equal("1 2 3 0", Scores());
            Assert.InRange(variables.Get(player.Uuid, kitchen.LevelsUnlockedUserVarDefId), 3, 4);

            void Offer(string names)
            {
                Deliver(world => world["codeBreakers"]![id]!["levels"] =
                    new JsonArray([.. names.Split(' ').Select(static name => new JsonObject { ["name"] = name })]));
                player.Content = Part<WorldFacts>().Copy();
                Part<ListedValues>().FollowContent(player.Uuid);
            }

            string Scores() => string.Join(' ', Enumerable.Range(0, Part<WorldFacts>().CodeBreakers[id].Levels!.Count)
                .Select(level => variables.Get(player.Uuid, kitchen.ScoreUserVarDefId, level)));
        });
    }

    [Fact]
    public void A_new_puzzle_in_the_place_of_an_old_one_is_not_done_yet()
    {
        Enter();
        OnServer(() =>
        {
            var player = Part<Players>().Find(Me.UUID)!;
            var (id, game) = Part<WorldFacts>().Match3.Single();
            Part<UserVars>().Set(player, game.PuzzleRedemptionStatusUserVarDefId, 1);
            Deliver(world => world["match3"]![id]!["achievementPuzzles"]![0]!["portraitNameRef"] = "1");
            Assert.Equal(0, Done());
            // A delivery without changes brings the old portrait back, and with it the old
            // puzzle's 1.
            Deliver(static _ => { });
            Assert.Equal(1, Done());

            long Done()
            {
                Part<ListedValues>().FollowContent(player.Uuid);
                return Part<UserVars>().Get(player.Uuid, game.PuzzleRedemptionStatusUserVarDefId);
            }
        });
    }
}
