/*
 * Checks the quest trackers of the HUD against real quest data and a sample from the gallery. Some
 * tests set up a single objective item made by MakeItem; the others load the sample, wait until
 * QuestManager has its quests, and then change those quests or press the trackers' buttons.
 * Results are read from the scene after some frames or half a second, because the display follows
 * a change later. StartGame has to come first, since the canvas and the quest manager are reached
 * through their instances.
 */
namespace Tamsel.Quests.Tests;

/// <summary>The main quest at the edge of the screen.</summary>
public class TrackerTests : GameTest
{
    private static QuestManager Manager => QuestManager.instance!;

    /// <summary>What the rows say, from top to bottom.</summary>
    private static string[] Rows(SceneObject tracker) => [.. tracker.FindBelow("Tasks")!.Children.Select(static row =>
    {
        string what = row.FindBelow("What")!.Get<KxTextLabel>()!.Text;
        bool isDone = row.FindBelow("Tick")!.Get<TamselButton>()!.IsOn;
        var count = row.FindBelow("Count")!;
        return $"{(isDone ? "done " : "")}{what}{(count.Active ? $" {count.Get<KxTextLabel>()!.Text}" : "")}";
    })];

    /// <summary>
    /// The copy is placed below the popup canvas, so UI_CanvasRoot must exist before this is
    /// called.
    /// </summary>
    private static UI_ObjectiveItem MakeItem() => Assets.Load<SceneObject>("quests/trackers/SideObjective")!
        .Copy(UI_CanvasRoot.instance!.PopupCanvas.SceneObject).Get<UI_ObjectiveItem>()!;

    /// <summary>The trackers share one column of the HUD. Beside each objective there must be room for a side quest that is slid in.</summary>
    [Fact]
    public void Every_objective_fits_into_the_HUD_in_every_language()
    {
        // An item may be at most 544 - 180 = 364 high; one of 365 would need 545 and is a fault.
        const float column = 544, slidIn = 180;
        StartGame();
        var item = MakeItem();
        var faults = new List<string>();
        foreach (var language in (Language[])[Language.English, Language.French, Language.German, Language.Spanish, Language.Portuguese])
        {
            CoreGlobalSettingsManager.coreInstance!.language = language;
            foreach (var objective in QuestChartData.AllDefs.SelectMany(ObjectivesOf))
            {
                item.Setup(new Quest(objective, true));
                // The height is read only after some frames, so that the layout can follow the new
                // text.
                Frames(3);
                float height = item.Rect.Size.Y;
                // An item that was not laid out would be very low and pass the check below without
                // proving anything.
                Assert.True(height > 60);
                if (height + slidIn > column)
                    faults.Add($"{language}: \"{objective.LocalizedTitle?.localizedString}\" is {height} high");
            }
        }
        // Faults are gathered first, so that one run names all objectives that are too high, in
        // all five languages.
        Assert.True(faults.Count == 0, string.Join('\n', faults));

        // A quest definition may hold any of these four components. A missing one adds an empty
        // list, and secondary objectives are taken from QuestDefComponent only.
        static IEnumerable<QuestDefObjective> ObjectivesOf(BaseDef quest) =>
        [
            .. quest.GetComponent<QuestDefComponent>() is { } main
                ? main.primaryObjectives.Concat(main.secondaryObjectiveLists.SelectMany(static list => list.objectives)) : [],
            .. quest.GetComponent<SocialExpanseDefComponent>()?.primaryObjectives ?? [],
            .. quest.GetComponent<TutorialQuestDefComponent>()?.primaryObjectives ?? [],
            .. quest.GetComponent<QueensQuestEventDefComponent>()?.primaryObjectives ?? [],
        ];
    }

    [Fact]
    public void A_quest_without_a_picture_does_not_show_that_of_the_quest_before()
    {
        StartGame();
        var item = MakeItem();
        var picture = item.SceneObject.FindBelow("Picture")!.Get<KxImage>()!;
        // The item's own sprite is kept before the first Setup, as this is what a quest without a
        // picture must bring back.
        var (own, lighthouse) = (picture.Sprite, QuestChartData.GetDefComponentWithDefID<QuestDefComponent>(QuestDefDefines.QUEST_DARKLIGHTHOUSE)!);
        var sheep = QuestChartData.GetDefComponentWithDefID<SocialExpanseDefComponent>("58600")!;
        // In the first round the item changes quests before the lighthouse picture is awaited, so
        // a picture that arrives late must not be put in. In the second round it is already
        // showing and must be taken away.
        foreach (bool hasTimeToLoad in new[] { false, true })
        {
            item.Setup(new Quest(lighthouse.primaryObjectives[0], true, null, lighthouse));
            if (hasTimeToLoad)
                Until(() => picture.Sprite != own);
            item.Setup(new Quest(sheep.primaryObjectives[0], true, null, sheep));
            // Half a second gives a late picture the time to arrive and do its harm before the
            // check.
            Run(0.5f);
            Assert.Same(own, picture.Sprite);
        }
    }

