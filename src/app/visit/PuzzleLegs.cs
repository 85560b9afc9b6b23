/*
 * Plays one puzzle or game per leg, for a visitor who already stands in front of it. A leg starts
 * the game through VisitorLegs.Use, waits until it can be played, and then works it with simulated
 * keys or the mouse until its state says that it is over or the leg has done its share. Most of
 * the play happens inside wait conditions, which are asked again and again, act on the game and
 * return false until the goal is reached. Legs end by listening to the talk that follows, and some
 * also wait for the HUD to come back.
 */
using System.Numerics;
using Tamsel.Engine;
using World_Challenge.Casual_Game.Terra_Farming;
using World_Challenge.Cinder_Encounter.Tug_Of_War;
using World_Challenge.Puzzle;
using World_Challenge.World_Puzzle;

namespace Tamsel.App;

/// <summary>Plays the puzzles of the lands with the keys that a player would press.</summary>
internal static class PuzzleLegs
{
    /// <summary>
    /// The number of frames between two presses or clicks on a ring, so that one turn can show its
    /// effect before the next is chosen.
    /// </summary>
    private const int Pause = 10;

    /// <summary>
    /// Searches on each read, and throws if no such statue is in the loaded land.
    /// </summary>
    private static RingStatuePuzzle Statue => Objects.All<RingStatuePuzzle>()[0];

    /// <summary>Turns the rings of the statue until it is solved. The visitor must stand at its wheel.</summary>
    internal static IEnumerable<Step> TurnStatue()
    {
        yield return VisitorLegs.Use("the statue from the front", static () => Statue.Enabled && Statue.encounterHUD!.Active);
        yield return Step.Frames(20);
        yield return Step.Picture("statue");
        int next = 0;
        // Chooses one key at a time from the state of the rings. As next begins at 0, the first
        // press comes as soon as the statue is enabled; a press at frame 200 puts the next one at
        // 210 or later.
        yield return new("the rings that match", () =>
        {
            if (Statue.puzzleState == World_Challenge.WorldPuzzle.EPuzzleState.WIN)
                return true;
            if (Clock.FrameCount >= next && Statue.Enabled)
            {
                Press(KeyForNextTurn());
                next = Clock.FrameCount + Pause;
            }
            return false;
        }, 60);
        yield return Step.Frames(40);
        yield return Step.Picture("statue-solved");
        yield return new("the view of the coast", static () => Statue.virtualEndCam!.SceneObject.Active, 10);
        yield return Step.Frames(60);
        yield return Step.Picture("statue-coast");
        yield return Step.Do("a press that ends it", static () => Press(Key.Space));
        yield return VisitorTalk.Listen();
    }

    /// <summary>Clicks the arrows of the small statue in the Sunken Hall until its lights make one line.</summary>
    internal static IEnumerable<Step> TurnTotem()
    {
        // The body of an iterator runs only when its first step is asked for, so the land must be
        // loaded by then, not when TurnTotem is called.
        var totem = Objects.All<RingStatue>()[0];
        yield return VisitorLegs.Use("the small statue", () => totem.encounterHUD!.Active);
        yield return Step.Frames(45);
        yield return Step.Picture("totem");
        // Takes the first child of each entry under Arrows. The place in this array is used as the
        // ring's index below, so both must have the same order.
        SceneObject[] arrows = [.. totem.encounterHUD!.Find("Arrows")!.Children.Select(static pair => pair.Children[0])];
        int next = 0;
        yield return new("one line of light", () =>
        {
            if (totem.puzzleState == WorldPuzzle.EPuzzleState.WIN)
                return true;
            // Picks the lowest ring that isn't aligned, anew on each check. With ring 0 aligned
            // and rings 1 and 2 not, arrow 1 is clicked every 10 frames until ring 1 fits, and
            // then arrow 2. The check for the win must stay above this, since First throws when no
            // ring is wrong.
            int wrong = Enumerable.Range(0, arrows.Length).First(ring => !totem.IsAligned(totem.GetRingByIndex(ring)));
            if (Clock.FrameCount >= next)
            {
                Hand.PointAt(OnScreen(arrows[wrong]));
                Hand.Hold(MouseButton.Left);
                Hand.LetGo(MouseButton.Left);
                next = Clock.FrameCount + Pause;
            }
            return false;
        }, 30);
        yield return Step.Frames(20);
        yield return Step.Picture("totem-solved");
        yield return VisitorTalk.Listen();
    }

