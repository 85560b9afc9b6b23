/*
 * Checks how a weekend quest comes, pays, ends and returns, and how the island follows it with
 * lanterns, posts, signs, guests and notifications. Some tests use a bare guest that sends
 * commands and reads the server's answers, while others steer the game itself through QuestManager
 * and its scene objects. A test usually starts or arrives, sets a date relative to one Saturday,
 * and then moves the quest on with PlayerQuests.Give on the server. The game hears of such changes
 * later, so Until waits for a state to come, and Run lets time pass before a check that nothing
 * has changed.
 */
using Tamsel.Protocol;

namespace Tamsel.Stories.Tests;

/// <summary>Quests that are only there on some days.</summary>
public class EventQuestTests : WorldTest
{
    /// <summary>
    /// The id of the event's quest. Objectives 0 and 1 are played at places on the island, 2 is the
    /// state before the song, and 3 means that the quest is done for this weekend.
    /// </summary>
    private const string Lanterns = "53859";
    /// <summary>
    /// Must stay a Saturday, because the tests count from it: -1 is the Friday before, 1 the
    /// Sunday, 2 the Monday when the event is over, and 7 the next Saturday.
    /// </summary>
    private static readonly DateOnly _saturday = new(2027, 5, 1);

    /// <summary>
    /// Asks for the quest as a client would and returns the progress that the guest is then told,
    /// so a test can compare the server's view of different days.
    /// </summary>
    private string Open(Guest guest)
    {
        guest.Send(XtCmd.QuestOpen, Lanterns);
        return Told(guest);
    }

    [Fact]
    public void Players_can_do_a_weekends_quest_once_each_weekend()
    {
        StartGame();
        var guest = Visitor(SeedAccounts.Ready);
        SetDate(_saturday.AddDays(-1));
        Assert.Equal("", Open(guest));

        SetDate(_saturday);
        Assert.Equal("main: objective 0", Open(guest));
        // Single throws unless there is exactly one player, so this works only while the guest is
        // alone on the server.
        var player = OnServer(() => Part<Players>().All.Single());
        int Likes() => OnServer(() => Part<Goods>().CountOf(player.Uuid, Goods.Likes));
        // Taken once, before the first finish, so both later sums count from here: 90 after the
        // first weekend and 150 after the second, which means that the repeat brought 60.
        int before = Likes();
        Finish();
        Assert.Equal(90, Likes() - before);
        SetDate(_saturday.AddDays(1));
        // On Sunday the quest is still done. Opening it again must not start it over, as it does
        // seven days after the first Saturday.
        Assert.Equal("main: objective 3", Open(guest));

        SetDate(_saturday.AddDays(7));
        Assert.Equal("main: objective 0", Open(guest));
        Finish();
        Assert.Equal(150, Likes() - before);

        void Finish()
        {
            // Jumps straight to the end without playing the objectives, then waits for the quest
            // message that tells the guest about it.
            OnServer(() => Part<PlayerQuests>().Give(player, Lanterns, -1, 3));
            Expect(guest, XtCmd.QuestCommand);
        }
    }

    /// <param name="objective">The first is about lanterns that the wind brings back, the second about posts that are empty after a journey.</param>
    /// <param name="seconds">After this time, the same place counts again.</param>
    [Theory, InlineData(0, 13), InlineData(1, 21)]
    public void A_place_for_lanterns_counts_again_only_after_a_while(int objective, float seconds)
    {
        Arrive();
        var guest = Visitor();
        SetDate(_saturday);
        // Asks the server for a place that counts for this objective, so the test needs no fixed
        // position or id of its own.
        var lantern = OnServer(player => QuestPlaces.Of(player.Room!, -1, objective, 0, Lanterns));
        Move(guest, lantern.position, 0);
        Run(3);
        Assert.EndsWith("main: objective 0", Open(guest));
        // The game's own player is here too, so the name picks the guest as the one whose quest
        // moves.
        OnServer("Friend", player => Part<PlayerQuests>().Give(player, Lanterns, -1, objective));
        Assert.Equal($"main: objective {objective}", Told(guest));
        // Finishing the same place eight times in a row must count once: the guest hears of 1.
        // After the wait of 13 or 21 seconds, one more finish brings it to 2.
        for (int i = 0; i < 8; i++)
            guest.Send(XtCmd.WorldObjectActionFinish, lantern.uuid, "0");
        Assert.Equal("main: task 0 at 1", Told(guest));
        Run(seconds);
        guest.Send(XtCmd.WorldObjectActionFinish, lantern.uuid, "0");
        Assert.Equal("main: task 0 at 2", Told(guest));
    }

