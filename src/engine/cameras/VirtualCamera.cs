using System.Numerics;

namespace Tamsel.Engine;

/// <summary>A place and a lens for real cameras to take. While it is on, a <see cref="CameraBrain"/> may show what it sees.</summary>
public sealed class VirtualCamera : Component
{
    private static readonly List<VirtualCamera> _on = [];

    /// <summary>Degrees from the lower to the upper edge.</summary>
    public float FieldOfView = 60;

    /// <summary>Higher ones go first; among equal ones the latest that was switched on.</summary>
    public int Priority;

    /// <summary>It keeps its place beside this.</summary>
    public Transform? Follow;

    /// <summary>From what it follows, in that one's axes.</summary>
    public Vector3 FollowOffset;

    /// <summary>It turns towards this.</summary>
    public Transform? LookAt;

    /// <summary>Where in the picture that appears, in shares of its size from the upper left corner.</summary>
    public Vector2 ScreenPosition = new(0.5f);

    /// <summary>Those that are on, in the order in which they were switched on.</summary>
    public static IReadOnlyList<VirtualCamera> All => _on;

    private protected override void SwitchedOn() => _on.Add(this);
    private protected override void SwitchedOff() => _on.Remove(this);

    internal static void Reset() => _on.Clear();

    /// <summary>Takes its place now. A brain that shows it does so each frame.</summary>
    /// <param name="aspect">Width by height of the picture.</param>
    public void Aim(float aspect)
    {
        if (Follow.Exists())
            Transform.Position = Follow.Pose.Apply(FollowOffset);
        if (!LookAt.Exists())
            return;
        var way = LookAt.Position - Transform.Position;
        float length = way.Length();
        if (length < 1e-5f)
            return;
        // Where the target lies on a plane one unit ahead, and how far up the camera must look to bring it there.
        float height = MathF.Tan(FieldOfView / 2 * Maths.ToRadians);
        float x = (ScreenPosition.X * 2 - 1) * height * aspect, y = (1 - ScreenPosition.Y * 2) * height;
        float up = MathF.Asin(Math.Clamp(way.Y / length * MathF.Sqrt((1 + x * x + y * y) / (1 + y * y)), -1, 1)) - MathF.Atan(y);
        float yaw = MathF.Atan2(way.X, way.Z) - MathF.Atan2(x, MathF.Cos(up) - y * MathF.Sin(up));
        Transform.Rotation = Rotations.FromAngles(-up * Maths.ToDegrees, yaw * Maths.ToDegrees, 0);
    }
}
