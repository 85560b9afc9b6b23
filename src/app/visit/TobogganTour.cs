/*
 * Rides a sled down the run by holding and releasing two keys, and then leaves the game. The waits
 * of the ride call Ride as their condition, so the sled is steered only while such a wait is being
 * checked. Ride aims at places noted at the start and at the markers of the track. When the ride
 * is over, the keys are released before any button is pressed.
 */
using System.Numerics;
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>Rides the toboggan run and comes back to the fairground. Alone, it rides to the finish; otherwise it leaves after a while.</summary>
internal sealed class TobogganTour : Tour
{
    /// <summary>The visitor steers if the sled's direction is wrong by more than this many degrees.</summary>
    private const float Tolerance = 4;

    private static readonly Vector3 _door = new(31, 0, 1.6f);

    /// <summary>
    /// Where the snowbolds stood at the start of the run. It isn't updated, so a place stays a
    /// target even if its snowbold is gone.
    /// </summary>
    private static List<Vector3> _way = [];

    internal override int Order => 115;

    private static TobogganGameManager Game => TobogganGameManager.instance!;

    internal override IEnumerable<Step> Steps()
    {
        foreach (var step in GameLegs.Enter("toboggan", IsOnSled, new(12.4f, 0, -7.6f), new(21, 0, 1.6f), _door))
            yield return step;
        yield return new("the start", static () => TobogganGameManager.State == TobogganGameManager.GameState.Running, 30);
        _way = [.. Objects.All<TobogganSnowbold>().Select(static one => one.Transform.Position)];
        // Takes a picture every 6 seconds: at 6 and 12 in a short visit, and up to 48 when alone.
        for (int i = 1; i <= (IsAlone ? 8 : 2); i++)
        {
            float seconds = i * 6;
            // Ride comes first because it does the steering. It is true at the finish, so the
            // remaining waits pass at once if the run ends early.
            yield return new($"{seconds} s of the run", () => Ride() || Game.Seconds >= seconds, 90);
            yield return Step.Picture($"tobogganRide{i}");
        }
        foreach (var step in IsAlone ? Finish() : [])
            yield return step;
        // Ride doesn't touch the keys once the run is finished, and a short visit stops in the
        // middle of a curve. Either way a key may still be down.
        yield return Step.Do("hands off", static () =>
        {
            Steer(Key.A, false);
            Steer(Key.D, false);
        });
        // A finished run has its own button. Leaving early brings up a question, which is answered
        // below.
        yield return Step.Press(IsAlone ? "DoneButton" : "CloseGameButton");
        if (!IsAlone)
            yield return Step.Press($"{nameof(UI_Window_YesNoPopup)}/YesButton");
        foreach (var step in GameLegs.ComeBack("toboggan"))
            yield return step;
    }

    /// <summary>
    /// The state is tested first, so the sled is looked at only when the game is starting.
    /// </summary>
    private static bool IsOnSled() => TobogganGameManager.State == TobogganGameManager.GameState.Starting && Game.Toboggan!.HasRider;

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
        // The run leads towards greater Z. With the sled at 100, a snowbold at 103 counts but one
        // at 101 is too close to steer for; a marker counts only beyond 112, which leaves room for
        // snowbolds before it.
        var ahead = _way.Where(place => place.Z > sled.Position.Z + 2).Concat(Game.tobogganTrack!.resetLocators.SceneObject
            .GetAllInChildren<Transform>().Select(static one => one.Position).Where(place => place.Z > sled.Position.Z + 12));
        // With nothing left ahead, the target is a point straight in front, so the angle is near 0
        // and both keys are released.
        var next = ahead.OrderBy(static place => place.Z).FirstOrDefault(sled.Position + sled.Forward);
        // Height is left out, as the slope would distort the angle. At -10 degrees A is held, at
        // 10 D, and at 3 neither.
        float wrong = Maths.SignedAngle(sled.Forward with { Y = 0 }, (next - sled.Position) with { Y = 0 }, Vector3.UnitY);
        Steer(Key.A, wrong < -Tolerance);
        Steer(Key.D, wrong > Tolerance);
        return false;
    }

    /// <summary>
    /// Acts only on a change, because Ride asks for both keys at each check.
    /// </summary>
    private static void Steer(Key key, bool hold)
    {
        if (hold == Keyboard.IsHeld(key))
            return;
        if (hold)
            Hand.Hold(key);
        else
            Hand.LetGo(key);
    }
}
