/*
 * Plays the lighthouse quest in the client against a test server and checks what the player gets
 * to see. Typically a test arrives, puts the quest at the wanted objective with a call on the
 * server, and polls with Until until the client has heard of it, because the two sides agree only
 * after messages have passed. Then it acts through the world, the windows or the keys, and waits
 * again. Objectives count from 0; list -1 is the main line, and lists from 0 up are side quests.
 * Objective 6 is the last talk, and 7 means that the main line is done.
 */
using Tamsel.Protocol;

namespace Tamsel.Stories.Tests;

/// <summary>The quest of the lighthouse from the first talk to the lit lamp.</summary>
public class LongQuestTests : WorldTest
{
    private const string Lighthouse = QuestDefDefines.QUEST_DARKLIGHTHOUSE;

    /// <summary>
    /// Is -1 as long as there is no QuestManager, so it can be polled while a land is loading, and
    /// no wait for an objective from 0 up passes too early.
    /// </summary>
    private static int Objective => QuestManager.instance.OrNull()?.ObjectiveOf(Lighthouse, -1) ?? -1;

    private void Get(string item, int times = 1)
    {
        var scripts = Part<QuestScripts>();
        for (int i = 0; i < times; i++)
            OnServer(player => scripts.Get(player, item));
    }

    /// <summary>Goes to the place of a task and reports what the game reports there, such as the end of a talk.</summary>
    private void Do(int objective, int task = 0)
    {
        // The place is looked up in the room where the player is now, so the player must have
        // travelled to the right land before.
        var found = OnServer(player => QuestPlaces.Of(player.Room!, list: -1, objective, task));
        Avatar_Local.instance!.Teleport(found.position + Vector3.UnitX, Quaternion.Identity);
        // Teleport moves the client's avatar, and the server learns of it a little later. The wait
        // keeps the report below from overtaking the move.
        Until(() => OnServer(player => Vector3.Distance(player.Place.Position, found.position)) < 6, what: $"the way to objective {objective}");
        WorldXtHandler.RequestWorldObjectInteractionFinish(found.uuid);
    }

    /// <summary>Counts what players find in Fernhollow, without the long way there.</summary>
    private void FindWhatIsHidden()
    {
        var quests = Part<PlayerQuests>();
        for (int i = 0; i < 2; i++)
        {
            // A for loop has a single i for all its passes, so the lambda gets a copy of its own,
            // which no later pass can change.
            int task = i;
            OnServer(player => quests.Count(player, Lighthouse, -1, 5, task));
        }
    }

    [Fact]
    public void It_goes_on_in_the_next_land_without_showing_its_beginning()
    {
        Arrive();
        Until(static () => QuestManager.instance!.PrimaryQuest is not null);
        OnServer(player => Part<PlayerQuests>().Give(player, Lighthouse, -1, 4));
        Until(static () => Objective == 4);
        List<int> shown = [];
        // The listener is there before the travel, so it hears the first message of the next land.
        // It notes the objective at that moment: a tracker that showed the beginning would give 0
        // as its first entry instead of 4.
        CoreMessageManager.AddListener<PrimaryQuestAddedMessage>(_ => shown.Add(Objective));
        Travel(LevelDefDefines.MARKETPORT);
        Until(() => shown.Count > 0, what: "the quest");
        Assert.Equal([4], shown);
    }

