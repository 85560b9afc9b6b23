/*
 * Follows new players through their first quests on the island and checks how the weekend event
 * with its lanterns gets along with the lighthouse quest. The date decides whether Vesper is
 * there, so ArriveOn sets it and then leaves the island and enters it again. From there a test
 * typically jumps to an objective on the server, waits until the client shows it, and moves on
 * with TalkTo or Report. Main tells which quest comes first at the moment, whereas Objective
 * follows the lighthouse even while Main is the lanterns. Accounts that are new take another way:
 * MakeNewPlayer prepares them on the server before they log in through the window.
 */
using System.Globalization;
using Talker = global::Interaction;

namespace Tamsel.Stories.Tests;

/// <summary>What new players do first. On some days there is more to see, but it must never be in their way.</summary>
public class FirstHourTests : WorldTest
{
    private const string Lighthouse = QuestDefDefines.QUEST_DARKLIGHTHOUSE, Lanterns = "53859";
    /// <summary>
    /// Socks and Bell are list numbers of side quests, as Give and Report take them. Puzzles is an
    /// index into the entries of the quest summary.
    /// </summary>
    private const int Socks = 0, Bell = 3, Puzzles = 4;

    private static QuestManager Quests => QuestManager.instance!;

    private static string? Main => Quests.PrimaryQuest?.DefId;

    /// <summary>
    /// Needs a QuestManager, so it is for use after an arrival. It names the lighthouse itself and
    /// so keeps its meaning when another quest is the main one.
    /// </summary>
    private static int Objective => Quests.ObjectiveOf(Lighthouse, -1);

    /// <summary>
    /// Looked up anew at each use, because Vesper comes and goes with the date. It is null while no
    /// spawner has this id.
    /// </summary>
    private static Talker? Vesper => Objects.All<ActorNPCSpawner>().Find(static one => one.actorNPCDefID == "53631").OrNull()?.Get<Talker>();

    /// <summary>The new player has shaped their creature, and hasn't been on the island yet.</summary>
    private void MakeNewPlayer() => OnServer(() =>
    {
        var account = Part<Accounts>().ByEmail(SeedAccounts.New)!;
        Part<PlayerQuests>().GiveFirst(account);
        Part<Accounts>().Wear(account.Uuid, Part<Items>().FindByDef(account.Uuid, ItemType.AvatarLook, "1929")!.Id);
        Part<Accounts>().AddFlags(account.Uuid, AccountPendingFlag.CustomizationCompleted);
    });

    /// <summary>The island begins its events when players come there.</summary>
    private void ArriveOn(DateOnly day)
    {
        Arrive();
        // The date is set after the first arrival, so the trip to the port and back makes a second
        // arrival that falls on the new day.
        SetDate(day);
        Travel(LevelDefDefines.MARKETPORT);
        Travel(Island);
    }

    /// <summary>Talks to somebody and always gives the same answer. Closes news such as the end of the season, which the new date brings.</summary>
    private void TalkTo(SceneObject who, string answer = "Answer0")
    {
        Avatar_Local.instance!.Teleport(who.Transform.Position + 1.6f * who.Transform.Forward, Quaternion.Identity);
        Run(1);
        who.Get<Talker>()!.Interact();
        // The dialog must be seen open first, because the loop below takes a closed dialog for the
        // end of the talk.
        Until(static () => UI_Window_Dialog.IsInstantiatedAndOpen, what: $"the talk with {who.Name}");
        Until(() =>
        {
            if (!UI_Window_Dialog.IsInstantiatedAndOpen)
                return true;
            CoreWindowManager.CloseWindow<UI_Window_OkPopup>();
            if (CoreWindowManager.GetWindow<UI_Window_Dialog>().OrNull() is { } talk)
                _ = talk.IsWaitingForNext ? Hand.Press("NextButton") : talk.IsWaitingForAnswer && Hand.Press(answer);
            // A press doesn't end the wait, only the closed dialog does, so the talk can have any
            // number of lines and questions within the time limit.
            return false;
        }, 60, $"the end of the talk with {who.Name}");
        // Callers often check next that something has not changed. The extra time lets a wrong
        // change show itself before that.
        Run(1);
    }

