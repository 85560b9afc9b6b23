/*
 * Plays the daily quests of Fernhollow and Ember Coast through a running game and its server. A
 * test arrives, travels to a land, then either acts as the player does, by teleports and clicks,
 * or lets the server use the quest objects directly. The answer reaches the game later, so the
 * tests poll with Until for the state of a quest's world object, the likes and the completed
 * quests in the inventory. Travel has to come before DoAll, because that works on the room in
 * which the server has the player. Tests of a new day finish the quests first and then move the
 * date, so that a reset can be told from a quest that was never done.
 */
namespace Tamsel.Stories.Tests;

/// <summary>What players can do once a day in the outer lands.</summary>
public class DailyQuestTests : WorldTest
{
    /// <summary>
    /// The same string names the hidden objects, finds the quest's world object and stands in the
    /// list of completed quests, so a change here has to suit all three lookups.
    /// </summary>
    private const string Acorns = "Daily_Acorns";
    /// <summary>
    /// Likes for one finished quest. A land with four quests brings 4 * 12 = 48. The notice that
    /// players read is searched for this number, too.
    /// </summary>
    private const int Reward = 12;

    /// <summary>
    /// Searches anew at each read, so Until can poll it. A loop over it keeps the list from its
    /// start, even while acorns vanish.
    /// </summary>
    private static List<NetworkedObjectInfo> Hidden => Objects.All<NetworkedObjectInfo>().FindAll(static thing => thing.Name == Acorns);

    /// <summary>
    /// The def id of a land is also that of an inventory item whose component holds the finished
    /// quests. Without the item or the component the result is empty, which is what a player who
    /// has done nothing should give. Sorted, because callers compare by position.
    /// </summary>
    private static string[] CompletedIn(string land) => [.. UserManager.Me!.Inventory.GetItemByDefId(land)
        ?.GetComponent<DailyQuestInteractableItemComponent>()?.DailyQuests.Keys.Order() ?? Enumerable.Empty<string>()];

    /// <summary>
    /// Goes from the land's list to the ids in it and from each of these to the quest's uuid, the
    /// form in which CompletedIn gives them. Both are sorted alike, so SequenceEqual works. Any
    /// land but Fernhollow gets the list of Ember Coast.
    /// </summary>
    private static string[] QuestsOf(string land) =>
    [
        .. ListChartData.GetDefComponentWithDefID<ListDefComponent>(land == LevelDefDefines.FERNHOLLOW ? "29327" : "29326")!.DefIDs
            .Select(static id => DailyQuestChartData.GetDefComponentWithDefID<DailyQuestDefComponent>(id)!.dailyQuestUUID).Order(),
    ];

    /// <summary>Does all daily quests of the player's land. The server has checked already that the player was there.</summary>
    private void DoAll(string land)
    {
        string[] quests = QuestsOf(land);
        OnServer(player =>
        {
            // Uses each object that bears a quest's name, since one quest can need several: the
            // six acorns share one name. The array keeps the loop valid if Use adds or removes
            // objects of the room.
            foreach (var thing in player.Room!.Script!.Objects.Values.Where(thing => quests.Contains(thing.name)).ToArray())
                Part<QuestScripts>().Use(player, player.Room, thing.uuid);
        });
    }

    private void ReadNews(string title)
    {
        string text = LocalizationChartData.GetString(title);
        // Waits for the window, its picture and the exact text together. An open window alone
        // could still be without its content or show other news.
        Until(() => CoreWindowManager.GetWindow<UI_Window_OkImagePopup>().OrNull() is { IsOpen: true } news
            && news.SceneObject.FindBelow("Picture")?.Get<KxImage>() is { Enabled: true }
            && news.GetAllInChildren<KxTextLabel>().Exists(label => label.Text == text), what: text);
        Press("UI_Window_OkImagePopup/OkButton");
    }