    [Fact]
    public void The_introduction_of_an_event_comes_back_with_the_event()
    {
        Arrive();
        SetDate(_saturday);
        // The player arrived before the date was set. The journey there and back makes them come
        // to the island during the event.
        Travel(LevelDefDefines.MARKETPORT);
        Travel(Island);
        var manager = QuestManager.instance!;
        Until(() => manager.IsQueensQuestEventIntroAvailable);
        // Despite the method's name, 1 marks the introduction as seen, and the next line waits
        // until it is no longer available.
        manager.SetQueensQuestEventIntroAvailable(1);
        Until(() => !manager.IsQueensQuestEventIntroAvailable);
        Travel(LevelDefDefines.MARKETPORT);
        Assert.False(manager.IsQueensQuestEventIntroAvailable);
        // This is the Sunday of the next weekend. What the player saw on the first weekend must
        // not hide the introduction now, even if they missed the Saturday.
        SetDate(_saturday.AddDays(8));
        Travel(Island);
        Until(() => manager.IsQueensQuestEventIntroAvailable);
    }

    /// <summary>Clients that log in take any list of items for the answer to their own request.</summary>
    [Fact]
    public void The_introduction_waits_for_the_end_of_a_login()
    {
        // A minute passes here in one frame. The statistics would not get their answers in time.
        LocalSaveManager.instance.SetBool("AnalyticsOptOut", true);
        StartGame();
        var guest = Enter(SeedAccounts.Ready);
        SetDate(_saturday);
        // Marks the introduction as seen on the first weekend, so that the next one has something
        // to take back. The guest's list for this change is taken below, or it would be mistaken
        // for a later one.
        OnServer(player => Part<UserVars>().Set(player, Part<WorldFacts>().Quests[Lanterns].Introduction, 1));
        Expect(guest, XtCmd.ItemListResponse);
        SetDate(_saturday.AddDays(7));
        Frame(61);
        Run(1);
        // The second that ran before gives a list sent too early the time to arrive. Only after
        // the guest goes to the island may it come.
        Assert.Null(guest.Take(XtCmd.ItemListResponse));
        GoTo(guest, Island);
        Expect(guest, XtCmd.ItemListResponse);
    }

    [Fact]
    public void A_quest_that_begins_beside_the_main_one_is_known_at_once()
    {
        StartGame();
        var guest = Visitor(SeedAccounts.Ready);
        SetDate(_saturday);
        Open(guest);
        // Empties the guest's queue of earlier lists, so that the Expect below can be met only by
        // the one that Begin causes.
        while (guest.Take(XtCmd.ItemListMoreResponse) is not null) { }
        OnServer((quests, player) => quests.Begin(player, QuestDefDefines.QUEST_LIGHTOFYOUROWN));
        Expect(guest, XtCmd.ItemListMoreResponse);
    }

    [Fact]
    public void Players_hear_of_an_events_quest_once_each_time_that_the_event_comes()
    {
        Arrive();
        Until(() => Main == QuestDefDefines.QUEST_DARKLIGHTHOUSE);
        Run(1);
        // Starts to listen after the lighthouse's quest has been announced, because that
        // notification has the same text and would be counted too.
        var told = Announcements(LocalizationDefDefines.NOTIFICATION_QUESTADDED);
        // The counts are totals since the start: one on Saturday, still one on Sunday though the
        // quest is added again, and two on the next Saturday.
        foreach (var (day, times) in new[] { (0, 1), (1, 1), (7, 2) })
        {
            SetDate(_saturday.AddDays(day));
            QuestManager.instance!.QueensQuestEventAdd();
            Run(1);
            Assert.Equal(times, told.Count);
        }
    }