    private void Report(int list, int objective)
    {
        // Names the quest, because the lighthouse need not be the main quest when this is called.
        var found = OnServer(player => QuestPlaces.Of(player.Room!, list, objective, task: 0, Lighthouse));
        Avatar_Local.instance!.Teleport(found.position + Vector3.UnitX, Quaternion.Identity);
        Until(() => OnServer(player => Vector3.Distance(player.Place.Position, found.position)) < 6, what: found.name);
        WorldXtHandler.RequestWorldObjectInteractionFinish(found.uuid);
    }

    [Fact]
    public void Players_who_leave_in_their_first_minute_have_all_buttons_elsewhere()
    {
        Scenes.Load("Splash");
        UntilMainMenu();
        MakeNewPlayer();
        LogInByWindow(SeedAccounts.New);
        GameTutorialController.IsOn = true;
        UntilIn(Island);
        static bool HasMap() => CoreWindowManager.GetWindow<UI_Window_HUD>()!.WorldMapButtonEnabler is { Enabled: true };
        Until(static () => !HasMap() && !OnboardingOutroController.OnboardingOutroInProgress, 60, "the few buttons");
        Run(1);
        // The keys of the other buttons are off, too.
        foreach (var (key, window) in new[]
        {
            (Key.N, nameof(UI_Window_Notifications)), (Key.K, nameof(UI_Window_Inspirations)), (Key.U, nameof(UI_Window_AstralShop_v2)),
        })
        {
            Press(key);
            // The key may only have started to load its window, so one that is still loading
            // counts as a failure, too.
            Assert.False(CoreWindowManager.ExistsOrIsLoading(window), window);
        }
        Travel(LevelDefDefines.MARKETPORT);
        Assert.True(HasMap());
        OnServer(() => Part<PlayerQuests>().Give(Part<Players>().All.Single(), QuestDefDefines.QUEST_FIRSTSTEPS, -1, 1));
        Until(static () => MinimapManager.instance!.minimapBlips.Any(static blip => blip.blipType == EBlipType.MainQuest), what: "the way back");
        Travel(Island);
        // On the first visit the map button was missing. The pause gives it time to vanish again,
        // in case the return were treated like that first visit.
        Run(3);
        Assert.True(HasMap());
    }

    [Fact]
    public void Players_can_put_off_the_lanterns_and_do_them_later()
    {
        ArriveOn(new DateOnly(2027, 5, 1));
        OnServer(player => Part<PlayerQuests>().Give(player, Lighthouse, -1, 7));
        Until(() => Quests.GetQuestCompleted(Lighthouse));
        // Those who can't fly couldn't hear of the event, so nothing waits for that.
        Assert.False(IsSentAway());
        // Vesper gives them wings.
        TalkTo(Vesper!.SceneObject, "Answer1");
        // Answer1 has turned the lanterns down, and the wings came all the same. The talk below
        // uses Answer0, which takes the lanterns on.
        Assert.True(UserManager.Me!.HasWings(true));
        Assert.False(IsSentAway());
        Assert.NotEqual(Lanterns, Main);
        TalkTo(Vesper!.SceneObject);
        Until(() => Main == Lanterns, what: "the lanterns");

        // On the next weekend, players choose again.
        SetDate(new DateOnly(2027, 5, 8));
        Travel(LevelDefDefines.MARKETPORT);
        Travel(Island);
        Run(3);
        Assert.True(IsSentAway());
        Assert.NotEqual(Lanterns, Main);

        static bool IsSentAway() => Quests.SendsToIntroduction(static (_, _) => { });
    }

    [Fact]
    public void What_the_lighthouse_lacks_can_be_found_while_players_catch_lanterns()
    {
        ArriveOn(new DateOnly(2027, 5, 1));
        Until(() => Main == Lighthouse);
        OnServer(player => Part<PlayerQuests>().Give(player, Lighthouse, -1, 5));
        Quests.QueensQuestEventAdd();
        Travel(LevelDefDefines.FERNHOLLOW);
        Until(() => Main == Lanterns);
        Until(static () => IsThere("Lens", "Hidden") && IsThere("Chest", "Hidden"), what: "what is hidden");
        // Signs lead only to what the main quest needs.
        Assert.False(IsThere("Lens", "Shown"));

        // False for an object that is missing as well as for one that is switched off, so a wait
        // for it also covers the time in which the land loads.
        static bool IsThere(string name, string part) => Objects.Find(name)?.FindBelow(part) is { Active: true };
    }

