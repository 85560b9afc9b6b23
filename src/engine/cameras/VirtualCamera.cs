using System.Numerics;

namespace Tamsel.Engine;

/// <summary>A position and field of view for real cameras. While it is switched on, a <see cref="CameraBrain"/> can show its view.</summary>
public sealed class VirtualCamera : Component
{
    private static readonly List<VirtualCamera> _on = [];

    /// <summary>Vertical angle in degrees.</summary>
    public float FieldOfView = 60;

    /// <summary>The highest priority is shown. Among equals, the one that was switched on last.</summary>
    public int Priority;

    /// <summary>The object that this camera moves with.</summary>
    public Transform? Follow;

    /// <summary>Position relative to the followed object, in its axes.</summary>
    public Vector3 FollowOffset;

    /// <summary>The object that this camera turns towards.</summary>
    public Transform? LookAt;

    /// <summary>Where that object appears on the screen. (0, 0) is the upper left corner, (1, 1) the lower right.</summary>
    public Vector2 ScreenPosition = new(0.5f);

    /// <summary>All virtual cameras that are switched on, in the order in which that happened.</summary>
    public static IReadOnlyList<VirtualCamera> All => _on;

    private protected override void SwitchedOn() => _on.Add(this);
    private protected override void SwitchedOff() => _on.Remove(this);

    internal static void Reset() => _on.Clear();

    /// <summary>Moves and turns the camera to its targets now. A <see cref="CameraBrain"/> calls this each frame for the shown camera.</summary>
    /// <param name="aspect">Width of the picture divided by its height.</param>
    public void Aim(float aspect)
    {
        if (Follow.Exists())
            Transform.Position = Follow.Pose.Apply(FollowOffset);
        if (!LookAt.Exists())
            return;
        var direction = LookAt.Position - Transform.Position;
        float length = direction.Length();
        if (length < 1e-5f)
            return;
        // Find where the target must appear on a plane one unit in front of the camera, and then the angles that bring it there.
        float height = MathF.Tan(FieldOfView / 2 * Maths.ToRadians);
        float x = (ScreenPosition.X * 2 - 1) * height * aspect, y = (1 - ScreenPosition.Y * 2) * height;
        float up = MathF.Asin(Math.Clamp(direction.Y / length * MathF.Sqrt((1 + x * x + y * y) / (1 + y * y)), -1, 1)) - MathF.Atan(y);
        float yaw = MathF.Atan2(direction.X, direction.Z) - MathF.Atan2(x, MathF.Cos(up) - y * MathF.Sin(up));
        Transform.Rotation = Rotations.FromAngles(-up * Maths.ToDegrees, yaw * Maths.ToDegrees, 0);
    }
}
