/*
 * Leads the visitor past things that can be looked at, read or asked, and takes pictures of them.
 * The scales and the sign come first for everyone; a visitor who is alone goes on through the
 * other sights, one method for each. Those methods mostly follow one pattern: go near, go up to
 * the named thing, use it until a question or window appears, then answer. The sights run in the
 * order of the lands, so a method may rely on where the one before it ended.
 */
using System.Numerics;
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>Steps onto the harbour master's scales and reads the sign beside them. Alone, it also looks at all other sights.</summary>
internal sealed class SightsTour : Tour
{
    /// <summary>This tour begins at the dock, where players arrive.</summary>
    internal override int Order => 44;

    /// <summary>
    /// The scales are a spot to step onto, the sign a spot to stand at before reading.
    /// </summary>
    private static readonly Vector3 _scales = new(-2.8f, 0, -22), _sign = new(-1.4f, 0, -20.6f);

    internal override IEnumerable<Step> Steps()
    {
        // Nothing is pressed here: stepping onto the scales is what opens the text, so the open
        // window ends the walk.
        yield return VisitorLegs.WalkUntil("what goes into the book", _scales,
            static () => CoreWindowManager.GetWindow<UI_Window_DialogNode>().OrNull() is { IsOpen: true });
        yield return Step.Frames(30);
        yield return Step.Picture("scales");
        yield return VisitorLegs.WalkTo("the sign", _sign);
        // Waits until something can be used, since the walk may end a moment before the offer
        // appears.
        yield return new("the offer to read", static () => InteractionManager.instance!.PrimaryInteractable is Interaction);
        yield return VisitorLegs.Use("the keys", static () => CoreWindowManager.GetWindow<UI_Window_ControlTypesInfo>().OrNull() is { IsOpen: true });
        yield return Step.Frames(20);
        yield return Step.Picture("keys");
        yield return Step.Do("the window closed", UI_Window_ControlTypesInfo.CloseWindow);
        // The window must be gone before the next walk, and closing it is not taken as proof of
        // that.
        yield return new("the world again", static () => !CoreWindowManager.GetWindow<UI_Window_ControlTypesInfo>().Exists());
        if (!IsAlone)
            yield break;
        // The order carries the places. Boat ends on the island again, Riddle travels to the port,
        // Theatre and Mirror have no journey of their own and need to stay after it, and Owls
        // travels on. These calls are made together before their first step is played, so they
        // name things instead of looking them up.
        foreach (var step in Gull().Concat(Letter()).Concat(Soup()).Concat(Telescope()).Concat(Boat())
            .Concat(Riddle()).Concat(Theatre()).Concat(Mirror()).Concat(Owls()))
            yield return step;
    }

    private static IEnumerable<Step> Gull()
    {
        yield return LandQuestsTour.GoTo("the gull", -6.9f, -29.3f);
        // Four pictures, 12 frames apart, show the movement as a series from gull-0 to gull-3.
        for (int i = 0; i < 4; i++)
        {
            yield return Step.Frames(12);
            yield return Step.Picture($"gull-{i}");
        }
    }

    /// <summary>
    /// The box first asks a question, and the first answer brings the paper. The window is then
    /// closed without sending anything.
    /// </summary>
    private static IEnumerable<Step> Letter() =>
    [
        LandQuestsTour.GoTo("the box for complaints", -7.8f, -20.8f), LandQuestsTour.GoUpTo("ComplaintsBox"),
        VisitorLegs.Use("what Quill does with them", static () => VisitorTalk.IsAsked),
        Step.Frames(20), Step.Picture("complaints"), .. Answer("Answer0"),
        new("the paper", static () => CoreWindowManager.GetWindow<UI_Window_Feedback>().OrNull() is { IsOpen: true }), Step.Frames(20),
        Step.Picture("letter"), Step.Do("no letter", UI_Window_Feedback.CloseWindow), Step.Frames(20),
    ];

    /// <summary>Adds the last two things to the soup.</summary>
    private static IEnumerable<Step> Soup() =>
    [
        LandQuestsTour.GoTo("the soup", -16.4f, 6.8f), LandQuestsTour.GoUpTo("Stand"),
        VisitorLegs.Use("a full pot", static () => Objects.Find("Countdown").Exists()), Step.Frames(10), Step.Picture("countdown"),
    ];

    /// <summary>
    /// Goes over and comes back, so that the tour is on the island again for what follows. After
    /// each answer it waits for the new land, because the next walk uses that land's positions.
    /// </summary>
    private static IEnumerable<Step> Boat() =>
    [
        LandQuestsTour.BringTo(1), LandQuestsTour.GoTo("the boat", -6.4f, -28.6f), LandQuestsTour.GoUpTo("Rowboat"),
        VisitorLegs.Use("a way over the water", static () => VisitorTalk.IsAsked), Step.Frames(20), Step.Picture("boat"),
        .. Answer("Answer0"), LandsTour.At("the port", LevelDefDefines.MARKETPORT),
        LandQuestsTour.GoTo("the boat back", -0.7f, -22.6f), LandQuestsTour.GoUpTo("RowBack"),
        VisitorLegs.Use("a way back", static () => VisitorTalk.IsAsked), Step.Frames(20), Step.Picture("boat-back"),
        .. Answer("Answer0"), LandsTour.At("the island again", LevelDefDefines.CITYULMORA),
    ];