    /// <summary>
    /// A Tuesday, a Saturday and a Sunday. On the first, Vesper is away; on the others players talk
    /// to her before anybody else, and must still get their wings from Wick later.
    /// </summary>
    [Theory, InlineData("2027-05-04"), InlineData("2027-05-01"), InlineData("2027-05-02")]
    public void Players_get_their_wings_whoever_they_talk_to_first(string date)
    {
        var day = DateOnly.Parse(date, CultureInfo.InvariantCulture);
        bool isWeekend = day.DayOfWeek is DayOfWeek.Saturday or DayOfWeek.Sunday;
        OnServer(() =>
        {
            // The seeded account owns the wings already, so they are taken away before it arrives.
            // The item has to be there, as the lookup is expected to find it.
            var items = Part<Items>();
            items.Remove(items.FindByDef(Part<Accounts>().ByEmail(SeedAccounts.Ready)!.Uuid, ItemType.Unlock, CraftableItemDefDefines.UNLOCK_WINGS)!);
        });
        ArriveOn(day);
        Until(() => Main == Lighthouse && Objective == 0);
        Assert.False(UserManager.Me!.HasWings(true) || InventoryHelperManager.instance!.HasUnlockedWings);
        Assert.Equal(isWeekend, Vesper.Exists());
        if (isWeekend)
        {
            // Without wings, her lanterns are out of reach.
            TalkTo(Vesper!.SceneObject);
            Assert.Equal(Lighthouse, Main);
        }
        TalkTo(Objects.Find("Quill")!);
        Until(() => Objective == 1);
        // Objective 1 is skipped on the server. What matters are the two talks, with Quill at 0
        // and with Wick at 2, of which the second brings the wings and objective 3.
        OnServer(player => Part<PlayerQuests>().Give(player, Lighthouse, -1, 2));
        Until(() => Objective == 2);
        TalkTo(Objects.Find("Wick")!);
        Until(() => Objective == 3 && UserManager.Me!.HasWings(true), what: "the wings");
        // The choice of wings gives the wardrobe a new page.
        Until(static () => InventoryHelperManager.instance!.HasUnlockedWings, what: "the choice of wings");
        Assert.True(InventoryHelperManager.instance!.WingUnlockIsUnread);
    }

    /// <summary>A popup would only show what the player's creature wears already.</summary>
    [Fact]
    public void The_harbour_master_puts_a_cap_on_newcomers()
    {
        const string Cap = "69853";
        ArriveOn(new DateOnly(2027, 5, 4));
        Until(() => Main == Lighthouse && Objective == 0);
        TalkTo(Objects.Find("Quill")!);
        Until(() => Objective == 1);
        // Gives an unwanted popup the time to open before its absence is checked.
        Run(2);
        Assert.Contains(UserManager.Me!.ActiveAvatarLookItem!.info.clothingItems, static worn => worn.clothingItemDefID == Cap);
        Assert.False(CoreWindowManager.GetWindow<UI_Window_ItemPopup>().Exists());
        // A second talk with Quill must not hand out another cap.
        TalkTo(Objects.Find("Quill")!);
        Assert.Single(UserManager.Me.Inventory.GetItemsByDefId(Cap));
    }

    [Fact]
    public void Newcomers_meet_the_harbour_master_before_they_can_row_away()
    {
        ArriveOn(new DateOnly(2027, 5, 4));
        Until(() => Main == Lighthouse && Objective == 0);
        Run(1);
        Assert.False(IsBoatOffered());
        TalkTo(Objects.Find("Quill")!);
        Until(() => Objective == 1);
        Run(1);
        Assert.True(IsBoatOffered());

        static bool IsBoatOffered()
        {
            // Each call moves the avatar to the boat. The talk with Quill between the two calls
            // still works, because TalkTo does its own teleport.
            Avatar_Local.instance!.Teleport(new Vector3(-6.4f, 1, -28.6f), Quaternion.Identity);
            Run(1.5f);
            return InteractionManager.instance!.PrimaryInteractable.OrNull()?.Name == "Rowboat";
        }
    }

