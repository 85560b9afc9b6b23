/*
 * Plays the quests of the lands in the full game, with the server in reach for shortcuts. Most
 * tests first end the lighthouse quest by giving its objective 7, then travel to the land, where
 * the next quest becomes the main one. Main and Objective read the state that the game has, while
 * Give and Count change that of the server, so a wait stands between a change and what relies on
 * it. Do plays a whole objective as a player would. BeginTuesday and BeginOnTheCoast bring the
 * player to the start of a quest. The other tests look at signs, arrows, maps and talks along the
 * way.
 */
namespace Tamsel.Stories.Tests;

/// <summary>The quests that follow the lighthouse. Each is played in one land.</summary>
public class LandQuestTests : WorldTest
{
    /// <summary>
    /// Def ids of quests. Tuesday belongs to Fernhollow, and Mud to Ember Coast, where it follows
    /// Tuesday.
    /// </summary>
    private const string Lighthouse = QuestDefDefines.QUEST_DARKLIGHTHOUSE, Tuesday = "58600", Mud = "58630";

    /// <summary>This task is a game with tests of its own.</summary>
    private static readonly (string, int, int) RingStatue = (Mud, 2, 0);

    /// <summary>
    /// Null while there is no main quest, for example between the quests of two lands.
    /// </summary>
    private static string? Main => QuestManager.instance!.PrimaryQuest?.DefId;

    /// <summary>
    /// The position of the current objective in the main quest, from 0. Without a main quest it is
    /// -1, which no wait for a real objective can take for a match.
    /// </summary>
    private static int Objective => QuestManager.instance!.PrimaryQuest is { } quest
        ? quest.PrimaryObjectives.IndexOf(quest.CurrentObjective.ObjectiveInfo!) : -1;

    /// <summary>Goes to the places of an objective's tasks and reports what the game reports there.</summary>
    private void Do(string quest, int objective)
    {
        Until(() => Objective == objective, what: $"objective {objective} of {quest}");
        // Copied before anything is done. With the last report the quest moves on, and then the
        // current objective has other tasks.
        int[] targets = [.. QuestManager.instance!.PrimaryQuest!.CurrentObjective.Tasks.Select(static task => task.TargetProgress)];
        for (int task = 0; task < targets.Length; task++)
        {
            if ((quest, objective, task) == RingStatue)
            {
                // Counted on the server, without playing the game with the ring.
                OnServer(player => Part<PlayerQuests>().Count(player, quest, -1, objective, task));
                continue;
            }
            // The list is made within the server's turn, so the loop below works with a fixed set
            // of places.
            var places = OnServer(player => QuestPlaces.AllOf(player.Room!, -1, objective, task, quest).ToList());
            for (int i = 0; i < targets[task]; i++)
            {
                // Starts over when there are fewer places than needed. With one place and a target
                // of 3 it is reported three times; with five places and a target of 5, each is
                // reported once.
                var found = places[i % places.Count];
                Avatar_Local.instance!.Teleport(found.position + Vector3.UnitX, Quaternion.Identity);
                // Reports only when the server also has the player near the place, as it learns of
                // the teleport later.
                Until(() => OnServer(player => Vector3.Distance(player.Place.Position, found.position)) < 6, what: $"the way to task {task}");
                // Also catches a report that counted twice. With two places and a target of 2, the
                // doubled report of the first must leave the task open for the second.
                Assert.True(OnServer(player => Part<PlayerQuests>().IsOpen(player, quest, -1, objective, task)));
                WorldXtHandler.RequestWorldObjectInteractionFinish(found.uuid);
                // Where several things count, the same one doesn't count twice.
                if (places.Count > 1)
                    WorldXtHandler.RequestWorldObjectInteractionFinish(found.uuid);
            }
        }
    }

    /// <summary>Brings the player to Barley, whose quest follows the lighthouse.</summary>
    private void BeginTuesday()
    {
        Arrive();
        // The game must know the lighthouse quest before the server moves it on.
        Until(() => Main == Lighthouse);
        OnServer(player => Part<PlayerQuests>().Give(player, Lighthouse, -1, 7));
        Travel(LevelDefDefines.FERNHOLLOW);
        // The quest becomes the main one only in its own land, so this can't be awaited before the
        // journey.
        Until(() => Main == Tuesday);
    }

