namespace Tamsel.QuickGames.Tests;

/// <summary>What the server gives for quick games.</summary>
public class PrizeTests : ItemsTest
{
    private const string SnailRace = "43681";

    private int? _likes;

    private int Play(int tier, float seconds, string game = SnailRace)
    {
        MinigameXtHandler.RequestMinigameStart(game);
        Run(seconds);
        return Win(tier, game);
    }

    /// <summary>What counts for the day's limit.</summary>
    private int WorthOfDay => OnServer(() => Part<DailyCounts>().Of(Me.UUID, "worthOfGames"));

    private int Win(int tier, string game = SnailRace, int embers = 0)
    {
        _likes = null;
        MinigameXtHandler.RequestMinigameProgress(game, tier, 0, embers);
        Until(() => _likes is not null);
        return _likes!.Value;
    }

    [Fact]
    public void Games_bring_likes_until_the_day_has_brought_enough()
    {
        const string Fish = "64407", Worms = "61965";
        EnterMain();
        CoreMessageManager.AddListener<MinigamePrizeGiven>(prize => _likes ??= prize.ItemCount);
        int before = Me.Likes;
        Assert.Equal((4, 6, 9), (Play(0, 10), Play(2, 10), Play(99, 10)));
        // Nobody wins so soon, or without playing.
        const int no = MinigamePrizeMessage.NotCounted;
        Assert.Equal((no, no, no), (Play(3, 0), Play(3, 3), Win(3)));
        Run(10);
        Assert.Equal(no, Win(3));
        Until(() => Me.Likes == before + 19);
        // A lost game with one fish uses up only what that fish is worth.
        for (int i = 0; i < 25; i++)
        {
            MinigameXtHandler.RequestMinigameStart(Fish);
            Run(0.2f);
            Assert.Equal(no, Win(MinigameProgressRequest.NotWon, Fish, embers: 1));
        }
        Assert.Equal((19 + 50, 9), (WorthOfDay, Play(3, 10)));
        // However fast a client reports wins, the day has an end.
        int wins = 0;
        while (Play(3, 0, Worms) == 6)
            wins++;
        Assert.Equal(((450 - 19 - 50 - 9) / 6, 0, 450), (wins, _likes, WorthOfDay));
        Assert.Equal(before + 400, Me.Likes);
        // Only 25 wins a day bring experience.
        Assert.Equal(25 * 3, OnServer(() =>
            Part<Store>().First("SELECT total FROM experience WHERE uuid = ?", static row => row.GetInt32(0), Me.UUID)));
    }

    [Fact]
    public void Only_quick_games_can_be_reported_as_won()
    {
        const string Maze = "64105", Kitchen = "57600";
        Enter();
        List<string> given = [];
        CoreMessageManager.AddListener<MinigamePrizeGiven>(prize => given.Add(prize.ItemDefId));
        CoreMessageManager.AddListener<MinigamePrizeGiven>(prize => _likes = prize.ItemCount);
        // The kitchen decides about its prizes itself, and the tables in the port pay nothing.
        foreach (string game in new[] { Kitchen, "61305", "1" })
        {
            MinigameXtHandler.RequestMinigameStart(game);
            Run(60);
            MinigameXtHandler.RequestMinigameProgress(game, 3, ~0, 0);
            Run(1);
        }
        Assert.Equal(["2327", "2327", "2327"], given);
        Assert.Equal(MinigamePrizeMessage.NotCounted, _likes);
        // There is no gold for a way out of the maze. The rope, the spring and the farm are games, too.
        Assert.Equal((5, 5, 9, 24), (Play(3, 10, Maze), Play(2, 10, "61302"), Play(3, 10, "61303"), Play(3, 10, "61304")));
    }