    [Fact]
    public void Each_day_there_are_six_acorns_and_whoever_finds_all_gets_a_reward_once()
    {
        Arrive();
        Travel(LevelDefDefines.FERNHOLLOW);
        Until(() => Hidden.Count == 6);
        // The likes at the start are kept, so the test depends only on what is added and not on
        // what the account owns.
        int likes = UserManager.Me!.Likes, found = 0;
        var quest = QuestManager.GetWorldObject(Acorns)!;
        foreach (var acorn in Hidden)
        {
            // Kept before the click, because the acorn may be gone afterwards.
            var place = acorn.Transform.Position;
            Avatar_Local.instance!.Teleport(place + Vector3.UnitY, Quaternion.Identity);
            // The teleport happens in the game, and the server learns of it later. The click waits
            // until the server, too, has the player less than 6 from the acorn.
            Until(() => OnServer(player => Vector3.Distance(player.Place.Position, place)) < 6, what: "the way to an acorn");
            // What can be clicked lies beside the acorn and not below it, hence the way over the
            // parent.
            var use = acorn.SceneObject.Parent!.FindBelow("Use")!;
            use.Get<global::Interaction>()!.Interact();
            Assert.True(use.Get<TamselAudioBehaviour>().Exists(), "The acorn is silent.");
            found++;
            // The quest's state is the number of acorns found: 1 after the first, 6 after the
            // last.
            Until(() => quest.State == found, what: $"acorn {found}");
            // A second click finds nothing more.
            WorldXtHandler.RequestWorldObjectInteractionFinish(acorn.uuid);
        }
        // Exactly 12 more, although each acorn was reported twice.
        Until(() => UserManager.Me!.Likes == likes + Reward);
        Until(static () => NotificationManager.instance!.loggedNotifications.Any(static news => news.Text.Contains($"{Reward} likes")),
            what: "the notice of the likes");
        ReadNews(LocalizationDefDefines.FOUNDALL_ACORNS);

        // The last dig spot is news too.
        var spots = Objects.All<NetworkedObjectInfo>(inactive: true).FindAll(static thing => thing.subType == Interactable.EItemType.DigSpot)
            .ConvertAll(static thing => thing.Get<Interactable>()!);
        // With all dig spots snoozing, also the inactive ones, finishing the first is enough to
        // bring the news that all are found. Nobody has to dig at each of them.
        spots.ForEach(static spot => spot.isSnoozing = true);
        InteractionManager.instance!.CurrentInteractable = spots[0];
        GCR.instance!.StartRoutine(spots[0].FinalizeInteractablePoint(false));
        ReadNews(LocalizationDefDefines.FOUNDALL_DIGS);
        Travel(Island);
        Travel(LevelDefDefines.FERNHOLLOW);
        // An empty list would also be seen while the land is still filling up, so acorns that
        // wrongly come back get time to appear before the check.
        Run(1);
        Assert.Empty(Hidden);
        // The news about the dig spots has brought no likes, and neither has the return.
        Assert.Equal(likes + Reward, UserManager.Me!.Likes);
        Assert.Equal([Acorns], CompletedIn(LevelDefDefines.FERNHOLLOW));
    }

