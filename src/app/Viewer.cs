/*
 * Keeps a camera on a sphere around target: the mouse changes two angles and the distance, and
 * Place turns them into a position. The distance must be set before OnCreate, which derives the
 * clip planes from it.
 */
using System.Numerics;
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>A camera that the mouse turns around a point: drag to turn, wheel to come nearer.</summary>
internal sealed class Viewer : Behaviour
{
    internal const float FieldOfView = 35;

    public Vector3 target;
    public float distance;
    private Vector2 _angles = new(18, 205);

    protected override void OnCreate()
    {
        var camera = SceneObject.Add<Camera>();
        camera.FieldOfView = FieldOfView;
        camera.Near = distance / 100;
        camera.Far = distance * 10;
        Place();
    }

    protected override void OnUpdate()
    {
        if (Mouse.IsHeld(MouseButton.Left))
            _angles = new Vector2(Math.Clamp(_angles.X - Mouse.Delta.Y * 0.3f, -89, 89), _angles.Y + Mouse.Delta.X * 0.3f);
        // The wheel multiplies instead of subtracting, so the distance doesn't cross zero: 10
        // becomes 9, then 8.1.
        distance *= MathF.Pow(0.9f, Mouse.Wheel.Y);
        Place();
    }

    private void Place()
    {
        Transform.LocalAngles = new Vector3(_angles, 0);
        Transform.Position = target - Transform.Forward * distance;
    }
}
