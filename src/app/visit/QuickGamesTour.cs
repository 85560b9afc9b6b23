using System.Numerics;
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>Plays a quick game at the fairground of the port twice: wins once and loses once. Then it takes part in a race.</summary>
internal sealed class QuickGamesTour : Tour
{
    /// <summary>The length of a frame while the visitor plays, however long it really takes. Nobody jumps in time during a hiccup.</summary>
    private const float FrameSeconds = 1 / 30f;

    /// <summary>Holds the game still while a picture is taken: nobody steers it meanwhile.</summary>
    private const float StillSeconds = 1e-6f;

    /// <summary>How far before a gap the ball jumps.</summary>
    private const float Ahead = 60;

    private static readonly Collider[] _below = new Collider[1];

    internal override int Order => 113;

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
        foreach (var step in Choose("Rows/JumpGaps"))
            yield return step;
        yield return new("the game", () => Hand.PointAt("PlayButton"));
        yield return Step.Frames(20);
        yield return Step.Picture("gameStart");
        yield return Step.Press("PlayButton");
        yield return new("the first jumps", () => Play(jumps: true) || Shows(8));
        Clock.CaptureStep = StillSeconds;
        yield return Step.Picture("gamePlay");
        yield return new("the flag", () => Play(jumps: true), 120);
        yield return Ended(QuickGamesBase.EQuickGamesResults.WIN);
        yield return new("the end", () => Hand.PointAt("AgainButton"));
        yield return Step.Frames(20);
        yield return Step.Picture("gameWon");
        yield return Step.Press("AgainButton");
        yield return new("the game again", () => Hand.PointAt("PlayButton"));
        yield return Step.Frames(20);
        yield return Step.Press("PlayButton");
        yield return new("the water", () => Play(jumps: false), 60);
        yield return Ended(QuickGamesBase.EQuickGamesResults.LOSE);
        yield return new("the end", () => Hand.PointAt("DoneButton"));
        yield return Step.Frames(20);
        yield return Step.Picture("gameLost");
        yield return Step.Press("DoneButton");
        yield return new("the world again", IsOver);
        foreach (var step in Choose("Rows/Race"))
            yield return step;
        yield return new("the lead in the race", Race);
        yield return Step.Picture("gameRace");
        yield return Step.Press("CloseGameButton");
        yield return new("the end of the race", IsOver);
    }

    private static bool IsOver() => !QuickGamesBase.instance.Exists() && !HideHUDCommand.Hidden;

    private static IEnumerable<Step> Choose(string game)
    {
        yield return new("the list", () => Ask(game));
        yield return Step.Frames(20);
        yield return Step.Picture("games");
        yield return Step.Press(game);
    }

    private static Step Ended(QuickGamesBase.EQuickGamesResults result) =>
        new($"the result {result}", () => QuickGamesBase.instance!.QuickGamesResults == result, 1);

    /// <summary>Holds the key until the list opens. Presses it again now and then, because the HUD may not have listened yet.</summary>
    private static bool Ask(string game)
    {
        bool isOpen = Hand.PointAt(game);
        if (isOpen || Clock.Time % 3 < 0.3)
            Hand.LetGo(Key.E);
        else
            Hand.Hold(Key.E);
        return isOpen;
    }

    /// <summary>True when the game shows this number first, such as the planks that the ball has left behind.</summary>
    private static bool Shows(int number)
    {
        var score = QuickGamesBase.instance.OrNull()?.SceneObject.FindBelow("Value")?.Get<Label>();
        return score.Exists() && score.Text.StartsWith($"{number} ", StringComparison.Ordinal);
    }

    /// <summary>Presses two keys in turn until the snail is in front of its rivals and on its way.</summary>
    private static bool Race()
    {
        var (down, up) = Clock.FrameCount % 2 == 0 ? (Key.A, Key.D) : (Key.D, Key.A);
        Hand.LetGo(up);
        Hand.Hold(down);
        Clock.CaptureStep = FrameSeconds;
        if (!Shows(1) || QuickGamesBase.instance!.SceneObject.FindBelow("Track")!.Transform.LocalPosition.X > -200)
            return false;
        Hand.LetGo(down);
        Clock.CaptureStep = 0;
        return true;
    }

    /// <summary>Jumps where no plank follows. True when the game is over.</summary>
    private static bool Play(bool jumps)
    {
        if (QuickGamesBase.instance.OrNull() is not JumpGaps game || game.QuickGamesState == QuickGamesBase.EQuickGamesState.INTRO)
            return false;
        if (game.QuickGamesState == QuickGamesBase.EQuickGamesState.RESULTS)
        {
            Hand.LetGo(Key.Space);
            Clock.CaptureStep = 0;
            return true;
        }
        Clock.CaptureStep = FrameSeconds;
        var ball = game.SceneObject.FindBelow("Ball")!.Get<SphereCollider>()!.Bounds;
        if (jumps && Physics.At(new Vector2(ball.Center.X + Ahead, ball.Min.Y - 10), _below) == 0)
            Hand.Hold(Key.Space);
        else
            Hand.LetGo(Key.Space);
        return false;
    }
}
