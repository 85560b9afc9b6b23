using System.Numerics;
using Jitter2.Dynamics;
using Jitter2.LinearMath;
using JitterBody = Jitter2.Dynamics.RigidBody;

namespace Tamsel.Engine;

/// <summary>The directions in which a body can't move or turn, along the world's axes.</summary>
[Flags]
public enum Frozen
{
    None = 0,
    MoveX = 1, MoveY = 2, MoveZ = 4, Movement = 7,
    TurnX = 8, TurnY = 16, TurnZ = 32, Rotation = 56,
}

/// <summary>The axes in which a vector is given: those of the world or those of the body.</summary>
public enum Axes { World, Own }

/// <summary>
/// Moves its object, with all colliders below, as the physics demands. Speeds are in units and radians per second.
/// A kinematic body moves only where code puts it, and pushes other bodies out of its way. Bodies of interface elements move
/// in the plane of their canvas, in canvas units. Their anchors must be a point, and no layout may place them.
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
    [Authored] private float _gravityScale = 1;
    [Authored] private bool _isKinematic;
    [Authored] private bool _isFast;
    [Authored] private Frozen _frozen;

    /// <summary>A mass of 0 or less counts as 1.</summary>
    public float Mass
    {
        get => _mass;
        set { _mass = value; UpdateMass(); }
    }

    /// <summary>The fraction of its speed that the body loses per second.</summary>
    public float Drag { get => _drag; set => _drag = value; }

    /// <summary>The fraction of its spin that the body loses per second.</summary>
    public float SpinDrag { get => _spinDrag; set => _spinDrag = value; }

    /// <summary>0 is as slippery as ice.</summary>
    public float Friction
    {
        get => _friction;
        set { _friction = value; Configure(); }
    }

    /// <summary>The fraction of its speed that the body keeps when it bounces off, from 0 to 1.</summary>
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

    /// <summary>Multiplies gravity for this body. Interface elements need about 250 to fall as fast as the eye expects.</summary>
    public float GravityScale
    {
        get => _gravityScale;
        set { _gravityScale = value; Configure(); Wake(); }
    }

    public bool IsKinematic
    {
        get => _isKinematic;
        set
        {
            if (_isKinematic == value)
                return;
            _isKinematic = value;
            // Code may have moved the body since the last step. The physics must not take that for a fast flight, which things on the way would stop.
            _stepped = _now;
            Configure();
            Halt();
            Wake();
            foreach (var collider in Carried)
            {
                collider.FormPlace = default;
                World.Queue(collider);
            }
        }
    }

    /// <summary>For small, fast bodies. Checks their whole path in each step, so that they can't jump through thin walls.</summary>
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

    /// <summary>The pose of the body in the physics world. Its object is drawn slightly behind, between the last two poses.</summary>
    public Pose Pose
    {
        get
        {
            World.Sync();
            return Body is null ? Transform.Pose : World.ToScene(_now, Transform.Position.Z);
        }
    }

    public Vector3 Velocity
    {
        get => Body is null ? _velocity : World.ToScene(Body.Velocity);
        set
        {
            _velocity = value;
            if (Body is not null && !_isKinematic)
                Body.Velocity = World.ToLibrary(value);
        }
    }

    /// <summary>The axis that the body turns around. Its length is the speed in radians per second.</summary>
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

    /// <summary>Velocity of a point in the world that moves with the body.</summary>
    public Vector3 VelocityAt(Vector3 point) =>
        Body is null ? _velocity : World.ToScene(PhysicsWorld.VelocityAt(Body, World.ToLibrary(point)));

    /// <summary>Moves the body in the next physics step. A kinematic body pushes others out of its way.</summary>
    public void MoveTo(Vector3 position) => _target = new Pose(World.ToLibrary(position), Aim.Rotation);

    /// <summary>Turns the body in the next physics step.</summary>
    public void TurnTo(Quaternion rotation) => _target = new Pose(Aim.Position, rotation);

    private Pose Aim => _target ?? World.ToLibrary(Pose);

    /// <summary>Stops the body: sets its speed and spin to zero.</summary>
    [Callable]
    public void Halt()
    {
        Velocity = Vector3.Zero;
        Spin = Vector3.Zero;
    }

    /// <summary>Applies a force during the next physics step. Call it before each step for a steady push.</summary>
    public void Push(Vector3 force, Axes axes = Axes.World) => _force += InWorld(force, axes);

    /// <summary>Applies a torque during the next physics step.</summary>
    public void Twist(Vector3 torque, Axes axes = Axes.World) => _torque += InWorld(torque, axes);

    /// <summary>Hits the body: changes its speed at once, by impulse divided by mass.</summary>
    public void Kick(Vector3 impulse, Axes axes = Axes.World) => Movable?.ApplyImpulse(World.ToLibrary(InWorld(impulse, axes)));

    /// <summary>Hits the body at a point in the world. This can also turn it.</summary>
    public void KickAt(Vector3 impulse, Vector3 point) => Movable?.ApplyImpulse(World.ToLibrary(impulse), World.ToLibrary(point));

    /// <summary>Changes the spin of the body at once, by impulse divided by inertia.</summary>
    public void KickSpin(Vector3 impulse, Axes axes = Axes.World)
    {
        if (Movable is { } body)
            body.AngularVelocity += JVector.Transform(InWorld(impulse, axes) / World.SquareUnit, body.Data.InverseInertiaWorld);
    }

    private JitterBody? Movable
    {
        get
        {
            World.Sync();
            return _isKinematic ? null : Body;
        }
    }

    private Vector3 InWorld(Vector3 vector, Axes axes) => axes == Axes.World ? vector : Vector3.Transform(vector, Pose.Rotation);
}
