/*
 * Goes round the island for the side quests of one quest, and after each errand asks the quest
 * manager whether it was noticed. Steps holds the part for everyone and puts Further in the middle
 * when the visitor is alone. Find walks to something and talks, while Use walks to something that
 * starts a small game, which a helper of QuickGamesTour then plays. Counted and Ended are the
 * checks between the errands.
 */
using System.Numerics;
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>Finds a sock, tries a bench and rings the bell of the lighthouse. Alone, also what else there is to do on the island.</summary>
internal sealed class SideQuestsTour : Tour
{
    private const string Quest = QuestDefDefines.QUEST_DARKLIGHTHOUSE;
    /// <summary>
    /// The numbers under which the quest manager keeps the side quests of this quest. Counted and
    /// Ended pass them on as they are, so they must agree with the quest's own lists.
    /// </summary>
    private const int Socks = 0, Cinder = 1, Benches = 2, Bell = 3, Tin = 4;

    /// <summary>This tour needs the quest that <see cref="CutsceneTour"/> ends.</summary>
    internal override int Order => 44;

    /// <summary>
    /// The whole list is put together at once, before its first step is played. Anything that
    /// depends on the state of the game must therefore stay inside a lambda.
    /// </summary>
    internal override IEnumerable<Step> Steps() =>
    [
        new("a quest", static () => QuestManager.instance!.PrimaryQuest is not null),
        .. Find("the sock", "-2 -8  2 -4", new Vector3(3.6f, 0, -1.8f)),
        Counted(Socks),
        .. Find("the bench", "8 -2  10 0.3", new Vector3(13.6f, 0, 1.5f)),
        Counted(Benches),
        .. IsAlone ? Further() : [],
        .. LandsTour.Run("the meadow", "8 -2  2 -4  -2 -8"),
    ];

    /// <summary>
    /// The order counts: the quest is moved on before the talk with Wick, the talk comes before the
    /// cinder game, and rewards are taken after the errands that earn them.
    /// </summary>
    private static IEnumerable<Step> Further() =>
    [
        .. Find("the tin", "8 -2  2 -4  -2 -8  -8 -14", new Vector3(-15.6f, 0, -18)),
        Counted(Tin),
        .. LandQuestsTour.TakeRewards(),
        Step.Do("the talk with Wick", static () => Server!.SkipTo(UserManager.Me!.UUID, Quest, 2)),
        .. Find("Wick", "-13 -11  -6 -4  -6 2  -9 7.5", new Vector3(-11.6f, 0, 10)),
        Counted(Cinder),
        .. Find("the bench on the hill", "-9 7.5", new Vector3(-11, 0, 13.2f)),
        // The creature sits on the bench, and the cinder is behind it.
        .. Use("Cinder", "-9.5 11.5  -8.5 14.5  -8.8 17.5", new Vector3(-12.1f, 0, 16)),
        .. QuickGamesTour.CalmCinder(),
        Ended(Cinder),
        .. LandQuestsTour.TakeRewards(),
        .. Knock("-14.2 17  -16.2 17.6", new Vector3(-17.3f, 0, 16.4f)),
        .. LandsTour.Run("the front of the lighthouse", "-16.2 17.6  -14.2 17"),
        .. Use("Bell", "-10.2 15.4  -9 7.5  -13 8.6  -16 9.8", new Vector3(-17.8f, 0, 11)),
        .. QuickGamesTour.AnswerBell(),
        Ended(Bell),
        .. LandQuestsTour.TakeRewards(),
        Step.Picture("sides"),
        .. LandsTour.Run("the hill", "-9 7.5  -6 2  -2 -8"),
    ];

    /// <summary>Knocks twice on the small door behind the lighthouse.</summary>
    private static IEnumerable<Step> Knock(string way, Vector3 place) =>
    [
        .. LandsTour.Run("the small door", way),
        VisitorLegs.WalkTo("the small door", place),
        new("the offer to knock", static () => InteractionManager.instance!.PrimaryInteractable is Interaction),
        Step.Picture("door"),
        .. Hold("the first knock"),
        .. Hold("the second knock"),
        new("the answer", static () => UI_Window_Dialog.IsInstantiatedAndOpen),
        VisitorTalk.Listen(),
        new("the door to remember", static () => new CachedUserVar("53820").Value == 1),
    ];

    /// <summary>
    /// Pressing and letting go are separate steps with time between them. The pause of 0.2 seconds
    /// at the end keeps two knocks apart, so that they do not become one long press; a knock takes
    /// 0.55 seconds in all.
    /// </summary>
    private static IEnumerable<Step> Hold(string what) =>
    [
        Step.Do(what, static () => Hand.Hold(Key.E)),
        Step.Seconds(0.35f),
        Step.Do("the key let go", static () => Hand.LetGo(Key.E)),
        Step.Seconds(0.2f),
    ];

    /// <summary>
    /// Ends as soon as a small game exists. The caller must go on with the steps that play it.
    /// </summary>
    private static IEnumerable<Step> Use(string what, string way, Vector3 place) =>
    [
        .. LandsTour.Run(what, way),
        VisitorLegs.WalkTo(what, place),
        LandQuestsTour.GoUpTo(what),
        VisitorLegs.Use("the game", static () => QuickGamesBase.instance.Exists()),
    ];

    /// <summary>
    /// Only walks and talks; whether the find counts is checked by the step that follows.
    /// </summary>
    private static IEnumerable<Step> Find(string what, string way, Vector3 place) =>
    [
        .. LandsTour.Run(what, way),
        VisitorLegs.WalkTo(what, place),
        .. VisitorTalk.TalkToTheEnd(),
    ];

    /// <summary>
    /// Ends at 0 as well as at 1, so it also holds for a side quest that is already finished. A
    /// negative value keeps it waiting.
    /// </summary>
    private static Step Counted(int list) => new($"side quest {list}", () => QuestManager.instance!.ObjectiveOf(Quest, list) >= 0);

    /// <summary>
    /// Stricter than Counted: 0 is not enough here, only 1.
    /// </summary>
    private static Step Ended(int list) => new($"the end of side quest {list}", () => QuestManager.instance!.ObjectiveOf(Quest, list) == 1);
}
