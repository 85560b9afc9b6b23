/*
 * Plays the builders' game from the port to the first result and back, one yielded step at a time.
 * Steps walks to the door, starts the game and hands over to Learn for the walkthrough, to Draw
 * for the first level's paths and, when alone, to LookAround for the second level. Learn asks
 * Follow which gesture a lesson needs, and Draw and Drag reach cells through PointAt. Code between
 * two yields runs when the next step is asked for, so it counts on the step before it being done.
 */
using System.Numerics;
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>Enters the builders' yard and solves the first level.</summary>
internal sealed class BuildersYardTour : Tour
{
    private static readonly Vector3 _door = new(22.7f, 0, 9.2f);

    internal override int Order => 117;

    /// <summary>
    /// Looked up anew at each use. It fails when there is no instance, so the wait for StartButton
    /// has to come before the first read.
    /// </summary>
    private static BuildersFollyGame Game => BuildersFollyGame.instance!;

    internal override IEnumerable<Step> Steps()
    {
        // When the port is already the current level, both the loading and the wait for it are
        // left out.
        if (RoomManager.instance!.CurrentLevelDefID != LevelDefDefines.MARKETPORT)
        {
            yield return Step.Do("the way to the port", () => RoomManager.instance!.LoadLevel(LevelDefDefines.MARKETPORT));
            yield return InPort();
        }
        yield return VisitorLegs.WalkTo("the fairground", new Vector3(19.5f, 0, 0.5f), Key.LeftShift);
        yield return VisitorLegs.WalkTo("the yard", _door, Key.LeftShift);
        // Null or another interactable doesn't match, so the tour stays here until this very door
        // is on offer.
        yield return new("the offer to enter", static () =>
            InteractionManager.instance!.PrimaryInteractable is GameDoor { levelDefId: LevelDefDefines.CASUALGAME_BUILDERSFOLLY });
        yield return Step.Picture("yardDoor");
        yield return VisitorLegs.Use("the window",
            static () => CoreWindowManager.GetWindow<UI_Window_CasualGameConfirmation>().OrNull() is { IsOpen: true });
        yield return Step.Press("PlayButton");
        yield return new("the yard", static () => !CoreLoadingManager.ProgressScreenIsVisible && Hand.PointAt("StartButton"), 60);
        yield return Step.Frames(20);
        yield return Step.Picture("yardTitle");
        yield return Step.Press("StartButton");
        // Either the walkthrough starts or the level button is there at once. In the second case
        // Learn yields nothing and the tour goes straight on.
        yield return new("the first lesson", static () => Game.IsInWalkthrough || Hand.PointAt("LevelStartButton"), 20);
        foreach (var step in Learn())
            yield return step;
        yield return new("the levels", static () => Hand.PointAt("LevelStartButton"));
        yield return Step.Frames(20);
        yield return Step.Picture("yardLevels");
        yield return Step.Press("LevelStartButton");
        yield return new("the first level", static () => Game.tileManager.resourceTiles.Count > 0, 20);
        yield return Step.Frames(20);
        yield return Step.Picture("yardPlan");
        // Both paths run from (0, 1) to (5, 1): the first along row 1, the second by way of row 2.
        // They are separate Draw calls, so the button is let go in between.
        foreach (var step in Draw((0, 1), (1, 1), (3, 1), (5, 1)).Concat(Draw((0, 1), (0, 2), (4, 2), (5, 2), (5, 1))))
            yield return step;
        yield return new("both goals", static () => Game.levelPoints == 30, 5);
        yield return Step.Picture("yardPaths");
        yield return Step.Press("WorkButton");
        if (!IsAlone)
            yield return Step.Press("FasterButton");
        // Alone it takes four pictures, yardWork1 to yardWork4, with 50 frames before each;
        // otherwise just yardWork1.
        for (int i = 1; i <= (IsAlone ? 4 : 1); i++)
        {
            yield return Step.Frames(50);
            yield return Step.Picture($"yardWork{i}");
        }
        yield return new("the result", static () => Hand.PointAt("NextLevelButton"), 60);
        yield return Step.Frames(30);
        yield return Step.Picture("yardResult");
        // LookAround leaves the result through NextLevelButton and ends with BreakLevelsButton, so
        // AllLevelsButton is pressed only when it was skipped. OutsideButton must be in reach
        // either way.
        foreach (var step in IsAlone ? LookAround() : [])
            yield return step;
        if (!IsAlone)
            yield return Step.Press("AllLevelsButton");
        yield return Step.Frames(30);
        yield return Step.Press("OutsideButton");
        yield return InPort();
        yield return new("the HUD", static () => !HideHUDCommand.Hidden, 5);
        yield return Step.Frames(60);
    }

