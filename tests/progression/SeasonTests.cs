/*
 * Tests the season on both sides: what the server counts, gives and sells, and what the client
 * shows of it. Some tests use a Visitor, whose messages they send and read one by one, while
 * others Arrive with the client and press the buttons of its windows. Progress mostly comes from
 * Count, which calls the server's Season directly, and is checked through CountOf, ProgressOf,
 * messages or the client's SeasonPass. Where a test changes the date, the facts or a player's
 * belongings behind the server's back, the player often has to GoTo another land before the server
 * takes notice.
 */
using System.Text.Json.Nodes;
using Tamsel.Protocol;
using Tamsel.Server;

namespace Tamsel.Progression.Tests;

/// <summary>The season: challenges bring points, points fill tiers, and tiers give gifts. All tests are in its third week.</summary>
public class SeasonTests : WorldTest
{
    private const string Thirty = "54600", Lands = "54601", EpicClothes = "54627", SmallLights = "54550";

    /// <summary>
    /// Counts an action on the server as if the player had done it, so a test need not play it. The
    /// key tells apart what may count only once, such as lands.
    /// </summary>
    private void Count(string player, AchievementActionType action, int amount = 1, string key = "", params AchievementTag[] tags) =>
        OnServer(player, known => Part<Season>().Count(known, action, amount, key: key, tags: tags));

    /// <summary>
    /// Drops what stands before the first field, so index 0 is the first value that belongs to the
    /// command itself.
    /// </summary>
    private static string[] Fields(XtReader message) => message.Data[XtReader.FirstField..];

    /// <summary>Not every metal has a chest, and new clothes are easily forgotten in the list of epic ones.</summary>
    [Fact]
    public void Challenges_ask_for_what_the_game_has()
    {
        StartGame();
        var facts = Part<WorldFacts>();
        (AchievementTag Metal, Interactable.EItemType Kind)[] chests =
        [
            (AchievementTag.Bronze, Interactable.EItemType.SocialExpanseBronzeChest),
            (AchievementTag.Silver, Interactable.EItemType.SocialExpanseSilverChest),
            (AchievementTag.Gold, Interactable.EItemType.SocialExpanseGoldChest),
        ];
        // Only challenges about chests matter here, because metals may be tags of other challenges
        // too. The others give an empty list.
        var asked = facts.Season!.Challenges.SelectMany(static challenge => challenge.Tags.Contains(AchievementTag.Chest) ? challenge.Tags : [])
            .Distinct().ToArray();
        // The next check passes on an empty list, so this one makes sure that at least one metal
        // is asked for.
        Assert.Contains(AchievementTag.Gold, asked);
        Assert.All(chests.Where(chest => asked.Contains(chest.Metal)),
            chest => Assert.Contains(facts.Levels.Values, level => level.Things.Exists(thing => thing.Kind == (int)chest.Kind)));

        // A challenge about digging may not ask for more than all levels together have, or it
        // would need the same spot twice.
        int digSpots = facts.Levels.Values.Sum(static level =>
            level.Things.Count(static thing => thing.Kind == (int)Interactable.EItemType.DigSpot));
        Assert.All(facts.Season.Challenges.Where(static challenge => challenge.Action == AchievementActionType.DigAction),
            challenge => Assert.InRange(challenge.Target, 1, digSpots));

        var epic = CraftableItemChartData.GetDefsWithComponent<RarityDefComponent>().Where(static thing => thing.rarity == Rarity.Epic
            && thing.def.GetComponent<ItemDefComponent>() is { itemType: ItemType.Clothing }).Select(static thing => thing.def.defID);
        // Both lists are sorted, so only their content matters. A new epic piece that is missing
        // in the challenge fails here.
        Assert.Equal(epic.Order(), facts.Season.Challenges.Single(static challenge => challenge.Id == EpicClothes).Things.Order());
    }

    [Fact]
    public void A_challenge_and_a_tier_give_their_reward_once()
    {
        StartGame();
        var guest = Visitor();
        // Arriving has sent messages already, and Expect and Take should find only those that
        // follow.
        guest.Received.Clear();
        Count("Friend", AchievementActionType.GainItem, 12, tags: AchievementTag.Harvest);
        // The fields are the progress, the challenge's id twice, and its target: 12 of 30, so no
        // points yet.
        Assert.Equal(["12", Thirty, Thirty, "30"], Fields(Expect(guest, XtCmd.SeasonPassChallengeUpdate)));
        // The same land counts once, and the island has counted on arrival.
        foreach (string land in new[] { "820", "820", "1825", "1825", "9687", "2364" })
            Count("Friend", AchievementActionType.Visit, key: land, tags: AchievementTag.Expanse);
        Assert.Equal(["10", Lands, Lands], Fields(Expect(guest, XtCmd.SeasonPassChallengeComplete)));
        Assert.Equal("1", Fields(Expect(guest, XtCmd.GiftPush))[0]);
        for (int again = 0; again < 1000; again++)
            Count("Friend", AchievementActionType.Visit, key: $"land{again}", tags: AchievementTag.Expanse);
        // The clock's answer serves as a mark: when it is here, messages that the server sent
        // before it are here too, so Take can show that something was not sent.
        guest.Send(XtCmd.SyncClock);
        Expect(guest, XtCmd.SyncClock);
        Assert.Null(guest.Take(XtCmd.SeasonPassChallengeComplete));
        Assert.Null(guest.Take(XtCmd.GiftPush));
        // The 10 points come from the lands alone. The harvest stands at 12 of 30, and the
        // thousand further visits add nothing.
        Assert.Equal((10, false), OnServer("Friend", player => Part<Season>().ProgressOf(player.Uuid, 0)));
    }