    [Fact]
    public void Players_who_row_home_too_early_are_asked_first()
    {
        Arrive();
        Until(static () => Main == Lighthouse);
        foreach (string answer in new[] { "CancelButton", "LeaveButton" })
        {
            // Runs at the start of both passes. In the second it proves that CancelButton has kept
            // the player on the island; LeaveButton then leads home.
            Assert.Equal(Island, RoomManager.instance!.CurrentLevelDefID);
            Objects.Find("Rowboat")!.Get<Talker>()!.Interact();
            Until(static () => CoreWindowManager.GetWindow<UI_Window_Dialog>().OrNull() is { IsWaitingForAnswer: true } && Hand.Press("Answer1"),
                what: "the way home");
            Until(() => KxButton.AcceptsClicks && Hand.Press($"{nameof(UI_Window_QuestIncompleteSummary)}/{answer}"), what: "the question");
            Run(1);
        }
        Until(static () => SanctuaryManager.mySanctuary, what: "home");
    }

    /// <summary>New players can give their first creature wings. The lanterns would hide the way to the story until Monday.</summary>
    [Fact]
    public void New_players_light_the_lighthouse_before_they_catch_lanterns()
    {
        ArriveOn(new DateOnly(2027, 5, 1));
        UserManager.Me!.ActiveAvatarAppearance = BaseDef.GetDefComponent<ActorInfoDefComponent>("40471")!.serializedActorInfo;
        Assert.True(UserManager.Me.HasWings(true));
        // Tried at the beginning, at the next step and before the last talk. The creature has
        // wings throughout, and still Vesper must not change the main quest.
        foreach (int objective in new[] { 0, 1, 6 })
        {
            OnServer(player => Part<PlayerQuests>().Give(player, Lighthouse, -1, objective));
            Until(() => Main == Lighthouse && Objective == objective);
            Assert.False(Quests.SendsToIntroduction(static (_, _) => { }));
            TalkTo(Vesper!.SceneObject);
            Assert.Equal(Lighthouse, Main);
        }
    }

    [Fact]
    public void A_weekend_begins_and_ends_for_players_who_are_on_the_island()
    {
        ArriveOn(new DateOnly(2027, 4, 30));
        Assert.Null(Vesper);
        // There is no travel from here on: the player stays on the island while the date moves
        // from Friday to Saturday and then to Monday, so Vesper has to come and go without a new
        // arrival.
        SetDate(new DateOnly(2027, 5, 1));
        Until(static () => Vesper.Exists(), what: "Vesper");
        TalkTo(Vesper!.SceneObject);
        Assert.True(Quests.IsQueensQuestEventIntroAvailable);
        SetDate(new DateOnly(2027, 5, 3));
        Until(static () => !Vesper.Exists(), what: "Monday");
    }

    [Fact]
    public void The_lighthouse_goes_on_while_players_catch_lanterns()
    {
        ArriveOn(new DateOnly(2027, 5, 1));
        Until(() => Main == Lighthouse);
        OnServer(player => Part<PlayerQuests>().Give(player, Lighthouse, -1, 2));
        Until(() => Objective == 2);
        Quests.QueensQuestEventAdd();
        // The main quest changes while the lighthouse stays at 2, so the new event must not cost
        // the player any progress.
        Until(() => Main == Lanterns && Objective == 2);

        // Wick still knows what the player has come for.
        TalkTo(Objects.Find("Wick")!);
        Until(() => Objective == 3 && UserManager.Me!.HasWings(true), what: "the wings");
        Assert.Equal(Lanterns, Main);

        // What is found counts for the quest to which it belongs, whatever the tracker shows.
        OnServer(player => Part<PlayerQuests>().Give(player, Lighthouse, Bell, 0));
        Report(Bell, 0);
        Until(() => Quests.ObjectiveOf(Lighthouse, Bell) == 1, what: "the bell");

        // Some talks depend on a single task of a quest.
        OnServer(player => Part<PlayerQuests>().Give(player, Lighthouse, Socks, 0));
        Report(Socks, 0);
        Until(() => Quests.IsTaskDone(Lighthouse, Socks, 0), what: "the sock");
        SetDate(new DateOnly(2027, 5, 3));
        // Monday ends the event, and the lighthouse is the main quest again, at objective 3, which
        // was reached while the lanterns were in front.
        Until(() => Main == Lighthouse && Objective == 3, 30, "Monday");
        Until(static () => QuestManager.questSummary?.All[Puzzles].current == 1, what: "the find");
    }