    /// <summary>After a lost connection, the server repeats how far the player is.</summary>
    [Fact]
    public void Players_hear_of_the_end_of_a_quest_once()
    {
        Arrive();
        Until(() => Main == QuestDefDefines.QUEST_DARKLIGHTHOUSE);
        string waiting = LocalizationChartData.GetString(LocalizationDefDefines.NOTIFICATION_QUESTADDED);
        var log = NotificationManager.instance!.loggedNotifications;
        // Shows that the notification is in the log at first. Without this, the check that it has
        // gone would also pass if it had never been there.
        Assert.Contains(log, news => news.Text == waiting);
        var told = Announcements(LocalizationDefDefines.NOTIFICATION_QUESTCOMPLETED);
        OnServer((quests, player) => quests.Give(player, QuestDefDefines.QUEST_DARKLIGHTHOUSE, -1, 7));
        Until(() => told.Count == 1, what: "the end");
        Assert.DoesNotContain(log, news => news.Text == waiting);
        LoseConnection();
        UntilReturned();
        // Gives a repeated announcement time to appear after the return, since the count is
        // already 1 before the connection is lost.
        Run(1.5f);
        Assert.Single(told);
    }

    /// <summary>Collects the notifications with a text from now on. The log keeps only the latest of each quest.</summary>
    private static List<Notification> Announcements(string textId)
    {
        // The list is returned while still empty, and the listener goes on filling it. Callers
        // must therefore ask for it before they cause the notification. It compares the shown
        // text, so it doesn't tell quests apart.
        var told = new List<Notification>();
        string text = LocalizationChartData.GetString(textId);
        CoreMessageManager.AddListener<NotificationSentMessage>(message =>
        {
            if (message.notification.Text == text)
                told.Add(message.notification);
        });
        return told;
    }

    [Fact]
    public void The_quest_of_an_event_goes_first_and_the_one_before_comes_back()
    {
        Arrive();
        const string Lighthouse = QuestDefDefines.QUEST_DARKLIGHTHOUSE, Home = QuestDefDefines.QUEST_LIGHTOFYOUROWN;
        Until(() => Main == Lighthouse);
        OnServer((quests, player) =>
        {
            // Ends the lighthouse's quest and begins another, so that the quest to come back to is
            // not simply the one that the player started with.
            quests.Give(player, Lighthouse, -1, 7);
            quests.Begin(player, Home);
        });
        Until(() => Main == Home);
        SetDate(_saturday);
        QuestManager.instance!.QueensQuestEventAdd();
        Run(3);
        Assert.Equal(Lanterns, Main);
        OnServer((quests, player) => quests.Give(player, Lanterns, -1, 3));
        Until(() => Main == Home);
    }

    [Fact]
    public void The_quest_of_an_event_ends_with_the_event()
    {
        Arrive();
        // Without this, the lighthouse's quest would become the main quest when the event ends.
        Until(() => Main == QuestDefDefines.QUEST_DARKLIGHTHOUSE);
        // With this quest done and no other begun, nothing can take the place of the lanterns, and
        // the main quest must become null on Tuesday.
        OnServer((quests, player) => quests.Give(player, QuestDefDefines.QUEST_DARKLIGHTHOUSE, -1, 7));
        SetDate(_saturday);
        QuestManager.instance!.QueensQuestEventAdd();
        Until(() => Main == Lanterns);
        Run(1);
        SetDate(_saturday.AddDays(3));
        Until(() => Main is null, 70);
    }

    /// <param name="wasPutOff">Whether the player had put the lanterns off, and then came along in a party.</param>
    [Theory, InlineData(false), InlineData(true)]
    public void Lanterns_hang_until_Monday(bool wasPutOff)
    {
        Arrive();
        SetDate(_saturday);
        // Set before the quest is added, so that the game finds the player's earlier choice when
        // the event's quest arrives. Both choices must lead to the same lanterns.
        new CachedUserVar("53849").Value = wasPutOff ? 1 : 0;
        QuestManager.instance!.QueensQuestEventAdd();
        QuestManager.instance.SetQueensQuestEventIntroAvailable(1);
        // The land notices the new quest only after a moment.
        Run(3);
        OnServer((quests, player) => quests.Give(player, Lanterns, -1, 2));
        Until(Hangs);
        OnServer((quests, player) => quests.Give(player, Lanterns, -1, 3));
        // The lighthouse's quest was never finished here, so it becomes the main one again. The
        // lanterns must hang on although their quest is no longer the main one.
        Until(() => Main == QuestDefDefines.QUEST_DARKLIGHTHOUSE);
        Run(1);
        Assert.True(Hangs());
        Travel(LevelDefDefines.MARKETPORT);
        Travel(Island);
        Until(Hangs, what: "the lanterns on the next visit");
        Travel(LevelDefDefines.MARKETPORT);
        SetDate(_saturday.AddDays(2));
        Travel(Island);
        // Lets the island settle first. Right after the journey, lanterns that appear a moment too
        // late would go unnoticed.
        Run(2);
        Assert.False(Hangs());

        // Finds the post anew on each call, so the check also holds for the island after a
        // journey.
        static bool Hangs() => Objects.Find("LampPost")!.FindBelow("Hung")!.Active;
    }

