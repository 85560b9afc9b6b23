/*
 * Drives the game's notifications from the calls that add them to the texts on the screen, and
 * compares these with the log and the unread count. Find adds a gameplay notification with a count
 * and Said reads the toasts back, while Tell adds a logged system notification and Banner reads
 * the one on display. Each test calls StartGame before it uses the shared
 * NotificationManager.instance. The steps after that are separated by Frames, Run or Until, which
 * let the game go on, so their order decides which banner is up when something is checked.
 */
using System.Globalization;
using System.Numerics;
using Tamsel.Ui.Tests;

namespace Tamsel.Notifications.Tests;

/// <summary>Notifications: short messages on the screen, and the log that keeps them.</summary>
public class NotificationTests : UiTest
{
    /// <summary>
    /// Two calls with the same name make two notifications, each with its own quantity. Adding them
    /// up is left to the game.
    /// </summary>
    private static void Find(string name, int count) =>
        NotificationManager.instance!.AddGameplayNotification(new Notification(name, null).SetQuantity(count));

    /// <summary>
    /// Joins the texts of all labels in a toast with a space, so one string such as "+3 Berry"
    /// stands for one toast. A window without toasts gives an empty array, which the first test
    /// waits for at its end.
    /// </summary>
    private static string[] Said(SceneObject window) =>
        [.. window.GetAllInChildren<UI_GameplayNotificationItem>()
            .Select(toast => string.Join(' ', toast.SceneObject.GetAllInChildren<KxTextLabel>().Select(label => label.Text)))];

    [Fact]
    public void Notifications_of_found_items_are_added_up_and_take_turns()
    {
        StartGame();
        var window = Opened<UI_Window_GameplayNotifications>();
        foreach (string name in (string[])["Apple", "Berry", "Clover", "Daisy", "Elder"])
            Find(name, 1);
        // Berry comes to 1 + 2 = 3 and Elder to 1 + 4 = 5. Elder isn't among the first three
        // toasts, so the sum must also be right for a notification that is still waiting.
        Find("Berry", 2);
        Find("Elder", 4);
        Frames();
        Assert.Equal(["+1 Apple", "+3 Berry", "+1 Clover"], Said(window.SceneObject));
        // The pattern fits only exactly these two in this order, so both must be up together after
        // the first three have gone.
        Until(() => Said(window.SceneObject) is ["+1 Daisy", "+5 Elder"]);
        Until(() => Said(window.SceneObject).Length == 0);
    }

    /// <summary>Older versions have stored the time of a visit as the system writes it.</summary>
    [Theory]
    [InlineData("de-DE", "31.01.2020 10:00:00")]
    [InlineData("th-TH", "31/1/2563 10:00:00")]
    [InlineData("fa-IR", "2020-01-31T10:00:00")]
    public void Visits_are_remembered_in_every_country(string country, string stored)
    {
        StartGame();
        var own = CultureInfo.CurrentCulture;
        // The stored text is read under this culture. Thai years run 543 ahead, so 2563 means
        // 2020, while the text for fa-IR has a Gregorian year in ISO order.
        CultureInfo.CurrentCulture = new CultureInfo(country);
        var shop = new ContentVisitRecord("Shop");
        // Writes the old text straight under the record's own key, so that LastVisitTime has to
        // parse it.
        CoreLocalSaveManager.instance.SetString(ContentVisitRecord.GetLastVisitTimeVariableName(shop.Name), stored);
        var before = shop.LastVisitTime;
        // Stores the time that was just read. If writing and reading didn't agree under this
        // culture, the second reading would differ from the first.
        shop.RecordVisit(before);
        // Put back before the comparison, so that a failed one doesn't leave the foreign culture
        // behind.
        CultureInfo.CurrentCulture = own;
        Assert.Equal((new DateTime(2020, 1, 31, 10, 0, 0), before), (before, shop.LastVisitTime));
    }

    /// <summary>
    /// SetIsLogged matters here: the tests below count these notifications as unread and look for
    /// them in the log.
    /// </summary>
    private static void Tell(string text) => NotificationManager.instance!.AddSystemNotification(new Notification(text, null).SetIsLogged());

    /// <summary>
    /// Gives "" while there is no window, so tests can wait for a text or for its end without a
    /// check for null. Once the window exists, its "Message" must have a label, or this throws.
    /// </summary>
    private static string Banner() =>
        CoreWindowManager.GetWindow<UI_Window_SystemNotifications>().OrNull()?.SceneObject.FindBelow("Message")!.Get<KxTextLabel>()!.Text ?? "";

