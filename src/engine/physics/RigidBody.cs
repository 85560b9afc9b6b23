using System.Numerics;
using Jitter2.Dynamics;
using Jitter2.LinearMath;
using JitterBody = Jitter2.Dynamics.RigidBody;

namespace Tamsel.Engine;

/// <summary>Directions in which a body does not move or turn, along the world's axes.</summary>
[Flags]
public enum Frozen
{
    None = 0,
    MoveX = 1, MoveY = 2, MoveZ = 4, Movement = 7,
    TurnX = 8, TurnY = 16, TurnZ = 32, Rotation = 56,
}

/// <summary>Whose axes a vector is given in.</summary>
public enum Axes { World, Own }

/// <summary>
/// Moves its object, with all colliders below, by the laws of mechanics: speeds in units and radians a second.
/// A kinematic one goes only where code puts it, and pushes others on its way.
/// </summary>
public sealed partial class RigidBody : Component
{
    internal const float UsualFriction = 0.5f;

    [Authored] private float _mass = 1;
    [Authored] private float _drag;
    [Authored] private float _spinDrag = 0.05f;
    [Authored] private float _friction = UsualFriction;
    [Authored] private float _bounce;
    [Authored] private bool _useGravity = true;
    [Authored] private bool _isKinematic;
    [Authored] private bool _isFast;
    [Authored] private Frozen _frozen;

    /// <summary>Bodies without a mass count as 1.</summary>
    public float Mass
    {
        get => _mass;
        set { _mass = value; Balance(); }
    }

    /// <summary>Share of its speed that it loses in a second.</summary>
    public float Drag { get => _drag; set => _drag = value; }

    /// <summary>Share of its spin that it loses in a second.</summary>
    public float SpinDrag { get => _spinDrag; set => _spinDrag = value; }

    /// <summary>0: ice.</summary>
    public float Friction
    {
        get => _friction;
        set { _friction = value; Configure(); }
    }

    /// <summary>Share of its speed that it keeps when it bounces off, 0 to 1.</summary>
    public float Bounce
    {
        get => _bounce;
        set { _bounce = value; Configure(); }
    }

    public bool UseGravity
    {
        get => _useGravity;
        set { _useGravity = value; Configure(); Wake(); }
    }

    public bool IsKinematic
    {
        get => _isKinematic;
        set
        {
            if (_isKinematic == value)
                return;
            _isKinematic = value;
            Configure();
            Halt();
            foreach (var collider in Carried)
            {
                collider.FormPlace = default;
                Physics.World.Queue(collider);
            }
        }
    }

    /// <summary>Small and fast: tested along its whole way, so that it does not pass through thin things.</summary>
    public bool IsFast
    {
        get => _isFast;
        set { _isFast = value; Configure(); }
    }

    public Frozen Frozen
    {
        get => _frozen;
        set { _frozen = value; Configure(); }
    }

    // --- Motion -------------------------------------------------------------------------------------------------

    /// <summary>Where it truly is; its object is drawn between its last two places.</summary>
    public Pose Pose
    {
        get
        {
            Physics.World.Sync();
            return Body is null ? Transform.Pose : _now;
        }
    }

    public Vector3 Velocity
    {
        get => Body is null ? _velocity : Body.Velocity;
        set
        {
            _velocity = value;
            if (Body is not null && !_isKinematic)
                Body.Velocity = value;
        }
    }

    /// <summary>Axis of its rotation, as long as it is fast.</summary>
    public Vector3 Spin
    {
        get => Body is null ? _spin : Body.AngularVelocity;
        set
        {
            _spin = value;
            if (Body is not null && !_isKinematic)
                Body.AngularVelocity = value;
        }
    }

    /// <summary>Velocity of a point that moves with it.</summary>
    public Vector3 VelocityAt(Vector3 point) => Body is null ? _velocity : PhysicsWorld.VelocityAt(Body, point);

    /// <summary>Puts it there in the next physics step; a kinematic one pushes what stands in the way.</summary>
    public void MoveTo(Vector3 position) => _target = new Pose(position, (_target ?? Pose).Rotation);

    /// <summary>Turns it so in the next physics step.</summary>
    public void TurnTo(Quaternion rotation) => _target = new Pose((_target ?? Pose).Position, rotation);

    /// <summary>Takes all its speed and spin.</summary>
    [Callable]
    public void Halt()
    {
        Velocity = Vector3.Zero;
        Spin = Vector3.Zero;
    }

    // --- Forces -------------------------------------------------------------------------------------------------

    /// <summary>A force that lasts for the next physics step. Call it each step for a steady push.</summary>
    public void Push(Vector3 force, Axes axes = Axes.World) => _force += InWorld(force, axes);

    /// <summary>A force on a point of the world for the next physics step; turns the body too.</summary>
    public void PushAt(Vector3 force, Vector3 point)
    {
        _force += force;
        _torque += Vector3.Cross(point - Pose.Apply(Middle), force);
    }

    /// <summary>A torque that lasts for the next physics step.</summary>
    public void Twist(Vector3 torque, Axes axes = Axes.World) => _torque += InWorld(torque, axes);

    /// <summary>A blow: its speed changes at once by impulse / mass.</summary>
    public void Kick(Vector3 impulse, Axes axes = Axes.World) => Movable?.ApplyImpulse(InWorld(impulse, axes));

    /// <summary>A blow on a point of the world; turns the body too.</summary>
    public void KickAt(Vector3 impulse, Vector3 point) => Movable?.ApplyImpulse(impulse, point);

    /// <summary>A twist at once: its spin changes by impulse / inertia.</summary>
    public void KickSpin(Vector3 impulse, Axes axes = Axes.World)
    {
        if (Movable is { } body)
            body.AngularVelocity += JVector.Transform(InWorld(impulse, axes), body.Data.InverseInertiaWorld);
    }

    private JitterBody? Movable
    {
        get
        {
            Physics.World.Sync();
            return _isKinematic ? null : Body;
        }
    }

    private Vector3 InWorld(Vector3 vector, Axes axes) => axes == Axes.World ? vector : Vector3.Transform(vector, Pose.Rotation);
}