    /// <summary>
    /// The question comes back after each view: Next moves past the line that was said, and the
    /// following Answer waits until the visitor is asked again. The last answer needs no Next.
    /// </summary>
    private static IEnumerable<Step> Telescope() =>
    [
        LandQuestsTour.GoTo("the telescope", -14.6f, 17.4f), LandQuestsTour.GoUpTo("Telescope"),
        VisitorLegs.Use("the view", static () => VisitorTalk.IsAsked), Step.Frames(30), Step.Picture("telescope"),
        .. Answer("Answer1"), Step.Frames(60), Step.Picture("tree"), Next,
        .. Answer("Answer2"), Step.Frames(60), Step.Picture("sail"), Next,
        .. Answer("Answer0"), Step.Frames(40), Step.Picture("after-telescope"),
    ];

    /// <summary>Quince says something about two sketches that belong together.</summary>
    private static IEnumerable<Step> Riddle() =>
    [
        .. LandQuestsTour.Travel(LevelDefDefines.MARKETPORT),
        LandQuestsTour.GoTo("a hat", -4.1f, -3.1f), LandQuestsTour.GoUpTo("SketchHat"),
        VisitorLegs.Use("its sketch", static () => !IsOffered("SketchHat")),
        LandQuestsTour.GoTo("steam", 11, -3), LandQuestsTour.GoUpTo("SketchSteam"),
        VisitorLegs.Use("its sketch", static () => !IsOffered("SketchSteam")),
        LandQuestsTour.GoTo("Quince", 7.4f, 16.6f), LandQuestsTour.GoUpTo("Quince"), .. VisitorTalk.TalkToTheEnd(),
        .. ShopsTour.Leave<UI_Window_Shop_BlackMarket>(),
    ];

    /// <summary>Watches a play of the paper theatre, and skips an act.</summary>
    private static IEnumerable<Step> Theatre() =>
    [
        LandQuestsTour.GoTo("the theatre", 18.7f, 3.6f), LandQuestsTour.GoUpTo("CurtainUp"),
        VisitorLegs.Use("a play", static () => IsOffered("NextAct")), Step.Frames(100), Step.Picture("play"),
        VisitorLegs.Use("the next act", static () => Objects.Find("Plays")!.Get<Director>()!.Time > 5), Step.Frames(70), Step.Picture("next-act"),
    ];

    /// <summary>
    /// Two questions follow one another. The third answer of the first leads to a second one that
    /// asks to be sure, and the picture between them shows it.
    /// </summary>
    private static IEnumerable<Step> Mirror() =>
    [
        LandQuestsTour.GoTo("the mirror", -3, -6.4f), LandQuestsTour.GoUpTo("Mirror"),
        VisitorLegs.Use("the mirror", static () => VisitorTalk.IsAsked), Step.Frames(60), Step.Picture("mirror"),
        .. Answer("Answer2"), Step.Frames(20), Step.Picture("sure"), .. Answer("Answer1"), Step.Frames(90), Step.Picture("anew"),
    ];

    /// <summary>
    /// Talks with the squirrel first, then goes to the small door and watches.
    /// </summary>
    private static IEnumerable<Step> Owls()
    {
        foreach (var step in LandQuestsTour.Travel(LevelDefDefines.FERNHOLLOW))
            yield return step;
        yield return LandQuestsTour.GoTo("the squirrel", 3, -41.4f);
        yield return LandQuestsTour.GoUpTo("Squirrel");
        foreach (var step in VisitorTalk.TalkToTheEnd())
            yield return step;
        yield return LandQuestsTour.GoTo("the owls", 3, 38);
        yield return LandQuestsTour.GoUpTo("SmallDoor");
        // Six pictures, 20 frames apart, cover 120 frames of what happens at the door.
        for (int i = 0; i < 6; i++)
        {
            yield return Step.Frames(20);
            yield return Step.Picture($"owls-{i}");
        }
    }

    /// <summary>
    /// False when nothing is offered at all, since null is not equal to the name. Riddle uses the
    /// opposite to tell that a sketch is gone.
    /// </summary>
    private static bool IsOffered(string name) => InteractionManager.instance!.PrimaryInteractable.OrNull()?.Name == name;

    /// <summary>
    /// The press is tried only while a question is open, and its result decides whether the step
    /// ends. The 10 frames after it let the talk move on before the next check.
    /// </summary>
    private static IEnumerable<Step> Answer(string answer) =>
        [new(answer, () => VisitorTalk.IsAsked && Hand.Press(answer), 30), Step.Frames(10)];

    /// <summary>
    /// Each use makes a new step. It ends once the press of the button succeeds, so no separate
    /// wait for the button is needed.
    /// </summary>
    private static Step Next => new("the next line", static () => Hand.Press("NextButton"), 30);
}
