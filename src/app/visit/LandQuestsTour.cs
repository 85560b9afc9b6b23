/*
 * Plays four quests, each written as a sequence of its own, which Steps joins with the travel to
 * its land. In a quest, Reached waits for an objective, GoTo and GoUpTo teleport the visitor, and
 * SkipTo has the server pass over work that the tour leaves out. The conditions read the primary
 * quest anew at each check, so they follow the player's progress. The internal helpers for travel,
 * talks and rewards can serve other tours as well.
 */
using System.Numerics;
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>Plays the quests that follow the lighthouse, each in its land. Together with other tours, only the first talk.</summary>
internal sealed class LandQuestsTour : Tour
{
    private const string Lighthouse = QuestDefDefines.QUEST_DARKLIGHTHOUSE;
    private const int LastObjective = 7;
    private const string HangPennant = "71614";
    private const string HoleInTuesday = "58600", MudAndManners = "58630", RightTime = "58640", Bakers = "71610";

    /// <summary>After all tours that need the quest of the lighthouse.</summary>
    internal override int Order => 112;

    /// <summary>
    /// Null while the player has no primary quest. The conditions that use it without a check come
    /// after a Reached step, which waits for one.
    /// </summary>
    private static Quest? Quest => QuestManager.instance!.PrimaryQuest;

    internal override IEnumerable<Step> Steps()
    {
        // The quests below come after the lighthouse, so an unfinished one is first moved to its
        // last objective. The question is asked when the first step is fetched.
        if (!QuestManager.instance!.GetQuestCompleted(Lighthouse))
            yield return SkipTo(Lighthouse, LastObjective);
        (string Quest, string Land, Func<IEnumerable<Step>> Steps)[] quests =
        [
            (HoleInTuesday, LevelDefDefines.FERNHOLLOW, Tuesday), (MudAndManners, LevelDefDefines.EMBERCOAST, Mud),
            (RightTime, LevelDefDefines.EMBERCOAST, Clock),
            (Bakers, LevelDefDefines.CITYULMORA, Pennants),
        ];
        // The player may have finished some of them before.
        var steps = quests.Take(IsAlone ? quests.Length : 1).Where(static quest => !QuestManager.instance!.GetQuestCompleted(quest.Quest))
            .SelectMany(static quest => Travel(quest.Land).Concat(quest.Steps())).Concat(Travel(LevelDefDefines.MARKETPORT));
        // The sequence is lazy, so whether a quest is completed is asked when its turn comes. Take
        // stands before Where: together with other tours, a finished first quest is not replaced
        // by the second, and only the travel to MARKETPORT is left.
        foreach (var step in steps)
            yield return step;
    }

    /// <summary>
    /// The level is loaded only if the player is elsewhere, but the wait follows in both cases. Mud
    /// and Clock share a land, so the second of them finds it loaded.
    /// </summary>
    internal static IEnumerable<Step> Travel(string level) =>
    [
        Step.Do("the way", () =>
        {
            if (RoomManager.instance!.CurrentLevelDefID != level)
                RoomManager.instance.LoadLevel(level);
        }),
        LandsTour.At("the land", level),
    ];

    /// <summary>The way would take too long.</summary>
    internal static Step GoTo(string what, float x, float z) => Step.Do($"the way to {what}", () =>
    {
        // The ray reaches from height 60 down to -40, so callers give only x and z, and the ground
        // must lie between those heights.
        var place = new Vector3(x, 60, z);
        Physics.Cast(new Ray(place, -Vector3.UnitY), out var ground, 100, LayerMask.All, TriggerRule.Ignore);
        // The small lift keeps the creature from starting inside the ground.
        Avatar_Local.instance!.Teleport(ground.Point + 0.1f * Vector3.UnitY, Quaternion.Identity);
        TamselCamera.ForceSnapRecenter();
    });