    [Fact]
    public void Embers_are_worth_likes_and_games_for_fun_bring_none()
    {
        const string Snake = "64175", Locks = "61674", WarmTiles = "61623";
        Enter();
        CoreMessageManager.AddListener<MinigamePrizeGiven>(prize => _likes = prize.ItemCount);
        int before = Me.Likes;
        // There are five embers, and only in some games.
        Assert.Equal((4, 7, 9, 4), (WinWith(0, Snake), WinWith(3, Snake), WinWith(1000, Snake), WinWith(-5, Snake)));
        Assert.Equal(4, WinWith(3, SnailRace));
        // Players get an ember for each lock that they have tried, even if they lose. A narrow win must be worth more.
        Assert.Equal((5, 6), (WinWith(4, Locks, tier: 1), WinWith(4, Locks, tier: 2)));
        // Who wins bronze with the warm tiles has one ember at most.
        Assert.Equal(2, WinWith(4, WarmTiles, tier: 1));
        MinigameXtHandler.RequestMinigameStart(Snake);
        Run(10);
        Assert.Equal(0, Win(MinigameProgressRequest.ForFun(0), Snake, embers: 5));
        Until(() => Me.Likes == before + 41);

        int WinWith(int embers, string game, int tier = 0)
        {
            MinigameXtHandler.RequestMinigameStart(game);
            Run(10);
            return Win(tier, game, embers);
        }
    }

    [Fact]
    public void What_was_collected_is_paid_without_a_win_too()
    {
        const string Pit = "61605", Pairs = "61614", Piano = "61661";
        const int no = MinigamePrizeMessage.NotCounted;
        Enter();
        List<string> given = [];
        CoreMessageManager.AddListener<MinigamePrizeGiven>(prize => given.Add(prize.ItemDefId));
        CoreMessageManager.AddListener<MinigamePrizeGiven>(prize => _likes ??= prize.ItemCount);
        int before = Me.Likes;
        // Applause is no embers. Nobody collects everything in a moment, or the same twice.
        Assert.Equal((4, 9, no), (Leave(4, Pit), Leave(100, Pit), Leave(12, Piano)));
        Assert.Equal(no, Leave(0, Pit));
        // In less time than a win takes, players collect less. On a busy machine, the server hears of the start or the end some frames later.
        int half = Leave(36, Pairs, seconds: 0.8f);
        Assert.InRange(half, 10, 18);
        Assert.Equal(no, Win(MinigameProgressRequest.NotWon, Pairs, embers: 36));
        Until(() => Me.Likes == before + 13 + half);
        // The last game is paid in full.
        while (WorthOfDay < 450)
            Assert.Equal(37, WinPairs());
        Assert.InRange(WorthOfDay, 450, 450 + 36);
        Assert.Equal((0, 0), (WinPairs(), Leave(4, Pit)));
        Assert.All(given, static thing => Assert.Equal("2327", thing));

        int Leave(int embers, string game, float seconds = 10)
        {
            MinigameXtHandler.RequestMinigameStart(game);
            Run(seconds);
            return Win(MinigameProgressRequest.NotWon, game, embers);
        }

        int WinPairs()
        {
            MinigameXtHandler.RequestMinigameStart(Pairs);
            Run(10);
            return Win(3, Pairs, embers: 36);
        }
    }

    [Fact]
    public void Games_that_are_closed_untouched_bring_nothing()
    {
        EnterMain();
        string name = "";
        List<(string, string, int)> told = [];
        CoreMessageManager.AddListener<MinigamePrizeGiven>(prize => told.Add((name, prize.ItemDefId, prize.ItemCount)));
        foreach (var player in QuickGamePlayer.All)
        {
            name = player.Name;
            QuickGamesBase? game = null;
            CoreBundleManager2.InstantiateBundledAsset<SceneObject>($"Minigames/{name}", null, null, true, copy => game = copy.Get<QuickGamesBase>());
            Until(() => game.Exists() && KxButton.AcceptsClicks);
            Press("PlayButton");
            Until(() => game!.QuickGamesState == QuickGamesBase.EQuickGamesState.PLAYING);
            Run(5);
            // Some games have ended by themselves by now. The one with the lock asks whether the player is sure.
            Until(() =>
            {
                _ = Hand.Press("CloseGameButton") || Hand.Press("YesButton") || Hand.Press("DoneButton");
                return !game.Exists();
            }, what: $"the end of {name}");
        }
        // A basket and an umbrella also catch what falls into them while nobody holds them.
        Assert.DoesNotContain(told, static prize => prize.Item1 is not (nameof(CatchThrownItems) or nameof(CoinCatch)));
    }

