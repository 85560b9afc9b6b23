using System.Numerics;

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
public sealed class RigidBody : Component
{
    [Authored] private float _mass = 1;
    [Authored] private float _drag;
    [Authored] private float _spinDrag = 0.05f;
    [Authored] private bool _useGravity = true;
    [Authored] private bool _isKinematic;
    [Authored] private bool _isFast;
    [Authored] private Frozen _frozen;

    /// <summary>Bodies without a mass count as 1.</summary>
    public float Mass { get => _mass; set => _mass = value; }

    /// <summary>Share of its speed that it loses in a second.</summary>
    public float Drag { get => _drag; set => _drag = value; }

    /// <summary>Share of its spin that it loses in a second.</summary>
    public float SpinDrag { get => _spinDrag; set => _spinDrag = value; }

    public bool UseGravity { get => _useGravity; set => _useGravity = value; }
    public bool IsKinematic { get => _isKinematic; set => _isKinematic = value; }

    /// <summary>Small and fast: tested along its whole way, so that it does not pass through thin things.</summary>
    public bool IsFast { get => _isFast; set => _isFast = value; }

    public Frozen Frozen { get => _frozen; set => _frozen = value; }

    // --- Motion -------------------------------------------------------------------------------------------------

    /// <summary>Where it truly is; its object is drawn between its last two places.</summary>
    public Pose Pose => throw new NotImplementedException();

    public Vector3 Velocity { get => throw new NotImplementedException(); set => throw new NotImplementedException(); }
    public Vector3 Spin { get => throw new NotImplementedException(); set => throw new NotImplementedException(); }

    /// <summary>Velocity of a point that moves with it.</summary>
    public Vector3 VelocityAt(Vector3 point) => throw new NotImplementedException();

    /// <summary>Puts it there in the next physics step; it pushes what stands in the way.</summary>
    public void MoveTo(Vector3 position) => throw new NotImplementedException();

    /// <summary>Turns it so in the next physics step.</summary>
    public void TurnTo(Quaternion rotation) => throw new NotImplementedException();

    /// <summary>Takes all its speed and spin.</summary>
    [Callable]
    public void Halt() => throw new NotImplementedException();

    // --- Forces -------------------------------------------------------------------------------------------------

    /// <summary>A force that lasts for the next physics step. Call it each step for a steady push.</summary>
    public void Push(Vector3 force, Axes axes = Axes.World) => throw new NotImplementedException();

    /// <summary>A force on a point of the world for the next physics step; turns the body too.</summary>
    public void PushAt(Vector3 force, Vector3 point) => throw new NotImplementedException();

    /// <summary>A blow: its speed changes at once by impulse / mass.</summary>
    public void Kick(Vector3 impulse, Axes axes = Axes.World) => throw new NotImplementedException();

    /// <summary>A blow on a point of the world; turns the body too.</summary>
    public void KickAt(Vector3 impulse, Vector3 point) => throw new NotImplementedException();

    /// <summary>A torque that lasts for the next physics step.</summary>
    public void Twist(Vector3 torque, Axes axes = Axes.World) => throw new NotImplementedException();

    /// <summary>A twist at once: its spin changes by impulse / inertia.</summary>
    public void KickSpin(Vector3 impulse, Axes axes = Axes.World) => throw new NotImplementedException();
}
