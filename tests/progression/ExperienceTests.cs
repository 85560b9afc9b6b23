/*
 * Follows experience from the server to the client, the HUD and the gifts that levels bring. Tests
 * with a Visitor read the messages that "Friend" receives, while those with Arrive play as "Ready"
 * and look at labels, windows and the inventory. Gain gives experience on the server, and Expect
 * or Until then waits for what reaches the other end. Where a test needs rules of its own, it
 * writes world.json and has WorldFacts read it, or changes the content through Deliver. Received
 * is cleared where an older message could be taken for the answer.
 */
using Tamsel.Server;

namespace Tamsel.Progression.Tests;

/// <summary>Players gain experience, and others see their level.</summary>
public class ExperienceTests : WorldTest
{
    /// <summary>
    /// Gives "" when nobody of this name has a bubble, and also when the number in it is hidden. A
    /// test that needs the difference has to check for the bubble itself.
    /// </summary>
    private static string LevelOver(string name) => Objects.All<UI_ActorBubble>().Find(bubble => bubble.TargetActor.OrNull()?.ActorName == name)
        .OrNull()?.SceneObject.FindBelow("Number") is { Active: true } number ? number.Get<Label>()!.Text : "";

    /// <summary>
    /// Changes the player on the server only, so the client has to learn of it by a message.
    /// </summary>
    private void Gain(string player, int experience) => OnServer(player, known => Part<Experience>().Give(known, experience));

    [Fact]
    public void Experience_makes_levels()
    {
        var experience = Part<Experience>();
        // The result is the level, the experience within it and what the level needs. Level 1
        // needs 85, so 84 is still in it and 85 begins level 2 at 0. After the last level, 50, the
        // progress stays full at 1310 of 1310.
        Assert.Equal((1, 84, 85), experience.LevelAt(84));
        Assert.Equal((2, 0, 110), experience.LevelAt(85));
        Assert.Equal((50, 1310, 1310), experience.LevelAt(1_000_000));
    }

    [Fact]
    public void A_new_level_brings_a_gift_that_can_be_opened_once()
    {
        StartGame();
        var guest = Visitor();
        guest.Received.Clear();
        Gain("Friend", 200);
        var news = new XPUpdateServerMessage(Expect(guest, XtCmd.XPUpdate));
        // 200 - 85 - 110 = 5, so levels 1 and 2 are completed and the player has 5 in level 3.
        Assert.Equal((200, 3, 5), (news.totalXP, news.currentLevel.level, news.currentLevel.xp));
        Assert.Equal([(1, 40), (2, 40)], news.completedLevels.Select(static level => (level.level, level.reward!.rewardQuantity)));

        string[] gifts = [.. news.completedLevels.Select(static level => level.reward!.rewardItemId)];
        int before = LikesOf("Friend");
        // The client asks again, and for gifts that are somebody else's or don't exist.
        guest.Send(XtCmd.GiftRedeem, gifts[0], "1");
        guest.Send(XtCmd.GiftRedeem, gifts[0], "1");
        // Asks for three gifts at once: one that is open already, one that is new and one that
        // doesn't exist. Each gets its own answer, so with the two requests above there are 1 + 1
        // + 3 = 5.
        guest.Send(XtCmd.GiftRedeemMulti, "3", gifts[0], gifts[1], "nothing", "1");
        for (int answer = 0; answer < 5; answer++)
            Expect(guest, XtCmd.GiftRedeem);
        // Two gifts of 40 likes make 80, though the first was asked for three times. The answers
        // are awaited before, so the server has dealt with all requests by now.
        Assert.Equal(before + 80, LikesOf("Friend"));
    }

    [Fact]
    public void All_definitions_that_fit_an_action_give_experience()
    {
        StartGame();
        var guest = Visitor();
        string file = Path.Combine(DataFolder, "world.json");
        // Only the first two definitions fit. The third is about another thing, the fourth about
        // another action, and the time of the last one is over. An empty list of things or tags
        // asks for nothing.
        File.WriteAllText(file, """
            { "experienceLevels": [{ "required": 1000 }], "experience": [
              { "gives": 5, "action": 5, "things": [], "tags": [14] },
              { "gives": 2, "forEach": true, "action": 5, "things": ["7", "8"], "tags": [14, 27] },
              { "gives": 100, "action": 5, "things": ["9"], "tags": [] },
              { "gives": 100, "action": 6, "things": [], "tags": [] },
              { "gives": 100, "action": 5, "things": [], "tags": [], "when": { "start": "2001-01-01", "end": "2001-01-02" } }] }
            """);
        OnServer("Friend", player =>
        {
            Part<WorldFacts>().Read(file);
            Part<Experience>().Reward(player, AchievementActionType.Complete, 3, "8", AchievementTag.Game, AchievementTag.Gold);
        });
        // The first definition gives its 5 once. The second has forEach and gives 2 for each of
        // the 3.
        Assert.Equal(5 + 3 * 2, new XPUpdateServerMessage(Expect(guest, XtCmd.XPUpdate)).gainedXP);
    }

