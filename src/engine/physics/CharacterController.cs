using System.Numerics;

namespace Tamsel.Engine;

/// <summary>
/// An upright capsule that code moves through the world. The controller slides along walls, climbs steps and slopes, and
/// stays on the ground while its moves point downwards. It is also a collider: triggers report it and rays hit it.
/// To teleport it, set the position of its object.
/// </summary>
public sealed partial class CharacterController : Collider
{
    [Authored] private Vector3 _center = new(0, 1, 0);
    [Authored] private float _radius = 0.5f;
    [Authored] private float _height = 2;
    [Authored] private float _stepHeight = 0.3f;
    [Authored] private float _slopeLimit = 45;
    [Authored] private float _pushForce;

    public Vector3 Center
    {
        get => _center;
        set { _center = value; Reshape(); }
    }

    public float Radius
    {
        get => _radius;
        set { _radius = value; Reshape(); }
    }

    /// <summary>The whole height, including the round ends.</summary>
    public float Height
    {
        get => _height;
        set { _height = value; Reshape(); }
    }

    /// <summary>Steps up to this height are climbed without a jump. On the way down, the controller follows the ground this far.</summary>
    public float StepHeight { get => _stepHeight; set => _stepHeight = value; }

    /// <summary>In degrees. The controller can't climb steeper slopes, and slides down on them.</summary>
    public float SlopeLimit { get => _slopeLimit; set => _slopeLimit = value; }

    /// <summary>How hard the controller pushes bodies out of its way. With 0 they block it like walls.</summary>
    public float PushForce { get => _pushForce; set => _pushForce = value; }

    public override Bounds Bounds
    {
        get
        {
            var (center, half, radius) = Measure(Transform.LocalToWorld);
            return Bounds.Around(center, new Vector3(radius, half + radius, radius) * 2);
        }
    }

    /// <summary>The capsule stays upright, even if its object is tilted.</summary>
    internal override Pose StandingPose => new(Transform.Position, Quaternion.Identity);

    internal override ColliderForm MakeForm(ColliderForm? old, in Matrix4x4 place)
    {
        var form = old as RoundForm ?? new RoundForm(this);
        var (center, half, radius) = Measure(place);
        form.Set(center, new Vector3(0, half, 0), radius);
        return form;
    }

    private (Vector3 Center, float Half, float Radius) Measure(in Matrix4x4 place)
    {
        float radius = MathF.Abs(_radius) * MathF.Max(place.X.AsVector3().Length(), place.Z.AsVector3().Length());
        float half = MathF.Max(0, MathF.Abs(_height) / 2 * place.Y.AsVector3().Length() - radius);
        return (Vector3.Transform(_center, place), half, radius);
    }

    private Vector3 _frameMotion;
    private int _motionFrame = -1;
    private float _motionTime;
    private float _fallSpeed;

    /// <summary>True if the controller stood on the ground at the end of its last move.</summary>
    public bool IsGrounded { get; private set; }

    /// <summary>Normal of the ground below the controller. Points straight up if there is none.</summary>
    public Vector3 GroundNormal { get; private set; } = Vector3.UnitY;

    /// <summary>
    /// The real speed in the latest frame with a move. Zero if the controller moved neither in this frame nor in the one before.
    /// Only moves through <see cref="Move"/> count. If code sets a new position, the speed stays the same.
    /// </summary>
    public Vector3 Velocity => _motionTime > 0 && _motionFrame >= Clock.FrameCount - 1 ? _frameMotion / _motionTime : Vector3.Zero;

    private void TrackMotion(Vector3 motion)
    {
        if (_motionFrame != Clock.FrameCount)
            (_frameMotion, _motionFrame, _motionTime) = (Vector3.Zero, Clock.FrameCount, Clock.DeltaTime);
        _frameMotion += motion;
    }

    /// <summary>Walks at this velocity for the length of this frame, and falls by gravity. The velocity's Y is ignored.</summary>
    public void Walk(Vector3 velocity)
    {
        _fallSpeed = (IsGrounded ? 0 : _fallSpeed) - Physics.Gravity.Y * Clock.DeltaTime;
        Move(new Vector3(velocity.X, -_fallSpeed, velocity.Z) * Clock.DeltaTime);
    }
}