    [Fact]
    public void A_tier_that_now_needs_fewer_points_gives_its_reward_to_whoever_has_them()
    {
        StartGame();
        var guest = Visitor();
        // The points are written straight to the store, past the code that would give rewards.
        // With 9 of 10 points the first tier is just not filled.
        OnServer("Friend", player => Part<Store>().Run("INSERT OR REPLACE INTO seasons (owner, number, points) VALUES (?, 0, 9)", player.Uuid));
        var tiers = Part<WorldFacts>().Season!.Tiers;
        Assert.Equal(10, tiers[0].Points);
        // Now 9 points are more than enough, but the player gains none that could set off the
        // reward. The change of land has to do it.
        tiers[0] = tiers[0] with { Points = 5 };
        guest.Received.Clear();
        GoTo(guest, LevelDefDefines.MARKETPORT);
        Assert.NotNull(guest.Take(XtCmd.GiftPush));
    }

    [Fact]
    public void Nobody_has_found_all_sketches_because_there_are_none_for_a_while()
    {
        StartGame();
        var guest = Visitor();
        OnServer("Friend", player =>
        {
            // Without riddles there are no sketches either, so a player lacks none of them. The
            // count must still stay at 0, or the challenge would be a present for everybody.
            Deliver(static world => world["riddles"]!.AsObject().Clear());
            // The pair is the season's number and week. A late week also opens challenges that the
            // third week does not have yet.
            player.Season = (0, 6);
        });
        GoTo(guest, LevelDefDefines.MARKETPORT);
        var sketches = Part<WorldFacts>().Season!.Challenges.First(static challenge => challenge.Tags.Contains(AchievementTag.Inspiration));
        Assert.Equal(0, OnServer("Friend", player => Part<Season>().CountOf(player.Uuid, 0, sketches)));
    }

    /// <summary>Sketches, riddles and rooms exist once for each player, but their challenges come back each season.</summary>
    [Fact]
    public void Whoever_has_nearly_everything_can_still_finish_all_challenges()
    {
        const string room = "54616", sketches = "54617", largerRoom = "54620", riddle = "54621";
        StartGame();
        var (goods, facts) = (Part<Goods>(), Part<WorldFacts>());
        var guest = Visitor();
        // A new visitor has no such help: everything can still be found or built, so nothing is
        // counted in advance.
        Assert.Equal((0, 0, 0, 0), Counts());
        OnServer("Friend", player =>
        {
            // All sketches but two are given, and all riddles, which leaves too little for a
            // challenge about three sketches and nothing for one about a riddle.
            foreach (string found in facts.Riddles.Values.SelectMany(static known => known.Sketches).Distinct().Skip(2).Concat(facts.Riddles.Keys))
                goods.Give(player.Uuid, found, 1);
            var home = Part<Homes>().Of(player.Uuid)!;
            // Stages count from 0, so this is the last one, and no room is left to buy.
            home.BoughtStage = home.Facts.Rooms.Count - 1;
            home.BoughtLargeRooms = [.. home.BoughtLargeRooms.Select(static _ => 1)];
            Part<Items>().Save(home.Class);
            player.Season = (0, 6);
        });
        // What players still have open at the end of a season is over.
        var today = DateOnly.FromDateTime(DateTime.UtcNow);
        // In 60 days the first season is over. Its challenges must not be helped along any more,
        // so the counts, which are always read for season 0, stay at 0.
        SetDate(today.AddDays(60));
        GoTo(guest, LevelDefDefines.FERNHOLLOW);
        Assert.Equal((0, 0, 0, 0), Counts());
        // Back in the season, the next change of land counts in advance just what can no longer be
        // reached: 3 sketches asked less 2 left makes 1, and the other three challenges get their
        // 1 as well.
        SetDate(today);
        GoTo(guest, LevelDefDefines.MARKETPORT);
        // Two sketches are left to find, and the challenge asks for three.
        Assert.Equal((1, 1, 1, 1), Counts());

        (int, int, int, int) Counts() => (CountOf(room), CountOf(sketches), CountOf(largerRoom), CountOf(riddle));

        // Looks the challenge up by its id each time and asks for season 0, whatever the server's
        // date is.
        int CountOf(string id) => OnServer("Friend", player =>
            Part<Season>().CountOf(player.Uuid, 0, facts.Season!.Challenges.Find(challenge => challenge.Id == id)!));
    }

    [Fact]
    public void A_photo_counts_for_landmarks_that_can_be_seen_from_there()
    {
        const string lighthouse = "58201", tree = "58203", photo = "62950";
        StartGame();
        var guest = Visitor();
        // The number says how many ids follow. The last one is no id at all and must not spoil the
        // rest of the photo.
        guest.Send(XtCmd.AnalyticsSelfie, "", "3", tree, lighthouse, "nonsense");
        // Two landmarks are named, but the challenge is completed once and brings its 10 points
        // once. The clock's answer then shows that no second message follows.
        Assert.Equal(["10", photo, photo], Fields(Expect(guest, XtCmd.SeasonPassChallengeComplete)));
        guest.Send(XtCmd.SyncClock);
        Expect(guest, XtCmd.SyncClock);
        Assert.Null(guest.Take(XtCmd.SeasonPassChallengeComplete));
    }