    /// <summary>For example, the first game of a day can bring more than the others.</summary>
    [Fact]
    public void Some_experience_comes_again_only_after_a_while()
    {
        StartGame();
        var guest = Visitor();
        string file = Path.Combine(DataFolder, "world.json");
        // The level needs 1000, so the 55 + 5 + 55 = 115 of this test don't complete it.
        File.WriteAllText(file, """
            { "experienceLevels": [{ "required": 1000 }], "experience": [
              { "id": "1", "gives": 5, "action": 10, "things": [], "tags": [] },
              { "id": "2", "gives": 50, "rest": 72000, "action": 10, "things": [], "tags": [] }] }
            """);
        OnServer(() => Part<WorldFacts>().Read(file));
        // Each pair is a number of days from today and the expected gain. At first both
        // definitions give 5 + 50, right after that the second one rests, and a day later both
        // give again.
        foreach (var (days, gained) in new[] { (0, 55), (0, 5), (1, 55) })
        {
            SetDate(DateOnly.FromDateTime(DateTime.UtcNow).AddDays(days));
            guest.Received.Clear();
            OnServer("Friend", player => Part<Experience>().Reward(player, AchievementActionType.CompleteLevel));
            Assert.Equal(gained, new XPUpdateServerMessage(Expect(guest, XtCmd.XPUpdate)).gainedXP);
        }
    }

    /// <summary>A bush can have berries and feathers, while a challenge is only about feathers.</summary>
    [Fact]
    public void Each_kind_of_thing_in_a_bush_counts()
    {
        StartGame();
        var guest = Visitor();
        guest.Received.Clear();
        string file = Path.Combine(DataFolder, "world.json");
        // Both things have the same type, but the experience and the challenge name only "8".
        File.WriteAllText(file, """
            { "experienceLevels": [{ "required": 1000 }],
              "things": {
                "7": { "type": 103, "isCounted": true, "cost": [], "yields": [] },
                "8": { "type": 103, "isCounted": true, "cost": [], "yields": [] } },
              "experience": [{ "gives": 5, "forEach": true, "action": 0, "things": ["8"], "tags": [20] }],
              "season": { "id": "9", "tiers": [], "challenges": [
                { "id": "10", "week": 1, "points": 5, "target": 9, "action": 0, "things": ["8"], "tags": [20] }] } }
            """);
        OnServer("Friend", player =>
        {
            Part<WorldFacts>().Read(file);
            Part<Harvest>().Gather(player, new Thing(new ThingFacts("bush", Thing.HarvestItem, Vector3.Zero,
                [new FindFacts("7", 3, 3, 100), new FindFacts("8", 2, 2, 100)], Seconds: 0, Range: 1, Recovery: 1)));
        });
        // Two pieces of "8" give 5 each. If the three of "7" counted as well, it would be 25.
        Assert.Equal(10, new XPUpdateServerMessage(Expect(guest, XtCmd.XPUpdate)).gainedXP);
        // The challenge has to advance by the two pieces of "8", not by one for the whole bush.
        Assert.Equal(2, new SeasonPassChallengeUpdateResponse(Expect(guest, XtCmd.SeasonPassChallengeUpdate)).progressCount);
    }

    /// <summary>
    /// Asks the server's own store, so the answer doesn't depend on what a client has heard.
    /// </summary>
    private int LikesOf(string player) => OnServer(player, known => Part<Goods>().CountOf(known.Uuid, Goods.Likes));