    /// <summary>
    /// What the game believes, not the server, so it can lag behind a change made with OnServer. It
    /// is null when there is no main quest.
    /// </summary>
    private static string? Main => QuestManager.instance!.PrimaryQuest?.DefId;

    /// <summary>
    /// Fetches the quests inside the work that is handed over, so they are looked up and used on
    /// the server's side.
    /// </summary>
    private void OnServer(Action<PlayerQuests, Player> work) => OnServer(player => work(Part<PlayerQuests>(), player));

    /// <summary>Comes to the island on a Saturday, and begins the quest of the lanterns.</summary>
    /// <param name="objective">The objective that the player has reached.</param>
    private SceneObject ArriveAtLampPost(int objective)
    {
        Arrive();
        SetDate(_saturday);
        QuestManager.instance!.QueensQuestEventAdd();
        Run(1);
        OnServer((quests, player) => quests.Give(player, Lanterns, -1, objective));
        return Objects.Find("LampPost")!;
    }

    [Fact]
    public void Lanterns_still_hang_for_players_who_come_back_before_the_song()
    {
        ArriveAtLampPost(2);
        Travel(LevelDefDefines.MARKETPORT);
        Travel(Island);
        Until(() => Main == Lanterns);
        // Looks for the post again, because the one that ArriveAtLampPost returned belongs to the
        // visit before the journey.
        var post = Objects.Find("LampPost")!;
        Until(() => post.FindBelow("Hung")!.Active && !post.FindBelow("Empty")!.Active, what: "the lanterns");
    }

    [Fact]
    public void Signs_lead_only_to_posts_that_are_still_empty()
    {
        var post = ArriveAtLampPost(1);
        Until(() => post.FindBelow("Shown")!.Active, what: "the sign over the post");
        // Starts the post's work as if the player had used it. The sign must go at once, as no
        // frame runs before the check.
        post.FindBelow("Work")!.Get<GraphOwner>()!.StartGraph();
        Assert.False(post.FindBelow("Shown")!.Active);
    }

    [Fact]
    public void Lanterns_hang_on_while_players_light_the_lighthouse_over_a_slow_line()
    {
        using var slow = new SlowLink(Server.Address.Game, TimeSpan.FromMilliseconds(600), ServerTime);
        // Has to come before Arrive, which makes the connection. Only the game's port changes, to
        // lead through the slow link.
        ServerAddress.Current = Server.Address with { Game = slow.Port };
        Arrive();
        SetDate(_saturday);
        QuestManager.instance!.QueensQuestEventAdd();
        Run(2);
        OnServer((quests, player) => quests.Give(player, Lanterns, -1, 1));
        Run(1);
        var post = Objects.Find("LampPost")!;
        post.FindBelow("Work")!.Get<GraphOwner>()!.StartGraph();
        var hung = post.FindBelow("Hung")!;
        // No time has passed since the work began, so the lantern must hang before the server can
        // have answered over the slow line.
        Assert.True(hung.Active);

        // Wick's last talk makes his quest the main one, and gives the lanterns back at its end.
        const string lighthouse = QuestDefDefines.QUEST_DARKLIGHTHOUSE;
        QuestManager.instance.PrimaryQuestAdd(QuestChartData.GetDefWithDefID(lighthouse)!.GetComponent<QuestDefComponent>()!);
        QuestXtHandler.RequestQuestOpen(lighthouse).FireAndForget();
        // Long enough for several messages in turn: six delays of 0.6 seconds take 3.6. A late
        // answer that takes the lantern down would show by then.
        Run(4);
        Assert.True(hung.Active);
        QuestManager.instance.QueensQuestEventAdd();
        Run(4);
        Assert.True(hung.Active);
    }

