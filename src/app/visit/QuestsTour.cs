/*
 * Plays the quest of the lighthouse from wherever the player has left it, through four parts: the
 * island, the port, Fernhollow and the light. The quest manager's objective number is the thread
 * through it all: it decides which parts are left, and Reached waits for it between the steps.
 * When other tours run too, only the first talk is played. Some parts are iterators that look at
 * the quest while they run, others are lists built in one go, and this decides when a check of the
 * progress is made.
 */
using System.Numerics;
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>Plays the quest of the dark lighthouse. Together with other tours, only its first talk.</summary>
internal sealed class QuestsTour : Tour
{
    private static readonly Vector3 _quill = new(-5.6f, 0, -24.6f), _updraft = new(-9, 0, 20.5f);

    /// <summary>This tour comes before those that gather berries and put on wings.</summary>
    internal override int Order => 45;

    private static Quest? Quest => QuestManager.instance!.PrimaryQuest;

    /// <summary>
    /// Read anew each time, so that conditions which use it see the progress made in the meantime.
    /// </summary>
    private static int Objective => QuestManager.instance!.ObjectiveOf(QuestDefDefines.QUEST_DARKLIGHTHOUSE, -1);

    /// <summary>
    /// Waits for exactly this objective, not for at least this one. If the quest is already
    /// further, the wait can't succeed, so steps that may have been passed need a check around
    /// them.
    /// </summary>
    private static Step Reached(int objective) => new($"objective {objective}", () => Objective == objective, 30);

    internal override IEnumerable<Step> Steps()
    {
        yield return new("a quest", static () => Quest is not null);
        // The player may have begun the quest before.
        if (!IsAlone)
        {
            foreach (var step in FirstTalk())
                yield return step;
            yield break;
        }
        // Read once, before a part has run, so that progress made by the tour itself doesn't
        // change which parts are chosen.
        int begun = Objective;
        (int End, Func<IEnumerable<Step>> Steps)[] parts = [(4, Island), (5, Port), (6, Fernhollow), (7, Light)];
        // End is the objective that a part leads to, so a part is left out once that is reached. A
        // quest begun at 5 leaves Fernhollow (6) and Light (7). SelectMany calls the next part
        // only after the steps of the one before have been used up, so a part sees the quest as it
        // is by then.
        foreach (var step in parts.Where(part => part.End > begun).SelectMany(static part => part.Steps()))
            yield return step;
    }

    private static IEnumerable<Step> FirstTalk()
    {
        yield return Reached(0);
        yield return Step.Frames(60);
        yield return Step.Picture("tracker");
        yield return VisitorLegs.WalkTo("the harbour master", _quill);
        foreach (var step in VisitorTalk.TalkToTheEnd())
            yield return step;
        // The talk has to move the quest on before Island reads the progress of the berries.
        yield return Reached(1);
    }

    /// <summary>Goes on where the player has stopped, also between two bushes.</summary>
    private static IEnumerable<Step> Island()
    {
        if (Objective == 0)
        {
            foreach (var step in FirstTalk())
                yield return step;
        }
        // During objective 1 the progress says how many bushes are done: with 1, the first is
        // skipped and two remain. At a later objective, 3 skips them all.
        int picked = Objective == 1 ? Quest!.CurrentObjective.Tasks[0].CurrentProgress : 3;
        foreach (var (x, z) in new[] { (-5.8f, 5.6f), (-11.4f, -0.2f), (-8.2f, -2.2f) }.Skip(picked))
        {
            // Goes back to the wood before each bush, so that the way to the next one starts from
            // the same place.
            yield return VisitorLegs.WalkTo("the wood", new Vector3(-6, 0, -4), Key.LeftShift);
            foreach (var step in Gather(new Vector3(x, 0, z)))
                yield return step;
        }
        // The keeper of the lighthouse gives wings to whoever has none, also later.
        if (Objective < 3 || !Avatar_Local.instance!.HasWings)
        {
            // A player at objective 3 who lacks wings gets here too, and for them a wait for
            // objective 2 would never end.
            if (Objective < 3)
                yield return Reached(2);
            yield return VisitorLegs.WalkTo("the hill", new Vector3(-6, 0, 2), Key.LeftShift);
            yield return VisitorLegs.WalkTo("the path", new Vector3(-9, 0, 7.5f), Key.LeftShift);
            yield return VisitorLegs.WalkTo("the lighthouse", new Vector3(-11.6f, 0, 10));
            foreach (var step in VisitorTalk.TalkToTheEnd())
                yield return step;
        }
        yield return Reached(3);
        foreach (var step in Glide())
            yield return step;
        yield return Reached(4);
    }