    [Fact]
    public void Others_have_their_level_beside_their_name()
    {
        Arrive();
        Until(() => LevelOver("Bramble").Length > 0);
        Assert.True(int.Parse(LevelOver("Bramble")) > 5);
        // "Ready" is the player of this client, who sees no level over the own head.
        Assert.Equal("", LevelOver("Ready"));
        Assert.Equal((1, 0, 85), (XPManager.instance!.PlayerLevel!.LevelNumber, XPManager.instance.PlayerLevel.TotalXP,
            XPManager.instance.PlayerLevel.RequiredXP));

        // What comes while the HUD is hidden is told in one message when the player can see it.
        var heard = new List<XPUpdateMessage>();
        CoreMessageManager.AddListener<XPUpdateMessage>(heard.Add, UserManager.Me!.UUID);
        CoreMessageManager.SendMessage(new HideHUDCommand(true));
        // Each entry is the total before, the total after and the level reached. The messages
        // bring 60 and 40, and the second one completes level 1.
        foreach (var (before, after, level) in new[] { (0, 60, 1), (60, 100, 2) })
        {
            CoreMessageManager.SendMessage(new XPUpdateServerMessage
            {
                userUUID = UserManager.Me.UUID, totalXP = after, gainedXP = after - before, currentLevel = new() { level = level, requiredXP = 85 },
                completedLevels = level == 2 ? [new() { level = 1 }] : [],
            });
        }
        // XPManager has the new level at once. Only the message to the listeners waits for the
        // HUD.
        Assert.Equal((0, 2), (heard.Count, XPManager.instance.PlayerLevel.LevelNumber));
        CoreMessageManager.SendMessage(new HideHUDCommand(false));
        Until(() => heard.Count > 0);
        // The message adds up what both brought, 60 + 40, and keeps the completed level of the
        // second.
        Assert.Equal((100, 1), (heard.Single().XPGained, heard[0].CompletedLevels.Count));
    }

    [Fact]
    public void The_hud_shows_a_new_level_and_its_reward()
    {
        Arrive();
        EndFirstSteps();
        string Number() => Objects.Find("PlayerStats")!.FindBelow("Number")!.Get<Label>()!.Text;
        Until(() => Number() == "1");
        int likes = UserManager.Me!.Likes;
        // Level 1 takes 85 of these 90, which leaves the 5/110 that the tooltip must show.
        Gain("Ready", 90);
        var creature = Avatar_Local.instance!.SceneObject;
        Until(() => creature.FindBelow("Stars") is not null, what: "the stars of the new level");
        Until(() => CoreWindowManager.GetWindow<UI_Window_ItemPopup>().OrNull() is { IsOpen: true });
        Assert.Contains(CoreWindowManager.GetWindow<UI_Window_ItemPopup>()!.GetAllInChildren<KxTextLabel>(),
            static label => label.Text == LocalizationChartData.GetString(LocalizationDefDefines.GIFT_FORLEVEL));
        Assert.Equal("2", Number());
        Assert.Equal("5/110", Objects.Find("PlayerStats")!.GetInChildren<UI_Tooltip>()!.Text);
        Assert.Contains(NotificationManager.instance!.loggedNotifications, static news => news.Text == "You Reached Level 2!");
        Press("UI_Window_ItemPopup/ButtonA");
        Until(() => !CoreWindowManager.GetWindow<UI_Window_ItemPopup>().Exists());
        // The effects hang on the creature itself, so they have to be removed from it when they
        // end.
        Until(() => creature.FindBelow("Glints") is null && creature.FindBelow("Stars") is null, what: "the end of the effects");
        Assert.Equal(likes + 40, UserManager.Me.Likes);
    }