    /// <summary>
    /// The position of an entry in the table is the number of its objective, so the entry at index
    /// 2 must take the quest from 2 to 3, and a new entry shifts those after it. Objective 4 needs
    /// two tasks and the lamp oil. Objective 5 is counted on the server, so its entry can stay in
    /// the port.
    /// </summary>
    [Fact]
    public void It_ends_the_same_over_a_slow_line_with_company_and_with_a_restart_after_each_objective()
    {
        (string Level, Action Play)[] objectives =
        [
            (Island, () => Do(0)),
            (Island, () => Get(CraftableItemDefDefines.INGREDIENT_BERRIES, 3)),
            (Island, () => Do(2)),
            (Island, () => Do(3)),
            (LevelDefDefines.MARKETPORT, () => { Do(4); Do(4, 2); Get(CraftableItemDefDefines.INGREDIENT_LAMPOIL); }),
            (LevelDefDefines.MARKETPORT, FindWhatIsHidden),
            (Island, () => Do(6)),
        ];
        using var slow = new SlowLink(Server.Address.Game, TimeSpan.FromMilliseconds(200), ServerTime);
        // Only the game port is replaced, by that of the link, so the game's messages take the
        // slow way. After a restart this is done again before the login.
        ServerAddress.Current = Server.Address with { Game = slow.Port };
        for (int at = 0; at < objectives.Length; at++)
        {
            if (at > 0)
            {
                Restart();
                ServerAddress.Current = Server.Address with { Game = slow.Port };
            }
            // Players come back to the land in which they have been.
            Scenes.Load("Splash");
            UntilMainMenu();
            LogInByWindow();
            // The login may lead to any land, so this asks only whether one is ready: the level is
            // loaded, the progress screen is gone and the avatar is built. The patterns are false
            // while an object is still missing.
            Until(() => RoomManager.instance.OrNull() is { IsLevelFinishedLoading: true } && !CoreLoadingManager.ProgressScreenIsVisible
                && Avatar_Local.instance.OrNull() is { BuildState: ActorBuildState.Built }, 60, "some land");
            if (at == 0)
            {
                // Somebody else is on the same quest, and stays where they are.
                var other = Visitor();
                other.Send(XtCmd.QuestOpen, Lighthouse);
                Expect(other, XtCmd.QuestOpen);
            }
            // At index 4 the player comes back to the island and has to go to the port; at index 5
            // they are in the port already and stay.
            if (RoomManager.instance!.CurrentLevelDefID != objectives[at].Level)
                Travel(objectives[at].Level);
            // Nothing sets the objective here, so after a restart it can only come from what the
            // server has kept.
            Until(() => Objective == at, what: $"objective {at}");
            objectives[at].Play();
            Until(() => Objective == at + 1, what: $"the end of objective {at}");
        }
        Until(() => QuestManager.instance!.GetQuestCompleted(Lighthouse));
        Until(() => UserManager.Me!.Inventory.GetItemCount("53200") == 1, what: "the reward");
        Assert.Equal(0, UserManager.Me!.Inventory.GetItemCount(CraftableItemDefDefines.INGREDIENT_LAMPOIL));
    }

    /// <summary>The notification about the end has a sound, but not if it takes the place of another one.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void Its_end_rings_once(bool hasOtherNews)
    {
        static UI_Window_SystemNotifications? News() => CoreWindowManager.GetWindow<UI_Window_SystemNotifications>();
        Arrive();
        Until(() => Objective == 0);
        OnServer(player => Part<PlayerQuests>().Give(player, Lighthouse, -1, 6));
        Until(() => Objective == 6);
        // The jump to objective 6 may bring news of its own. Without this pause, the wait below
        // could pass before that window has opened.
        Run(1);
        Until(() => !News().Exists(), what: "the end of older news");
        if (hasOtherNews)
        {
            NotificationManager.instance!.AddSystemNotification(new Notification("Rain is coming", null));
            Until(() => News().OrNull() is { IsOpen: true });
            Run(1.5f);
        }
        // Polling reads the same time again and again until the next sound, and the set keeps it
        // once. So its entries stand for sounds and not for frames.
        HashSet<double> rings = [];
        double before = LastHeard("event:/UI/Notice");
        OnServer(player => Part<PlayerQuests>().Count(player, Lighthouse, -1, 6, 0));
        // The 150 steps of 0.02, 3 in all, go on after the first sound, because a second one would
        // be the failure.
        for (int i = 0; i < 150; i++)
        {
            Frame(0.02f);
            rings.Add(LastHeard("event:/UI/Notice"));
        }
        Assert.Single(rings, at => at > before);
    }