    /// <summary>
    /// This list is built as a whole when the method is called, so UnlessDone looks at the tasks
    /// before the first step is played, and the iterators spread into it run to their end at once.
    /// Nothing outside a step's own function may count on an earlier step having been played. The
    /// walks between the stalls stay outside UnlessDone, so the route holds together when a task is
    /// left out. The tasks come as 0, 2, 1, in the order of that route.
    /// </summary>
    private static IEnumerable<Step> Port() =>
    [
        .. Travel("the port", LevelDefDefines.MARKETPORT),
        Reached(4),
        .. LandsTour.Run("the market", "-2 -12  3 -9  4.4 -4"),
        .. UnlessDone(4, 0,
        [
            VisitorLegs.WalkTo("the trading post", new(4.3f, 0, -1)),
            .. LandQuestsTour.TalkTo("Marlow"),
            .. Leave<UI_Window_Shop_Ingredient>(),
        ]),
        .. LandsTour.Run("the dyes", "4.4 -4"),
        .. UnlessDone(4, 2,
        [
            VisitorLegs.WalkTo("the kettle", new(6.4f, 0, -4.8f)),
            .. LandQuestsTour.TalkTo("Madder"),
        ]),
        .. LandsTour.Run("the ingredients", "4.4 -4  3 -9  -2 -10"),
        .. UnlessDone(4, 1,
        [
            VisitorLegs.WalkTo("the oil", new(-4.9f, 0, -8.6f)),
            .. LandQuestsTour.TalkTo("Nettle"),
            .. Opened<UI_Window_Shop_Ingredient>(),
            .. ShopsTour.Choose<UI_Window_Shop_Ingredient>("Ingredient_LampOil"),
            .. ShopsTour.Buy("Ingredient_LampOil", 1),
            .. ShopsTour.Leave<UI_Window_Shop_Ingredient>(),
            VisitorTalk.Listen(),
        ]),
    ];

    /// <summary>Leaves out a task that the player has done before the game was started again.</summary>
    private static IEnumerable<Step> UnlessDone(int objective, int task, IEnumerable<Step> steps) =>
        Objective == objective
        && QuestManager.instance!.IsTaskDone(QuestDefDefines.QUEST_DARKLIGHTHOUSE, RecievedQuestCommandMessage.PrimaryKey, task) ? [] : steps;

    /// <summary>
    /// Port doesn't end with a wait for objective 5, so the quest may still be at 4 when this list
    /// is built. UnlessDone then keeps its steps, and Reached(5) does the waiting.
    /// </summary>
    private static IEnumerable<Step> Fernhollow() =>
    [
        .. Travel("Fernhollow", LevelDefDefines.FERNHOLLOW),
        Reached(5),
        .. LandsTour.Run("the great tree", "1.5 -44  -2.5 -35  0.6 -27  2 -25  -1.5 -15  -1.5 -8  -0.5 -1  2 7  2 12"),
        Step.Picture("hidden"),
        .. UnlessDone(5, 0, [VisitorLegs.WalkTo("the loose earth", new(0.3f, 0, 12.8f)), .. Take("lens")]),
        .. LandsTour.Run("the other side of the path", "3 11"),
        VisitorLegs.WalkTo("the chest", new(6, 0, 12.2f)),
        .. Take("chest", isLocked: true),
        new("half a gull", static () => CoreWindowManager.GetWindow<UI_Window_ItemPopup>().OrNull() is { IsOpen: true }),
        Step.Frames(30),
        Step.Picture("sketch"),
        Step.Press("UI_Window_ItemPopup/ButtonB"),
    ];

    /// <summary>
    /// No objective is waited for at the end; TakeRewards waits for the completed quest instead.
    /// </summary>
    private static IEnumerable<Step> Light() =>
    [
        .. Travel("the island", LevelDefDefines.CITYULMORA),
        Reached(6),
        .. LandsTour.Run("the hill", "-2 -9  -6 -4  -6 2  -9 7.5"),
        VisitorLegs.WalkTo("the lighthouse", new(-11.6f, 0, 10)),
        // The first answer would put off the light.
        .. VisitorTalk.TalkToTheEnd(answer: "Answer1"),
        Step.Frames(100),
        Step.Picture("lit"),
        CutsceneTour.End,
        VisitorTalk.Listen(),
        .. TakeRewards(),
        .. LandsTour.Run("the meadow", "-9 7.5  -6 2  -2 -8"),
    ];