    [Fact]
    public void A_photo_counts_for_clothes_and_furniture_that_are_there()
    {
        const string hat = "42160", whale = "52680", hatPhoto = "72401", whalePhoto = "72400";
        StartGame();
        var guest = Visitor();
        // A visitor whose whale is in somebody's home, and whose hat is in a shop.
        OnServer("Friend", static player => (player.Season, player.Place) = ((0, 6), new Spot(new Vector3(500, 0, 0), Quaternion.Identity)));
        // The client only claims what is in the photo. Neither thing is near the player, so the
        // server counts neither.
        Assert.Equal((0, 0), Photograph());
        // The server knows what a player wears from this list, so the same photo now counts for
        // the hat.
        OnServer("Friend", static player => player.Look["clothingItems"] = new JsonArray(new JsonObject { ["clothingItemDefID"] = hat }));
        Assert.Equal((1, 0), Photograph());
        string latte = OnServer("Friend", _ => Part<People>().FindByName("Latte")!);
        guest.Send(XtCmd.SanctuaryJoin, latte, "0");
        Expect(guest, XtCmd.RoomJoin);
        // In this home the whale is there as well. The hat stays at 1, although it is in this
        // photo too.
        Assert.Equal((1, 1), Photograph());

        (int Hat, int Whale) Photograph()
        {
            guest.Send(XtCmd.AnalyticsSelfie, "", "2", hat, whale);
            // The photo itself has no answer to wait for, so the clock's answer tells that the
            // server has dealt with it before the counts are read.
            guest.Send(XtCmd.SyncClock);
            Expect(guest, XtCmd.SyncClock);
            return (CountOf(hatPhoto), CountOf(whalePhoto));
        }

        int CountOf(string id) => OnServer("Friend", player =>
            Part<Season>().CountOf(player.Uuid, 0, Part<WorldFacts>().Season!.Challenges.Find(challenge => challenge.Id == id)!));
    }

    [Fact]
    public void Tiers_are_sold_only_with_the_pass_and_at_the_price_that_the_player_has_seen()
    {
        StartGame();
        var guest = Visitor();
        // Asks for the tiers up to the given one, as the client would, with the points and the
        // price that it has worked out. Returns the server's answer as the text "true" or "false".
        string Buy(int tier, int points, int price)
        {
            guest.Send(XtCmd.SeasonPassPurchaseTier, $"{tier}", $"{points}", $"{price}", $"{54550 + tier}", SmallLights);
            return Fields(Expect(guest, XtCmd.SeasonPassPurchaseTier))[0];
        }
        OnServer("Friend", player => Part<Goods>().Give(player.Uuid, "14500", 100));
        // The player could pay 30 of the 100 star fragments, so it is the missing pass that makes
        // the server refuse.
        Assert.Equal("false", Buy(3, 30, 30));
        // The third tier needs the pass. Whoever buys it later gets what is filled already.
        Count("Friend", AchievementActionType.Visit, key: "a", tags: AchievementTag.Expanse);
        guest.Send(XtCmd.ShopBuyItem, "54641", "30550", "1");
        Expect(guest, XtCmd.ShopBuyItem);
        Assert.True(OnServer("Friend", player => Part<Season>().ProgressOf(player.Uuid, 0)).HasPass);
        guest.Received.Clear();
        // The pass is there now, but three tiers of 10 points cost 30. A price of 29 is not what
        // the server asks, so nothing is sold.
        Assert.Equal("false", Buy(3, 30, 29));
        Assert.Equal("true", Buy(3, 30, 30));
        Assert.Equal("3", Fields(guest.Take(XtCmd.GiftPush)!)[0]);
        // A second click comes too late.
        Assert.Equal("false", Buy(3, 30, 30));
        // The price of 30 is paid once. Had one of the refused purchases been charged, fewer than
        // 23 would be left.
        Assert.Equal(23, OnServer("Friend", player => Part<Goods>().CountOf(player.Uuid, "14500")));
    }

    [Fact]
    public void The_season_ends_while_its_window_is_open()
    {
        Arrive();
        Until(() => SeasonPassManager.instance!.SeasonPass is { AvailableChallenges.Count: > 10 });
        var season = SeasonPassManager.instance!.SeasonPass!;
        Assert.Equal((30, 1, false), (season.Tiers.Count, season.CurrentTier!.TierNumber, season.HasPremium));

        Press("UI_Window_HUD/SeasonPassButton");
        Until(() => CoreWindowManager.GetWindow<UI_Window_SeasonPassChallenges>().OrNull() is { IsOpen: true });
        // All 30 harvests at once complete the challenge, which brings 8 points. That stays below
        // the 10 of the first tier.
        Count("Ready", AchievementActionType.GainItem, 30, tags: AchievementTag.Harvest);
        Until(() => season.AuraPoints == 8);
        Press("UI_Window_SeasonPassChallenges/TiersButton");
        Until(() => CoreWindowManager.GetWindow<UI_Window_SeasonPass>().OrNull() is { IsOpen: true });

        // Called directly instead of waiting for the end of the season. Both windows have to go,
        // and the HUD must come back, since the windows that hid it are no longer there to show
        // it.
        SeasonPassManager.instance.DoSeasonPassExpiration();
        Until(() => CoreWindowManager.GetWindow<UI_Window_OkPopup>().OrNull() is { IsOpen: true });
        Assert.False(CoreWindowManager.GetWindow<UI_Window_SeasonPassChallenges>().Exists());
        Assert.False(CoreWindowManager.GetWindow<UI_Window_SeasonPass>().Exists());
        Assert.False(HideHUDCommand.Hidden);
        // What still arrives for the old season changes nothing.
        Count("Ready", AchievementActionType.LoseItem, 1, tags: AchievementTag.Unbind);
        Press("UI_Window_OkPopup/OkButton");
        Until(() => !CoreWindowManager.GetWindow<UI_Window_OkPopup>().Exists());
    }

