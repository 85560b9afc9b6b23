/*
 * Puts mistakes into the server's features and content and checks that only the command, listener,
 * answer, script step or level concerned suffers. The tests cause a failure through Fail or
 * damaged data, let the players carry on, and name the logged error to ExpectError or
 * ExpectErrors. Slip is the text of failures made here, which tells them from others in the log.
 * One test reads the server's source instead and looks for events that are raised directly.
 */
using System.Numerics;
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;
using Tamsel.Server;
using Step = QuestScriptCommands;

namespace Tamsel.World.Tests;

/// <summary>A mistake in one part of the server, or in the content, costs the players only what it belongs to.</summary>
public partial class MistakeTests : WorldTest
{
    private const string Slip = "A slip of the pen";

    private static void Fail() => throw new InvalidOperationException(Slip);

    [Fact]
    public void A_command_that_fails_changes_nothing_and_the_player_goes_on()
    {
        const string Wool = "50000";
        StartGame();
        var player = Enter(SeedAccounts.Friend);
        string uuid = OnServer("Friend", static known => known.Uuid);
        (int, int) Purse() => OnServer(() => (Part<Goods>().CountOf(uuid, Goods.Likes), Part<Goods>().CountOf(uuid, Wool)));
        var before = Purse();
        // The shop notices only after the purchase that it has no such thing to add.
        OnServer(() => Deliver(static world => world["things"]![Wool]!["luck"] = new JsonObject { ["item"] = Slip, ["chance"] = 100 }));
        player.Send(XtCmd.ShopBuyItem, Wool, ShopDefDefines.BASICINGREDIENTSHOP, "2");
        // The failed purchase sends no answer to wait for. The reply to SyncClock, sent after it,
        // shows that the server is past both, and only then does a missing ShopBuyItem mean
        // anything.
        player.Send(XtCmd.SyncClock);
        Expect(player, XtCmd.SyncClock);
        ExpectError(Slip);
        Assert.Null(player.Take(XtCmd.ShopBuyItem));
        Assert.Equal(before, Purse());

        // Delivering the content again without a change takes the bad entry out, so the same
        // purchase can succeed.
        OnServer(() => Deliver(static _ => { }));
        player.Send(XtCmd.ShopBuyItem, Wool, ShopDefDefines.BASICINGREDIENTSHOP, "2");
        Expect(player, XtCmd.ShopBuyItem);
        // Exactly two more than at first: had the failed purchase left its wool behind, there
        // would be four.
        Assert.Equal((0, before.Item2 + 2), (player.Losses, Purse().Item2));
    }

    /// <summary>A listener that fails would otherwise take back what the player did.</summary>
    [Fact]
    public void All_events_of_the_server_are_raised_by_its_turns()
    {
        // Nobody's work depends on these.
        string[] others = ["Served", "Moved"];
        // The sources are found by climbing from the test's output directory to the nearest folder
        // with an .editorconfig.
        var root = new DirectoryInfo(AppContext.BaseDirectory);
        while (!File.Exists(Path.Combine(root.FullName, ".editorconfig")))
            root = root.Parent!;
        string server = Path.Combine(root.FullName, "src", "server");
        var sources = Directory.GetFiles(server, "*.cs", SearchOption.AllDirectories).Select(File.ReadAllText).ToList();
        string[] events = [.. sources.SelectMany(static text => Events().Matches(text))
            .SelectMany(static found => found.Groups[1].Value.Split(", "))];
        // Guards the next check, which would pass on an empty list if the pattern found no events
        // at all.
        Assert.Contains("BlockChanged", events);
        Assert.DoesNotContain(events.Except(others), name => sources.Exists(text => text.Contains($" {name}?.Invoke(")));
    }

    /// <summary>
    /// Finds events of a generic type that are declared up to a semicolon. For "event
    /// Action&lt;Player&gt; Came, Left;" group 1 is "Came, Left", which the test splits at the
    /// comma.
    /// </summary>
    [GeneratedRegex(@"\bevent [^;=]*> *\?? (\w+(, \w+)*);")]
    private static partial Regex Events();