    [Fact]
    public void Lamp_posts_are_empty_again_for_players_who_stay_until_the_next_weekend()
    {
        var post = ArriveAtLampPost(2);
        Until(() => !post.FindBelow("Empty")!.ActiveSelf, what: "the lanterns");
        // The last lantern that a player catches stays hidden: the quest goes on before the wind brings it back.
        var caught = Objects.Find("Adrift", inactive: true)!.FindBelow("Paper")!;
        caught.SetActive(false);

        SetDate(_saturday.AddDays(7));
        QuestManager.instance!.QueensQuestEventAdd();
        Until(() => post.FindBelow("Empty")!.ActiveSelf, what: "the empty post");
        // Has no wait of its own, so the caught lantern must be back by the time that the post is
        // empty again.
        Assert.True(caught.Active);
        OnServer((quests, player) => quests.Give(player, Lanterns, -1, 1));
        // Earlier the object's own switch was enough. Now that the player is at the objective for
        // posts, the empty place must really be visible.
        Until(() => post.FindBelow("Empty")!.Active, what: "a place for a lantern");
        Assert.False(post.FindBelow("Hung")!.Active);
    }

    /// <summary>For players who stay on the island from one weekend to the next.</summary>
    [Fact]
    public void Lanterns_rise_at_the_end_of_each_weekends_song()
    {
        Arrive();
        SetDate(_saturday);
        var lantern = Objects.Find("LanternWeekend")!.FindBelow("Free")!;
        // Both rounds happen in one visit and on the same date. Switching on LastLanterns starts
        // the song, and the second round passes only if the lanterns can rise again after they
        // have gone.
        for (int weekend = 0; weekend < 2; weekend++)
        {
            Objects.Find("LastLanterns", inactive: true)!.SetActive(true);
            Until(() => lantern.Active, what: $"the lanterns of weekend {weekend}");
            Until(() => !lantern.Active, what: $"the end of weekend {weekend}");
            Run(1);
        }
    }

    [Fact]
    public void Whoever_talks_when_the_weekend_ends_hears_the_end_of_the_sentence()
    {
        Arrive();
        SetDate(_saturday);
        var guests = Objects.Find("LanternWeekend")!.FindBelow("Guests")!;
        Until(() => guests.GetInChildren<DialogueTreeController>().Exists(), what: "somebody to talk to");
        var talk = guests.GetInChildren<DialogueTreeController>()!;
        talk.StartGraph();
        Until(static () => UI_Window_Dialog.IsInstantiatedAndOpen, what: "the talk");
        Run(1);
        SetDate(_saturday.AddDays(2));
        Run(2);
        // It is Monday by now, but a talk that is under way keeps its window and its speaker.
        Assert.True(talk.IsRunning && UI_Window_Dialog.IsInstantiatedAndOpen);
        // One talk leads to another.
        talk.Stop(true);
        // Starts the next talk with no frame in between, so the island never sees a moment without
        // one in which it could send the guests away.
        talk = Objects.Find("Quill")!.GetInChildren<DialogueTreeController>()!;
        talk.StartGraph();
        Run(2);
        Assert.True(talk.IsRunning && guests.Active);
        talk.Stop(true);
        UI_Window_Dialog.CloseWindow();
        Until(() => !guests.Active, what: "the end of the weekend");
    }

    /// <summary>Without another quest, the finished one stays the main quest until the player leaves.</summary>
    [Fact]
    public void Lanterns_are_gone_on_Monday_for_players_who_stay()
    {
        Arrive();
        Until(() => Main == QuestDefDefines.QUEST_DARKLIGHTHOUSE);
        // Finishes the other quest first, so that none takes over from the lanterns when they are
        // done.
        OnServer((quests, player) => quests.Give(player, QuestDefDefines.QUEST_DARKLIGHTHOUSE, -1, 7));
        SetDate(_saturday);
        QuestManager.instance!.QueensQuestEventAdd();
        QuestManager.instance.SetQueensQuestEventIntroAvailable(1);
        // The land notices the new quest only after a moment.
        Run(3);
        OnServer((quests, player) => quests.Give(player, Lanterns, -1, 2));
        var hung = Objects.Find("LampPost")!.FindBelow("Hung")!;
        Until(() => hung.Active, what: "the lanterns");
        OnServer((quests, player) => quests.Give(player, Lanterns, -1, 3));
        Run(2);
        // The quest is done but it is still Saturday. Only the change of date below may take the
        // lanterns down, without any journey.
        Assert.True(hung.Active);

        SetDate(_saturday.AddDays(2));
        Run(1);
        // Looks at each frame, because two graphs that disagree would show the lantern only for a moment in each half second.
        for (int frame = 0; frame < 50; frame++)
        {
            Frames();
            Assert.False(hung.Active);
        }
    }
}