    [Fact]
    public void The_prize_of_a_tier_is_in_the_bag_as_soon_as_the_player_reads_of_the_tier()
    {
        Arrive();
        Until(static () => SeasonPassManager.instance!.SeasonPass is { AvailableChallenges.Count: > 10 }, what: "the season");
        var season = SeasonPassManager.instance!.SeasonPass!;
        var prize = season.Tiers[0].Reward!;
        // Reads the bag anew at each call. The player may own some already, so the test compares
        // with the number from before.
        int Owned() => UserManager.Me!.Inventory.GetItemCount(prize.itemDefID);
        int before = Owned();
        // This setting is shared by the whole client, so the finally block has to set it back even
        // if a check fails. Otherwise later tests would run with it.
        CalmMoment.HasPauses = true;
        try
        {
            foreach (string land in new[] { "a", "b", "c" })
                Count("Ready", AchievementActionType.Visit, key: land, tags: AchievementTag.Expanse);
            Until(static () => NotificationManager.instance!.loggedNotifications.Any(static news => news.Text == "Tier Completed: 1"));
            // The limit of 1 is the point of the test: the prize may hardly come later than the
            // news of the tier.
            Until(() => Owned() == before + prize.count, 1, "the prize");
            // Nobody needs the pass for what they have.
            UI_Window_SeasonPassTier.OpenWindow(season.Tiers[0]);
            Until(static () => CoreWindowManager.GetWindow<UI_Window_SeasonPassTier>().OrNull() is { IsOpen: true }, what: "the tier");
            // The first tier is filled by now, so its window has no reason to offer the pass,
            // although the player has none.
            Assert.False(CoreWindowManager.GetWindow<UI_Window_SeasonPassTier>()!.SceneObject.FindBelow("GetPassButton")!.Active);
        }
        finally
        {
            CalmMoment.HasPauses = false;
        }
    }

    /// <summary>The account's token has ended by then, too.</summary>
    [Fact]
    public void A_new_week_brings_its_challenges_to_a_game_that_stays_open()
    {
        const string room = "54616";
        Arrive();
        Until(static () => SeasonPassManager.instance!.SeasonPass is { AvailableChallenges.Count: > 10 }, what: "the season");
        var season = SeasonPassManager.instance!.SeasonPass!;
        // The challenge belongs to a later week. Without this check, the test would also pass if
        // it had been open from the start.
        Assert.DoesNotContain(season.AvailableChallenges, static challenge => challenge.DefId == room);
        SetDate(DateOnly.FromDateTime(DateTime.UtcNow).AddDays(7));
        Press("UI_Window_HUD/SeasonPassButton");
        Until(static () => CoreWindowManager.GetWindow<UI_Window_SeasonPassChallenges>().OrNull() is { IsOpen: true }, what: "the challenges");
        // This is still the season object from before, so the new challenges must come into its
        // list. No new login is needed.
        Assert.Contains(season.AvailableChallenges, static challenge => challenge.DefId == room);
    }

    /// <summary>After a lost connection, the server knows the new week before the game has loaded the season again.</summary>
    [Fact]
    public void Challenges_of_a_new_week_that_the_game_has_not_loaded_yet_are_no_error()
    {
        Arrive();
        Until(static () => SeasonPassManager.instance!.SeasonPass is { AvailableChallenges.Count: > 10 }, what: "the season");
        SetDate(DateOnly.FromDateTime(DateTime.UtcNow).AddDays(7));
        // Moves only the server's view of the player to the new week. The client keeps the list of
        // the old one.
        OnServer(player => player.Season = Part<Season>().Now);
        // This counts for a challenge that the client does not have in its list. The client then
        // gets time to read the message, and must pass over it without an error.
        Count("Ready", AchievementActionType.SanctuaryExpand);
        Run(1);
    }

    [Fact]
    public void Without_a_season_the_window_promises_one()
    {
        Arrive();
        Until(() => SeasonPassManager.instance!.SeasonPass is not null);
        // Takes the season away first, since a failed load alone would leave the old one in place.
        SeasonPassManager.instance!.DoSeasonPassExpiration();
        Press("UI_Window_OkPopup/OkButton");
        // Below this address, the server has nothing.
        NetworkManager.Environment!.serviceApiHost += "/nothing";
        SeasonPassManager.instance.LoadSeasonPass().FireAndForget();
        // The window may be opened only after the load has failed. Otherwise it could show its
        // text for a season that is still on its way.
        UntilError("Error retrieving season pass");
        ExpectErrors("Error retrieving season pass");
        Press("UI_Window_HUD/SeasonPassButton");
        Until(() => CoreWindowManager.GetWindow<UI_Window_SeasonPassChallenges>().OrNull() is { IsOpen: true });
        Assert.Contains(CoreWindowManager.GetWindow<UI_Window_SeasonPassChallenges>()!.GetAllInChildren<KxTextLabel>(),
            static label => label.Text == "New Season Coming Soon");
        // The next season begins when the player logs in again, so the text must not say "next week".
        Assert.Contains(CoreWindowManager.GetWindow<UI_Window_SeasonPassChallenges>()!.GetAllInChildren<KxTextLabel>(inactive: true),
            static label => label.Text == "Nothing to do here now. Look again when you next log in.");
    }