    [Fact]
    public void Both_sides_thank_players_who_hang_up_their_colours()
    {
        const string bakers = "71610", sailors = "71611";
        Arrive();
        // Only the first quest is begun here. The loop then waits for the second, which must begin
        // by itself when the first ends.
        OnServer(player => Part<PlayerQuests>().Begin(player, bakers));
        foreach (var (quest, dye) in new[] { (bakers, CraftableItemDefDefines.DYE_CORAL), (sailors, CraftableItemDefDefines.DYE_SKY) })
        {
            Until(() => Main == quest, what: "the quest");
            // Counted after the quest has begun and before its first objective, so the difference
            // of 2 is the reward of this side alone.
            int before = UserManager.Me!.Inventory.GetItemCount(dye);
            for (int objective = 0; objective < 3; objective++)
                Do(quest, objective);
            Until(() => UserManager.Me!.Inventory.GetItemCount(dye) == before + 2, what: "the thanks");
        }
    }

    /// <summary>The game sends a report again if the connection is lost before it can know that the server has heard it.</summary>
    [Fact]
    public void The_end_of_one_side_s_quest_does_not_begin_that_of_the_other_side()
    {
        const string bakers = "71610", sailors = "71611";
        Arrive();
        OnServer(player => Part<PlayerQuests>().Begin(player, bakers));
        Until(() => Main == bakers, what: "the quest");
        // Skips to the last objective. Only the end of the quest matters here.
        OnServer(player => Part<PlayerQuests>().Give(player, bakers, -1, 2));
        Do(bakers, 2);
        Until(() => Main == sailors, what: "the quest of the others");
        // Reports the last finds of the finished quest again, while the other side's quest is
        // already running.
        foreach (var thing in OnServer(player => QuestPlaces.AllOf(player.Room!, -1, 2, 0, bakers).ToList()))
            WorldXtHandler.RequestWorldObjectInteractionFinish(thing.uuid);
        Run(1);
        // If the late reports had counted for the new quest, its first task would be closed by
        // now.
        Assert.True(OnServer(player => Part<PlayerQuests>().IsOpen(player, sailors, -1, 0, 0)));
    }

    [Fact]
    public void The_sheep_of_last_week_stays_until_Wednesday()
    {
        BeginTuesday();
        var sheep = Objects.Find("FourthSheep")!.FindBelow("Guest")!;
        // Ends the quest first, so the sheep depends only on the weekday afterwards.
        OnServer(player => Part<PlayerQuests>().Give(player, Tuesday, -1, 4));
        // A Tuesday. The date after it is the Wednesday on which the sheep must be gone.
        SetDate(new DateOnly(2027, 5, 4));
        Until(() => sheep.Active, what: "the sheep on Tuesday");
        SetDate(new DateOnly(2027, 5, 5));
        Until(() => !sheep.Active, what: "Wednesday");
    }

