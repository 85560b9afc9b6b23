/*
 * Runs the test server through jumps of its date, forwards and backwards, and checks what
 * survives. Stored rows are compared as text snapshots taken before and after, while the other
 * tests look at the end time of a running job, at the game's own clock and at a refresh token. The
 * date is changed either between two starts, through StartOn, or under a running server, which
 * then gets some time to react before the check.
 */
using System.Text.Json.Nodes;

namespace Tamsel.World.Tests;

/// <summary>The machine's date can be wrong for a day, a start or a year. Nothing may get lost by that, and nobody should wait longer.</summary>
public class WrongDateTests : NetTest
{
    /// <summary>These tables hold what ends by itself. Their dates may change.</summary>
    private static readonly string[] _waits = ["tokens", "codes", "finds", "orders", "daily_counts", "experience", "sqlite_sequence"];

    /// <summary>Seasons last six weeks. On this day, the third one of the test's server is on.</summary>
    private static readonly DateOnly _today = DateOnly.FromDateTime(DateTime.UtcNow).AddDays(100);

    /// <summary>
    /// Each row becomes one text of its table and all its values, so a row with a single changed
    /// value counts as missing in a later comparison. Table names are read from the database
    /// itself, which covers a new table unless _waits lists it.
    /// </summary>
    private HashSet<string> Stored() => OnServer(() =>
    {
        var store = Part<Store>();
        var rows = new HashSet<string>();
        foreach (string table in store.List("SELECT name FROM sqlite_master WHERE type = 'table'", static row => row.GetString(0)).Except(_waits))
        {
            rows.UnionWith(store.List($"SELECT * FROM {table}", row =>
                $"{table}: {string.Join(" | ", Enumerable.Range(0, row.FieldCount).Select(i => row.GetValue(i)))}"));
        }
        return rows;
    });

    /// <summary>
    /// The date is set before the server continues, so that its start already sees the new date.
    /// </summary>
    private void StartOn(DateOnly date)
    {
        SetDate(date);
        ContinueServer();
        Enter(SeedAccounts.Ready);
    }

    [Theory]
    [InlineData(-60)]
    [InlineData(-3000)]
    [InlineData(400)]
    public void A_start_with_a_wrong_date_loses_nothing_that_is_stored(int days)
    {
        StartGame();
        StartOn(_today);
        OnServer(player =>
        {
            var season = Part<Season>();
            Part<Goods>().Give(player.Uuid, Part<WorldFacts>().Things.First(static thing => thing.Value.Type == ItemType.SeasonPass).Key, 1);
            season.AddPass(player);
            season.Count(player, AchievementActionType.GainItem, 30, tags: AchievementTag.Harvest);
            // Makes sure there is something to lose. Seasons count from 0: 100 days are two full
            // seasons of 42 days and 16 days more, hence number 2.
            Assert.Equal((2, 1), (season.Now.Number, Part<Items>().Of(player.Uuid, ItemType.SeasonPass).Count));
            Assert.NotEqual((0, false), season.ProgressOf(player.Uuid, 2));
            Part<Store>().Run("INSERT INTO conversations (id, title, type) VALUES ('talk', '', 'private')");
            Part<Store>().Run("INSERT INTO messages (conversation, source, text, mask, allowed, sent) VALUES ('talk', ?, 'Hello', '', 1, ?)",
                player.Uuid, ServerTime.GetUtcNow().ToUnixTimeMilliseconds());
        });
        var before = Stored();

        StartOn(_today.AddDays(days));
        // Progress is counted under the wrong date too, so that the server also writes during that
        // start.
        OnServer(player => Part<Season>().Count(player, AchievementActionType.GainItem, 30, tags: AchievementTag.Harvest));
        StartOn(_today);
        Assert.Single(OnServer(player => Part<Items>().Of(player.Uuid, ItemType.SeasonPass)));
        // The pass is a new item if its season was over for a while.
        before.RemoveWhere(static row => row.StartsWith("items") && row.Contains($"| {(int)ItemType.SeasonPass} |"));
        // Rows may be added, but every remaining row of the first snapshot must still be there
        // unchanged.
        Assert.Superset(before, Stored());
    }

    [Fact]
    public void A_room_that_was_begun_while_the_date_was_ahead_is_built_in_its_usual_time()
    {
        StartGame();
        StartOn(_today.AddDays(20));
        long End() => OnServer(player => (long)Part<Items>().Of(player.Uuid, ItemType.Vazozor)[0].Components[Homes.Worker]!["endWorkTime"]!);
        long Now() => ServerTime.GetUtcNow().ToUnixTimeMilliseconds();
        OnServer(player =>
        {
            var worker = Part<Items>().Of(player.Uuid, ItemType.Vazozor)[0];
            // One minute from the shifted time, which is 20 days and a minute away once the date
            // is corrected.
            worker.Components[Homes.Worker] = Homes.Job(Now() + 60_000,
                new JsonObject { ["classItemInvId"] = Part<Homes>().Of(player.Uuid)!.Class.Id, ["stage"] = 1, ["enlargedAreaIndex"] = -1 });
            Part<Items>().Save(worker);
        });
        // The owner corrects the date while the server runs.
        SetDate(_today);
        Run(11);
        // Uncorrected, about 1,728,000,000 ms would remain, far above the 3,600,000 allowed. The
        // lower bound demands that the job isn't over already.
        Assert.InRange(End() - Now(), 1, TimeSpan.FromHours(1).TotalMilliseconds);
    }

    [Fact]
    public void The_game_follows_the_date_of_the_server()
    {
        StartGame();
        LogIn();
        Assert.True((CoreDateUtils.Now - DateTime.UtcNow).Duration() < TimeSpan.FromMinutes(1));
        SetDate(_today);
        // The game doesn't hear of it.
        NetworkManager.instance!.SetLoginTime((DateTimeOffset.UtcNow - NetworkManager.ServerEpoch).TotalSeconds);
        Run(60);
        Until(() => DateOnly.FromDateTime(CoreDateUtils.Now) == _today, 5);
    }

    [Fact]
    public void Players_stay_logged_in_when_the_date_changes()
    {
        StartGame();
        var tokens = Part<Tokens>();
        string token = OnServer(() => tokens.Make(TokenKind.Refresh, "somebody"));
        // The same token goes through both moves, so the second also meets whatever the first left
        // behind.
        foreach (int days in new[] { 60, -60 })
        {
            MoveDate(TimeSpan.FromDays(days));
            Run(11);
            Assert.Equal("somebody", OnServer(() => tokens.AccountOf(TokenKind.Refresh, token)));
        }
    }
}