    /// <summary>Pulls at the rope on the meadow until the sheep has lost.</summary>
    /// <param name="answer">The button of the way to pull.</param>
    /// <param name="pull">Called each frame of the game.</param>
    private static IEnumerable<Step> Pull<T>(string answer, Action<T> pull) where T : TugOfWar
    {
        // Found by the type of game, because the two matches are different subclasses of TugOfWar.
        var tug = Objects.All<T>()[0];
        yield return VisitorLegs.Use("the question",
            static () => CoreWindowManager.GetWindow<UI_Window_Dialog>().OrNull() is { IsWaitingForAnswer: true });
        yield return Step.Frames(20);
        yield return Step.Picture("tug-question");
        yield return Step.Press(answer);
        yield return new("the rope", () => tug.challengeState == World_Challenge.WorldChallenge.EChallengeState.DO_UPDATE);
        int frame = 0;
        // Pulls for 61 checks, so that the picture shows a game under way. The count goes up
        // before it is compared, and 61 is the first value above 60.
        yield return new("half of the way", () =>
        {
            pull(tug);
            return ++frame > 60;
        });
        yield return Step.Picture($"tug-{typeof(T).Name}");
        // Goes on pulling, since the game still runs. Leaving DO_UPDATE ends it, whoever has won.
        yield return new("a winner", () =>
        {
            pull(tug);
            return tug.challengeState != World_Challenge.WorldChallenge.EChallengeState.DO_UPDATE;
        }, 60);
        yield return VisitorTalk.Listen();
        yield return new("the HUD", static () => !HideHUDCommand.Hidden, 5);
    }

    /// <summary>
    /// Pressing on frames that divide by 6 gives ten presses in 60 frames, whatever the state of
    /// the rope.
    /// </summary>
    internal static IEnumerable<Step> PullFast() => Pull<SpeedTap>("Answer0", static _ =>
    {
        if (Clock.FrameCount % 6 == 0)
            Press(Key.Space);
    });

    /// <summary>Presses whenever the zone is below the mark.</summary>
    internal static IEnumerable<Step> PullCalmly() => Pull<TargetInRange>("Answer1", static tug =>
    {
        // Presses at most every fourth frame, and only while the zone is below the mark and not
        // already rising fast. With the zone at 10 and the mark at 40, a speed of 5 gets a press
        // and a speed of 25 doesn't, so the zone isn't driven far past the mark.
        if (Clock.FrameCount % 4 == 0 && tug.hUDZone.AnchoredPosition.Y < tug.hUDTarget.AnchoredPosition.Y && tug.hUDZoneRB.Velocity.Y < 20)
            Press(Key.Space);
    });

    /// <summary>Leads the golden water of the terraces to a frog first, and then to the treasure.</summary>
    internal static IEnumerable<Step> LeadWater()
    {
        var puzzle = Objects.All<TerraceTreasurePuzzle>()[0];
        yield return VisitorLegs.Use("the terraces from above", () => puzzle.IsPlaying);
        yield return Step.Frames(60);
        yield return Step.Picture("terrace");
        // Each row is one way for the water, as indexes into puzzle.blocks in the order of the
        // clicks. The last index names the picture, so these are terrace-12 and terrace-11.
        foreach (int[] way in (int[][])[[2, 5, 9, 12], [1, 3, 7, 11]])
        {
            foreach (int gate in way)
            {
                // A gate is clicked only once its collider is enabled, which may take until the
                // water has come so far.
                yield return new($"gate {gate}", () => puzzle.blocks[gate].Get<Collider>()!.Enabled, 15);
                yield return Step.Do("the gate", () => Hand.PointAt(OnScreen(puzzle.blocks[gate])));
                yield return Step.Frames(2);
                yield return Step.Do("a click", static () =>
                {
                    Hand.Hold(MouseButton.Left);
                    Hand.LetGo(MouseButton.Left);
                });
                yield return Step.Frames(12);
            }
            yield return Step.Frames(30);
            yield return Step.Picture($"terrace-{way[^1]}");
        }
        yield return VisitorTalk.Listen();
    }

    /// <summary>Offers the cinder at the forge some rain, and then leaves it as it is.</summary>
    internal static IEnumerable<Step> VisitForge()
    {
        yield return VisitorLegs.Use("the forge",
            static () => CoreWindowManager.GetWindow<UI_Window_Dialog>().OrNull() is { IsWaitingForAnswer: true });
        yield return Step.Frames(20);
        yield return Step.Picture("forge-question");
        yield return Step.Press("Answer0");
        yield return Step.Press("PlayButton");
        yield return Step.Frames(30);
        yield return Step.Picture("forge-game");
        // The game is opened and closed again without a move. Answer1 is then given in the talk
        // that follows.
        yield return Step.Press("CloseGameButton");
        yield return VisitorTalk.Listen("Answer1");
        yield return new("the HUD", static () => !HideHUDCommand.Hidden, 5);
    }