    [Fact]
    public void Epic_clothes_that_are_worn_already_count()
    {
        StartGame();
        var guest = Visitor();
        var epic = Part<WorldFacts>().Season!.Challenges.Single(static challenge => challenge.Id == EpicClothes);
        OnServer("Friend", player =>
        {
            // Week 6 opens the challenge, and the clothes are put on without the server's usual
            // way of changing them, so nothing has counted them yet.
            player.Season = (0, 6);
            player.Look["clothingItems"] = new JsonArray(new JsonObject { ["clothingItemDefID"] = epic.Things[0] });
        });
        // Changing lands makes the server look at what the player wears. One piece of the list is
        // on, so the count is 1.
        GoTo(guest, LevelDefDefines.FERNHOLLOW);
        Assert.Equal(1, OnServer("Friend", player => Part<Season>().CountOf(player.Uuid, 0, epic)));
    }

    [Fact]
    public void Wins_count_also_after_the_day_s_last_likes()
    {
        StartGame();
        Visitor();
        OnServer("Friend", player =>
        {
            player.Season = (Part<Season>().Now.Number, 6);
            // Pay returns false once the day's likes are used up. The 0 stands for a result that
            // is no win for this challenge, so the loop leaves its count at 0.
            while (Part<GamePrizes>().Pay(player, 0, [1])) { }
            Assert.Equal(0, Golds());
            // There is nothing left to pay, so the answer is false again, but the result of 3 must
            // still count as a win.
            Assert.False(Part<GamePrizes>().Pay(player, 3, [1]));
            Assert.Equal(1, Golds());

            int Golds() => Part<Season>().CountOf(player.Uuid, Part<Season>().Now.Number,
                Part<WorldFacts>().Season!.Challenges.Single(static challenge => challenge.Id == "54629"));
        });
    }

    [Fact]
    public void Games_of_a_story_count_as_quick_games()
    {
        Arrive();
        // The graph starts only when asked, which the next line does, just as a story would start
        // the game.
        var bell = new SceneObject("Bell").Add<GraphOwner>(static owner =>
            (owner.StartsWhen, owner.Steps) = (GraphStart.Asked, new StartGameQGE { quickGameBundleId = "43682" }));
        bell.StartGraph();
        Until(static () => QuickGamesBase.instance.Exists());
        var game = QuickGamesBase.instance!;
        Press("PlayButton");
        Until(() => game.QuickGamesState == QuickGamesBase.EQuickGamesState.PLAYING);
        Run(4);
        // The result is set by hand, so nobody has to win. It must be there before
        // QuickGameResults, which reports it to the server.
        game.QuickGamesResults = QuickGamesBase.EQuickGamesResults.WIN;
        game.QuickGameResults();
        Until(() => OnServer(player => Part<Season>().CountOf(player.Uuid, Part<Season>().Now.Number,
            Part<WorldFacts>().Season!.Challenges.Single(static known => known.Id == "54610"))) == 1);
    }

    [Fact]
    public void A_wave_counts_for_everybody_who_is_near()
    {
        StartGame();
        var guest = Visitor();
        // These two only stand near the guest, and they are the 2 of the count. The player who
        // waves is not counted.
        Visitor(SeedAccounts.Ready);
        Visitor(SeedAccounts.New);
        guest.Send(XtCmd.AvatarAction, "43540");
        Expect(guest, XtCmd.AvatarAction);
        Assert.Equal(2, OnServer("Friend", player => Part<Season>().CountOf(player.Uuid, Part<Season>().Now.Number,
            Part<WorldFacts>().Season!.Challenges.Single(static known => known.Id == "54608"))));
    }

    /// <summary>The season is loaded again after the loss, and its windows stay open.</summary>
    /// <summary>Gives the player the season's pass and enough star fragments for a tier, while the connection is lost.</summary>
    private void GetPassAndStarFragments()
    {
        // The id is read before the connection is lost and is used on the server to find the
        // player there.
        string me = UserManager.Me!.UUID;
        LoseConnection(() =>
        {
            Part<Goods>().Give(me, "14500", 100);
            Part<Season>().AddPass(Part<Players>().Find(me)!);
        });
        // The client was not told of the gifts, so it learns of them only by loading again after
        // its return. Both must be there, because buying needs the pass and the price.
        Until(static () => SeasonPassManager.instance!.SeasonPass is { HasPremium: true } && UserManager.Me!.StarFragments >= 100,
            what: "the pass and the star fragments");
    }

    [Fact]
    public void A_tier_bought_after_a_lost_connection_is_no_longer_offered()
    {
        Arrive();
        Until(static () => SeasonPassManager.instance.OrNull()?.SeasonPass is not null, what: "the season");
        // The window is opened before the loss, while the player has no pass. Its button must
        // later go by the season that was loaded after it.
        UI_Window_SeasonPassTier.OpenWindow(SeasonPassManager.instance!.SeasonPass!.CurrentTier!);
        Until(static () => CoreWindowManager.GetWindow<UI_Window_SeasonPassTier>().OrNull() is { IsOpen: true }, what: "the tier");
        GetPassAndStarFragments();
        Press("UI_Window_SeasonPassTier/BuyButton");
        Press("UI_Window_YesNoPopup/YesButton");
        Until(static () => SeasonPassManager.instance!.SeasonPass!.CurrentTier!.TierNumber == 2, what: "the next tier");
        Until(static () => !CoreWindowManager.GetWindow<UI_Window_SeasonPassTier>()!.SceneObject.FindBelow("BuyButton")!.Active,
            what: "the end of the offer");
    }