    [Fact]
    public void Side_quests_that_were_seen_are_no_news_in_the_next_land()
    {
        Arrive();
        Until(() => Objective == 0);
        var quests = Part<PlayerQuests>();
        for (int i = 0; i < 3; i++)
        {
            int list = i;
            OnServer(player => quests.Give(player, Lighthouse, list, 0));
        }
        Until(static () => QuestManager.instance!.SecondaryQuests.Count == 3, what: "the side quests");
        // The tracker is looked up once and read again after the travel, so the test counts on the
        // HUD staying the same in the next land.
        var tracker = CoreWindowManager.GetWindow<UI_Window_HUD>()!.SceneObject.FindBelow("SideQuests")!.FindBelow("Tracker")!;
        string News() => tracker.FindBelow("Unread")!.FindBelow("Count")!.Get<KxTextLabel>()!.Text;
        Assert.Equal("3", News());
        tracker.Get<UI_QuestStepTrackerSecondary>()!.BtnClicked_SlideOutTab();
        Assert.Equal("2", News());
        // Nor is one that is done, also if the player has never looked at it.
        OnServer(player => quests.Give(player, Lighthouse, 2, 1));
        Until(() => News() == "1", what: "the end of a side quest");
        Travel(LevelDefDefines.MARKETPORT);
        // The finished quest is still one of the three. One was seen when the tab opened and one
        // is done, which leaves 1 as news.
        Until(static () => QuestManager.instance!.SecondaryQuests.Count == 3, what: "the side quests in the port");
        Assert.Equal("1", News());
    }

    /// <summary>
    /// Jumps to objective 6, places the player in front of Wick and starts the talk. It returns
    /// without waiting for the dialog, so callers poll for the window, and they use the returned
    /// object to watch the dialogue tree.
    /// </summary>
    private SceneObject BeginLastTalk()
    {
        Arrive();
        Until(() => Objective == 0);
        var quests = Part<PlayerQuests>();
        OnServer(player => quests.Give(player, Lighthouse, -1, 6));
        Until(() => Objective == 6);
        var wick = Objects.Find("Wick")!;
        Avatar_Local.instance!.Teleport(wick.Transform.Position + 2 * wick.Transform.Forward, Quaternion.Identity);
        Run(1);
        wick.Get<global::Interaction>()!.Interact();
        return wick;
    }

    [Fact]
    public void Players_who_have_not_found_everything_can_put_off_the_light()
    {
        var wick = BeginLastTalk();
        Until(static () => CoreWindowManager.GetWindow<UI_Window_Dialog>().OrNull() is { IsWaitingForNext: true } && Hand.Press("NextButton"));
        Until(static () => CoreWindowManager.GetWindow<UI_Window_Dialog>().OrNull() is { IsWaitingForAnswer: true } && Hand.Press("Answer0"));
        Until(() =>
        {
            // The result of the press is dropped, since the talk may have more lines to come and
            // only the stop of the dialogue tree is its end.
            _ = CoreWindowManager.GetWindow<UI_Window_Dialog>().OrNull() is { IsWaitingForNext: true } && Hand.Press("NextButton");
            return !wick.GetInChildren<DialogueTreeController>()!.IsRunning;
        }, what: "the end of the talk");
        Assert.Equal(6, Objective);
        Assert.False(CinematicManager.instance!.IsCutsceneActive);
    }