    [Fact]
    public void Players_come_in_and_leave_although_one_feature_fails_each_time()
    {
        StartGame();
        Part<Players>().Came += static _ => Fail();
        Part<Players>().Left += static _ => Fail();
        OnServer(() =>
        {
            Part<Rooms>().Joined += static _ => Fail();
            Part<Rooms>().Entered += static (_, _) => Fail();
        });
        // The second round shows that the failures of the first left nobody behind, since
        // Assert.Single would fail with two players.
        for (int i = 0; i < 2; i++)
        {
            using var player = Visitor();
            Assert.Equal("Friend", OnServer(() => Assert.Single(Part<Players>().All)).Name);
            player.Dispose();
            Until(() => OnServer(() => Part<Players>().All.Count) == 0, what: "the end");
        }
        ExpectErrors(Slip);
    }

    [Fact]
    public void Residents_answer_although_another_answer_fails()
    {
        StartGame();
        Visitor();
        int said = 0;
        OnServer("Friend", player =>
        {
            string resident = player.Room!.Residents[0].Uuid;
            // Failing and working answers take turns, so each of the ten good ones comes right
            // after a failure.
            for (int i = 0; i < 10; i++)
            {
                Part<ResidentTalk>().Answer(player, "Hello", resident, static _ => Fail());
                Part<ResidentTalk>().Answer(player, "Hello", resident, _ => said++);
            }
            return said;
        });
        Until(() => said == 10, what: "all answers");
        ExpectErrors(Slip);
    }

    [Fact]
    public void The_script_of_a_level_goes_on_after_a_wrong_command()
    {
        StartGame();
        var player = Visitor();
        string id = OnServer("Friend", known =>
        {
            // The thing gets a single state, "0", with two commands. The first fails because
            // "five" is no number; the second is valid and sets state 7.
            var thing = known.Room!.Script!.Objects.Values.First(static thing => thing is { type: "1", defId: "0" });
            thing.states = [new() { name = "0", cmds =
            [
                new() { actor = thing.uuid, cmd = Step.GiveLikes, cmdParams = ["five"] },
                new() { actor = thing.uuid, cmd = Step.SetState, cmdParams = ["7"] },
            ] }];
            // The player is placed at the thing, so distance cannot be what keeps the action from
            // counting.
            known.Place = known.Place with { Position = thing.position };
            return thing.uuid;
        });
        player.Send(XtCmd.WorldObjectActionFinish, id, "0");
        // Only the second command sets state 7, so reaching it proves that the script went on.
        Until(() => OnServer("Friend", known => known.Room!.Script!.StateOf(id)) == 7, what: "the end of the script");
        ExpectErrors($"of object {id}");
        Assert.Equal(0, player.Pump().Losses);
    }

    /// <summary>The loading screen waits for an answer.</summary>
    [Fact]
    public void A_level_that_the_server_cannot_open_is_refused()
    {
        StartGame();
        var player = Visitor();
        // The level is known but its Things are null, so it fails while being opened instead of
        // being turned away as unknown.
        OnServer(() => Part<WorldFacts>().Levels["58"] = new LevelFacts { Things = null! });
        player.Send(XtCmd.RoomJoin, "58", "0");
        Assert.False(Expect(player, XtCmd.RoomJoin).ReadSuccess());
        ExpectErrors("Opening level 58");
        // After the refusal the same connection must still be able to enter another level.
        GoTo(player, Island);
    }

    [Fact]
    public void Slots_without_a_look_cannot_be_worn_and_everybody_has_a_face()
    {
        StartGame();
        var player = Enter(SeedAccounts.New);
        // Picks a look item without a PrimaryLook component. First throws if the new account has
        // none, so the test depends on such a slot.
        var (uuid, slot) = OnServer(() =>
        {
            string uuid = Part<Players>().All.Single().Uuid;
            return (uuid, Part<Tamsel.Server.Items>().Of(uuid, ItemType.AvatarLook)
                .First(static item => !item.Components.ContainsKey("PrimaryLook")).Id);
        });
        player.Send(XtCmd.AvatarLookSwitch, slot);
        Assert.Equal("", Expect(player, XtCmd.AvatarLookSwitch).Data[^1]);
        player.Dispose();
        // The player must be gone before the friend asks, so the answer has to come without them
        // being online.
        Until(() => OnServer(() => Part<Players>().All.Count) == 0, what: "the end");
        var friend = Enter(SeedAccounts.Friend);
        friend.Send(XtCmd.AvatarLookGet, uuid);
        // Although no look was ever put on, the answer names an actor class, that of Starters.Fox.
        Assert.Equal(Starters.Fox, (string?)new PlayerLookResponse(Expect(friend, XtCmd.AvatarLookGet)).Look!["info"]!["actorClassDefID"]);
    }
}
