/*
 * Plays a quest in stages, with the server's help where the player would have to repeat the same
 * thing. Steps moves the clock to the weekend if needed, travels to the island, makes sure that
 * the creature has wings, and then chains Meet, FindOnTheMap, Catch, Hang and Listen. The stages
 * depend on their order: Meet ends at objective 0, Catch at 1 and Hang at 2, and each later stage
 * starts from the objective and roughly the place where the one before it ended.
 */
using System.Numerics;
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>Plays the lantern weekend. On other days it first goes on to Saturday.</summary>
internal sealed class LanternsTour : Tour
{
    /// <summary>
    /// Names the quest both when its objective is read and when the server skips ahead, so the two
    /// have to stay the same.
    /// </summary>
    private const string Event = "53859";

    private static readonly Vector3 _updraft = new(-17, 0, -7.5f);

    internal override int Order => 91;
    internal override bool GoesToAnotherDay => true;

    /// <summary>
    /// Asks the quest manager on each access, so a waiting step sees the objective change.
    /// </summary>
    private static int Objective => QuestManager.instance!.ObjectiveOf(Event, -1);

    /// <summary>
    /// Waits for exactly this objective. If the quest has already gone past it, the condition stays
    /// false, so a skip must not overshoot the number awaited after it.
    /// </summary>
    private static Step Reached(int objective) => new($"objective {objective} of the weekend", () => Objective == objective, 60);

    internal override IEnumerable<Step> Steps()
    {
        // Sunday is part of the weekend already, so it needs no wait. Counting on to the next
        // Saturday would leave the running weekend behind.
        int wait = CoreDateUtils.Now.DayOfWeek == DayOfWeek.Sunday ? 0 : CoreDateUtils.GetDaysUntilDayOfWeek(CoreDateUtils.Now, DayOfWeek.Saturday);
        if (wait > 0)
            yield return Step.Do("Saturday", () => ShiftedTime.GoOn(wait));
        // The island begins its weekend when players arrive.
        foreach (var step in LandQuestsTour.Travel(LevelDefDefines.MARKETPORT).Concat(LandQuestsTour.Travel(LevelDefDefines.CITYULMORA)))
            yield return step;
        // Checked after the travel steps have been handed out, not at the start. A missing
        // creature counts as one without wings, so the gliding tour is played in that case too.
        if (Avatar_Local.instance.OrNull() is not { HasWings: true })
        {
            foreach (var step in new GlidingTour().Steps())
                yield return step;
        }
        // These five methods return finished lists, and all of them are called here before the
        // first step of Meet is handed out. Their conditions are lambdas for that reason: the
        // quest, the popup and the windows are looked up only when a step runs.
        foreach (var step in Meet().Concat(FindOnTheMap()).Concat(Catch()).Concat(Hang()).Concat(Listen()))
            yield return step;
    }

    private static IEnumerable<Step> Meet() =>
    [
        .. LandsTour.Run("the dock", "-2 -17"),
        // Vesper offers the lanterns only to players who have lit the lighthouse.
        LandQuestsTour.BringTo(7),
        // The last step is out of reach of the sign with the keys.
        VisitorLegs.WalkTo("the sign", new(-1.8f, 0, -20.6f)),
        VisitorLegs.WalkTo("Vesper", new(-1.1f, 0, -21.9f)),
        .. VisitorTalk.TalkToTheEnd(),
        Reached(0),
    ];

    /// <summary>
    /// The icon has to be active and sit below the button of the island's own land, so an icon at
    /// another land doesn't count. The last step waits until the map's stage is gone, because the
    /// walk to the beach comes next.
    /// </summary>
    private static IEnumerable<Step> FindOnTheMap() =>
    [
        Step.Do("the map of all lands", UI_Window_QuickTravel.OpenWindow),
        new("the weekend on the map", static () => Objects.All<UI_WorldMapQuestIcon>().Exists(static icon =>
            icon.SceneObject.Active && icon.GetInParents<UI_WorldMapLevelButton>().OrNull()?.Name == "CityUlmora")),
        Step.Frames(90),
        Step.Picture("lanterns-map"),
        Step.Do("the way back", UI_Window_QuickTravel.CloseWindow),
        new("the world again", static () => !UI_WorldMapStage.instance.Exists()),
    ];