    [Fact]
    public void What_was_gained_in_the_moment_of_a_loss_is_shown_after_the_return()
    {
        Arrive();
        var stats = Objects.Find("PlayerStats")!;
        string Number() => stats.FindBelow("Number")!.Get<Label>()!.Text;
        Until(() => Number() == "1" && CoreWindowManager.GetWindow<UI_Window_Minimap>().OrNull() is { IsOpen: true });
        // New players get no gifts before they know the keys.
        EndFirstSteps();
        Run(2);
        string me = UserManager.Me!.UUID;
        int likes = UserManager.Me.Likes, returns = 0, told = 0;
        // The inventory is refreshed after each return, so this counts the returns. The other
        // counter is for messages about the player's experience.
        CoreMessageManager.AddListener<ItemsRefreshedMessage>(_ => returns++);
        CoreMessageManager.AddListener<XPUpdateMessage>(_ => told++, me);
        // This happens on the server while the player is away. The client has to learn of the
        // level and the gift from what it gets on its return.
        LoseConnection(() =>
        {
            var player = Part<Players>().Find(me)!;
            Part<Experience>().Give(player, 90);
            StoredGifts.Push(player, [Part<StoredGifts>().Add(player.Uuid, new AmountFacts(Goods.Likes, 5), GiftFromType.SeasonPassTier)]);
        });
        Until(() => Number() == "2", what: "the new level");
        Assert.Equal("5/110", stats.GetInChildren<UI_Tooltip>()!.Text);
        // The last argument is the number of decimals that have to agree, since the ring may stop
        // a tiny bit beside the exact value.
        Assert.Equal(5 / 110f, stats.FindBelow("Ring")!.Get<KxImage>()!.FillAmount, 3);
        // The window is kept, so that the later call can tell the next gift from this one.
        object gift = NextGift(null);

        // The connection is lost again while a gift is open. The gift doesn't open a second time. When the HUD is back, it shows all
        // experience, also what was gained while the connection was lost.
        CoreMessageManager.SendMessage(new HideHUDCommand(true));
        Run(1);
        Gain("Ready", 10);
        // 90 + 10 = 100. The manager knows the new total although the HUD is hidden, and told must
        // still be 0.
        Until(() => XPManager.instance!.PlayerLevel is { TotalXP: 100 });
        LoseConnection(() => Part<Experience>().Give(Part<Players>().Find(me)!, 10));
        // Waits for the second refresh as well as for the total of 110, so that the check for
        // silence comes after the whole return.
        Until(() => returns == 2 && XPManager.instance!.PlayerLevel is { TotalXP: 110 }, what: "the second return");
        Assert.Equal(0, told);
        CoreMessageManager.SendMessage(new HideHUDCommand(false));
        Until(() => told == 1, what: "the experience");
        // 110 - 85 = 25, so the one message covers both the 10 from before the loss and the 10
        // from during it.
        Assert.Equal("25/110", stats.GetInChildren<UI_Tooltip>()!.Text);
        Press("UI_Window_ItemPopup/ButtonA");
        NextGift(gift);
        Press("UI_Window_ItemPopup/ButtonA");
        // 40 likes are for level 1 and 5 are from the season pass tier.
        Until(() => UserManager.Me.Likes == likes + 45, what: "what was in both gifts");
        // Gives a third window time to appear, in case the gift that was open during the loss
        // comes again.
        Run(2);
        Assert.False(CoreWindowManager.ExistsOrIsLoading(nameof(UI_Window_ItemPopup)));

        // Waits for an open window other than the last one and returns it. The assignment within
        // the condition makes sure that the window compared is the one returned. With null, any
        // open window will do.
        object NextGift(object? last)
        {
            object? shown = last;
            Until(() => CoreWindowManager.GetWindow<UI_Window_ItemPopup>().OrNull() is { IsOpen: true } open && !ReferenceEquals(shown = open, last),
                what: "a gift");
            return shown!;
        }
    }

    [Fact]
    public void Gifts_wait_until_the_player_has_landed_and_has_time()
    {
        Arrive();
        var me = Avatar_Local.instance!;
        // High enough that the player is still falling a second later.
        me.Teleport(me.Transform.Position + 40 * Vector3.UnitY, me.Transform.Rotation);
        OnServer("Ready", player =>
            StoredGifts.Push(player, [Part<StoredGifts>().Add(player.Uuid, new AmountFacts(Goods.Likes, 1), GiftFromType.IAP)]));
        Run(1);
        // Makes sure that the wait above has passed in the air. Otherwise the test would say
        // nothing about gifts during a fall.
        Assert.False(me.IsGrounded);
        // Somebody begins to talk to the player at the moment of the landing.
        CoreMessageManager.SendMessage(new HideHUDCommand(true));
        Until(() => me.IsGrounded);
        // The player stands on the ground now, so only the hidden HUD can hold the gift back.
        Run(1);
        Assert.False(CoreWindowManager.ExistsOrIsLoading(nameof(UI_Window_ItemPopup)));
        CoreMessageManager.SendMessage(new HideHUDCommand(false));
        Until(() => CoreWindowManager.GetWindow<UI_Window_ItemPopup>().OrNull() is { IsOpen: true });
    }