    [Fact]
    public void Closing_the_program_s_window_asks_before_such_a_quest_begins_anew()
    {
        Arrive();
        Until(() => Main == Lighthouse);
        OnServer(player => Part<PlayerQuests>().Give(player, Lighthouse, -1, 7));
        // The second in the list, which is the one after the lighthouse.
        var quest = QuestManager.instance!.LinearQuestListData.Quests.ElementAt(1);
        Until(() => quest.IsUnlocked);
        Travel(QuestManager.SocialExpanseAreaToLevelDefId(quest.QuestSocialExpanseArea));
        Until(() => Main == quest.QuestDefId);
        // Players who have done nothing for the quest lose nothing.
        Assert.Equal("", RoomManager.LossOnLeaving);
        // One step forward is enough to have something to lose.
        OnServer(player => Part<PlayerQuests>().Give(player, quest.QuestDefId, -1, 1));
        Until(static () => RoomManager.LossOnLeaving.Length > 0, what: "something to lose");

        // Gates warn, too, and Enter doesn't leave.
        RoomManager.instance!.TeleportToLevel(LevelDefDefines.MARKETPORT, true, true, null);
        Until(static () => CoreWindowManager.GetWindow<UI_Window_YesNoPopup>().OrNull() is { IsOpen: true });
        // The focus is on No, so pressing Enter keeps the player in the land.
        Assert.Equal("NoButton", Focus.Selected.OrNull()?.Name);
        Press("UI_Window_YesNoPopup/NoButton");
        // Waits until the window isn't even opening, or the next question could be mistaken for
        // this one.
        Until(static () => CoreWindowManager.GetWindow<UI_Window_YesNoPopup>().OrNull() is not { IsOpenOrOpening: true });

        // A journey to another place of the same land loads it again, but the quest goes on.
        string here = RoomManager.instance.CurrentLevelDefID!;
        RoomManager.instance.TeleportToLevel(here, true, false, null);
        // Right after the call the old level still counts as loaded. The beginning of the journey
        // has to be seen first, or the next wait would pass before anything has happened.
        Until(static () => !RoomManager.instance!.IsLevelFinishedLoading, 20, "the journey");
        Until(static () => RoomManager.instance!.IsLevelFinishedLoading && !CoreLoadingManager.ProgressScreenIsVisible, 60, "the same land");
        // Still objective 1, so the quest hasn't begun anew.
        Until(() => QuestManager.instance!.ObjectiveOf(quest.QuestDefId, -1) == 1, what: "the same objective");

        Close();
        Press("UI_Window_YesNoPopup/NoButton");
        Until(static () => CoreWindowManager.GetWindow<UI_Window_YesNoPopup>().OrNull() is not { IsOpenOrOpening: true });
        Run(1);
        // The question doesn't wait until the player has read something else.
        UI_Window_OkPopup.QueueWindow(inMessage: "News");
        // The other window has to be open before the program is closed, as the question must come
        // in spite of it.
        Until(static () => CoreWindowManager.GetWindow<UI_Window_OkPopup>().OrNull() is { IsOpen: true });
        Close();
        // Lets time pass, so that the next call counts as a new press and not as the same one
        // reported twice.
        Run(1);
        // Whoever closes the window once more doesn't want to answer.
        GameLoop.Close();
        Assert.True(GameLoop.QuitRequested);

        // Two calls right after each other must lead to the question and not to the end of the
        // program. Only a later call, while the question is open, quits.
        void Close()
        {
            // One press of the button can be reported twice.
            GameLoop.Close();
            GameLoop.Close();
            Until(static () => CoreWindowManager.GetWindow<UI_Window_YesNoPopup>().OrNull() is { IsOpen: true });
            Assert.False(GameLoop.QuitRequested);
        }
    }

    /// <param name="way">How far from the letter the player is at the return, in metres.</param>
    [Theory, InlineData(1), InlineData(20)]
    public void What_was_found_just_before_the_connection_ended_counts_after_the_return(float way)
    {
        BeginTuesday();
        OnServer(player => Part<PlayerQuests>().Give(player, Tuesday, -1, 2));
        SceneObject? letter = null;
        // Repeats the search until an active letter is there and keeps it in the variable for the
        // steps below.
        Until(() => (letter = Objects.Find("TuesdaysLetters")?.Children.FirstOrDefault(static one => one.Name == "Letter" && one.Active)).Exists());
        Avatar_Local.instance!.Teleport(letter!.Transform.Position + Vector3.UnitX, Quaternion.Identity);
        Run(2);
        // The game notices the end only in its next frame.
        OnServer(static player => player.Session.End("Test"));
        // The server has ended the session, but no frame has run since. So the letter is found
        // while the game still takes the connection for alive, and the report has to be made up
        // for later.
        letter.FindBelow("Work")!.Get<GraphOwner>()!.StartGraph();
        // Moves the player before the return. At 20 metres the server sees someone far from the
        // letter, and the find has to count all the same.
        Avatar_Local.instance.Teleport(letter.Transform.Position + new Vector3(way, 4, 0), Quaternion.Identity);
        UntilReturned();
        Until(static () => QuestManager.instance!.PrimaryQuest!.CurrentObjective.Tasks[0].CurrentProgress == 1, what: "the letter");
    }