    [Fact]
    public void The_tools_come_back_up_when_the_log_opens_between_two_banners()
    {
        StartGame();
        Tell("First");
        Tell("Second");
        Until(static () => Banner() == "First");
        // The tools are made while the first banner is already up, so they have to find out about
        // it by themselves.
        var tools = new SceneObject("Tools", UI_CanvasRoot.instance!.WindowCanvas.SceneObject, rect: true).Add<UI_NotificationTabAnimator>();
        var banner = CoreWindowManager.GetWindow<UI_Window_SystemNotifications>()!;
        // The tools must have left their place first. Otherwise the 0 at the end would prove
        // nothing.
        Until(() => tools.Rect.AnchoredPosition.Y < -44);
        // The first one fades out.
        banner.ShowNextNotification(false).FireAndForget();
        // Only the message is sent and no log is opened, so the tools have to react to the
        // banners' end and not to a real window.
        CoreMessageManager.SendTaggedMessage(WindowOpenedMessage.Create(nameof(UI_Window_Notifications), null));
        Until(() => !banner.Exists());
        Run(1);
        Assert.Equal(0, tools.Rect.AnchoredPosition.Y);
    }

    [Fact]
    public void Notifications_appear_at_the_edge_and_stay_in_the_log()
    {
        StartGame();
        Until(static () => GameplayIsOn);
        Tell("First");
        Tell("Second");
        // The condition runs again and again until it holds, so the assertion in it checks the
        // whole wait and not just its end.
        Until(static () =>
        {
            Assert.True(GameplayIsOn, "The player can't go on while the banner loads.");
            return Banner() == "First";
        });
        Until(() => Banner() == "Second");
        Until(() => !CoreWindowManager.GetWindow<UI_Window_SystemNotifications>().Exists());
        // Both banners have come and gone, and still both count as unread. Having been on the
        // screen isn't enough.
        Assert.Equal(2, NotificationManager.instance!.GetUnreadNotificationCount());

        UI_Window_Notifications.OpenWindow();
        var log = Opened<UI_Window_Notifications>();
        Until(() => NotificationManager.instance!.GetUnreadNotificationCount() == 0);
        Tell("Third");
        // Gives a banner time to appear, in case one wrongly comes while the log is open. Without
        // this wait, the empty text below would prove little.
        Run(1);
        Assert.Equal(("", 0), (Banner(), NotificationManager.instance!.GetUnreadNotificationCount()));
        // Only the last notification is new, so the line "all caught up" stands right below it.
        var list = log.SceneObject.GetAllInChildren<UI_LazyItemList_NotificationLog>().Single();
        // The rows are sorted by time here, so this checks which notifications the log has, but
        // not the order of DataItems.
        Assert.Equal(["Third", "Second", "First"], list.DataItems.OrderByDescending(told => told.timeStamp).Select(told => told.Text));
        Assert.Equal((true, 1), (list.AllCaughtUpElement!.isActive, list.Layout.GetTrackedSiblingIndex(list.AllCaughtUpElement)));
        Assert.Equal(3, log.SceneObject.GetAllInChildren<UI_LazyListItem_NotificationLog>().Count(row => row.SceneObject.Active));
    }

    [Fact]
    public void Banners_leave_out_counts_that_are_outdated()
    {
        StartGame();
        // New players don't know the season yet.
        Gather(1);
        Assert.DoesNotContain(NotificationManager.instance!.loggedNotifications, static told => told.Text.Contains("1 of 30"));
        // This visit makes the difference: the same Gather(1) leaves nothing in the log before it
        // and brings a banner after it.
        SeasonPassManager.instance!.SeasonPassWindowVisitRecord.RecordVisit();
        Gather(1);
        Until(static () => Banner().Contains("1 of 30"));
        // The counts 2 to 9 arrive while "1 of 30" is on display. The next banner must jump to 9,
        // since 2 to 8 are outdated by then.
        for (int count = 2; count < 10; count++)
            Gather(count);
        Tell("A friend is here");
        Until(static () => !Banner().Contains("1 of 30"));
        Assert.Contains("9 of 30", Banner());
        Until(static () => !Banner().Contains("9 of 30"));
        Assert.Equal("A friend is here", Banner());
        // Players know what they have gathered, so the bell doesn't count it. The log only keeps the last count.
        Assert.Equal(1, NotificationManager.instance!.GetUnreadNotificationCount());
        // One entry for the challenge with its last count, and one for the friend.
        Assert.Equal(2, NotificationManager.instance.loggedNotifications.Count);

        // Only the count differs between calls, so each message is about the same challenge and
        // outdates the one before.
        static void Gather(int count) => CoreMessageManager.SendMessage(new SeasonPassChallengeUpdateResponse(count, "u", "54600", 30));
    }