    /// <summary>Waits for an objective of the quest that the player has now.</summary>
    private static Step Reached(string quest, int objective) => new($"objective {objective} of quest {quest}", () =>
        Quest is { } now && now.DefId == quest && now.PrimaryObjectives.FindIndex(one => one == now.CurrentObjective.ObjectiveInfo) == objective, 30);

    /// <summary>
    /// Gives a test that can be asked again at each check. A task that is not in the list passes
    /// too, since the quest may already have moved on to an objective with fewer tasks. So
    /// Progress(1, 1) holds when the second task has a count of 1 or is gone, and the right
    /// objective must be waited for first.
    /// </summary>
    private static Func<bool> Progress(int task, int count) =>
        () => Quest!.CurrentObjective.Tasks.ElementAtOrDefault(task) is not { } now || now.CurrentProgress >= count;

    /// <summary>
    /// Progress alone would not show that the visitor has a light to throw, so HasLight is asked as
    /// well.
    /// </summary>
    private static IEnumerable<Step> TakeLight() =>
    [
        GoTo("the old stones", -24, 30),
        VisitorLegs.Use("a ring of light", static () => Progress(0, 1)() && VisitorAim.HasLight),
        Step.Picture("ring-of-light"),
    ];

    private static IEnumerable<Step> Tuesday()
    {
        yield return Reached(HoleInTuesday, 0);
        yield return GoTo("the meadow", 38, -3);
        yield return Step.Frames(90);
        yield return Step.Picture("fourth-sheep");
        foreach (var step in TalkTo("Barley"))
            yield return step;
        yield return Reached(HoleInTuesday, 1);
        // Together with other tours, the quest stops here after the first talk. Steps still adds
        // the travel to MARKETPORT.
        if (!IsAlone)
            yield break;
        // The position is handed on as a function below, so it is read at the time of use and not
        // when the steps are made.
        var hole = Objects.Find("TuesdaysTears")!.Children[0].GetInChildren<SpellBoltTarget>()!;
        var light = VisitorAim.FetchAndThrow("a closed tear", TakeLight, () => hole.Transform.Position, Progress(1, 1));
        foreach (var step in light)
            yield return step;
        yield return Step.Picture("tear");
        // One closed tear is enough for the tour, whatever number the objective asks for.
        yield return SkipTo(HoleInTuesday, 2);
        yield return Step.Frames(30);
        var letters = Objects.Find("TuesdaysLetters")!.Children;
        // Each round takes the first letter that is still active and can be used. The step at the
        // end of a round waits for the count, so that a letter just taken is not chosen again: the
        // fourth is looked for only after three are counted.
        for (int found = 1; found <= 5; found++)
        {
            // The visitor could pick a fern beside the letter instead.
            var letter = letters.First(static one => one.Active && one.GetInChildren<Interaction>().Exists());
            yield return GoUpTo("a letter", () => letter);
            if (found == 1)
                yield return Step.Picture("letter");
            yield return VisitorLegs.Use($"letter {found}", Progress(0, found));
        }
        yield return GoTo("the fourth sheep", 41.4f, -4);
        yield return Step.Frames(40);
        yield return Step.Picture("wool");
        // The sign here is the list of tasks, which must come to hold exactly one, and not the
        // progress of a task.
        yield return VisitorLegs.Use("a shorn sheep", () => Quest!.CurrentObjective.Tasks.Count == 1);
        yield return Step.Picture("shorn");
        yield return Reached(HoleInTuesday, 3);
        // The order matters: the talk leads to the film, the film must end before objective 4 is
        // waited for, and the rewards come last.
        foreach (var step in TalkTo("Barley").Concat(Watch("sheep-stays")).Append(Reached(HoleInTuesday, 4)).Concat(TakeRewards()))
            yield return step;
    }