    /// <summary>Drags pieces to the little farm. Then the visitor has had enough.</summary>
    /// <param name="readsRules">Whether the scarecrow explains the game first.</param>
    internal static IEnumerable<Step> PlantFarm(int pieces, bool readsRules)
    {
        yield return VisitorLegs.Use("the scarecrow's question",
            static () => CoreWindowManager.GetWindow<UI_Window_Dialog>().OrNull() is { IsWaitingForAnswer: true });
        yield return Step.Frames(20);
        yield return Step.Picture("farm-question");
        // Answer1 leads to the rules first and Answer0 straight to the game. Both ways meet at the
        // wait for the pieces.
        yield return Step.Press(readsRules ? "Answer1" : "Answer0");
        if (readsRules)
        {
            yield return Step.Frames(40);
            yield return Step.Picture("farm-rules");
            yield return VisitorTalk.Listen();
        }
        // The list pattern fails on an empty list, so the wait goes on until a farm exists. The
        // lookup by index below relies on that.
        yield return new("three pieces", static () => Objects.All<TerraFarming>() is [var farm, ..]
            && farm.gamesState == World_Challenge.Casual_Game.CasualGame.EGamesState.PLAYING && farm.Waiting.All(static piece => piece!.canClick));
        yield return Step.Frames(30);
        yield return Step.Picture("farm");
        var game = Objects.All<TerraFarming>()[0];
        for (int placed = 0; placed < pieces; placed++)
        {
            yield return new("pieces that wait", () => game.Waiting.All(static piece => piece!.canClick));
            // No choice means that no piece is left to place, so fewer pieces than asked for may
            // be planted.
            if (FarmPlayer.Choose(game) is not var (piece, cell))
                break;
            // The drag is split into pointing, holding, pointing at the cell and letting go, with
            // frames between them, so that the game can see each stage.
            yield return Step.Do("the piece", () => Hand.PointAt(OnScreen(piece.blocks[0].SceneObject)));
            yield return Step.Frames(2);
            yield return Step.Do("the piece taken", static () => Hand.Hold(MouseButton.Left));
            yield return Step.Frames(2);
            yield return Step.Do("the way to the board", () => Hand.PointAt(OnScreen(game.grid.BlockOf(cell).SceneObject)));
            yield return Step.Frames(3);
            // Takes the picture once, in the middle of a drag. With 14 pieces it is the eighth,
            // where placed is 7.
            if (placed == pieces / 2)
                yield return Step.Picture("farm-drag");
            yield return Step.Do("the piece let go", static () => Hand.LetGo(MouseButton.Left));
            // A piece that has been planted ceases to exist, so this also shows that the drop was
            // accepted.
            yield return new("the planted piece", () => !piece.Exists(), 5);
        }
        yield return Step.Frames(10);
        yield return Step.Picture("farm-planted");
        yield return Step.Press("CloseGameButton");
        yield return VisitorTalk.Listen("Answer1");
        yield return new("the HUD", static () => !HideHUDCommand.Hidden, 5);
    }

    /// <summary>
    /// Turns a place in the world into the point for the mouse, and drops the depth.
    /// </summary>
    private static Vector2 OnScreen(SceneObject thing)
    {
        var point = PlayerCamera.instance!.CachedCamera!.WorldToScreen(thing.Transform.Position);
        return new Vector2(point.X, point.Y);
    }

    private static Key KeyForNextTurn()
    {
        // Looks for the first ring that isn't in the winning state and moves the choice towards it
        // before turning. If ring 2 is wrong while ring 0 is active, the up arrow is pressed until
        // ring 2 is active. Then a State of 9 gives the left arrow and a State of 3 the right one.
        int wrong = Statue.networkedRings.FindIndex(ring => ring.State != Statue.winState);
        if (wrong != Statue.ActiveRing && wrong >= 0)
            return wrong > Statue.ActiveRing ? Key.UpArrow : Key.DownArrow;
        return Statue.networkedRings[Statue.ActiveRing].State > 6 ? Key.LeftArrow : Key.RightArrow;
    }

    private static void Press(Key key)
    {
        // Holds and lets go within one call, without a step between, so that it can be used inside
        // a wait condition, which can't yield.
        Hand.Hold(key);
        Hand.LetGo(key);
    }
}