    [Fact]
    public void A_quest_is_news_until_the_player_has_heard_of_it()
    {
        StartGame();
        var quest = new Quest(new QuestDefObjective(), true, null, new QuestDefComponent());
        // The player logs in twice.
        for (int visit = 0; visit < 2; visit++)
        {
            var controller = new SceneObject("Visit").Add<NotificationController>();
            // Lets the new controller start before the message comes, since a message sent too
            // early would find nobody who listens.
            Frames();
            CoreMessageManager.SendMessage(new PrimaryQuestAddedMessage(quest));
            Frames();
            // The second visit must leave the count at 1. The manager outlives the controllers,
            // and the same quest isn't news again.
            Assert.Equal(1, NotificationManager.instance!.GetUnreadNotificationCount());
            // Without this, the controllers of both visits would handle the second message.
            controller.SceneObject.Destroy();
            Frames();
        }
    }

    [Fact]
    public void The_log_shows_on_which_page_a_finished_quest_is()
    {
        StartGame();
        var quests = QuestManager.instance!;
        quests.HandleQuestGenericLinearQuestCompleteResponse(new(int.Parse(quests.LinearQuestListData.Quests[0].QuestDefId)));
        // The log opens on the page of notifications, so the finished quest hasn't been seen and
        // its badge has to stay until the click on tab 0.
        UI_Window_Notifications.OpenWindow(UI_Window_Notifications.OpenTarget.Notifications);
        var log = Opened<UI_Window_Notifications>();
        Run(0.5f);
        var mark = log.SceneObject.FindBelow("QuestsTab")!.FindBelow("UnreadBadge")!;
        Assert.True(mark.Active);
        log.SceneObject.GetInChildren<UI_TabGroup>()!.ClickTab(0);
        Until(() => !mark.Active, what: "the quests to be seen");
    }

    [Fact]
    public void A_finished_quest_leaves_the_one_that_the_player_reads_about()
    {
        StartGame();
        UI_Window_Notifications.OpenWindow(UI_Window_Notifications.OpenTarget.Notifications);
        Opened<UI_Window_Notifications>().SceneObject.GetInChildren<UI_TabGroup>()!.ClickTab(0);
        // The selection comes some time after the click, so the wait is for the selected quest and
        // not for the list alone.
        Until(static () => Objects.All<UI_LazyItemList_Quests>().Any(static list => list.CurrentlySelectedData is not null), what: "the open quest");
        var open = Objects.All<UI_LazyItemList_Quests>().Single(static list => list.CurrentlySelectedData is not null);
        var (read, quests) = (open.CurrentlySelectedData, QuestManager.instance!);
        quests.HandleQuestGenericLinearQuestCompleteResponse(new(int.Parse(quests.LinearQuestListData.Quests[^1].QuestDefId)));
        // Compares the objects themselves, so another quest with equal contents would fail, too.
        Assert.Same(read, open.CurrentlySelectedData);
    }

    [Fact]
    public void Long_messages_leave_the_mark_before_them_round()
    {
        StartGame();
        const string Words = "{0}: Would you like to come up to the lighthouse with me, as soon as the rain over the island has stopped?";
        // The name takes the place of {0}, so the wait for "Saffron" also shows that the text was
        // filled in.
        NotificationManager.instance!.AddSystemNotification(new Notification(Words, null).SetUserInfo(new UserInfo("", "Saffron")));
        Until(static () => Banner().Contains("Saffron"));
        Frames();
        var mark = (Rect)CoreWindowManager.GetWindow<UI_Window_SystemNotifications>()!.GetInChildren<UI_OnlineStatus>()!.Transform;
        // Equal sides keep the mark round. A layout that takes width from it for the long text
        // would change the first number.
        Assert.Equal(new Vector2(14), mark.Size);
    }

    /// <summary>Players may click twice on a notice, because the log takes a moment to load.</summary>
    [Fact]
    public void A_double_click_on_a_banner_opens_the_log()
    {
        StartGame();
        Tell("News");
        Until(static () => Banner() == "News");
        for (int click = 0; click < 2; click++)
        {
            // Until tries again as long as Press returns false, so each round ends with one press
            // that has hit the banner. The second one needs the banner to be still there.
            Until(static () => Hand.Press("UI_Window_SystemNotifications/Panel"), what: "the banner to press");
            Frames(2);
        }
        Opened<UI_Window_Notifications>();
    }

    [Fact]
    public void A_banner_shows_its_picture_only_once_it_has_loaded()
    {
        StartGame();
        NotificationManager.instance!.AddSystemNotification(new Notification("Tier", ImageDefDefines.SEASONPASS_LOCKED));
        Until(static () => Banner() == "Tier");
        var picture = CoreWindowManager.GetWindow<UI_Window_SystemNotifications>()!.SceneObject.FindBelow("Icon")!.GetInChildren<KxImage>()!;
        // The image must be enabled exactly when it has a sprite, at each check up to the moment
        // of loading. A look at the end alone would miss an empty image shown before.
        Until(() =>
        {
            Assert.Equal(picture.Sprite.Exists(), picture.Enabled);
            return picture.Sprite.Exists();
        }, what: "the picture");
    }
}
