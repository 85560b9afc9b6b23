/*
 * Talks to the keepers of the port with and without the lighthouse quest. Without an errand a sign
 * must open its shop directly; with the quest at objective 4, the keepers talk first. The tests
 * set the quest on the server, travel to the port, wait until the client knows the objective, and
 * then interact and click through the dialogue until the task is done.
 */
namespace Tamsel.Quests.Tests;

/// <summary>The people at the stalls of Market Port, who have something to say during the quest of the lighthouse.</summary>
public class KeeperTests : WorldTest
{
    [Fact]
    public void Without_an_errand_the_signs_open_the_shops_at_once()
    {
        Arrive();
        Travel(LevelDefDefines.MARKETPORT);
        Until(() => QuestManager.instance!.PrimaryQuest is not null);
        foreach (var (sign, window) in new[]
        {
            ("Orders", nameof(UI_Window_Shop_Ingredient)), ("Dyes", nameof(UI_Window_Shop_Dye)), ("Ingredients", nameof(UI_Window_Shop_Ingredient)),
            ("Uncrafting", nameof(UI_Window_Shop_Uncrafting)), ("Crumb", nameof(UI_Window_Shop_Uncrafting)),
        })
        {
            Objects.Find(sign)!.Get<global::Interaction>()!.Interact();
            Until(() => CoreWindowManager.GetWindow(window).OrNull() is { IsOpen: true }, what: sign);
            Assert.False(CoreWindowManager.GetWindow<UI_Window_Dialog>().Exists());
            CoreWindowManager.GetWindow(window)!.Close();
            // The window must be gone before the next sign is used. "Uncrafting" and "Crumb" open
            // the same one, so a window left over would pass for the second.
            Until(() => !CoreWindowManager.GetWindow(window).Exists());
        }
        // Their greetings count as talks.
        var season = Part<Season>();
        // Counts on the server, for the current season, and asks again until the talks have
        // arrived there.
        Until(() => OnServer(player => season.CountOf(player.Uuid, season.Begin(player).Number,
            season.Facts!.Challenges.Find(static challenge => challenge.Id == "54602")!)) == 4, what: "four talks");
    }

    /// <summary>
    /// The player gets the item before the quest reaches the objective. The test presses only Next
    /// and never an answer, so a question from Nettle would hold up the talk and let the wait run
    /// out.
    /// </summary>
    [Fact]
    public void Nettle_asks_nobody_for_oil_who_has_some()
    {
        const string Lighthouse = QuestDefDefines.QUEST_DARKLIGHTHOUSE;
        Arrive();
        OnServer(player =>
        {
            Tamsel.Server.Items.Tell(player, [.. Part<Goods>().Give(player.Uuid, "50430", 1)]);
            Part<PlayerQuests>().Give(player, Lighthouse, -1, 4);
        });
        Travel(LevelDefDefines.MARKETPORT);
        Until(static () => QuestManager.instance!.ObjectiveOf(Lighthouse, -1) == 4);
        var nettle = Objects.Find("Nettle")!;
        Avatar_Local.instance!.Teleport(nettle.Transform.Position + 1.6f * nettle.Transform.Forward, Quaternion.Identity);
        Run(1);
        nettle.Get<global::Interaction>()!.Interact();
        Until(static () =>
        {
            // The press happens only while the window waits for it. Its result is dropped, as
            // Until repeats this and only the finished task ends the wait.
            _ = CoreWindowManager.GetWindow<UI_Window_Dialog>().OrNull() is { IsWaitingForNext: true } && Hand.Press("NextButton");
            return QuestManager.instance!.IsTaskDone(Lighthouse, -1, 1);
        }, what: "the oil");
    }

    /// <summary>
    /// The first interaction must lead through the talk alone, and only the second one, after task
    /// 2 is done, may open the shop.
    /// </summary>
    [Fact]
    public void Madder_ends_her_talk_before_she_opens_her_shop()
    {
        const string Lighthouse = QuestDefDefines.QUEST_DARKLIGHTHOUSE;
        Arrive();
        OnServer(player => Part<PlayerQuests>().Give(player, Lighthouse, -1, 4));
        Travel(LevelDefDefines.MARKETPORT);
        Until(static () => QuestManager.instance!.ObjectiveOf(Lighthouse, -1) == 4);
        var madder = Objects.Find("Madder")!;
        Avatar_Local.instance!.Teleport(madder.Transform.Position + 1.6f * madder.Transform.Forward, Quaternion.Identity);
        Run(1);
        madder.Get<global::Interaction>()!.Interact();
        Until(static () =>
        {
            _ = CoreWindowManager.GetWindow<UI_Window_Dialog>().OrNull() is { IsWaitingForNext: true } && Hand.Press("NextButton");
            _ = CoreWindowManager.GetWindow<UI_Window_Dialog>().OrNull() is { IsWaitingForAnswer: true } && Hand.Press("Answer0");
            // Checked in each round of the wait, also for a window still loading, so that a shop
            // that opens too early is caught before the talk ends.
            Assert.False(CoreWindowManager.ExistsOrIsLoading(nameof(UI_Window_Shop_Dye)));
            return QuestManager.instance!.IsTaskDone(Lighthouse, -1, 2);
        }, what: "the end of the talk");
        madder.Get<global::Interaction>()!.Interact();
        Until(static () => CoreWindowManager.GetWindow<UI_Window_Shop_Dye>().OrNull() is { IsOpen: true }, what: "the shop");
    }
}