    [Fact]
    public void The_lighthouse_ends_with_its_own_results_while_players_catch_lanterns()
    {
        ArriveOn(new DateOnly(2027, 5, 1));
        Until(() => Main == Lighthouse);
        OnServer(player => Part<PlayerQuests>().Give(player, Lighthouse, -1, 6));
        Until(() => Objective == 6);
        Quests.QueensQuestEventAdd();
        Until(() => Main == Lanterns && Objective == 6);

        var wick = Objects.Find("Wick")!;
        Avatar_Local.instance!.Teleport(wick.Transform.Position + 2 * wick.Transform.Forward, Quaternion.Identity);
        Run(1);
        // TalkTo won't do here, as the answer changes after the first question, and a film, popups
        // and the results come along as well.
        wick.Get<Talker>()!.Interact();
        // The first answer would put off the light.
        string answer = "Answer1";
        Until(() =>
        {
            CoreWindowManager.CloseWindow<UI_Window_OkPopup>();
            Hand.Press("UI_Window_ItemPopup/ButtonA");
            // The last picture of the film stays until the player presses something.
            if (Objects.Find("GoOn").Exists())
                Hand.Hold(Key.Enter);
            else
                Hand.LetGo(Key.Enter);
            if (CoreWindowManager.GetWindow<UI_Window_Dialog>().OrNull() is { } talk)
            {
                if (talk.IsWaitingForNext)
                    Hand.Press("NextButton");
                else if (talk.IsWaitingForAnswer && Hand.Press(answer))
                    answer = "Answer0";
            }
            // Checked in each poll and not just at the end, so the wrong summary fails the test as
            // soon as a poll finds it.
            Assert.Null(CoreWindowManager.GetWindow<UI_Window_QuestIncompleteSummary>().OrNull());
            return CoreWindowManager.GetWindow<UI_Window_QuestCompleteSummary>().OrNull() is { IsOpen: true };
        }, 90, "the results");
        // A gift of the season may lie over them.
        Until(static () =>
        {
            // The popup is tried first, and the button of the summary only if there was no popup
            // to press, so at most one of them is pressed in each poll.
            _ = Hand.Press("UI_Window_ItemPopup/ButtonA") || Hand.Press("UI_Window_QuestCompleteSummary/CancelButton");
            return Main == Lanterns;
        }, what: "the lanterns again");
    }

    [Fact]
    public void Players_who_close_the_program_while_they_arrive_see_their_arrival_again()
    {
        MakeNewPlayer();
        ComeToTheIsland();
        // MakeNewPlayer has run only once, so the second arrival starts from what the server kept
        // of the first. As that one was broken off during the outro, the outro must run again.
        Restart();
        ComeToTheIsland();

        void ComeToTheIsland()
        {
            Scenes.Load("Splash");
            UntilMainMenu();
            LogInByWindow(SeedAccounts.New);
            GameTutorialController.IsOn = true;
            UntilIn(Island);
            Assert.True(OnboardingOutroController.OnboardingOutroInProgress);
        }
    }

    [Fact]
    public void Players_who_lack_wings_for_the_ring_are_led_to_Wick()
    {
        ArriveOn(new DateOnly(2027, 5, 4));
        Until(() => Main == Lighthouse && Objective == 0);
        // Objective 3 is given directly, which skips the talk at 2 in which Wick hands out the
        // wings.
        OnServer(player => Part<PlayerQuests>().Give(player, Lighthouse, -1, 3));
        Until(() => Objective == 3);
        Until(static () => IsThere("MoreWings") && !IsThere("WayToRing"), what: "the sign over Wick");
        TalkTo(Objects.Find("Wick")!);
        Until(static () => !IsThere("MoreWings") && IsThere("WayToRing"), what: "the way to the ring");

        static bool IsThere(string name) => Objects.Find(name).Exists();
    }

    [Fact]
    public void Players_who_lack_wings_for_the_lanterns_are_led_to_Vesper()
    {
        ArriveOn(new DateOnly(2027, 5, 1));
        // Sets the event and its introduction by hand, so the lanterns become the main quest
        // without a talk with Vesper, and so without the wings she gives.
        Quests.QueensQuestEventAdd();
        Quests.SetQueensQuestEventIntroAvailable(1);
        Until(() => Main == Lanterns);
        Until(static () => IsMarked("VespersWings") && !IsMarked("HotAir"), what: "the sign over Vesper");
        TalkTo(Vesper!.SceneObject);
        Until(static () => !IsMarked("VespersWings") && IsMarked("HotAir"), what: "the sign to the air");

        static bool IsMarked(string name) =>
            Objects.Find(name) is { } place && place.Children.Any(static mark => mark.FindBelow("Shown") is { Active: true });
    }
}