    [Fact]
    public void A_tier_is_filled_although_the_answer_comes_late_and_nobody_says_otherwise()
    {
        using var line = new SlowLink(Server.Address.Game, TimeSpan.Zero, ServerTime);
        // The client has to get the port of the slow line before it connects, so this comes before
        // Arrive.
        ServerAddress.Current = Server.Address with { Game = line.Port };
        Arrive();
        Until(static () => SeasonPassManager.instance.OrNull()?.SeasonPass is not null, what: "the season");
        GetPassAndStarFragments();
        UI_Window_SeasonPassTier.OpenWindow(SeasonPassManager.instance!.SeasonPass!.CurrentTier!);
        Press("UI_Window_SeasonPassTier/BuyButton");
        // Held only now, so that everything before the purchase runs at full speed and just the
        // purchase stays without an answer.
        line.IsHeld = true;
        Press("UI_Window_YesNoPopup/YesButton");
        // Long enough for the client to give up waiting, take its blocker away and say that the
        // answer is late.
        Run(14);
        // The player can go on, and reads only what is known.
        Assert.False(UI_LoadingBlocker.instance!.IsVisible);
        var message = CoreWindowManager.GetWindow<UI_Window_OkPopup>()!;
        Assert.Contains(message.GetAllInChildren<KxTextLabel>(), static label =>
            label.Text == LocalizationChartData.GetString(LocalizationDefDefines.UI_LATEANSWER));
        Press("UI_Window_OkPopup/OkButton");
        line.IsHeld = false;
        Until(static () => SeasonPassManager.instance!.SeasonPass!.CurrentTier!.TierNumber == 2, what: "the next tier");
        // The late answer may not bring an error after all, so the test gives one time to appear.
        Run(2);
        Assert.False(CoreWindowManager.GetWindow<UI_Window_OkErrorPopup>().Exists());
    }

    /// <summary>The connection stands still after the game has loaded the season, and before it has loaded its challenges.</summary>
    [Fact]
    public void Players_keep_their_challenges_if_no_newer_ones_come()
    {
        Arrive();
        var seasons = SeasonPassManager.instance!;
        Until(() => seasons.SeasonPass is { AvailableChallenges.Count: > 0 }, what: "the challenges");
        using var line = new SlowLink(Server.Address.Web, TimeSpan.Zero, ServerTime) { IsHeld = true };
        var load = seasons.LoadSeasonPass();
        // The load has already begun with the real address, and only its later requests take the
        // held line. Changing the address first would stop the season itself from loading, which
        // is another case.
        NetworkManager.Environment!.serviceApiHost = $"http://{ServerAddress.Host}:{line.Port}";
        Assert.False(Await(load));
        Assert.NotEmpty(seasons.SeasonPass!.AvailableChallenges);
        line.IsHeld = false;
        // With the line open, the same address works again, which shows that the failed load has
        // left nothing behind that blocks the next.
        Assert.True(Await(seasons.LoadSeasonPass()));
        // The failed load has reported errors, which are expected here.
        ForgetErrors();
    }

    [Fact]
    public void The_way_to_more_star_fragments_does_not_end_behind_a_tier()
    {
        Arrive();
        Until(static () => SeasonPassManager.instance.OrNull()?.SeasonPass is { HasPremium: false }, what: "the season");
        UI_Window_SeasonPassTier.OpenWindow(SeasonPassManager.instance!.SeasonPass!.CurrentTier!);
        // Without the pass, this button leads to the offer of the pass, and from there to the shop
        // for star fragments.
        Press("UI_Window_SeasonPassTier/BuyButton");
        Press("UI_Window_SeasonPassUpsell/GetPassButton");
        Press("UI_Window_AstralShopItemDetails/BuyButton");
        Press("UI_Window_YesNoPopup/YesButton");
        Until(static () => CoreWindowManager.GetWindow<UI_Window_AstralShop_v2>().OrNull() is { IsOpen: true }, what: "the shop");
        // A tier window that stayed open could cover the shop to which the player was sent.
        Until(static () => CoreWindowManager.GetWindow<UI_Window_SeasonPassTier>().OrNull() is not { IsOpen: true }, what: "the end of the tier");
    }

    [Fact]
    public void Players_hear_what_the_pass_costs_them_before_they_leave_their_creature()
    {
        Arrive();
        Until(static () => SeasonPassManager.instance.OrNull()?.SeasonPass is { HasPremium: false }, what: "the season");
        UI_Window_CreatureCustomization.OpenWindow();
        Until(static () => CoreWindowManager.GetWindow<UI_Window_CreatureCustomization>().OrNull() is { IsOpen: true }, what: "the creature");
        UI_Window_CustomizerUpsell.OpenWindow(SeasonPassManager.instance!.SeasonPass!.PurchaseDef!);
        Press("UI_Window_CustomizerUpsell/GetPassButton");
        Press("UI_Window_YesNoPopup/NoButton");
        // Closing takes a moment, so the window gets time to vanish wrongly before the test says
        // that it is still there.
        Run(1);
        Assert.True(CoreWindowManager.GetWindow<UI_Window_CreatureCustomization>().OrNull() is { IsOpen: true });
        Press("UI_Window_CustomizerUpsell/GetPassButton");
        Press("UI_Window_YesNoPopup/YesButton");
        Until(static () => CoreWindowManager.GetWindow<UI_Window_AstralShop_v2>().OrNull() is { IsOpen: true }, what: "the shop");
        Assert.False(CoreWindowManager.GetWindow<UI_Window_CreatureCustomization>().Exists());
    }

