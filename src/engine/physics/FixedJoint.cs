using System.Numerics;

namespace Tamsel.Engine;

/// <summary>Holds the body of its object to another body, or to the world, until it is switched off or destroyed.</summary>
[Requires(typeof(RigidBody))]
public sealed class FixedJoint : Component
{
    [Authored] private RigidBody? _other;
    [Authored] private Vector3 _anchor;
    [Authored] private Vector3? _otherAnchor;

    /// <summary>None: a place in the world.</summary>
    public RigidBody? Other { get => _other; set => _other = value; }

    /// <summary>The held point in this body's own axes.</summary>
    public Vector3 Anchor { get => _anchor; set => _anchor = value; }

    /// <summary>Where the other body holds it, in the other's axes. None: where it was when the joint was made. May be moved.</summary>
    public Vector3? OtherAnchor { get => _otherAnchor; set => _otherAnchor = value; }
}