    private static IEnumerable<Step> Mud()
    {
        yield return Reached(MudAndManners, 0);
        yield return GoTo("the statue", -20, -44.4f);
        yield return GoUpTo("Basalt");
        // Use and Listen stand here in place of TalkTo, so that a picture can be taken while
        // Basalt is still talking.
        yield return VisitorLegs.Use("a talk with Basalt", static () => VisitorTalk.IsAsked);
        yield return Step.Picture("basalt");
        yield return VisitorTalk.Listen();
        yield return Reached(MudAndManners, 1);
        yield return GoTo("the spears", 28, -31);
        var monster = Objects.Find("MudMonster")!.Get<QuestMudMonster>()!;
        // The test does the work itself: each check calls ThrowAt until it returns true. The key
        // may still be down then, so the next step lets it go.
        yield return new("a clean monster", () => OutdoorsTour.ThrowAt(monster), 90);
        yield return Step.Do("the key let go", static () => Hand.LetGo(Key.E));
        yield return new("a counted monster", Progress(1, 1));
        yield return Step.Picture("clean-monster");
        yield return SkipTo(MudAndManners, 2);
        yield return GoTo("the rings", -21.6f, -49.7f);
        yield return Step.Frames(40);
        foreach (var step in PuzzleLegs.TurnStatue())
            yield return step;
        yield return new("the rings that match", Progress(0, 1));
        yield return GoTo("the terrace", -8, 19);
        yield return Step.Frames(40);
        yield return Step.Picture("hands");
        yield return GoTo("the shadow of the balloon", -6, 6);
        // Nothing is pressed here. Standing in the shadow is what brings up the dialog, so the
        // teleport must come first.
        yield return new("a voice from above", static () => CoreWindowManager.GetWindow<UI_Window_DialogNode>().OrNull() is { IsOpen: true });
        yield return Step.Frames(90);
        yield return Step.Picture("from-above");
        yield return SkipTo(MudAndManners, 3);
        yield return GoTo("the statue", -20, -44.4f);
        foreach (var step in TalkTo("Basalt").Concat(Watch("view")).Append(Reached(MudAndManners, 4)).Concat(TakeRewards()))
            yield return step;
    }

    private static IEnumerable<Step> Clock()
    {
        yield return Reached(RightTime, 0);
        yield return OnBalloon;
        foreach (var step in TalkTo("Gale"))
            yield return step;
        yield return Reached(RightTime, 1);
        yield return GoTo("the far side of the geysers", 40.6f, 2.6f);
        yield return new("the crossing", Progress(0, 1));
        // The visitor is set down one unit beside each place, so (35, 2) becomes (36, 2), and
        // stays there for 20 frames.
        foreach (var (x, z) in new[] { (35f, 2f), (31f, 10f), (26f, 8f), (28f, -2f) })
        {
            yield return GoTo("a stone between the geysers", x + 1, z);
            yield return Step.Frames(20);
        }
        yield return new("a daily quest", static () => QuestManager.GetWorldObject("Daily_Geysers").OrNull() is { State: 4 });
        yield return Step.Frames(40);
        yield return Step.Picture("daily");
        yield return GoTo("the warm bowl", -5, 15);
        yield return Step.Frames(40);
        yield return Step.Picture("bowl");
        yield return SkipTo(RightTime, 2);
        yield return GoTo("the gull", 26, -7);
        yield return Step.Frames(40);
        yield return Step.Picture("gull");
        // Each check starts a new walk towards the place where the gull is now, so the visitor
        // follows it. Whether the walk has arrived does not matter, since the step ends when the
        // wheel exists.
        yield return new("the wheel", static () =>
        {
            VisitorLegs.WalkTo("the gull", Objects.Find("Gull")!.Transform.Position).Done();
            return Objects.Find("BrassWheel").Exists();
        }, 60);
        // The wheel does not exist before the wait above has passed, so it must not be looked up
        // earlier.
        yield return VisitorLegs.WalkTo("the wheel", Objects.Find("BrassWheel")!.Transform.Position);
        yield return Step.Picture("wheel");
        yield return VisitorLegs.Use("the wheel", static () => Quest!.CurrentObjective.Tasks.Count == 1);
        yield return Step.Frames(30);
        yield return Step.Picture("carried");
        yield return OnBalloon;
        // Gale speaks once more after the film, and that talk must be heard before objective 4 is
        // waited for.
        foreach (var step in TalkTo("Gale").Concat(Watch("clock")).Append(VisitorTalk.Listen()).Append(Reached(RightTime, 4)).Concat(TakeRewards()))
            yield return step;
    }