    /// <summary>Listens to the harbour master, who has come up the hill, and takes what the player gets.</summary>
    internal static IEnumerable<Step> TakeRewards() =>
    [
        VisitorTalk.Listen(),
        new("what Wick has made", static () =>
        {
            // Pressed on each check until the dialog exists. The result doesn't matter here, as
            // the popup may not be there yet or may already be closed.
            Hand.Press("UI_Window_ItemPopup/ButtonA");
            return CoreWindowManager.GetWindow<UI_Window_Dialog>().Exists();
        }),
        VisitorTalk.Listen(),
        new("what the player has found", static () =>
            CoreWindowManager.GetWindow<UI_Window_QuestCompleteSummary>().OrNull() is { IsOpen: true }),
        Step.Frames(40),
        Step.Picture("results"),
        // Further rewards may open popups above the results window.
        new("the world again", static () =>
        {
            // The popup lies above the results, so its button is tried first, and the results are
            // closed only when that press fails. Nothing is pressed while buttons take no clicks.
            if (KxButton.AcceptsClicks && !Hand.Press("UI_Window_ItemPopup/ButtonA"))
                Hand.Press("UI_Window_QuestCompleteSummary/CancelButton");
            // A window that is still loading counts as well, or the wait could end in the gap
            // between two popups.
            return !CoreWindowManager.ExistsOrIsLoading(nameof(UI_Window_ItemPopup))
                && !CoreWindowManager.ExistsOrIsLoading(nameof(UI_Window_QuestCompleteSummary));
        }),
        new("the end of the quest", static () => QuestManager.instance!.GetQuestCompleted(QuestDefDefines.QUEST_DARKLIGHTHOUSE)),
    ];

    private static IEnumerable<Step> Travel(string land, string levelDefId)
    {
        yield return Step.Do($"the way to {land}", () => RoomManager.instance!.LoadLevel(levelDefId));
        yield return LandsTour.At(land, levelDefId);
    }

    /// <summary>
    /// The further frames let the window settle before something in it is pressed.
    /// </summary>
    private static IEnumerable<Step> Opened<T>() where T : UI_Window
    {
        yield return new("the shop", static () => CoreWindowManager.GetWindow<T>().OrNull() is { IsOpen: true });
        yield return Step.Frames(30);
    }

    /// <summary>
    /// Waits for the shop to open before leaving it, for talks that lead straight into one. Where
    /// Opened has already been played, ShopsTour.Leave is used directly.
    /// </summary>
    private static IEnumerable<Step> Leave<T>() where T : UI_Window => Opened<T>().Concat(ShopsTour.Leave<T>());

    /// <summary>Takes what is hidden in front of the player.</summary>
    private static IEnumerable<Step> Take(string what, bool isLocked = false)
    {
        // The type test fails on null too, so this waits until something of the right kind is
        // offered.
        yield return new($"the {what}", static () => InteractionManager.instance!.PrimaryInteractable is Interaction);
        yield return Step.Frames(20);
        yield return Step.Picture(what);
        yield return Step.Do("the key", static () => Hand.Hold(Key.E));
        if (isLocked)
        {
            // The key is held only until the lock's game appears, and must be up before OpenChest
            // starts to play it.
            yield return new("the lock", static () => QuickGamesBase.instance.Exists());
            yield return Step.Do("the key let go", static () => Hand.LetGo(Key.E));
            foreach (var step in QuickGamesTour.OpenChest())
                yield return step;
        }
        yield return VisitorTalk.Listen();
        // Without a lock, the key stays down until the talk is over. After a lock it is already
        // up, and this changes nothing.
        yield return Step.Do("the key let go", static () => Hand.LetGo(Key.E));
    }