    /// <summary>
    /// Five fish are caught in two parts. Two are used, then the land is left and loaded again,
    /// which must show 3 fish and state 2. The other three complete the quest, as 2 + 3 = 5.
    /// </summary>
    [Fact]
    public void Players_who_come_back_on_the_same_day_find_only_what_still_counts()
    {
        Arrive();
        Travel(LevelDefDefines.EMBERCOAST);
        Until(() => Fish().Count == 5, what: "all fish");
        Count(2);
        Travel(Island);
        Travel(LevelDefDefines.EMBERCOAST);
        Until(() => Fish().Count == 3, what: "the fish that are left");
        Until(() => QuestManager.GetWorldObject("Daily_Fish").OrNull() is { State: 2 }, what: "what the player has done before");
        Count(3);
        Until(() => CompletedIn(LevelDefDefines.EMBERCOAST).SequenceEqual(["Daily_Fish"]), what: "the end of the quest");
        // Whoever stays past midnight finds all of them again.
        SetDate(DateOnly.FromDateTime(CoreDateUtils.Now).AddDays(1));
        Until(() => Fish().Count == 5, what: "the fish of the next day");

        // A fish counts only while it has an Interactable below it, so the number falls from 5 to
        // 3 once two are used.
        static List<QuestScatterFish> Fish() => Objects.All<QuestScatterFish>().FindAll(static fish => fish.GetInChildren<Interactable>().Exists());

        void Count(int fish)
        {
            // Takes the ids in the game and hands only these strings to the server. Fish that are
            // used already are not in the list, so a second call picks new ones.
            string[] places = [.. Fish().Take(fish).Select(static one => one.GetInChildren<NetworkedObjectInfo>()!.uuid)];
            OnServer(player =>
            {
                foreach (string place in places)
                    Part<QuestScripts>().Use(player, player.Room!, place);
            });
            // Asks just for some progress. The exact number is up to the test: state 2 after the
            // return, the finished quest after the second call.
            Until(() => QuestManager.GetWorldObject("Daily_Fish").OrNull() is { State: > 0 });
        }
    }

    [Fact]
    public void Each_land_has_the_four_quests_of_the_world_map_and_pays_each_once_a_day()
    {
        Arrive();
        // Has to come before the likes are read, or a new level could add to the sum that is
        // checked below.
        ReachLastLevel();
        foreach (string land in new[] { LevelDefDefines.FERNHOLLOW, LevelDefDefines.EMBERCOAST })
        {
            Travel(land);
            string[] quests = QuestsOf(land);
            Assert.Equal(4, quests.Length);
            // Read anew for each land, so the rewards of the land before are part of the start
            // value.
            int likes = UserManager.Me!.Likes;
            // The second pass uses the same objects again on the same day. The expected sum stays
            // at 48 more and doesn't become 96.
            for (int time = 0; time < 2; time++)
            {
                DoAll(land);
                Until(() => CompletedIn(land).SequenceEqual(quests), what: "all quests of the land");
                Until(() => UserManager.Me!.Likes == likes + 4 * Reward, what: "the rewards");
            }
            Travel(Island);
            Travel(land);
            // After the return the quest objects are loaded anew, so a complete one shows that the
            // land also knows what was done before. The first quest by name stands for all four.
            Until(() => QuestManager.GetWorldObject(quests[0]).OrNull()?.Get<SocialExpanseDailyQuestObject>() is { IsComplete: true });
        }
    }

    /// <summary>After this, likes come only from quests. Each new level would bring some, too.</summary>
    private void ReachLastLevel() =>
        OnServer(player => Part<Store>().Run("REPLACE INTO experience (uuid, total, level, gained) VALUES (?, 0, 50, 0)", player.Uuid));

    /// <summary>
    /// Plays two days in one stay, without leaving the land. The likes rise by 48 a day, so 96 have
    /// come after the second. Each new day has to look exactly like the land before anything was
    /// done.
    /// </summary>
    [Theory]
    [InlineData(LevelDefDefines.FERNHOLLOW)]
    [InlineData(LevelDefDefines.EMBERCOAST)]
    public void Whoever_stays_past_midnight_can_do_the_quests_of_the_new_day(string land)
    {
        Arrive();
        ReachLastLevel();
        Travel(land);
        int likes = UserManager.Me!.Likes;
        // The picture of an untouched day. It holds the id, the state and the number of behaviours
        // of each quest object, so it changes with progress and also if parts come or go. Sorting
        // by name makes it independent of the order of the search.
        string atFirst = Described();
        for (int day = 1; day <= 2; day++)
        {
            DoAll(land);
            Until(() => UserManager.Me!.Likes == likes + day * 4 * Reward, what: $"the rewards of day {day}");
            // Without this wait, the comparison after the change of date could pass at once,
            // because the game might not yet show what was done.
            Until(() => Described() != atFirst, what: "what is left");
            SetDate(DateOnly.FromDateTime(CoreDateUtils.Now).AddDays(1));
            Until(() => Described() == atFirst, what: "the new day");
        }

        // The state of all daily quests in the land, and the hidden acorns, as text to compare.
        static string Described() => string.Join('\n', Objects.All<SocialExpanseDailyQuestObject>().OrderBy(static quest => quest.Name)
            .Select(static quest => $"{quest.Get<NetworkedObjectInfo>()!.uuid} {quest.Get<NetworkedObjectInfo>()!.State} "
                + quest.GetAllInChildren<Behaviour>().Count)) + $" {Hidden.Count}";
    }

