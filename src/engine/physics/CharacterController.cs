using System.Numerics;

namespace Tamsel.Engine;

/// <summary>
/// An upright capsule that code walks through the world: it slides along walls, climbs steps and slopes, and stays on the
/// ground while it is pressed down. It is a collider too: triggers report it and rays hit it.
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

    /// <summary>From sole to crown, round ends included.</summary>
    public float Height
    {
        get => _height;
        set { _height = value; Reshape(); }
    }

    /// <summary>What it climbs without a jump, and how far it stays on the ground when that drops.</summary>
    public float StepHeight { get => _stepHeight; set => _stepHeight = value; }

    /// <summary>Degrees. It neither climbs nor stands on what is steeper.</summary>
    public float SlopeLimit { get => _slopeLimit; set => _slopeLimit = value; }

    /// <summary>How hard it pushes bodies that stand in its way; 0: they are walls.</summary>
    public float PushForce { get => _pushForce; set => _pushForce = value; }

    public override Bounds Bounds
    {
        get
        {
            var (center, half, radius) = Measure(Transform.LocalToWorld);
            return Bounds.Around(center, new Vector3(radius, half + radius, radius) * 2);
        }
    }

    /// <summary>It stays upright, however its object is tilted.</summary>
    internal override Pose Stand => new(Transform.Position, Quaternion.Identity);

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

    // --- Since the last move ------------------------------------------------------------------------------------

    private Vector3 _way;
    private int _wayFrame = -1;
    private float _wayTime;
    private float _fallSpeed;

    /// <summary>It stood on something at the end of its last move.</summary>
    public bool IsGrounded { get; private set; }

    /// <summary>Of what it stands on; upright if it stands on nothing.</summary>
    public Vector3 GroundNormal { get; private set; } = Vector3.UnitY;

    /// <summary>How fast it really went in its last frame with a move; zero when it has not moved since. Teleports do not count.</summary>
    public Vector3 Velocity => _wayTime > 0 && _wayFrame >= Clock.FrameCount - 1 ? _way / _wayTime : Vector3.Zero;

    private void CountWay(Vector3 way)
    {
        if (_wayFrame != Clock.FrameCount)
            (_way, _wayFrame, _wayTime) = (Vector3.Zero, Clock.FrameCount, Clock.DeltaTime);
        _way += way;
    }

    /// <summary>Walks with this velocity for the length of this frame, and falls by the world's gravity. Its height is not used.</summary>
    public void Walk(Vector3 velocity)
    {
        _fallSpeed = (IsGrounded ? 0 : _fallSpeed) - Physics.Gravity.Y * Clock.DeltaTime;
        Move(new Vector3(velocity.X, -_fallSpeed, velocity.Z) * Clock.DeltaTime);
    }
}