    /// <summary>
    /// Unlike the iterators above, this builds its whole list at once, even before the travel to
    /// the land has begun. So lookups of things in the land, such as the lamp post and the present
    /// quest, must stay inside lambdas.
    /// </summary>
    private static IEnumerable<Step> Pennants() =>
    [
        Reached(Bakers, 0), .. TalkTo("Quill"), Reached(Bakers, 1),
        // The visitor asks to go home, and stays.
        GoUpTo("Quill"), .. VisitorTalk.TalkToTheEnd(answer: "Answer1"), .. Stay<UI_Window_QuestIncompleteSummary>(),
        GoUpTo("a lamp post", static () => Objects.All<Interaction>().Find(static one => one.interactableDefId == HangPennant)!.SceneObject),
        VisitorLegs.Use("a pennant", static () => Quest!.CurrentObjective.Tasks.Exists(static task => task.IsCompleted)),
        Step.Frames(40), Step.Picture("pennant"),
        SkipTo(Bakers, 2), Reached(Bakers, 2), .. TalkTo("Quill"), .. Stay<UI_Window_ChallengeComplete>(), .. TakeRewards(),
    ];

    /// <summary>
    /// The cancel button declines the question, so the visitor stays. The class name of the window
    /// serves as the name of the picture and as the start of the button's path.
    /// </summary>
    private static IEnumerable<Step> Stay<T>() where T : UI_Window =>
    [
        new("the question", static () => CoreWindowManager.GetWindow<T>().OrNull() is { IsOpen: true }),
        Step.Frames(60), Step.Picture(typeof(T).Name),
        Step.Press($"{typeof(T).Name}/CancelButton"),
    ];

    /// <summary>
    /// The height comes from Gale and not from a ray to the ground as in GoTo. The place is read
    /// when the step runs, 1 unit along x and -1.5 along z from Gale.
    /// </summary>
    internal static Step OnBalloon => Step.Do("the balloon", static () =>
    {
        Avatar_Local.instance!.Teleport(Objects.Find("Gale")!.Transform.Position + new Vector3(1, 0.1f, -1.5f), Quaternion.Identity);
        TamselCamera.ForceSnapRecenter();
    });

    /// <summary>Some things on the island are only for players who have come so far in the quest of the lighthouse.</summary>
    internal static Step BringTo(int objective) => Step.Do($"objective {objective} of the lighthouse", () =>
        _ = QuestManager.instance!.ObjectiveOf(Lighthouse, -1) is >= 0 and var now && now < objective
            && Server!.SkipTo(UserManager.Me!.UUID, Lighthouse, objective));

    /// <summary>
    /// Only makes the call, with the player's id, and needs a Server that is not null. Waiting
    /// until the quest shows the new objective is left to Reached.
    /// </summary>
    private static Step SkipTo(string quest, int objective) =>
        Step.Do($"the way to objective {objective}", () => Server!.SkipTo(UserManager.Me!.UUID, quest, objective));

    /// <summary>Each quest ends with a short film.</summary>
    private static IEnumerable<Step> Watch(string picture) =>
    [
        new("the film", static () => CinematicManager.instance!.IsCutsceneActive), Step.Frames(60), Step.Picture(picture),
        CutsceneTour.End,
    ];

