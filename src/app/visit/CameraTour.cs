/*
 * Holds the right mouse button and turns the camera in two stages, with TurnTo sending mouse moves
 * until the yaw is near its goal. Alone, it goes on through Views, which travels to three levels
 * and has Stop take two pictures at each place.
 */
using System.Numerics;
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>Turns the view with the mouse until the creature's face is seen, and back. Alone, it also goes to places that change the view.</summary>
internal sealed class CameraTour : Tour
{
    internal override int Order => 50;

    private static float Yaw => PlayerCamera.instance!.CachedCamera!.Transform.Angles.Y;

    internal override IEnumerable<Step> Steps()
    {
        yield return new("the creature", () => Avatar_Local.instance.OrNull() is { BuildState: ActorBuildState.Built });
        // The button goes down here and stays down through both turns; without the release further
        // on, the cursor wouldn't be expected to come free.
        yield return Step.Do("the mouse on the world", () =>
        {
            Devices.Send(InputEvent.MouseTo(Screen.Size * new Vector2(0.5f, 0.3f)));
            Devices.Send(InputEvent.MouseDown(MouseButton.Right));
        });
        yield return Step.Frames(6);
        // Yaw is read when this line is reached, not while turning. From 30 the goal is 190; if
        // the turn ends at 185, the next goal is 385, which is 25 on the circle and so close to
        // the start.
        yield return TurnTo("the other side", Yaw + 160);
        yield return Step.Picture("face");
        yield return TurnTo("the first side", Yaw + 200);
        yield return Step.Do("the mouse let go", () => Devices.Send(InputEvent.MouseUp(MouseButton.Right)));
        yield return new("the cursor", () => !Cursor.IsLocked);
        if (!IsAlone)
            yield break;
        foreach (var step in Views())
            yield return step;
    }

    /// <summary>
    /// The list is built whole before its first step runs, so world state may be read inside a step
    /// but not here. Each Travel must stand before the stops of its level.
    /// </summary>
    private static IEnumerable<Step> Views() =>
    [
        .. LandQuestsTour.Travel(LevelDefDefines.MARKETPORT),
        .. Stop("the-paper-theatre", 18.7f, 3.6f), .. Stop("beside-the-theatre", 20.4f, 2.2f),
        .. LandQuestsTour.Travel(LevelDefDefines.FERNHOLLOW),
        .. Stop("below-the-great-tree", 3, 9), .. Stop("on-the-ridge", -14, 43), .. Stop("the-stone-heads", -15, 5.4f),
        .. LandQuestsTour.Travel(LevelDefDefines.EMBERCOAST),
        .. Stop("below-the-ring-head", -22.6f, -46.4f), .. Stop("beside-the-ring-head", -19.4f, -46), .. Stop("the-trembling-peak", 10, 32),
    ];

    private static IEnumerable<Step> Stop(string place, float x, float z) =>
        [LandQuestsTour.GoTo(place, x, z), Step.Frames(20), Step.Picture(place + "-at-first"), Step.Frames(150), Step.Picture(place)];

    /// <summary>
    /// The condition does the work: each check sends one more move to the same side. It ends less
    /// than 8 degrees from the goal, so a single move must not turn further than that window is
    /// wide.
    /// </summary>
    private static Step TurnTo(string what, float yaw) => new(what, () =>
    {
        Devices.Send(InputEvent.MouseBy(new Vector2(24, 0)));
        return MathF.Abs(Maths.DeltaAngle(Yaw, yaw)) < 8;
    });
}
