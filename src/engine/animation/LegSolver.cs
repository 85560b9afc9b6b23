using System.Numerics;

namespace Tamsel.Engine;

/// <summary>Bends a leg of two bones so that its end reaches a target. The bend of the animated pose is kept.</summary>
public sealed class LegSolver : Component, IPoseStep
{
    /// <summary>Hip, knee and foot, from above.</summary>
    public Transform? Upper, Lower, Foot;

    /// <summary>How much the foot follows the target's position and rotation, 0 to 1.</summary>
    public float PositionWeight = 1, RotationWeight;

    [Runtime] public Vector3 Target;
    [Runtime] public Quaternion TargetRotation = Quaternion.Identity;

    /// <summary>Around its step of the frame: set the target before, correct joints after.</summary>
    public event Action<LegSolver>? Solving;
    public event Action<LegSolver>? Solved;

    private Animator? _poser;

    int IPoseStep.Order => 1;
    Animator? IPoseStep.Poser => _poser;

    protected override void OnEnable()
    {
        _poser = GetInParents<Animator>();
        Modules.Animation.Add(this);
    }

    protected override void OnDisable() => Modules.Animation.Remove(this);

    void IPoseStep.Step(float seconds)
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
        if (thigh < 1e-4f || shin < 1e-4f)
            return;
        float reach = Math.Clamp(Vector3.Distance(hip, target), MathF.Abs(thigh - shin) + 1e-3f, (thigh + shin) * 0.999f);
        // The knee opens or closes in the plane in which it is bent already.
        var axis = Vector3.Cross(knee - hip, end - knee).Normalized();
        if (axis == Vector3.Zero)
            axis = upper.Right;
        float now = Maths.Angle(hip - knee, end - knee);
        float wanted = MathF.Acos(Math.Clamp((thigh * thigh + shin * shin - reach * reach) / (2 * thigh * shin), -1, 1)) * Maths.ToDegrees;
        lower.Rotation = Rotations.Around(axis, now - wanted) * lower.Rotation;
        upper.Rotation = Rotations.Between(foot.Position - hip, target - hip) * upper.Rotation;
    }
}