    /// <summary>Does what the foreman asks for, until there is nothing left to learn.</summary>
    private static IEnumerable<Step> Learn()
    {
        // Declared outside the loop, so the lambdas below share this one variable. That works
        // because each wait is over before the next round assigns it.
        var step = BuildersFollyGame.EWalkthroughState.none;
        while (Game.IsInWalkthrough)
        {
            step = Game.WalkthrougState;
            // Taken when the lesson is first seen and new in each round, so the pause is counted
            // from this lesson.
            double shown = Clock.UnscaledTime;
            yield return new("a moment to read", () => Clock.UnscaledTime - shown > (IsAlone ? 1 : 0.4));
            if (IsAlone)
                yield return Step.Picture($"yardLesson{(int)step}");
            foreach (var action in Follow(step))
                yield return action;
            // Without this wait the loop could meet the same state again and repeat its gesture.
            // IsInWalkthrough is asked again only after the state has changed.
            yield return new($"the lesson after {step}", () => Game.WalkthrougState != step, 60);
        }
    }

    /// <summary>
    /// Chooses the gesture by state. For the building lessons an empty list, when alone, leaves
    /// Learn just waiting for the state to change. States not named here are answered by pressing
    /// Reader.
    /// </summary>
    private static IEnumerable<Step> Follow(BuildersFollyGame.EWalkthroughState lesson) => lesson switch
    {
        BuildersFollyGame.EWalkthroughState.clickToDragLogPath => Draw((0, 1), (1, 1), (3, 1), (5, 1)),
        BuildersFollyGame.EWalkthroughState.clickToDragStation => Drag("SawButton", (3, 3)),
        BuildersFollyGame.EWalkthroughState.showRotate => [Step.Press("TurnButton")],
        BuildersFollyGame.EWalkthroughState.showFlip => [Step.Press("MirrorAcrossButton")],
        BuildersFollyGame.EWalkthroughState.clickToDragResourcePath => Draw((0, 1), (1, 1), (1, 2), (2, 2), (3, 2)),
        BuildersFollyGame.EWalkthroughState.changeOption => [Step.Press("OptionRight")],
        BuildersFollyGame.EWalkthroughState.dragPathFromStationToDeliver => Draw((3, 4), (2, 4), (0, 4)),
        BuildersFollyGame.EWalkthroughState.pressPlay1 or BuildersFollyGame.EWalkthroughState.pressPlay2 => [Step.Press("WorkButton")],
        BuildersFollyGame.EWalkthroughState.building1 or BuildersFollyGame.EWalkthroughState.building2 =>
            IsAlone ? [] : [Step.Press("FasterButton")],
        _ => [Step.Press("Reader")],
    };

    /// <summary>Drags a station from the palette to a cell.</summary>
    private static IEnumerable<Step> Drag(string button, (int Column, int Row) cell)
    {
        // PointAt is the condition itself: it is tried until the pointer could be put on the
        // button, which must happen before the press.
        yield return new(button, () => Hand.PointAt(button));
        yield return Step.Frames(2);
        yield return Step.Do("the press", static () => Hand.Hold(MouseButton.Left));
        yield return Step.Frames(2);
        // The left button is still held, so this move carries the station. The frames after it
        // give the game time to follow before the release.
        yield return Step.Do($"cell {cell}", () => PointAt(cell));
        yield return Step.Frames(10);
        yield return Step.Do("the release", static () => Hand.LetGo(MouseButton.Left));
        yield return Step.Frames(3);
    }