    /// <param name="isCutOff">Whether the connection is lost during the film.</param>
    [Theory, InlineData(false), InlineData(true)]
    public void The_last_talk_ends_with_the_rewards_and_then_with_what_was_found(bool isCutOff)
    {
        var wick = BeginLastTalk();
        // A friend has seen the film just before, and stands where players stand after it, or so that the second place is taken, too.
        var (door, beside) = (wick.FindBelow("AtTheDoor")!.Transform.Position, wick.FindBelow("BesideTheDoor")!.Transform.Position);
        Move(Visitor(), isCutOff ? (door + beside) / 2 : door, 0);
        int rewards = 0;
        // The first answer would put off the light.
        string answer = "Answer1";
        Until(() =>
        {
            if (isCutOff && CinematicManager.instance!.IsCutsceneActive)
            {
                // The flag is cleared at once, so the connection is lost a single time and not in
                // each poll during the film.
                LoseConnection();
                isCutOff = false;
            }
            if (CoreWindowManager.GetWindow<UI_Window_ItemPopup>().OrNull() is { IsOpen: true } && Hand.Press("UI_Window_ItemPopup/ButtonA"))
                rewards++;
            if (CoreWindowManager.GetWindow<UI_Window_Dialog>().OrNull() is { } talk)
            {
                if (talk.IsWaitingForNext)
                    Hand.Press("NextButton");
                else if (talk.IsWaitingForAnswer && Hand.Press(answer))
                    answer = "Answer0";
            }
            else if (Objective == 7)
            {
                // Players who press the key once too often don't begin another talk.
                Hand.Hold(Key.E);
                // Some game time passes while the key is down, as a press and release without a
                // frame between them could go unnoticed.
                Run(0.05f);
                Hand.LetGo(Key.E);
            }
            return CoreWindowManager.GetWindow<UI_Window_QuestCompleteSummary>().OrNull() is { IsOpen: true };
        }, 90, "what was found");
        Assert.InRange(Vector3.Distance(Avatar_Local.instance!.Transform.Position, Other("Friend").Transform.Position), 0.75f, 1.5f);
        // The likes have no popup of their own. The experience may also bring a new level, which has a gift.
        Assert.InRange(rewards, 1, 2);
        // A gift of the season may lie over it.
        Until(static () =>
        {
            Hand.Press("UI_Window_ItemPopup/ButtonA");
            return Hand.Press("UI_Window_QuestCompleteSummary/CancelButton");
        });
        // The talk goes on after the summary is closed, so the test waits until the tree has
        // stopped and the player has the controls back.
        Until(() => !wick.GetInChildren<DialogueTreeController>()!.IsRunning && TamselInputManager.instance!.IsGameplayActionCategoryEnabled);
        Assert.Equal(Island, RoomManager.instance!.CurrentLevelDefID);
        // She has read from her book, and doesn't do that again on the dock.
        Assert.Equal(1, OnServer(player => Part<UserVars>().Get(player.Uuid, "65100")));
    }

    /// <summary>The results take a moment to load, and the player can run off meanwhile.</summary>
    [Fact]
    public void The_next_quest_also_comes_to_players_who_run_off()
    {
        Arrive();
        Until(() => Objective == 0);
        OnServer(player => Part<PlayerQuests>().Give(player, Lighthouse, -1, 7));
        var over = Objects.Find("Wick")!.FindBelow("Over")!;
        var place = over.Transform.Position;
        Avatar_Local.instance!.Teleport(place + 12 * Vector3.UnitX, Quaternion.Identity);
        // The avatar goes 12 away, and the server has to see more than 10 before the report is
        // sent. Otherwise the report could arrive while the player still counts as near.
        Until(() => OnServer(player => Vector3.Distance(player.Place.Position, place)) > 10);
        WorldXtHandler.RequestWorldObjectInteractionFinish(over.Get<NetworkedObjectInfo>()!.uuid);
        Until(() => OnServer(player => Part<PlayerQuests>().ObjectiveOf(player, QuestDefDefines.QUEST_LIGHTOFYOUROWN, -1)) == 0);
    }

    [Fact]
    public void Players_can_go_on_if_what_they_dig_up_disappears_meanwhile()
    {
        Arrive();
        Until(() => Objective == 0);
        var hidden = Objects.Find("BuriedTin")!.FindBelow("Hidden")!;
        Until(() => hidden.Active);
        hidden.Get<global::Interaction>()!.Interact();
        // Blocked controls show that the digging has begun, so the tin disappears in the middle of
        // it and not before.
        Until(static () => !TamselInputManager.instance!.IsGameplayActionCategoryEnabled);
        // The server hears only now that the player has found the tin before.
        var quests = Part<PlayerQuests>();
        OnServer(player => quests.Give(player, Lighthouse, 4, 0));
        Until(() => !hidden.Active);
        Until(static () => CoreWindowManager.GetWindow<UI_Window_Dialog>().OrNull() is { IsWaitingForNext: true } && Hand.Press("NextButton"));
        Until(static () => TamselInputManager.instance!.IsGameplayActionCategoryEnabled);
    }

