using System.Numerics;
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>Turns the view with the mouse until the creature's face is seen, and back.</summary>
internal sealed class CameraTour : Tour
{
    internal override int Order => 50;

    private static float Yaw => PlayerCamera.instance!.CachedCamera!.Transform.Angles.Y;

    internal override IEnumerable<Step> Steps()
    {
        yield return new("the creature", () => Avatar_Local.instance.OrNull() is { BuildState: ActorBuildState.Built });
        yield return Step.Do("the mouse on the world", () =>
        {
            Devices.Send(InputEvent.MouseTo(Screen.Size * new Vector2(0.5f, 0.3f)));
            Devices.Send(InputEvent.MouseDown(MouseButton.Right));
        });
        yield return Step.Frames(6);
        yield return TurnTo("the other side", Yaw + 160);
        yield return Step.Picture("face");
        yield return TurnTo("the first side", Yaw + 200);
        yield return Step.Do("the mouse let go", () => Devices.Send(InputEvent.MouseUp(MouseButton.Right)));
        yield return new("the cursor", () => !Cursor.IsLocked);
    }

    private static Step TurnTo(string what, float yaw) => new(what, () =>
    {
        Devices.Send(InputEvent.MouseBy(new Vector2(24, 0)));
        return MathF.Abs(Maths.DeltaAngle(Yaw, yaw)) < 8;
    });
}