    [Fact]
    public void All_gifts_can_be_collected_at_once_while_others_wait()
    {
        Arrive();
        EndFirstSteps();
        OnServer("Ready", player =>
        {
            StoredGifts.Push(player, [.. new[] { 1, 2 }.Select(likes =>
                Part<StoredGifts>().Add(player.Uuid, new AmountFacts(Goods.Likes, likes), GiftFromType.SeasonPassTier))]);
        });
        // The number is how many gifts are left after this one has been opened. The second button
        // belongs to a gift only while another one waits, so it shows at 1 and not at 0.
        foreach (int left in new[] { 1, 0 })
        {
            Until(static () => CoreWindowManager.GetWindow<UI_Window_ItemPopup>().OrNull() is { IsOpen: true }, what: "a gift");
            Assert.Equal(left > 0, CoreWindowManager.GetWindow<UI_Window_ItemPopup>()!.SceneObject.FindBelow("ButtonBottomRight")!.Active);
            Press("UI_Window_ItemPopup/ButtonA");
            Until(() => UserManager.Me!.Inventory.GetAllOfType(ItemType.Gift).Count == left, what: "the open gift");
        }
    }

    /// <summary>Players press Escape to leave a game, and may press it again while the land loads.</summary>
    [Fact]
    public void A_gift_earned_in_a_game_is_not_closed_behind_the_loading_screen()
    {
        Arrive();
        EndFirstSteps();
        // Holds the gift back, as a running game would.
        CoreMessageManager.SendMessage(new HideHUDCommand(true));
        OnServer("Ready", player =>
            StoredGifts.Push(player, [Part<StoredGifts>().Add(player.Uuid, new AmountFacts(Goods.Likes, 1), GiftFromType.SeasonPassTier)]));
        Run(1);
        // The loading screen has to be up before the HUD comes back. In the other order, the gift
        // could open in between.
        CoreLoadingManager.ShowProgressScreen();
        CoreMessageManager.SendMessage(new HideHUDCommand(false));
        Run(2);
        // The HUD no longer holds the gift back, so the loading screen alone must do it.
        Assert.False(CoreWindowManager.ExistsOrIsLoading(nameof(UI_Window_ItemPopup)));
        CoreLoadingManager.HideProgressScreen();
        Until(static () => CoreWindowManager.GetWindow<UI_Window_ItemPopup>().OrNull() is { IsOpen: true }, what: "the gift");
    }

    [Fact]
    public void The_gift_of_a_feast_shows_after_an_older_reward()
    {
        // Both gifts are stored before the player arrives, so they wait together at the login.
        OnServer(() =>
        {
            string owner = Part<Accounts>().ByEmail(SeedAccounts.Ready)!.Uuid;
            Part<StoredGifts>().Add(owner, new AmountFacts(Goods.Likes, 5), GiftFromType.LevelUp);
            // The content no longer has this reason.
            Part<StoredGifts>().Add(owner, new AmountFacts(Goods.Likes, 7), GiftFromType.ClosedBetaGift, why: 68101);
        });
        Arrive();
        EndFirstSteps();
        foreach (int left in new[] { 1, 0 })
        {
            Until(static () => CoreWindowManager.GetWindow<UI_Window_ItemPopup>().OrNull() is { IsOpen: true }, 30, "a gift");
            // A reason that can't be found must not reach the player as a bare number.
            Assert.DoesNotContain("-1",
                CoreWindowManager.GetWindow<UI_Window_ItemPopup>()!.GetAllInChildren<KxTextLabel>().Select(static label => label.Text));
            Press("UI_Window_ItemPopup/ButtonA");
            Until(() => UserManager.Me!.Inventory.GetAllOfType(ItemType.Gift).Count == left, what: "the open gift");
        }
    }

    [Fact]
    public void Each_level_brings_its_gift_once_whatever_the_content_asks_for()
    {
        StartGame();
        var guest = Visitor();
        guest.Received.Clear();
        // One short of the 85 that level 1 needs, so from here on each single point can meet a new
        // requirement.
        Gain("Friend", 84);
        Expect(guest, XtCmd.XPUpdate);
        string file = Path.Combine(DataFolder, "world.json");
        // Easier, harder, and easier again.
        Assert.Equal([(1, 1), (0, 0), (0, 0)], new[] { 50, 1000, 87 }.Select(LevelsAndGiftsIfNeeded));

        (int, int) LevelsAndGiftsIfNeeded(int required)
        {
            // The reward stands at the second level, because the player gets it on arriving there,
            // which is when the first is completed.
            File.WriteAllText(file, $$"""
                { "experienceLevels": [{ "required": {{required}} }, { "required": 500, "reward": { "item": "2327", "count": 40 } }] }
                """);
            OnServer("Friend", player =>
            {
                Part<WorldFacts>().Read(file);
                Part<Experience>().Give(player, 1);
            });
            var levels = new XPUpdateServerMessage(Expect(guest, XtCmd.XPUpdate)).completedLevels;
            return (levels.Count, levels.Count(static level => level.reward is not null));
        }
    }