    /// <summary>
    /// OrNull with a pattern makes a missing room or avatar count as "not yet", where plain member
    /// access would throw during loading.
    /// </summary>
    private static Step InPort() => new("the port", static () =>
        RoomManager.instance.OrNull() is { IsLevelFinishedLoading: true, CurrentLevelDefID: LevelDefDefines.MARKETPORT }
        && !CoreLoadingManager.ProgressScreenIsVisible && Avatar_Local.instance.OrNull() is { BuildState: ActorBuildState.Built }, 60);

    /// <summary>Looks at the second level, and opens everything that a player can open there.</summary>
    private static IEnumerable<Step> LookAround()
    {
        yield return Step.Press("NextLevelButton");
        // levelIndex counts from zero, so 1 is the second level. Tiles alone wouldn't tell it from
        // the first.
        yield return new("the second level", static () => Game.tileManager.resourceTiles.Count > 0 && Game.currentLevelData!.levelIndex == 1, 20);
        yield return Step.Frames(30);
        yield return Step.Picture("yardSecond");
        yield return Step.Press("HowToButton");
        // The picture comes before the press, so NextButton is pressed four times, the last time
        // on the fourth page.
        for (int page = 1; page <= 4; page++)
        {
            yield return Step.Frames(20);
            yield return Step.Picture($"yardHowTo{page}");
            yield return Step.Press("NextButton");
        }
        yield return Step.Frames(20);
        yield return Step.Press("SweepButton");
        yield return Step.Frames(20);
        yield return Step.Picture("yardSweep");
        yield return Step.Press("KeepButton");
        yield return Step.Frames(20);
        yield return Step.Press("CloseGameButton");
        yield return Step.Frames(20);
        yield return Step.Picture("yardBreak");
        // The second walkthrough belongs to the fourth level. Here it comes before the second.
        yield return Step.Do("the second walkthrough", static () => (Game.tutorial2Level, Game.playWalkthrough2) = (1, true));
        yield return Step.Press("BreakLevelsButton");
        yield return Step.Frames(20);
        yield return Step.Picture("yardLevelsAfter");
        yield return Step.Press("LevelStartButton");
        // Learn stops at once when no walkthrough is running, so its start has to be seen first.
        yield return new("the second walkthrough", static () => Game.IsInWalkthrough, 20);
        foreach (var step in Learn())
            yield return step;
        yield return new("the level again", static () => Game.currentLevelData!.levelIndex == 1 && Game.tileManager.resourceTiles.Count > 0, 20);
        yield return Step.Press("Goals/Row");
        yield return Step.Frames(30);
        yield return Step.Picture("yardRecipe");
        yield return Step.Press("RecipeCloseButton");
        yield return Step.Frames(20);
        yield return Step.Press("CloseGameButton");
        yield return Step.Frames(20);
        yield return Step.Press("BreakLevelsButton");
        yield return Step.Frames(20);
    }

    /// <summary>Draws a path with the mouse.</summary>
    private static IEnumerable<Step> Draw(params (int Column, int Row)[] cells)
    {
        // Puts the pointer on the first cell before the button goes down, so the path starts
        // there. At least one cell is needed, as an empty list fails here.
        yield return Step.Do("the pointer", () => PointAt(cells[0]));
        yield return Step.Frames(2);
        yield return Step.Do("the press", static () => Hand.Hold(MouseButton.Left));
        // The first cell comes round again, now with the button held. The cells needn't be
        // neighbours: from (1, 1) to (3, 1) the pointer jumps over column 2.
        foreach (var cell in cells)
        {
            yield return Step.Do($"cell {cell}", () => PointAt(cell));
            yield return Step.Frames(3);
        }
        yield return Step.Do("the release", static () => Hand.LetGo(MouseButton.Left));
        yield return Step.Frames(3);
    }

    /// <summary>
    /// Aims at the middle of a cell. Columns grow along x and rows along negative z, so cell (3, 2)
    /// becomes the world point (3.5, 0, -2.5), which the camera then turns into a screen point.
    /// </summary>
    private static void PointAt((int Column, int Row) cell)
    {
        var point = Game.gameCamera!.WorldToScreen(new Vector3(cell.Column + 0.5f, 0, -0.5f - cell.Row));
        Hand.PointAt(new Vector2(point.X, point.Y));
    }
}
