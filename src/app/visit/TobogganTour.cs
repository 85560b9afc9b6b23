using System.Numerics;
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>Rides the toboggan run and comes back to the fairground. Alone, it rides to the finish; otherwise it leaves after a while.</summary>
internal sealed class TobogganTour : Tour
{
    /// <summary>The visitor steers if the sled's direction is wrong by so many degrees.</summary>
    private const float Tolerance = 4;

    private static readonly Vector3 _door = new(31, 0, 1.6f);

    private static List<Vector3> _way = [];

    internal override int Order => 115;

    private static TobogganGameManager Game => TobogganGameManager.instance!;

    internal override IEnumerable<Step> Steps()
    {
        if (RoomManager.instance!.CurrentLevelDefID != LevelDefDefines.MARKETPORT)
        {
            yield return Step.Do("the way to the port", () => RoomManager.instance!.LoadLevel(LevelDefDefines.MARKETPORT));
            yield return InPort();
        }
        yield return VisitorLegs.WalkTo("the quay", new Vector3(12.4f, 0, -7.6f), Key.LeftShift);
        yield return VisitorLegs.WalkTo("the fairground", new Vector3(21, 0, 1.6f), Key.LeftShift);
        yield return VisitorLegs.WalkTo("the toboggan run", _door);
        yield return new("the offer to ride", static () => InteractionManager.instance!.PrimaryInteractable is GameDoor);
        yield return Step.Frames(30);
        yield return Step.Picture("tobogganDoor");
        yield return VisitorLegs.Use("the window",
            static () => CoreWindowManager.GetWindow<UI_Window_CasualGameConfirmation>().OrNull() is { IsOpen: true });
        yield return Step.Frames(30);
        yield return Step.Picture("tobogganOffer");
        yield return Step.Press("PlayButton");
        yield return new("the run", static () => !CoreLoadingManager.ProgressScreenIsVisible
            && TobogganGameManager.State == TobogganGameManager.GameState.Starting && Game.Toboggan!.HasRider, 60);
        yield return Step.Frames(40);
        yield return Step.Picture("tobogganStart");
        yield return new("the start", static () => TobogganGameManager.State == TobogganGameManager.GameState.Running, 30);
        _way = [.. Objects.All<TobogganSnowbold>().Select(static one => one.Transform.Position)];
        for (int i = 1; i <= (IsAlone ? 8 : 2); i++)
        {
            float seconds = i * 6;
            yield return new($"{seconds} s of the run", () => Ride() || Game.Seconds >= seconds, 90);
            yield return Step.Picture($"tobogganRide{i}");
        }
        foreach (var step in IsAlone ? Finish() : [])
            yield return step;
        yield return Step.Do("hands off", static () =>
        {
            Steer(Key.A, false);
            Steer(Key.D, false);
        });
        yield return Step.Press(IsAlone ? "DoneButton" : "CloseGameButton");
        if (!IsAlone)
            yield return Step.Press($"{nameof(UI_Window_YesNoPopup)}/YesButton");
        yield return InPort();
        yield return new("the HUD", static () => !HideHUDCommand.Hidden, 5);
        yield return Step.Frames(60);
        yield return Step.Picture("tobogganBack");
    }

    /// <summary>Rides on to the finish, and looks at the result.</summary>
    private static IEnumerable<Step> Finish()
    {
        yield return new("the finish", Ride, 120);
        yield return Step.Do("the result", static () => Log.Info($"Visitor: {Game.koboldsDestroyed} snowbolds in {Game.Seconds:0.0} s"));
        yield return Step.Frames(60);
        yield return Step.Picture("tobogganFinish");
        yield return new("the buttons", static () => Hand.PointAt("DoneButton"));
        yield return Step.Frames(20);
        yield return Step.Picture("tobogganResult");
    }

    /// <summary>Steers towards the next snowbold, or else down the run.</summary>
    /// <returns>True at the finish.</returns>
    private static bool Ride()
    {
        if (TobogganGameManager.State == TobogganGameManager.GameState.Finished)
            return true;
        var sled = Game.Toboggan!.Transform;
        var ahead = _way.Where(place => place.Z > sled.Position.Z + 2).Concat(Game.tobogganTrack!.resetLocators.SceneObject
            .GetAllInChildren<Transform>().Select(static one => one.Position).Where(place => place.Z > sled.Position.Z + 12));
        var next = ahead.OrderBy(static place => place.Z).FirstOrDefault(sled.Position + sled.Forward);
        float wrong = Maths.SignedAngle(sled.Forward with { Y = 0 }, (next - sled.Position) with { Y = 0 }, Vector3.UnitY);
        Steer(Key.A, wrong < -Tolerance);
        Steer(Key.D, wrong > Tolerance);
        return false;
    }

    private static void Steer(Key key, bool hold)
    {
        if (hold == Keyboard.IsHeld(key))
            return;
        if (hold)
            Hand.Hold(key);
        else
            Hand.LetGo(key);
    }

    private static Step InPort() => new("the port", static () =>
        RoomManager.instance.OrNull() is { IsLevelFinishedLoading: true, CurrentLevelDefID: LevelDefDefines.MARKETPORT }
        && !CoreLoadingManager.ProgressScreenIsVisible && Avatar_Local.instance.OrNull() is { BuildState: ActorBuildState.Built }, 60);
}