    [Fact]
    public void Players_keep_their_level_whatever_authors_ask_for_meanwhile()
    {
        StartGame();
        var guest = Visitor();
        // Level 2 with 100 - 85 = 15.
        Gain("Friend", 100);
        guest.Dispose();
        // For a while, the first level needs more, or there are no others.
        foreach (int count in new[] { 50, 1 })
        {
            // With 8500 for the first level, the player's total would only be enough for level 1.
            OnServer(() => Deliver(world =>
            {
                var levels = world["experienceLevels"]!.AsArray();
                levels[0]!["required"] = 8500;
                // Removes what follows the first entries until that many are left. There are 50
                // levels, so the first round removes none and the second leaves one.
                while (levels.Count > count)
                    levels.RemoveAt(count);
            }));
            guest = Visitor();
            // The gain makes the server work out and keep the player's progress under the changed
            // levels, which is where a level could get lost.
            Gain("Friend", 1);
            guest.Dispose();
        }
        // Delivers the content without a change, which brings the first levels back.
        OnServer(() => Deliver(static _ => { }));
        guest = Visitor();
        guest.Received.Clear();
        Gain("Friend", 1);
        var now = new XPUpdateServerMessage(Expect(guest, XtCmd.XPUpdate)).currentLevel;
        // 100 + 1 + 1 + 1 = 103, and 103 - 85 = 18. No point is lost, and the level is as before.
        Assert.Equal((2, 18), (now.level, now.xp));
    }

    [Fact]
    public void Players_hear_once_that_they_have_completed_the_last_level()
    {
        StartGame();
        var guest = Visitor();
        guest.Received.Clear();
        // The sum of all requirements is exactly what completes the last level.
        int all = Part<WorldFacts>().ExperienceLevels.Sum(static level => level.Required);
        // One point short completes levels 1 to 49. The next point completes the 50th, and a
        // further one completes nothing, though the total is still enough for it.
        Assert.Equal(49, CompletedBy(all - 1).Length);
        Assert.Equal([50], CompletedBy(1));
        Assert.Empty(CompletedBy(1));

        int[] CompletedBy(int experience)
        {
            Gain("Friend", experience);
            return [.. new XPUpdateServerMessage(Expect(guest, XtCmd.XPUpdate)).completedLevels.Select(static level => level.level)];
        }
    }

    [Fact]
    public void Who_logs_out_in_the_moment_of_a_new_level_causes_no_error()
    {
        Arrive();
        var ring = Objects.Find("PlayerStats")!.FindBelow("Ring")!.Get<KxImage>()!;
        Until(() => CoreWindowManager.GetWindow<UI_Window_Minimap>().OrNull() is { IsOpen: true });
        // This fills the ring once and then leaves it at 5 of 110, about 0.05. A value above 0.8
        // is therefore seen only in passing, while the ring moves.
        Gain("Ready", 90);
        // While the game logs out, its managers end first. The ring fills before the HUD closes, too.
        Until(() => ring.FillAmount is > 0.8f and < 1, what: "the ring to fill");
        // Called in the middle of that movement, so the HUD is still busy with the new level when
        // the managers go.
        CoreSharedUtils.CoreReset(SplashError.NONE, TamselErrorCode.Logout);
        UntilMainMenu();
    }

    [Fact]
    public void A_finger_that_stays_on_the_level_learns_how_far_the_next_one_is()
    {
        // Set before the player arrives, so that the HUD finds touch in use from its beginning.
        TouchTrial.IsOn = true;
        Arrive();
        Until(static () => Hand.PointAt("PlayerStats/Level"));
        Frames(2);
        // The button goes down and isn't released, so the text must come from holding and not from
        // a finished click.
        Hand.Hold(MouseButton.Left);
        Until(static () => UI_TooltipController.instance!.GetInChildren<UI_TooltipBody>().OrNull()?.text.Text == "0/85");
    }
}