    /// <summary>
    /// Without the first wait, the second could pass before any reward has come up. The second test
    /// also does the pressing: while a press succeeds it stays false, so it works through one popup
    /// after the other and ends when no reward is left and no popup is open or loading.
    /// </summary>
    internal static IEnumerable<Step> TakeRewards() =>
    [
        new("the rewards", static () => CoreWindowManager.ExistsOrIsLoading(nameof(UI_Window_ItemPopup))),
        new("the world again", static () => !Hand.Press("UI_Window_ItemPopup/ButtonA") && !QuestManager.instance!.HasMoreRewards
            && !CoreWindowManager.ExistsOrIsLoading(nameof(UI_Window_ItemPopup))),
    ];

    /// <summary>
    /// An offer from a part below the thing counts too, so callers may look up the parent. No offer
    /// at all gives false.
    /// </summary>
    internal static bool Offers(SceneObject thing) =>
        InteractionManager.instance!.PrimaryInteractable.OrNull() is { } offer && offer.SceneObject.IsBelowOrSame(thing);

    /// <summary>Only what the player looks at is offered, so the visitor stands in front of it.</summary>
    /// <param name="turn">Goes to another side, by this angle in radians.</param>
    private static void GoBefore(SceneObject thing, float turn)
    {
        var there = thing.Transform.Position;
        // Points from the thing to the visitor, with the height left out, so the visitor stays on
        // the side it came from. With the thing at the origin, the visitor at z 5 and no turn, the
        // new place is at z 1.4.
        var way = (Avatar_Local.instance!.Transform.Position - there) with { Y = 0 };
        // Normalizing a vector of length zero gives no usable direction, so a visitor within 0.1
        // units of the thing goes to its x side.
        way = Vector3.Transform(way.Length() > 0.1f ? Vector3.Normalize(way) : Vector3.UnitX, Quaternion.CreateFromAxisAngle(Vector3.UnitY, turn));
        var place = there + way * 1.4f;
        // Searches from 2 units above the thing's height to 4 below it, so the thing may stand on
        // a ledge or a slope.
        Physics.Cast(new Ray(place + 2 * Vector3.UnitY, -Vector3.UnitY), out var ground, 6, LayerMask.All, TriggerRule.Ignore);
        Avatar_Local.instance.Teleport(ground.Point + 0.1f * Vector3.UnitY, Rotations.Look((there - place) with { Y = 0 }), null, null);
        TamselCamera.ForceSnapRecenter();
    }

    /// <summary>Characters may walk around, so the visitor goes to where they are now.</summary>
    internal static IEnumerable<Step> TalkTo(string name) => VisitorTalk.TalkToTheEnd(() => GoUpTo(name)).Prepend(GoUpTo(name));

    /// <summary>Stands in front of something until it is offered.</summary>
    internal static Step GoUpTo(string name) => GoUpTo(name, () => Objects.Find(name)!);

    /// <summary>
    /// The function is called at each check, so the step follows a thing that moves.
    /// </summary>
    internal static Step GoUpTo(string what, Func<SceneObject> find)
    {
        // These counters belong to one step and live on between its checks. The first 20 checks
        // without the offer only wait, in case the visitor already stands well, and the next one
        // moves the visitor.
        int left = 20, offered = 0;
        float turn = 0;
        return new(what, () =>
        {
            var thing = find();
            // While the camera still turns, the game may offer something else. So the offer must last for some frames.
            if (Offers(thing))
                return ++offered > 10;
            // The offer must last for 11 checks in a row, so one check without it starts the count
            // again.
            offered = 0;
            if (left-- > 0)
                return false;
            // The first try keeps to the visitor's own side. Each later one comes after 30 more
            // checks without the offer and turns by 1 radian from where the visitor stands then,
            // so the tries go round the thing.
            GoBefore(thing, turn);
            // If the game offers something else from there, the visitor tries another side.
            (left, turn) = (30, 1);
            return false;
        });
    }
}