    [Fact]
    public void They_follow_each_other_and_begin_anew_if_the_player_leaves_the_land()
    {
        Arrive();
        Until(() => Main == Lighthouse);
        OnServer(player => Part<PlayerQuests>().Give(player, Lighthouse, -1, 7));
        var log = QuestManager.instance!.LinearQuestListData;
        // Copied, as the log changes while its quests are played. Quests without a land are left
        // to the loop further down.
        foreach (var quest in log.Quests.Where(static quest => quest.QuestSocialExpanseArea != SocialExpanseArea.NONE).ToArray())
        {
            Until(() => quest.IsUnlocked, what: $"{quest.QuestName} in the log");
            string land = QuestManager.SocialExpanseAreaToLevelDefId(quest.QuestSocialExpanseArea);
            // Unlocked doesn't mean begun: the quest waits until the player is in its land.
            Assert.NotEqual(quest.QuestDefId, Main);
            // A journey is needed only if the quest before belonged to another land.
            if (RoomManager.instance!.CurrentLevelDefID != land)
                Travel(land);
            Until(() => Main == quest.QuestDefId, what: quest.QuestName);
            // A quest can add a scene to its land.
            Assert.Equal(quest.QuestSocialExpanseArea == SocialExpanseArea.FOREST, Scenes.Find("TuesdaySky") is not null);
            // Neither may be there before the land's quest is done. The thanks are awaited at its
            // end.
            if (quest.QuestSocialExpanseArea == SocialExpanseArea.FOREST)
                Assert.Equal((false, false), (Objects.Find("Birds").Exists(), Objects.Find("BarleysThanks").Exists()));
            Until(static () => Objects.All<UI_QuestGiverIconography>().Count == 1, what: "the sign over whoever has the quest");
            // Plays one objective and then leaves. After the return the loop below waits for
            // objective 0 again, which shows that the quest has begun anew.
            Do(quest.QuestDefId, 0);
            Until(() => Objective == 1);
            Travel(Island);
            Travel(land);
            Until(() => Main == quest.QuestDefId);
            int likes = UserManager.Me!.Likes;
            // The last objective isn't played, since reaching it ends the quest. Of five
            // objectives, Do plays 0 to 3.
            for (int objective = 0; objective < QuestManager.instance!.PrimaryQuest!.PrimaryObjectives.Count - 1; objective++)
                Do(quest.QuestDefId, objective);
            Until(() => quest.IsCompleted, what: $"the end of {quest.QuestName}");
            if (quest.QuestSocialExpanseArea == SocialExpanseArea.FOREST)
                Until(static () => Objects.Find("BarleysThanks").Exists(), what: "the thanks for all quests of the land");
            // At least 90, because other things can bring likes in the meantime.
            Until(() => UserManager.Me!.Likes >= likes + 90, what: "the reward");
            // The finished quest must also be stored in the inventory, and not only be shown as
            // complete in the log.
            Assert.Contains(quest.QuestDefId, UserManager.Me!.Inventory.GetItemByDefId(ListDefDefines.QUESTLOG)!
                .GetComponent<SocialExpanseLinearGenericQuestsCompletionItemComponent>()!.completedQuests);
        }
        // The last quests belong to no land.
        while (log.CurrentAvailableQuest is { } quest)
        {
            OnServer(player => Part<PlayerQuests>().Give(player, quest.QuestDefId, -1, 3));
            Until(() => quest.IsCompleted, what: $"the end of {quest.QuestName}");
        }
        // In the next land, the small jobs of the day take the place of the quests.
        Travel(Island);
        const string Home = QuestDefDefines.QUEST_LIGHTOFYOUROWN;
        Until(static () => Main == Home);
        // Ends the quest at home as well, so that nothing keeps the hint from its place.
        OnServer(player => Part<PlayerQuests>().Give(player, Home, -1, 2));
        Travel(LevelDefDefines.MARKETPORT);
        Until(static () => CoreWindowManager.GetWindow<UI_Window_HUD>().OrNull()?.SceneObject.FindBelow("NoQuest")!.FindBelow("Hint")!.Active == true,
            what: "the hint");
    }

    [Fact]
    public void Barley_has_one_lock_pick_a_day_for_the_player_who_asks()
    {
        Arrive();
        Travel(LevelDefDefines.FERNHOLLOW);
        var guest = Visitor(level: LevelDefDefines.FERNHOLLOW);
        var hat = Objects.Find("Barley")!.FindBelow("Pick")!.Get<NetworkedObjectInfo>()!;
        // The server has to have the guest at the hat before the guest asks.
        Move(guest, hat.Transform.Position, 0);
        Run(3);
        // Sorted by name, so both readings have the same order. The guest, who asks, comes first
        // in it.
        int[] Picks() => OnServer(() => Part<Players>().All.OrderBy(static player => player.Name)
            .Select(player => Part<Goods>().CountOf(player.Uuid, "8372")).ToArray());
        int[] before = Picks();
        Assert.Equal(2, before.Length);
        // Asks twice on the same day. Only one pick may come of it, and none for the player who
        // just stands in the land.
        for (int i = 0; i < 2; i++)
            guest.Send(XtCmd.WorldObjectActionFinish, hat.uuid, "0");
        Run(2);
        Assert.Equal([before[0] + 1, before[1]], Picks());
    }

