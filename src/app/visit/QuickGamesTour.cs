using System.Numerics;
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>Plays a quick game at the fairground of the port twice: wins once and loses once.</summary>
internal sealed class QuickGamesTour : Tour
{
    /// <summary>Game seconds in a frame. Slow machines play in slow motion, because nobody can jump in time with ten frames a second.</summary>
    private const float FrameSeconds = 1 / 30f;

    /// <summary>How far before a gap the ball jumps.</summary>
    private const float Ahead = 50;

    private static readonly Collider[] _below = new Collider[1];

    internal override int Order => 110;

    internal override IEnumerable<Step> Steps()
    {
        if (RoomManager.instance!.CurrentLevelDefID != LevelDefDefines.MARKETPORT)
        {
            yield return Step.Do("the way to the port", () => RoomManager.instance!.LoadLevel(LevelDefDefines.MARKETPORT));
            yield return new("the port", static () =>
                RoomManager.instance.OrNull() is { IsLevelFinishedLoading: true, CurrentLevelDefID: LevelDefDefines.MARKETPORT }
                && !CoreLoadingManager.ProgressScreenIsVisible && Avatar_Local.instance.OrNull() is { BuildState: ActorBuildState.Built }, 60);
        }
        yield return VisitorLegs.WalkTo("the square", new Vector3(2, 0, -9), Key.LeftShift);
        yield return VisitorLegs.WalkTo("the fairground", new Vector3(13, 0, -4.5f), Key.LeftShift);
        yield return VisitorLegs.WalkTo("the sign", new Vector3(17.6f, 0, -3));
        yield return new("the offer to play", () => InteractionManager.instance!.PrimaryInteractable is QuickGamesController);
        yield return Step.Picture("sign");
        yield return Step.Do("the key", () => Hand.Hold(Key.E));
        yield return new("the list", () => Hand.PointAt("GameButton"));
        yield return Step.Do("the key let go", () => Hand.LetGo(Key.E));
        yield return Step.Frames(20);
        yield return Step.Picture("games");
        yield return Step.Press("GameButton");
        yield return new("the game", () => Hand.PointAt("PlayButton"));
        yield return Step.Frames(20);
        yield return Step.Picture("gameStart");
        yield return Step.Press("PlayButton");
        yield return new("the first jumps", () => Play(jumps: true) || Passed(8));
        yield return Step.Picture("gamePlay");
        yield return new("the flag", () => Play(jumps: true), 120);
        yield return Ended(QuickGamesBase.EQuickGamesResults.WIN);
        yield return new("the end", () => Hand.PointAt("AgainButton"));
        yield return Step.Frames(20);
        yield return Step.Picture("gameWon");
        yield return Step.Press("AgainButton");
        yield return Step.Press("PlayButton");
        yield return new("the water", () => Play(jumps: false), 60);
        yield return Ended(QuickGamesBase.EQuickGamesResults.LOSE);
        yield return new("the end", () => Hand.PointAt("DoneButton"));
        yield return Step.Frames(20);
        yield return Step.Picture("gameLost");
        yield return Step.Press("DoneButton");
        yield return new("the world again", () => !QuickGamesBase.instance.Exists() && !HideHUDCommand.Hidden);
    }

    private static Step Ended(QuickGamesBase.EQuickGamesResults result) =>
        new($"the result {result}", () => QuickGamesBase.instance!.QuickGamesResults == result, 1);

    /// <summary>True when the ball has left so many planks behind.</summary>
    private static bool Passed(int planks)
    {
        var score = QuickGamesBase.instance.OrNull()?.SceneObject.FindBelow("Value")?.Get<Label>();
        return score.Exists() && score.Text.StartsWith($"{planks} ", StringComparison.Ordinal);
    }

    /// <summary>Jumps where no plank follows. True when the game is over.</summary>
    private static bool Play(bool jumps)
    {
        if (QuickGamesBase.instance.OrNull() is not JumpGaps game || game.QuickGamesState == QuickGamesBase.EQuickGamesState.INTRO)
            return false;
        if (game.QuickGamesState == QuickGamesBase.EQuickGamesState.RESULTS)
        {
            Hand.LetGo(Key.Space);
            Clock.TimeScale = 1;
            return true;
        }
        Clock.TimeScale = MathF.Min(FrameSeconds / Clock.UnscaledDeltaTime, 1);
        var ball = game.SceneObject.FindBelow("Ball")!.Get<SphereCollider>()!.Bounds;
        if (jumps && Physics.At(new Vector2(ball.Center.X + Ahead, ball.Min.Y - 10), _below) == 0)
            Hand.Hold(Key.Space);
        else
            Hand.LetGo(Key.Space);
        return false;
    }
}
