using System.Numerics;

namespace Tamsel.Engine;

/// <summary>Bends a leg of two bones so that its foot reaches a target. The knee keeps the direction of the animated pose.</summary>
public sealed class LegSolver : PoseStep
{
    /// <summary>The joints at hip, knee and foot.</summary>
    public Transform? Upper, Lower, Foot;

    /// <summary>How closely the foot follows the target's position and rotation, from 0 to 1.</summary>
    public float PositionWeight = 1, RotationWeight;

    [Runtime] public Vector3 Target;
    [Runtime] public Quaternion TargetRotation = Quaternion.Identity;

    /// <summary>Raised each frame before the leg is bent. Set the target here.</summary>
    public event Action<LegSolver>? Solving;

    /// <summary>Raised each frame after the leg was bent. Correct joints here.</summary>
    public event Action<LegSolver>? Solved;

    internal override int Order => 1;

    internal override void Step(float seconds)
    {
        if (!Upper.Exists() || !Lower.Exists() || !Foot.Exists())
            return;
        Solving?.Invoke(this);
        if (PositionWeight > 0)
            Bend(Upper, Lower, Foot, Vector3.Lerp(Foot.Position, Target, PositionWeight));
        if (RotationWeight > 0)
            Foot.Rotation = Rotations.Slerp(Foot.Rotation, TargetRotation, RotationWeight);
        Solved?.Invoke(this);
    }

    internal static void Bend(Transform upper, Transform lower, Transform foot, Vector3 target)
    {
        Vector3 hip = upper.Position, knee = lower.Position, end = foot.Position;
        float thigh = Vector3.Distance(hip, knee), shin = Vector3.Distance(knee, end);
        float nearest = MathF.Abs(thigh - shin) + 1e-3f, furthest = (thigh + shin) * 0.999f;
        // Creatures that grow from nothing have legs too short to bend at first.
        if (thigh < 1e-4f || shin < 1e-4f || nearest > furthest)
            return;
        float reach = Math.Clamp(Vector3.Distance(hip, target), nearest, furthest);
        // The knee bends in the plane in which it is already bent.
        var axis = Vector3.Cross(knee - hip, end - knee).Normalized();
        if (axis == Vector3.Zero)
            axis = upper.Right;
        float now = Maths.Angle(hip - knee, end - knee);
        float wanted = MathF.Acos(Math.Clamp((thigh * thigh + shin * shin - reach * reach) / (2 * thigh * shin), -1, 1)) * Maths.ToDegrees;
        lower.Rotation = Rotations.Around(axis, now - wanted) * lower.Rotation;
        upper.Rotation = Rotations.Between(foot.Position - hip, target - hip) * upper.Rotation;
    }
}