    [Fact]
    public void A_quest_is_shown_until_it_ends()
    {
        StartGame();
        // The callback fills this in, so it stays null until the copy is made. The wait for the
        // primary quest comes before its first use.
        SceneObject? sample = null;
        CoreBundleManager2.InstantiateBundledAsset<SceneObject>(
            "ui/gallery/QuestSample", null, UI_CanvasRoot.instance!.PopupCanvas.Transform, true, copy => sample = copy);
        Until(() => Manager.PrimaryQuest is not null);
        var tracker = sample!.FindBelow("Tracker")!;
        // The tracker rests at 0; a press on its tab moves it to 208.
        float Place() => ((Rect)tracker.Transform).AnchoredPosition.X;
        Run(0.5f);
        Assert.Equal((true, 0), (tracker.Active, Place()));
        Assert.Equal(["Jump over the gaps until you reach the flag.", "Gather 3/5", "done Have a look"], Rows(tracker));

        // What is done moves below the rest.
        Manager.PrimaryQuest!.UpdateTask(0, 1);
        // The number is the new count and is not added: 3/5 becomes 4/5. The index keeps the order
        // of the quest's tasks, so Gather is still 1 although its row has moved to the top.
        Manager.PrimaryQuest.UpdateTask(1, 4);
        Frames();
        Assert.Equal("Gather 4/5", Rows(tracker)[0]);

        tracker.Get<UI_QuestStepTrackerMain>()!.BtnClicked_SlideOutTab();
        Run(0.5f);
        Assert.Equal(208, Place());

        const string gather = "44521";
        // The objective has a single task whose text equals the title. It must replace the three
        // old rows with one, and that row shows no tick.
        Manager.PrimaryQuest.SetCurrentObjective(new QuestDefObjective
        {
            localizedTitleDefID = gather, tasks = [new QuestDefTask { localizedDescriptionDefID = gather }], isFinalObjective = true,
        });
        Frames(2);
        Assert.Single(Rows(tracker));
        Assert.False(tracker.FindBelow("Tick")!.Active);

        CoreMessageManager.SendMessage(new PrimaryQuestRemovedMessage(Manager.PrimaryQuest));
        // The frames let the tracker hide itself and its rows go away before they are counted.
        Frames(2);
        Assert.Equal((false, 0), (tracker.Active, Rows(tracker).Length));
    }

    [Fact]
    public void A_new_objective_does_not_slide_in_beside_a_side_quest()
    {
        StartGame();
        SceneObject? sample = null;
        CoreBundleManager2.InstantiateBundledAsset<SceneObject>(
            "ui/gallery/QuestSample", null, UI_CanvasRoot.instance!.PopupCanvas.Transform, true, copy => sample = copy);
        // Both trackers need a quest before the test can set them against each other.
        Until(() => Manager.PrimaryQuest is not null && Manager.SecondaryQuests.Count > 0);
        var (main, side) = (sample!.GetInChildren<UI_QuestStepTrackerMain>()!, sample!.GetInChildren<UI_QuestStepTrackerSecondary>()!);
        side.BtnClicked_SlideOutTab();
        Run(0.5f);
        var lighthouse = QuestChartData.GetDefComponentWithDefID<QuestDefComponent>(QuestDefDefines.QUEST_DARKLIGHTHOUSE)!;
        foreach (var objective in lighthouse.primaryObjectives)
        {
            Manager.PrimaryQuest!.SetCurrentObjective(objective);
            Run(0.5f);
            // The title stands on both sides and cannot differ; it is there so that a failure
            // names the objective. What is tested are the two zeros, the places of the main and
            // the side tracker.
            Assert.Equal((objective.LocalizedTitle!.localizedString, 0, 0),
                (objective.LocalizedTitle.localizedString, main.Rect.AnchoredPosition.X, side.Rect.AnchoredPosition.X));
        }
    }

    [Fact]
    public void A_new_side_quest_does_not_hide_behind_those_that_are_done()
    {
        StartGame();
        SceneObject? sample = null;
        CoreBundleManager2.InstantiateBundledAsset<SceneObject>(
            "ui/gallery/QuestSample", null, UI_CanvasRoot.instance!.PopupCanvas.Transform, true, copy => sample = copy);
        Until(() => Manager.PrimaryQuest is not null && Manager.SecondaryQuests.Count > 0);
        var side = sample!.GetInChildren<UI_QuestStepTrackerSecondary>()!;
        // The loop walks a copy, so removing a quest cannot disturb it. The sample's own quests
        // must go, or they would take part in the order tested below.
        foreach (var known in Manager.SecondaryQuests.ToArray())
            side.RemoveSecondaryQuestItem(known);
        Frames(2);
        // The finished quest is added first, yet the order to the right must be first, second,
        // done. Adding second must not take the view away from first either.
        Quest done = Make(true), first = Make(false), second = Make(false);
        side.SpawnSecondaryQuestItem(done);
        side.SpawnSecondaryQuestItem(first);
        Assert.Same(first, Shown());
        side.SpawnSecondaryQuestItem(second);
        Assert.Same(first, Shown());
        side.BtnClicked_SelectRight();
        Assert.Same(second, Shown());
        side.BtnClicked_SelectRight();
        Assert.Same(done, Shown());

        // What makes a quest count as done here is that its current objective is the final one.
        static Quest Make(bool isDone) => new(new QuestDefObjective { localizedTitleDefID = "44521", isFinalObjective = isDone }, false);
        // Single also checks that the tracker holds exactly one item at a time, so the old one
        // must be gone as soon as the next is shown.
        Quest? Shown() => Assert.Single(side.SceneObject.GetAllInChildren<UI_ObjectiveItem>()).Quest;
    }
}