    [Fact]
    public void Barley_speaks_of_lock_picks_even_after_a_film()
    {
        BeginTuesday();
        OnServer(player =>
        {
            // Takes away all picks, so that the single one at the end can only come from Barley.
            Part<Goods>().Take(player, Goods.Lockpicks, Part<Goods>().CountOf(player.Uuid, Goods.Lockpicks));
            Part<PlayerQuests>().Give(player, Tuesday, -1, 3);
        });
        Until(() => Objective == 3);
        var barley = Objects.Find("Barley")!;
        Avatar_Local.instance!.Teleport(barley.Transform.Position + 1.6f * barley.Transform.Forward, Quaternion.Identity);
        Run(1);
        barley.GetInChildren<global::Interaction>(inactive: true)!.Interact();
        Until(static () => DialogueTreeController.IsPlayerInTalk);
        bool hasBegun = false, hasSeenFilm = false;
        // The condition also plays the talk: each time it is asked, it notes what is to be seen,
        // presses at most one button and then tells whether the talk is over.
        Until(() =>
        {
            // Once true, both stay true, so the check below knows what has happened before and not
            // only what is open now.
            hasBegun |= UI_Window_Dialog.IsInstantiatedAndOpen;
            hasSeenFilm |= CinematicManager.instance!.IsCutsceneActive;
            // While the film loads, a key could open a window in front of it.
            Assert.True(!hasBegun || hasSeenFilm || HideHUDCommand.Hidden, "The HUD came back before the film.");
            // Skips the film if that is possible. Otherwise it goes on to the next line or gives
            // the first answer, but only when the talk waits for it.
            if (!Hand.Press("SkipButton") && CoreWindowManager.GetWindow<UI_Window_Dialog>().OrNull() is { } talk)
                _ = talk.IsWaitingForNext ? Hand.Press("NextButton") : talk.IsWaitingForAnswer && Hand.Press("Answer0");
            return !DialogueTreeController.IsPlayerInTalk;
        }, 60, "the end of the talk");
        Until(() => OnServer(player => Part<Goods>().CountOf(player.Uuid, Goods.Lockpicks)) == 1, what: "the pick");
    }

    [Fact]
    public void The_common_tears_are_back_after_Tuesdays_quest()
    {
        const string home = QuestDefDefines.QUEST_LIGHTOFYOUROWN;
        void Give(string quest, int objective) => OnServer(player => Part<PlayerQuests>().Give(player, quest, -1, objective));
        Arrive();
        Until(() => Main == Lighthouse);
        // Ends the lighthouse and the quest at home beforehand, so only Tuesday's quest can have
        // to do with the tears.
        Give(Lighthouse, 7);
        OnServer(player => Part<PlayerQuests>().Begin(player, home));
        Give(home, 2);
        Travel(LevelDefDefines.FERNHOLLOW);
        Until(() => Main == Tuesday);
        var tears = Objects.Find("CommonTears")!;
        Give(Tuesday, 1);
        // The tears must be seen to vanish first, or finding them at the end would prove nothing.
        Until(() => !tears.Active);
        Give(Tuesday, 4);
        Until(() => tears.Active, what: "the common tears");
    }

    [Fact]
    public void What_the_player_carries_is_shown_over_the_creature()
    {
        Arrive();
        // A copy on the canvas is enough to test the sign, without anything to carry.
        var sign = Assets.Load<SceneObject>("quests/trackers/CarriedSign")!.Copy(UI_ScreenSpaceTransformCanvas.instance!.SceneObject, active: true);
        Run(1);
        Assert.True(sign.Exists());
        // The sign may still be fading in, hence the tolerance of 0.2. Hidden, it must be exactly
        // 0.
        Assert.Equal(1, sign.Get<AlphaGroup>()!.Alpha, 0.2f);

        // Photos and films without names don't show it.
        CoreMessageManager.SendMessage(new HideNamebarsCommand(true));
        Frames(2);
        Assert.Equal(0, sign.Get<AlphaGroup>()!.Alpha);
        CoreMessageManager.SendMessage(new HideNamebarsCommand(false));
    }