    [Fact]
    public void Whoever_has_done_enough_for_an_easier_challenge_gets_its_points_once()
    {
        StartGame();
        var guest = Visitor();
        Count("Friend", AchievementActionType.GainItem, 12, tags: AchievementTag.Harvest);
        // The player has 12, and the target falls from 30 to 10, so the challenge is done without
        // a further step. Its count is shown as 9, one less than the target, until the server has
        // told the client.
        var easier = AskFor(10);
        // The client adds the points when it hears of them. Until then, the challenge must be open in its list.
        Assert.Equal(9, OnServer("Friend", player => Part<Season>().CountOf(player.Uuid, 0, easier)));
        foreach (string land in new[] { LevelDefDefines.FERNHOLLOW, Island })
        {
            GoTo(guest, land);
            // The first change of land brings the 8 points. The second one must not bring them
            // again.
            Assert.Equal(8, Points());
        }
        // Now the target is above the 12 again, and one more harvest reaches 13. The challenge has
        // paid already, so the points stay at 8.
        AskFor(13);
        Count("Friend", AchievementActionType.GainItem, tags: AchievementTag.Harvest);
        Assert.Equal(8, Points());

        int Points() => OnServer("Friend", player => Part<Season>().ProgressOf(player.Uuid, 0).Points);

        ChallengeFacts AskFor(int target) => OnServer(() =>
        {
            var challenges = Part<WorldFacts>().Season!.Challenges;
            int at = challenges.FindIndex(static challenge => challenge.Id == Thirty);
            // Facts are not changed in place. The new ones take the old place in the server's
            // list, and the caller gets the same object to ask about.
            return challenges[at] = challenges[at] with { Target = target };
        });
    }

    [Fact]
    public void A_tier_is_filled_even_if_the_answer_to_its_purchase_was_lost()
    {
        Arrive();
        Until(static () => SeasonPassManager.instance.OrNull()?.SeasonPass is not null, what: "the season");
        GetPassAndStarFragments();
        var season = SeasonPassManager.instance!.SeasonPass!;
        var tier = season.CurrentTier!;
        UI_Window_SeasonPassTier.OpenWindow(tier);
        Press("UI_Window_SeasonPassTier/BuyButton");
        // Built beforehand from what the client sees, with only the missing points: what the tier
        // needs less what it has.
        var request = new SeasonPassPurchaseTierRequest(tier.TierNumber, tier.LocalRequiredAuraPoints - tier.Progress, tier.UnlockCost,
            tier.DefId, season.DefId);
        OnServer(player =>
        {
            Press("UI_Window_YesNoPopup/YesButton");
            // The blocker shows that the request is on its way. Only then does the session end,
            // and the purchase is made directly on the server, so it takes effect while its answer
            // can't reach the client.
            Until(static () => UI_LoadingBlocker.instance.OrNull() is { IsVisible: true }, what: "the request");
            player.Session.End("Test");
            Part<Season>().BuyTiers(player, request);
        });
        // The client finds out by itself after its return that the tier is filled, and must
        // withdraw the offer.
        Until(static () => !CoreWindowManager.GetWindow<UI_Window_SeasonPassTier>()!.SceneObject.FindBelow("BuyButton")!.Active,
            what: "the end of the offer");
    }

    [Fact]
    public void Whoever_stays_past_midnight_has_come_by_on_both_days()
    {
        StartGame();
        Visitor();
        Run(1);
        Assert.Equal(1, Days());
        SetDate(DateOnly.FromDateTime(DateTime.UtcNow).AddDays(1));
        // The player stays logged in and does nothing, so the second day has to come from the
        // server's own look at the date.
        Until(() => Days() == 2, what: "the new day");

        int Days() => OnServer("Friend", player => Part<Season>().CountOf(player.Uuid, Part<Season>().Now.Number,
            Part<WorldFacts>().Season!.Challenges.Single(static known => known.Id == "54609")));
    }

