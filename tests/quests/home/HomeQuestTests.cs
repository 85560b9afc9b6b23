/*
 * Tests the quest at home mostly from the server's side, with a bare guest connection instead of
 * the full game. Send writes a request, and the tests compare the progress that Told returns, or
 * ask the server directly. Place and the upgrade of the home are the two deeds that move the quest
 * on. The last test uses the full game, because it is about what the player sees.
 */
using Tamsel.Protocol;

namespace Tamsel.Stories.Tests;

/// <summary>The quest at home, which follows the one of the lighthouse.</summary>
public class HomeQuestTests : WorldTest
{
    private const string Lighthouse = QuestDefDefines.QUEST_DARKLIGHTHOUSE, Home = QuestDefDefines.QUEST_LIGHTOFYOUROWN;

    /// <summary>
    /// The writer is made for the same command under which its data are sent, so both have to come
    /// from one argument.
    /// </summary>
    private static void Send(Guest guest, XtCmd command, ServerMessage message)
    {
        var fields = new XtWriter(command);
        message.Write(fields);
        guest.Send(command, fields.Data);
    }

    [Fact]
    public void It_comes_after_the_lighthouse_even_if_the_player_left_before_its_last_talk_ended_and_counts_what_stands_at_home()
    {
        StartGame();
        var guest = Visitor(SeedAccounts.Ready);
        var player = OnServer(() => Part<Players>().All.Single());
        // The account's id outlives the connection, which is replaced below, so items are looked
        // up by it.
        string owner = player.Uuid;
        bool HasQuest() => OnServer(() => Part<Tamsel.Server.Items>().FindByDef(owner, ItemType.Quest, Home)) is not null;
        OnServer(() => Part<PlayerQuests>().Give(player, Lighthouse, -1, 7));
        Assert.False(HasQuest());
        // The quest isn't there right after the lighthouse's last objective is given. Coming back
        // with the same account must bring it.
        guest.Dispose();
        guest = Visitor(SeedAccounts.Ready);
        Assert.True(HasQuest());

        guest.Send(XtCmd.QuestOpen, Home);
        Assert.Equal("main: objective 0", Told(guest));
        // Other furniture doesn't count.
        Place(guest, Give("Furniture_MossTable"));
        // Nothing at all is told for furniture that the task doesn't want.
        Assert.Equal("", Told(guest));
        Place(guest, Give("Furniture_LittleLighthouse"));
        Assert.Equal("main: task 0 at 1, main: objective 1", Told(guest));

        OnServer(() => Part<Goods>().Give(owner, Goods.Likes, 200));
        Send(guest, XtCmd.SanctuaryUpgradeStart, new SanctuaryUpgradeStartRequest(1, new int[10]));
        Assert.Equal("main: task 0 at 1, main: objective 2", Told(guest));

        // Turns the name into a def id and returns the id of the new item, which Place needs.
        string Give(string name) => OnServer(() =>
            Part<Tamsel.Server.Items>().Give(owner, ItemType.Furniture, CraftableItemChartData.GetDefWithDefName(name)!.defID, 1).Id);
    }

    [Fact]
    public void It_goes_on_after_an_author_has_taken_out_its_first_step()
    {
        StartGame();
        var guest = Visitor(SeedAccounts.Ready);
        OnServer(player =>
        {
            // Takes out the first objective before the quest begins. What was the second is now
            // the first, so the upgrade alone must finish the quest.
            Deliver(static world => world["quests"]![Home]!["lists"]!["-1"]!.AsArray().RemoveAt(0));
            Part<Goods>().Give(player.Uuid, Goods.Likes, 200);
            Part<PlayerQuests>().Begin(player, Home);
        });
        Send(guest, XtCmd.SanctuaryUpgradeStart, new SanctuaryUpgradeStartRequest(1, new int[10]));
        // Waits for the answer, so the server has dealt with the upgrade before it is asked about
        // the quest.
        Expect(guest, XtCmd.SanctuaryUpgradeStart);
        OnServer(player => Assert.True(Part<PlayerQuests>().HasFinished(player.Uuid, Home)));
    }

    /// <summary>On a weekend, the quest with the lanterns can be the main quest meanwhile.</summary>
    [Theory, InlineData("2027-05-04"), InlineData("2027-05-01")]
    public void At_its_end_new_players_see_where_their_quests_are_kept(string date)
    {
        Arrive();
        GameTutorialController.IsOn = true;
        OnServer(player =>
        {
            Part<PlayerQuests>().Give(player, Lighthouse, -1, 7);
            Part<PlayerQuests>().Begin(player, Home);
        });
        SanctuaryXtHandler.RequestJoinMySanctuary().FireAndForget();
        UntilIn(LevelDefDefines.SANCTUARY);
        SetDate(DateOnly.Parse(date, System.Globalization.CultureInfo.InvariantCulture));
        // Comes after the change of date, so that it works with the new day.
        QuestManager.instance!.QueensQuestEventAdd();
        Run(3);
        OnServer(player => Part<PlayerQuests>().Give(player, Home, -1, 2));
        foreach (var part in new[] { OnboardingHighlightTargetId.QUEST_LOG, OnboardingHighlightTargetId.SEASON_PASS })
        {
            // A part counts as highlighted once it hangs below the highlighter's window. The log
            // has to come first, then the season pass.
            Until(() => OnboardingHighlightTarget.HighlightTargetLookup[part].SceneObject.Parent!.Name == nameof(UI_Window_OnboardingHighlighter),
                what: $"{part}");
        }
    }

    private void Place(Guest guest, string item)
    {
        Send(guest, XtCmd.SanctuaryStateUpdate,
            new DenStateUpdateRequest([new UpdateItem(item) { gridId = 1000, position = new Vector3(1, 0, 2) }], null, null));
        // A refused placement fails here, and not later as progress that is missing.
        Assert.True(new DenStateUpdateResponse(Expect(guest, XtCmd.SanctuaryStateUpdate)).status);
    }
}