    /// <param name="done">The task that is done already. -1 for none.</param>
    /// <param name="expected">What the character says first.</param>
    [Theory, InlineData("Quill", Island, Lighthouse, 6, -1, "51221"), InlineData("Basalt", LevelDefDefines.EMBERCOAST, Mud, 2, 0, "58459")]
    [InlineData("Barley", LevelDefDefines.FERNHOLLOW, Tuesday, 2, 0, "58434")]
    public void Characters_ask_only_for_what_is_left(string character, string land, string quest, int objective, int done, string expected)
    {
        Arrive();
        Until(() => Main == Lighthouse);
        if (land != Island)
        {
            OnServer(player => Part<PlayerQuests>().Give(player, Lighthouse, -1, 7));
            // The quest before this one belongs to another land.
            int end = QuestChartData.GetDefWithDefID(Tuesday)!.GetComponent<SocialExpanseDefComponent>()!.primaryObjectives.Count - 1;
            if (quest != Tuesday)
                OnServer(player => Part<PlayerQuests>().Give(player, Tuesday, -1, end));
            Travel(land);
            Until(() => Main == quest);
        }
        OnServer(player =>
        {
            Part<PlayerQuests>().Give(player, quest, -1, objective);
            // Counts until the task is no longer open, whatever its target is. With -1 the loop
            // doesn't run.
            while (done >= 0 && Part<PlayerQuests>().IsOpen(player, quest, -1, objective, done))
                Part<PlayerQuests>().Count(player, quest, -1, objective, done);
        });
        // The character must not be asked before the game knows the objective.
        Until(() => Main == quest && Objective == objective);
        string said = "";
        void Hear(MultipleChoiceRequestInfo line) => said = line.statement.defId;
        // Listens before the talk starts, so the first line can't be missed. The event is static
        // and would keep the handler after the test, so it is taken off below.
        DialogueTreeController.MultipleChoiceRequested += Hear;
        var place = Objects.Find(character)!.Transform;
        // In front of the character and facing its side of the talk, near enough to be heard.
        Avatar_Local.instance!.Teleport(place.Position + 1.6f * place.Forward, Quaternion.Identity);
        Run(1);
        place.SceneObject.GetInChildren<global::Interaction>()!.Interact();
        Until(() => said.Length > 0);
        DialogueTreeController.MultipleChoiceRequested -= Hear;
        Assert.Equal(expected, said);
    }

    [Fact]
    public void Players_between_two_quests_see_that_another_one_waits()
    {
        const string Home = QuestDefDefines.QUEST_LIGHTOFYOUROWN;
        Arrive();
        Until(() => Main == Lighthouse);
        OnServer(player => Part<PlayerQuests>().Give(player, Lighthouse, -1, 7));
        OnServer(player => Part<PlayerQuests>().Begin(player, Home));
        OnServer(player => Part<PlayerQuests>().Give(player, Home, -1, 2));
        Travel(LevelDefDefines.MARKETPORT);
        var hint = CoreWindowManager.GetWindow<UI_Window_HUD>()!.SceneObject.FindBelow("NoQuest")!.FindBelow("Hint")!;
        Until(() => hint.Active, what: "the hint");
        // The hint has two forms. Here the one for a waiting quest must show, and not the words
        // about small jobs.
        Assert.True(hint.FindBelow("Next")!.Active && !hint.FindBelow("Words")!.Active);
    }

    [Fact]
    public void The_star_on_the_map_of_all_lands_leads_to_Barleys_side_of_the_river()
    {
        Arrive();
        Until(() => Main == Lighthouse);
        OnServer(player => Part<PlayerQuests>().Give(player, Lighthouse, -1, 7));
        Run(1);
        // The mark's name ends with the title of the quest, so a new title breaks this lookup.
        Assert.True(Hand.Press(OpenMapOfFernhollow().FindBelow("Mark_A hole in Tuesday")!));
        Until(() => Main == Tuesday);
        Run(1);
        // A path needs points on the walkways, so both places are moved to the nearest one within
        // 2.
        Walkways.Nearest(Avatar_Local.instance!.Transform.Position, 2, out var from);
        Walkways.Nearest(Objects.Find("Barley")!.Transform.Position, 2, out var to);
        // Animals neither swim nor make long detours.
        Assert.Equal(PathStatus.Complete, Walkways.Find(from, to, [], isAnimal: true));
    }