    /// <summary>Only what the player looks at is offered. Somebody may have pushed the visitor aside.</summary>
    private static void TurnToBush()
    {
        // Puts the visitor 1.3 before the nearest bush, on the side they are on, facing it. From
        // (0, 0, 0) to a bush at (4, 0, 3) the direction is (0.8, 0, 0.6), so they land at (2.96,
        // 0.3, 2.22). Y is taken out of the direction to keep the look level. The scene must have
        // at least one HarvestPoint.
        var here = Avatar_Local.instance!.Transform.Position;
        var bush = Objects.All<HarvestPoint>().MinBy(point => Vector3.DistanceSquared(point.Transform.Position, here))!.Transform.Position;
        var way = (bush - here) with { Y = 0 };
        Avatar_Local.instance.Teleport(bush - 1.3f * Vector3.Normalize(way) + 0.3f * Vector3.UnitY, Rotations.Look(way), null, null);
        TamselCamera.ForceSnapRecenter();
    }

    private static IEnumerable<Step> Gather(Vector3 bush)
    {
        int before = 0;
        yield return VisitorLegs.WalkTo("the berries", bush);
        // Gives the offer 40 checks to appear. The 41st turns the visitor to the bush and starts
        // the count again, so this is repeated for as long as the wait lasts.
        int left = 40;
        yield return new("the offer to gather", () =>
        {
            if (InteractionManager.instance!.PrimaryInteractable is HarvestPoint)
                return true;
            if (left-- > 0)
                return false;
            TurnToBush();
            left = 40;
            return false;
        }, 90);
        yield return Step.Do("the key", () =>
        {
            // Read just before the key goes down, so that only berries from this bush count as
            // progress.
            before = Quest!.CurrentObjective.Tasks[0].CurrentProgress;
            Hand.Hold(Key.E);
        });
        // The last berries move the quest on, and then the first task belongs to another objective
        // and its count says nothing about berries. The objective is therefore tested first.
        yield return new("berries", () => Objective > 1 || Quest!.CurrentObjective.Tasks[0].CurrentProgress > before);
        yield return Step.Do("the key let go", static () => Hand.LetGo(Key.E));
    }

    /// <summary>With few frames a second, the visitor can fly past the ribbon. Then it tries again, as players do.</summary>
    private static IEnumerable<Step> Glide()
    {
        // Tries up to four times, and not at all if the quest is already past objective 3. The
        // ribbon is looked up again for each try. Whether it worked in the end is left to the wait
        // for objective 4 in Island.
        for (int tries = 0; Objective == 3 && tries < 4; tries++)
        {
            foreach (var step in GlideOnce(Objects.Find("GlideRibbon")!.Transform.Position))
                yield return step;
        }
    }

    private static IEnumerable<Step> GlideOnce(Vector3 ribbon)
    {
        yield return VisitorLegs.WalkTo("the back of the lighthouse", new Vector3(-10, 0, 15));
        yield return VisitorLegs.WalkTo("the rising air", _updraft);
        // The avatar must be fully built as well as have wings before the jump.
        yield return new("wings", static () => Avatar_Local.instance.OrNull() is { HasWings: true, BuildState: ActorBuildState.Built });
        yield return Step.Do("the key to jump", static () => Hand.Hold(Key.Space));
        yield return new("a jump", static () => !Avatar_Local.instance!.IsGrounded);
        // Gliding takes a second press in the air, so the key must come up between the jump and
        // the glide.
        yield return Step.Do("the key let go", static () => Hand.LetGo(Key.Space));
        yield return Step.Frames(4);
        yield return Step.Do("the key to glide", static () => Hand.Hold(Key.Space));
        yield return new("a glide", static () => Avatar_Local.instance!.GlideState == ActorBase.EGlideState.Gliding);
        yield return Step.Do("the key let go", static () => Hand.LetGo(Key.Space));
        // Rises with the air until 3 above the ribbon, to have height to lose on the way: a ribbon
        // at 12 means waiting for more than 15.
        yield return new("the height", () => Avatar_Local.instance!.Transform.Position.Y > ribbon.Y + 3);
        yield return Step.Picture("height");
        // Ends on success and on a miss alike, by the new objective or by touching the ground.
        // Glide then decides whether to try again.
        yield return VisitorLegs.WalkUntil("the ribbon", ribbon, static () => Objective > 3 || Avatar_Local.instance!.IsGrounded);
        yield return Step.Picture("ribbon");
        yield return VisitorLegs.WalkTo("the meadow", new Vector3(-1, 0, -8));
        // The ribbon may have been reached in mid-air, and what follows, another try or the next
        // part, starts on foot.
        yield return new("the landing", static () => Avatar_Local.instance!.IsGrounded);
    }
}