    [Fact]
    public void Socks_hang_on_things_and_not_inside()
    {
        Arrive();
        Check();
        Travel(LevelDefDefines.FERNHOLLOW);
        Check();

        static void Check()
        {
            var sock = Objects.Find("Sock")!.Transform;
            // The ray starts 1 in front of the sock and runs back towards it for 0.9, so it stops
            // 0.1 short of it. A hit means that something solid covers the sock; triggers don't
            // count.
            Assert.False(Physics.Cast(new Ray(sock.Position + sock.Forward, -sock.Forward), out _, 0.9f, ActorBase.COLLISION_LAYER_MASK,
                TriggerRule.Ignore));
        }
    }

    [Fact]
    public void What_players_dig_up_and_open_for_the_lighthouse_counts_for_the_season()
    {
        Arrive();
        Until(() => Objective == 0);
        var (quests, season) = (Part<PlayerQuests>(), Part<Season>());
        OnServer(player => quests.Give(player, Lighthouse, -1, 5));
        Travel(LevelDefDefines.FERNHOLLOW);
        Until(() => Objective == 5);
        // Unlike FindWhatIsHidden, this finishes the interactions at their places, because the
        // season has to count the digging and the opening themselves.
        Do(5);
        Do(5, 1);
        Until(() => Objective == 6);
        Assert.Equal((1, 1), (CountOf("54605"), CountOf("54614")));

        int CountOf(string id) => OnServer(player => season.CountOf(player.Uuid, season.Begin(player).Number,
            season.Facts!.Challenges.Find(challenge => challenge.Id == id)!));
    }

    [Fact]
    public void The_prize_for_finding_everything_is_a_surprise_until_the_results_show_it()
    {
        Arrive();
        Until(() => Objective == 0 && QuestManager.questSummary is not null);
        var told = new List<string?>();
        CoreMessageManager.AddListener<NotificationSentMessage>(message => told.Add(message.notification.Text));
        OnServer(player => Part<Gifts>().Give(player, "53206", GiftFromType.QuestAllComplete));
        Until(static () => QuestManager.allCompletePrizeDefId.Length > 0, what: "the prize");
        Run(1);
        Assert.DoesNotContain(told, IsAboutPrize);
        UI_Window_QuestCompleteSummary.OpenWindow(static _ => { });
        Until(static () => CoreWindowManager.GetWindow<UI_Window_QuestCompleteSummary>().OrNull() is { IsOpen: true } && !KxButton.IgnoresKeys);
        // The first Escape brings up the prize instead of ending the results, so the popup must be
        // closed before Escape can close the window below.
        Press(Key.Escape);
        Press("UI_Window_ItemPopup/ButtonA");
        Until(static () => !CoreWindowManager.GetWindow<UI_Window_ItemPopup>().Exists());
        Until(static () =>
        {
            Press(Key.Escape);
            return !CoreWindowManager.GetWindow<UI_Window_QuestCompleteSummary>().Exists();
        }, what: "the end of the results");
        Assert.Single(told, IsAboutPrize);

        static bool IsAboutPrize(string? text) => text?.Contains("Second-best telescope") == true;
    }

    [Fact]
    public void Quests_leave_the_jump_button_to_fingers()
    {
        Arrive();
        Until(() => Objective == 0);
        var quests = Part<PlayerQuests>();
        OnServer(player => quests.Give(player, Lighthouse, -1, 4));
        OnServer(player => quests.Give(player, Lighthouse, 0, 0));
        Until(() => Objective == 4 && QuestManager.instance!.SecondaryQuests.Count > 0, what: "the quests");
        TouchTrial.IsOn = true;
        var tracker = CoreWindowManager.GetWindow<UI_Window_HUD>()!.SceneObject.FindBelow("SideQuests")!.FindBelow("Tracker")!;
        tracker.Get<UI_QuestStepTrackerSecondary>()!.BtnClicked_SlideOutTab();
        Run(1);
        var jump = (Rect)Objects.Find("TouchControls")!.Find("Controls/Jump")!.Transform;
        // AreaOf gives the tracker's area as seen from the jump button, so both areas are in the
        // same coordinates when they are compared.
        Assert.False(jump.AreaOf((Rect)tracker.Transform).Overlaps(jump.Area));
    }
}