    [Fact]
    public void The_star_on_the_map_of_all_lands_moves_on_with_the_quest()
    {
        BeginTuesday();
        // Barley sends the player from his meadow to the old stones, for light.
        OnServer(player => Part<PlayerQuests>().Give(player, Tuesday, -1, 1));
        var stones = Objects.Find("OldStones")!;
        Until(() => stones.GetAllInChildren<MinimapBlip>().Exists(static mark => mark.uiMinimapIndicator.Exists()), what: "the arrow to the stones");
        // Stands beside the stones, so on the map the player and the star must nearly coincide.
        Avatar_Local.instance!.Teleport(stones.Transform.Position + 2 * Vector3.UnitX, Quaternion.Identity);
        var land = OpenMapOfFernhollow();
        Assert.InRange(Vector3.Distance(PlaceOf("Me"), PlaceOf("Mark_A hole in Tuesday")), 0, 10);

        // Nothing on the map is nearer than the player. From afar, the star leads there, also within the land.
        Assert.True(Hand.Press(land.FindBelow("Mark_A hole in Tuesday")!));
        // Pressed from close by, the star must leave the player where the stones are.
        Run(3);
        Assert.InRange(WayLeft(), 0, 5);
        // The same press from the gate has to bring the player back to the stones.
        Avatar_Local.instance.TeleportFromMap("fernhollow_gate");
        Run(1);
        Assert.True(Hand.Press(OpenMapOfFernhollow().FindBelow("Mark_A hole in Tuesday")!));
        Until(() => WayLeft() < 5, what: "the stones");

        float WayLeft() => Vector3.Distance(Avatar_Local.instance!.Transform.Position, stones.Transform.Position);
        // Measured in the map's own coordinates, so its scale on the screen has no influence on
        // the distance.
        Vector3 PlaceOf(string mark) => land.Transform.ToLocal(land.FindBelow(mark)!.Transform.Position);
    }

    private SceneObject OpenMapOfFernhollow()
    {
        UI_Window_QuickTravel.OpenWindow();
        // An open window may not take keys yet, and a press on it would be lost.
        Until(static () => CoreWindowManager.GetWindow<UI_Window_QuickTravel>().OrNull() is { IsOpen: true } && Focus.TakesKeys, what: "the map");
        var land = Objects.All<UI_WorldMapLevelButton>().First(static button => button.Name == "Fernhollow");
        land.BtnClicked();
        // Leaves the map time to react to the click before marks are read or pressed.
        Run(1.5f);
        return land.SceneObject;
    }

    [Fact]
    public void The_large_map_also_names_a_statue_that_has_a_quest()
    {
        BeginOnTheCoast(Mud, Tuesday);
        var shown = Objects.Find("Basalt")!.FindBelow("Giver")!.FindBelow("Shown")!;
        // The tooltip hangs below the mark, so the mark must exist before its text can be read.
        Until(() => shown.Get<MinimapBlip>()!.uiMinimapBlip.Exists(), what: "the mark");
        UI_Window_ExpandedMinimap.OpenWindow();
        Until(static () => UI_Window_ExpandedMinimap.instance.OrNull() is { IsOpen: true });
        Assert.Equal("Basalt", shown.Get<MinimapBlip>()!.uiMinimapBlip!.SceneObject.GetInChildren<UI_Tooltip>()!.Text);
    }

    /// <summary>Brings the player to Ember Coast for a quest. The quests of the lands before it are done.</summary>
    private void BeginOnTheCoast(string quest, params string[] done)
    {
        Arrive();
        Until(() => Main == Lighthouse);
        OnServer(player => Part<PlayerQuests>().Give(player, Lighthouse, -1, 7));
        foreach (string before in done)
        {
            // The index of the last objective, read from the chart, so it stays right if the quest
            // gets longer.
            int end = QuestChartData.GetDefWithDefID(before)!.GetComponent<SocialExpanseDefComponent>()!.primaryObjectives.Count - 1;
            OnServer(player => Part<PlayerQuests>().Give(player, before, -1, end));
        }
        Travel(LevelDefDefines.EMBERCOAST);
        Until(() => Main == quest);
    }

    [Fact]
    public void Gale_tells_players_without_wings_why_the_air_does_not_lift_them()
    {
        // His shops are up there, too, whatever quest the player is on.
        Arrive();
        Travel(LevelDefDefines.EMBERCOAST);
        // Collects all lines, because the one that is awaited needn't be the first.
        List<string> said = [];
        void Hear(SubtitlesRequestInfo line) => said.Add(line.statement.defId);
        // Taken off again at the end, as a static event would go on calling the handler.
        DialogueTreeController.SubtitlesRequested += Hear;
        Avatar_Local.instance!.Teleport(Objects.Find("WayUp")!.Transform.Position + new Vector3(-1, 1, -1), Quaternion.Identity);
        Until(() => said.Contains("58711"), what: "Gale's words");
        DialogueTreeController.SubtitlesRequested -= Hear;
    }