    [Theory, InlineData(LevelDefDefines.FERNHOLLOW), InlineData(LevelDefDefines.EMBERCOAST)]
    public void Finds_do_not_lie_inside_stones_and_roots(string land)
    {
        Arrive();
        Travel(land);
        // Dig spots, locks to pick and whatever lies below RockFlipArrows, including those that
        // are inactive at the moment.
        var finds = Objects.All<Interactable>(inactive: true).Where(static it => it.Get<SocialExpanseDigSpot>().Exists()
            || it.Get<SocialExpanseLockpickObject>().Exists() || it.SceneObject.Parent.OrNull()?.Name == "RockFlipArrows");
        foreach (var place in finds.Select(static it => it.Transform.Position))
        {
            // Each ray goes down towards the find and ends 0.12 above it, so the ground on which
            // the find lies is no hit. The lengths are 0.48, 1.08, 1.88 and 2.88. Any hit means
            // that something covers the find.
            foreach (float above in (float[])[0.6f, 1.2f, 2, 3])
                Assert.False(Physics.Cast(new Ray(place + Vector3.UnitY * above, -Vector3.UnitY), out _, above - 0.12f,
                    ActorBase.COLLISION_LAYER_MASK, TriggerRule.Ignore), $"{place}");
        }
    }

    [Theory, InlineData("Soup"), InlineData("MudAndManners/Hand")]
    public void Nothing_stands_inside_the_terraces(string name)
    {
        Arrive();
        Travel(LevelDefDefines.EMBERCOAST);
        Until(() => Objects.Find(name).Exists(), what: name);
        var thing = Objects.Find(name)!;
        // Read before the thing is switched off, as the rays start around this place.
        var place = thing.Transform.Position;
        // The thing itself must not count as something that it stands in.
        thing.SetActive(false);
        foreach (var side in (Vector3[])[Vector3.UnitX, -Vector3.UnitX, Vector3.UnitZ, -Vector3.UnitZ])
        {
            // Half a metre to each side, a ray goes from 2 above the thing to 2 below it. It must
            // find ground, and that less than 0.3 above the thing: for a thing at height 10, it
            // runs from 12 to 8 and must hit below 10.3. No hit at all fails, too.
            Assert.True(Physics.Cast(new Ray(place + side * 0.5f + Vector3.UnitY * 2, -Vector3.UnitY), out var hit, 4,
                ActorBase.COLLISION_LAYER_MASK, TriggerRule.Ignore) && hit.Point.Y < place.Y + 0.3f, $"{side}");
        }
    }

    [Fact]
    public void Only_players_who_stay_dry_have_crossed_the_stream()
    {
        Arrive();
        Travel(LevelDefDefines.FERNHOLLOW);
        Until(() => Objects.Find("Stream").Exists(), what: "the flags");
        var stream = Objects.Find("Stream")!;
        Vector3 start = stream.FindBelow("Start")!.Transform.Position, goal = stream.FindBelow("Goal")!.Transform.Position;
        // The point in the middle is where the creature gets wet. The second visit below leaves it
        // out and jumps from start to goal.
        Visit(start, new Vector3(30.5f, 0, 21), goal);
        Until(static () => NotificationManager.instance!.loggedNotifications.Any(static news => news.Text.Contains("Wet.")),
            what: "news of wet paws");
        // Gives a wrongly finished quest time to arrive before the list is found empty.
        Run(2);
        Assert.Empty(CompletedIn(LevelDefDefines.FERNHOLLOW));
        Visit(start, goal);
        Until(() => CompletedIn(LevelDefDefines.FERNHOLLOW).SequenceEqual(["Daily_Stream"]), what: "the end of the quest");

        void Visit(params Vector3[] places)
        {
            foreach (var place in places)
            {
                Avatar_Local.instance!.Teleport(place + 0.5f * Vector3.UnitY, Quaternion.Identity);
                // Stays at each place for a while. Without it, the next teleport would follow at
                // once, and the game might notice only the last place.
                Run(1);
            }
        }
    }

