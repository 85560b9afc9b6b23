using System.Numerics;
using Jitter2;
using Jitter2.LinearMath;

namespace Tamsel.Engine;

/// <summary>
/// Pulls its body to a point, as if by a rubber band, so that a player can drag things. The body still stops at walls and pushes
/// others out of its way, but a long pull is fast: <see cref="RigidBody.IsFast"/> keeps it from jumping through things.
/// </summary>
public sealed class TargetJoint : Joint
{
    [Authored] private Vector3 _anchor;
    [Authored] private Vector3 _target;
    [Authored] private float _pull = float.PositiveInfinity;
    [Authored] private float _softness = 0.05f;

    /// <summary>The point of this object that is pulled, in the object's own axes.</summary>
    public Vector3 Anchor { get => _anchor; set => _anchor = value; }

    /// <summary>The point in the world that the anchor is pulled to.</summary>
    public Vector3 Target { get => _target; set => _target = value; }

    /// <summary>The largest force of the joint.</summary>
    public float Pull { get => _pull; set => _pull = value; }

    /// <summary>In seconds. About two thirds of the way are done in this time.</summary>
    public float Softness { get => _softness; set => _softness = value; }

    internal override void Hold(World library, float seconds)
    {
        if (Get<RigidBody>() is not { Body: { } body, IsKinematic: false } held)
            return;
        var world = held.World;
        var arm = Vector3.Transform(world.ToLibrary(_anchor * Transform.WorldScale) - held.CenterOfMass, body.Orientation);
        var at = (Vector3)body.Position + arm;
        var wanted = (world.ToLibrary(_target) - at) / MathF.Max(_softness, seconds);
        var change = wanted - PhysicsWorld.VelocityAt(body, at);
        float size = change.Length();
        if (size < 1e-4f)
            return;
        // A pull beside the centre of mass also turns the body. So the same impulse changes the anchor's speed more.
        var turn = Vector3.Cross(arm, change / size);
        float mass = 1 / (1 / body.Mass + Vector3.Dot(turn, JVector.Transform(turn, body.Data.InverseInertiaWorld)));
        float most = world.ToLibrary(new Vector3(_pull, 0, 0)).X * seconds;
        body.ApplyImpulse(change * (MathF.Min(size * mass, most) / size), at);
    }
}