    [Fact]
    public void The_arrow_leads_to_the_nearest_letter_that_is_left()
    {
        BeginTuesday();
        OnServer(player => Part<PlayerQuests>().Give(player, Tuesday, -1, 2));
        List<SceneObject> letters = [];
        // Searches again until all five letters are active, and keeps the last result for the
        // loop.
        Until(() => (letters = Objects.Find("TuesdaysLetters")?.Children.Where(static one => one.Name == "Letter" && one.Active).ToList() ?? [])
            .Count == 5);
        foreach (var letter in letters)
        {
            Avatar_Local.instance!.Teleport(letter.Transform.Position + Vector3.UnitX, Quaternion.Identity);
            // Exactly one mark, and its arrow is shown. A missing mark or a second one fails as
            // well.
            Until(() => ArrowsTo(letter).SequenceEqual([true]), what: "the arrow to a letter");
        }
        // The player still stands at the last letter. Once this is found its mark must go, and
        // among the others exactly one arrow may show.
        letters[^1].FindBelow("Work")!.Get<GraphOwner>()!.StartGraph();
        Until(() => !ArrowsTo(letters[^1]).Any() && letters.SelectMany(ArrowsTo).Count(static isShown => isShown) == 1,
            what: "the arrow to another letter");

        // One value for each mark of the letter: true if its arrow exists and is active. A letter
        // without marks gives nothing.
        static IEnumerable<bool> ArrowsTo(SceneObject letter) =>
            letter.GetAllInChildren<MinimapBlip>().Select(static mark => mark.uiMinimapIndicator.OrNull()?.SceneObject.Active == true);
    }

    [Fact]
    public void Whoever_was_caught_by_a_mud_monster_is_led_back_to_the_spears()
    {
        BeginOnTheCoast(Mud, Tuesday);
        OnServer(player => Part<PlayerQuests>().Give(player, Mud, -1, 1));
        // Each wait asks for one sign and against the other, so a moment in which both are shown
        // doesn't pass.
        Until(static () => IsMarked("ToRack") && !IsMarked("ToMonsters"), what: "the sign over the rack");
        Objects.First<QuestSpear>()!.PickedUp();
        Until(static () => IsMarked("ToMonsters") && !IsMarked("ToRack"), what: "the sign over the monsters");
        // Lets the monster hit directly, without a fight. The spear is lost, so the way must lead
        // back to the rack.
        Objects.Find("MudMonster")!.Get<QuestMudMonster>()!.ThrowHitPlayer();
        Until(static () => IsMarked("ToRack") && !IsMarked("ToMonsters"), 15, "the sign over the rack again");

        // False also if the object or its sign is missing.
        static bool IsMarked(string name) => Objects.Find(name)?.FindBelow("Shown") is { Active: true };
    }

    /// <summary>The ring of light is gone if the land has to be loaded again after a lost connection.</summary>
    [Fact]
    public void Whoever_has_lost_the_light_is_led_back_to_the_old_stones()
    {
        BeginTuesday();
        // The first task is counted on the server only, so the quest goes on as if the light had
        // been fetched while the player has none.
        OnServer(player =>
        {
            Part<PlayerQuests>().Give(player, Tuesday, -1, 1);
            Part<PlayerQuests>().Count(player, Tuesday, -1, 1, 0);
        });
        // Before the game knows of the finished task, the sign over the stones could still be the
        // one for fetching the first light.
        Until(static () => QuestManager.instance!.IsTaskDone(Tuesday, -1, 0), what: "the first light");
        Until(IsMarked, 5, "the sign over the stones");
        // Fetches the light anew, after which the stones must lose their sign.
        Objects.First<SpellBoltRefillStation>()!.OnInteract();
        Until(static () => !IsMarked(), 5, "the signs over the tears");

        // Looks for a mark of the main quest on the stones or anything below them. Other kinds of
        // marks there don't count.
        static bool IsMarked() => MinimapManager.instance!.minimapBlips.Any(static blip =>
            blip.blipType == EBlipType.MainQuest && blip.SceneObject.IsBelowOrSame(Objects.Find("OldStones")!));
    }
}