    [Fact]
    public void Photos_without_names_show_no_stars_either()
    {
        Arrive();
        Travel(LevelDefDefines.EMBERCOAST);
        Until(() => Objects.Find("Soup").Exists(), what: "the soup");
        var mark = Objects.Find("Soup")!.GetInChildren<QuestSign>()!;
        // The star has to be seen first, or its absence after the command would prove nothing.
        Until(() => mark.GetInChildren<Visual>().Exists(), what: "the star");
        CoreMessageManager.SendMessage(new HideNamebarsCommand(true));
        Frames(2);
        Assert.False(mark.GetInChildren<Visual>().Exists());
        // Undoes the hiding, so that it doesn't outlast the test.
        CoreMessageManager.SendMessage(new HideNamebarsCommand(false));
    }

    [Fact]
    public void A_star_shows_where_the_late_moth_wants_to_go()
    {
        Arrive();
        Travel(LevelDefDefines.EMBERCOAST);
        Until(() => Objects.Find("MothWay").Exists(), what: "the moth");
        var way = Objects.Find("MothWay")!;
        SceneObject moth = way.FindBelow("Moth")!, lamp = way.FindBelow("Lamp")!;
        Assert.False(lamp.GetInChildren<QuestSign>().Exists());
        // Meeting the moth moves the star: before, the lamp has none, and afterwards only the lamp
        // has one.
        Avatar_Local.instance!.Teleport(moth.Transform.Position, Quaternion.Identity);
        Until(() => lamp.GetInChildren<QuestSign>().Exists(), what: "the star above the lamp");
        Assert.False(moth.GetInChildren<QuestSign>().Exists());

        // The moth doesn't follow over such a distance at once.
        Avatar_Local.instance!.Teleport(lamp.Transform.Position + new Vector3(1, 0.5f, 0), Quaternion.Identity);
        // Puts the moth above the lamp by hand, beside the player, so the quest can end without
        // the long flight.
        moth.Transform.Position = lamp.Transform.Position + 1.5f * Vector3.UnitY;
        Until(() => CompletedIn(LevelDefDefines.EMBERCOAST).SequenceEqual(["Daily_Moth"]), what: "the end of the quest");
        Assert.False(lamp.GetInChildren<QuestSign>().Exists());
    }

    /// <summary>
    /// The hint shows only if no other quest fills its place. So the small jobs of both lands are
    /// done first, then the lighthouse and the quest at home, and at last the list of linear quests
    /// is marked as complete. Only then does the missing hint depend on the jobs alone, and the
    /// next day has to bring it back.
    /// </summary>
    [Fact]
    public void The_HUD_speaks_of_small_jobs_only_while_some_are_left_today()
    {
        Arrive();
        foreach (string land in new[] { LevelDefDefines.FERNHOLLOW, LevelDefDefines.EMBERCOAST })
        {
            Travel(land);
            DoAll(land);
            Until(() => CompletedIn(land).SequenceEqual(QuestsOf(land)), what: "all quests of the land");
        }
        // Without any other quest, the hint takes their place.
        OnServer(player => Part<PlayerQuests>().Give(player, QuestDefDefines.QUEST_DARKLIGHTHOUSE, -1, 7));
        Travel(Island);
        // The quest at home must have reached the game before it is brought to its end.
        Until(static () => QuestManager.instance!.PrimaryQuest?.DefId == QuestDefDefines.QUEST_LIGHTOFYOUROWN, what: "the quest at home");
        OnServer(player => Part<PlayerQuests>().Give(player, QuestDefDefines.QUEST_LIGHTOFYOUROWN, -1, 2));
        QuestManager.instance!.LinearQuestListData.Quests.ForEach(static quest => quest.MarkAsComplete = true);
        Travel(LevelDefDefines.MARKETPORT);
        // A hint that wrongly appears may take a while, so its absence is checked only after this
        // time.
        Run(8);
        Assert.False(IsHinted());
        SetDate(DateOnly.FromDateTime(CoreDateUtils.Now).AddDays(1));
        Until(IsHinted, what: "the jobs of the next day");

        // False also while there is no HUD window, because null is not equal to true.
        static bool IsHinted() =>
            CoreWindowManager.GetWindow<UI_Window_HUD>().OrNull()?.SceneObject.FindBelow("NoQuest")!.FindBelow("Hint")!.Active == true;
    }