    /// <summary>
    /// Space is held until the creature leaves the ground, let go for four frames, and held again
    /// until it glides. Without the gap there would be one long press instead of a second one. The
    /// rising air then has to lift the creature above 9.5 before it heads for a lantern. One
    /// lantern is caught by flying into it, and the server skips the rest to reach objective 1.
    /// </summary>
    private static IEnumerable<Step> Catch() =>
    [
        .. LandsTour.Run("the beach", "-3 -17  -8 -12"),
        VisitorLegs.WalkTo("the rising air", _updraft),
        Step.Do("the key to jump", static () => Hand.Hold(Key.Space)),
        new("a jump", static () => !Avatar_Local.instance!.IsGrounded),
        Step.Do("the key let go", static () => Hand.LetGo(Key.Space)),
        Step.Frames(4),
        Step.Do("the key to glide", static () => Hand.Hold(Key.Space)),
        new("a glide", static () => Avatar_Local.instance!.GlideState == ActorBase.EGlideState.Gliding),
        Step.Do("the key let go", static () => Hand.LetGo(Key.Space)),
        new("the height", static () => Avatar_Local.instance!.Transform.Position.Y > 9.5f),
        Step.Picture("lanterns"),
        VisitorLegs.WalkUntil("a lantern", new(-9.6f, 0, -8.6f), static () =>
            QuestManager.instance!.PrimaryQuest!.CurrentObjective.Tasks is [{ CurrentProgress: > 0 }, ..]),
        VisitorLegs.WalkTo("the meadow", new(-7, 0, -10)),
        new("the landing", static () => Avatar_Local.instance!.IsGrounded),
        Step.Do("the other lanterns", static () => Server!.SkipTo(UserManager.Me!.UUID, Event, 1)),
        Reached(1),
    ];

    /// <summary>
    /// Waits for an interaction to be on offer before using it. The first task has to show a
    /// progress of exactly 1, then the server takes care of the other posts and the quest moves on
    /// to objective 2.
    /// </summary>
    private static IEnumerable<Step> Hang() =>
    [
        .. LandsTour.Run("the lamp post", "-2 -9"),
        VisitorLegs.WalkTo("the lamp post", new(2.8f, 0, -10.4f)),
        new("the offer to hang a lantern", static () => InteractionManager.instance!.PrimaryInteractable is Interaction),
        VisitorLegs.Use("a lantern on the post",
            static () => QuestManager.instance!.PrimaryQuest!.CurrentObjective.Tasks is [{ CurrentProgress: 1 }, ..]),
        Step.Frames(20),
        Step.Picture("lamp-post"),
        Step.Do("the other posts", static () => Server!.SkipTo(UserManager.Me!.UUID, Event, 2)),
        Reached(2),
    ];

    /// <summary>
    /// The last wait also acts: each check tries to press the button of the reward popup, and a
    /// successful press makes the check false. Rewards that come one after another are closed this
    /// way. The step ends when there is nothing to press, no reward is left, and no popup exists or
    /// is still loading.
    /// </summary>
    private static IEnumerable<Step> Listen() =>
    [
        .. LandsTour.Run("the fire", "-2 -9  -6 -12"),
        VisitorLegs.WalkTo("the fire", new(-7.4f, 0, -13.2f)),
        .. VisitorTalk.TalkToTheEnd(),
        Step.Frames(20),
        Step.Picture("lanterns-rise"),
        new("the rewards", static () => CoreWindowManager.GetWindow<UI_Window_ItemPopup>().OrNull() is { IsOpen: true }),
        Step.Frames(30),
        Step.Picture("lanterns-reward"),
        new("the world again", static () =>
            !Hand.Press("UI_Window_ItemPopup/ButtonA") && !QuestManager.instance!.HasMoreRewards
            && !CoreWindowManager.ExistsOrIsLoading(nameof(UI_Window_ItemPopup))),
        .. LandsTour.Run("the meadow", "-6 -12  -2 -8"),
    ];
}
