using System.Numerics;
using Tamsel.Engine;
using World_Challenge.Puzzle;
using World_Challenge.World_Puzzle;

namespace Tamsel.App;

/// <summary>Plays the puzzles of the lands with the keys that a player would press.</summary>
internal static class PuzzleLegs
{
    private const int Pause = 10;

    private static RingStatuePuzzle Statue => Objects.All<RingStatuePuzzle>()[0];

    /// <summary>Turns the rings of the statue until it is solved. The visitor must stand at its wheel.</summary>
    internal static IEnumerable<Step> TurnStatue()
    {
        yield return VisitorLegs.Use("the statue from the front", static () => Statue.Enabled && Statue.encounterHUD!.Active);
        yield return Step.Frames(20);
        yield return Step.Picture("statue");
        int next = 0;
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
        yield return VisitorTalk.Listen();
    }

    /// <summary>Clicks the arrows of the small statue in the Sunken Hall until its lights make one line.</summary>
    internal static IEnumerable<Step> TurnTotem()
    {
        var totem = Objects.All<RingStatue>()[0];
        yield return VisitorLegs.Use("the small statue", () => totem.encounterHUD!.Active);
        yield return Step.Frames(45);
        yield return Step.Picture("totem");
        SceneObject[] arrows = [.. totem.encounterHUD!.Find("Arrows")!.Children.Select(static pair => pair.Children[0])];
        int next = 0;
        yield return new("one line of light", () =>
        {
            if (totem.puzzleState == WorldPuzzle.EPuzzleState.WIN)
                return true;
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

    private static Vector2 OnScreen(SceneObject thing)
    {
        var point = PlayerCamera.instance!.CachedCamera!.WorldToScreen(thing.Transform.Position);
        return new Vector2(point.X, point.Y);
    }

    private static Key KeyForNextTurn()
    {
        int wrong = Statue.networkedRings.FindIndex(ring => ring.State != Statue.winState);
        if (wrong != Statue.ActiveRing && wrong >= 0)
            return wrong > Statue.ActiveRing ? Key.UpArrow : Key.DownArrow;
        return Statue.networkedRings[Statue.ActiveRing].State > 6 ? Key.LeftArrow : Key.RightArrow;
    }

    private static void Press(Key key)
    {
        Hand.Hold(key);
        Hand.LetGo(key);
    }
}