    [Fact]
    public void Players_keep_as_many_things_as_can_have_come_in_the_time_and_on_one_day()
    {
        const string Fish = "64407", Berries = "42158", Feather = "42156";
        EnterMain();
        List<(string, int)> given = [];
        CoreMessageManager.AddListener<MinigamePrizeGiven>(prize => given.Add((prize.ItemDefId, prize.ItemCount)));
        int no = MinigamePrizeMessage.NotCounted, before = Me.Inventory.GetItemCount(Berries);
        // Lost games count, too. The fourth fish is rare, so nobody has it at once.
        Assert.Equal([("2327", no), (Berries, 12), (Feather, 1)], Leave(12, rare: true));
        Assert.Equal([("2327", no), (Berries, 50)], Leave(1000, rare: false));
        Assert.Equal([("2327", no)], Leave(0, rare: false));
        Assert.Equal([("2327", no)], Report(12, rare: true));
        var early = Leave(1000, rare: true, seconds: 1);
        Assert.Equal(("2327", no), early[0]);
        Assert.InRange(Assert.Single(early, static thing => thing.Item1 == Berries).Item2, 2, 5);
        Assert.Equal(2, early.Count);
        // A berry is worth two likes, and a feather five.
        Assert.Equal(5 + 2 * (12 + 50 + early[1].Item2), WorthOfDay);
        for (int i = 0; i < 4; i++)
            Leave(50, rare: false);
        Assert.Equal([("2327", 0)], Leave(50, rare: true));
        Until(() => Me.Inventory.GetItemCount(Berries) == before + 12 + 5 * 50 + early[1].Item2);

        List<(string, int)> Leave(int caught, bool rare, float seconds = 25)
        {
            MinigameXtHandler.RequestMinigameStart(Fish);
            Run(seconds);
            return Report(caught, rare);
        }

        List<(string, int)> Report(int caught, bool rare)
        {
            given.Clear();
            MinigameXtHandler.RequestMinigameProgress(Fish, MinigameProgressRequest.NotWon, rare ? 1 : 0, caught);
            Until(() => given.Count > 0);
            Run(0.5f);
            return [.. given];
        }
    }

    [Fact]
    public void Things_found_in_a_game_are_given_once_and_only_after_a_win()
    {
        const string MatchThree = "61636", Recipe = "70811", Feather = "42156";
        EnterMain();
        List<string> given = [];
        CoreMessageManager.AddListener<MinigamePrizeGiven>(prize => given.Add(prize.ItemDefId));
        // The player opens two of the three keys, and later the third one twice. Its recipe is given only once.
        Assert.Equal(["50420", "50421"], Find(0b011));
        Assert.Equal([Recipe], Find(0b100));
        Assert.Equal([Feather], Find(0b100));
        Assert.Empty(Find(~0b111));
        // The recipe has no price, but counts, too.
        Assert.Equal(4 * 4 + 3 + 3 + 18 + 5, WorthOfDay);
        MinigameXtHandler.RequestMinigameProgress(MatchThree, 3, 0b111, 0);
        Run(1);
        Assert.Equal(["2327"], given);

        IEnumerable<string> Find(int finds)
        {
            given.Clear();
            MinigameXtHandler.RequestMinigameStart(MatchThree);
            Run(5);
            MinigameXtHandler.RequestMinigameProgress(MatchThree, 1, finds, 0);
            Until(() => given.Count > 0);
            Run(1);
            string[] found = [.. given.Where(static thing => thing != "2327")];
            given.Clear();
            return found;
        }
    }
}