    [Fact]
    public void A_quest_that_ends_together_with_the_connection_is_done_after_the_return()
    {
        Arrive();
        Travel(LevelDefDefines.FERNHOLLOW);
        var quest = QuestManager.GetWorldObject(Acorns)!;
        // Makes sure that the quest is loaded and open before the connection goes.
        Until(() => quest.SceneObject.FindBelow("Open")!.Active, what: "the quest");
        // The acorns are used while the connection is being lost, so the game has to learn the
        // final state, 6, through the return.
        LoseConnection(() =>
        {
            var player = Part<Players>().Find(UserManager.Me!.UUID)!;
            foreach (var thing in player.Room!.Script!.Objects.Values.Where(static thing => thing.name == Acorns).ToArray())
                Part<QuestScripts>().Use(player, player.Room, thing.uuid);
        });
        UntilReturned();
        Until(() => quest.State == 6, what: "the end of the quest");
    }

    [Fact]
    public void Whoever_talks_at_midnight_hears_the_end_of_the_sentence()
    {
        Arrive();
        Travel(LevelDefDefines.FERNHOLLOW);
        var quest = QuestManager.GetWorldObject(Acorns)!;
        DoAll(LevelDefDefines.FERNHOLLOW);
        Until(() => quest.State == 6, what: "the end of the quest");
        var talk = Objects.Find("Squirrel")!.GetInChildren<DialogueTreeController>()!;
        talk.StartGraph();
        Until(static () => UI_Window_Dialog.IsInstantiatedAndOpen, what: "the talk");
        // The talk runs for a moment before the date changes, so midnight falls into its middle.
        Run(1);
        SetDate(DateOnly.FromDateTime(CoreDateUtils.Now).AddDays(1));
        // Time in which the new day could wrongly break off the talk.
        Run(5);
        Assert.True(talk.Exists() && talk.IsRunning && UI_Window_Dialog.IsInstantiatedAndOpen);
        // The reset was held back by the talk. Once this and its window are closed, state 0 and
        // all six acorns must come.
        talk.Stop(true);
        UI_Window_Dialog.CloseWindow();
        Until(() => quest.State == 0 && Hidden.Count == 6, what: "the new day");
    }

    /// <summary>The server sees the new date at once, but the game has to measure it first.</summary>
    [Fact]
    public void The_quests_of_the_new_day_are_there_after_the_machine_has_slept()
    {
        Arrive();
        Travel(LevelDefDefines.FERNHOLLOW);
        var quest = QuestManager.GetWorldObject(Acorns)!;
        Until(() => Hidden.Count == 6, what: "the acorns");
        DoAll(LevelDefDefines.FERNHOLLOW);
        Until(() => quest.State == 6, what: "the end of the quest");
        // Only MoveDate at first, then a second of play, and SetDate after that. In between, the
        // server can be in the new day while the game still counts in the old one.
        MoveDate(TimeSpan.FromDays(1));
        Run(1);
        SetDate(DateOnly.FromDateTime(CoreDateUtils.Now).AddDays(1));
        Until(() => quest.State == 0, what: "the new day");
    }
}