    [Fact]
    public void The_next_reward_says_whether_it_needs_the_pass()
    {
        Arrive();
        Until(static () => SeasonPassManager.instance.OrNull()?.SeasonPass is { AvailableChallenges.Count: > 10 }, what: "the season");
        Press("UI_Window_HUD/SeasonPassButton");
        Until(static () => CoreWindowManager.GetWindow<UI_Window_SeasonPassChallenges>().OrNull() is { IsOpen: true }, what: "the challenges");
        var mark = CoreWindowManager.GetWindow<UI_Window_SeasonPassChallenges>()!.SceneObject.FindBelow("PassRoom")!;
        Assert.False(mark.Active);
        // Twenty points fill the first two tiers, which are free. The third one needs the pass.
        Count("Ready", AchievementActionType.LoseItem, 5, tags: AchievementTag.Unbind);
        Count("Ready", AchievementActionType.Complete, 3, tags: AchievementTag.Chest);
        Until(() => mark.Active, what: "the mark of the third reward");
        // Give changes only what the server keeps, and Tell lets the client know. Owning this one
        // is enough to end the mark, without a new load of the season.
        OnServer(player => Tamsel.Server.Items.Tell(player, [.. Part<Goods>().Give(player.Uuid, SmallLights, 1)]));
        Until(() => !mark.Active, what: "the end of the mark");
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_open_season_shows_what_the_player_has_done(bool isLost)
    {
        Arrive();
        Until(static () => SeasonPassManager.instance.OrNull()?.SeasonPass is { AvailableChallenges.Count: > 10 }, what: "the season");
        Press("UI_Window_HUD/SeasonPassButton");
        Until(static () => CoreWindowManager.GetWindow<UI_Window_SeasonPassChallenges>().OrNull() is { IsOpen: true }, what: "the challenges");
        var window = CoreWindowManager.GetWindow<UI_Window_SeasonPassChallenges>()!;
        string me = UserManager.Me!.UUID;
        // Finds the player by id and runs on the server in both cases, so it must not call
        // OnServer itself. With a connection the client hears of the progress by message, and
        // without one it has to load it.
        void Gather() =>
            Part<Season>().Count(Part<Players>().Find(me)!, AchievementActionType.GainItem, 30, tags: AchievementTag.Harvest);
        if (isLost)
            LoseConnection(Gather);
        else
            OnServer(Gather);
        // The challenge brings 8 of the 10 points of the first tier. Its row must also leave the
        // list, since it is no longer open.
        Until(() => window.SceneObject.FindBelow("Next")!.FindBelow("Progress")!.Get<Label>()!.Text == "8/10", what: "the points");
        Assert.DoesNotContain(window.GetAllInChildren<UI_LazyListItem_SeasonPassChallenges>(), static row => row.Data?.DefId == Thirty);
    }

    /// <summary>When the connection is back, the game loads the season again, and sends what the player bought without a connection.</summary>
    [Fact]
    public void A_tier_that_is_bought_while_the_season_loads_stays_filled()
    {
        Arrive();
        Until(static () => SeasonPassManager.instance.OrNull()?.SeasonPass is not null, what: "the season");
        GetPassAndStarFragments();
        var season = SeasonPassManager.instance!.SeasonPass!;
        // Each round buys the next tier, a little later into a running load, so the answer can
        // come before, during or after it. Six tiers of at most 10 star fragments need 60 of the
        // 100.
        for (int frames = 0; frames < 6; frames++)
        {
            var tier = season.CurrentTier!;
            var load = SeasonPassManager.instance.LoadSeasonPass();
            Frames(frames);
            Assert.True(Await(SeasonPassXtHandler.PurchaseTierRequest(tier.TierNumber, tier.UnlockCost, tier.LocalRequiredAuraPoints, tier.DefId,
                season.DefId))!.Success);
            Await(load);
            // A load that began before the purchase may carry older points, and these must not
            // empty the tier again.
            Assert.True(tier.IsCompleted, $"after {frames} frames");
        }
    }

    /// <summary>Lets a challenge be about one thing only.</summary>
    private ChallengeFacts AskAbout(string id, string thing, params AchievementTag[] tags) => OnServer(() =>
    {
        var challenges = Part<WorldFacts>().Season!.Challenges;
        int at = challenges.FindIndex(known => known.Id == id);
        // Week 1 makes the challenge open in the third week. The tags are replaced as well, and
        // without any, the thing alone decides.
        return challenges[at] = challenges[at] with { Week = 1, Things = [thing], Tags = [.. tags] };
    });

    [Fact]
    public void What_players_dig_up_counts_for_a_challenge_about_it()
    {
        const string clay = "50425";
        StartGame();
        // The visitor must be in this land, because the dig spot is looked up in the player's own
        // room.
        Visitor(level: LevelDefDefines.FERNHOLLOW);
        var challenge = AskAbout(Thirty, clay);
        OnServer("Friend", player =>
            Part<Harvest>().Gather(player, player.Room!.Things.Single(static thing => thing.Id == "fernhollow_dig1")));
        // One digging does not always give the same amount, so 1 and 2 are both right.
        Assert.InRange(OnServer("Friend", player => Part<Season>().CountOf(player.Uuid, 0, challenge)), 1, 2);
    }

    /// <summary>A riddle can be solved only once, but a challenge about it comes back each season.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_challenge_can_be_about_one_riddle(bool wasSolvedBefore)
    {
        StartGame();
        var guest = Visitor();
        var (riddle, known) = Part<WorldFacts>().Riddles.First();
        var challenge = AskAbout("54621", riddle, AchievementTag.Enigma);
        OnServer("Friend", player =>
        {
            // Whoever solved the riddle before simply owns it. The others get its sketches and
            // combine them, which counts at once.
            foreach (string found in wasSolvedBefore ? [riddle] : known.Sketches)
                Part<Goods>().Give(player.Uuid, found, 1);
            if (!wasSolvedBefore)
                Part<Inspirations>().Combine(player, new InspirationCombineRequest([.. known.Sketches]));
        });
        // Nothing happens to a riddle that is solved already, so the change of land has to make
        // the server count it for this season.
        if (wasSolvedBefore)
            GoTo(guest, LevelDefDefines.MARKETPORT);
        Assert.Equal(1, OnServer("Friend", player => Part<Season>().CountOf(player.Uuid, 0, challenge)));
    }
}
