using System.Numerics;
using Jitter2;
using Jitter2.Dynamics.Constraints;

namespace Tamsel.Engine;

/// <summary>Fixes the body of its object to another body or to a point in the world, while the joint is switched on.</summary>
public sealed class FixedJoint : Joint
{
    [Authored] private RigidBody? _other;
    [Authored] private Vector3 _anchor;
    [Authored] private Vector3 _otherAnchor;
    [Authored] private bool _holdsPlace = true;

    private WeldJoint? _weld;

    /// <summary>Null fixes the body to a point in the world.</summary>
    public RigidBody? Other
    {
        get => _other;
        set { _other = value; Release(); }
    }

    /// <summary>The point of this object that is held, in the object's own axes.</summary>
    public Vector3 Anchor { get => _anchor; set => _anchor = value; }

    /// <summary>
    /// The point that the anchor is pulled to, in the other body's axes, or in the world if there is no other body.
    /// If it is never set, the two stay where they are when the joint is made.
    /// </summary>
    public Vector3 OtherAnchor
    {
        get => _otherAnchor;
        set => (_otherAnchor, _holdsPlace) = (value, false);
    }

    private protected override void SwitchedOff()
    {
        base.SwitchedOff();
        Release();
    }

    private void Release()
    {
        if (_weld is { BallSocket.IsValid: true })
            _weld.Remove();
        _weld = null;
    }

    /// <summary>Creates the joint as soon as both bodies exist, and updates its anchors.</summary>
    internal override void Hold(World library, float seconds)
    {
        if (Get<RigidBody>()?.Body is not { } body || _other.Exists() && _other.Body is null)
        {
            Release();
            return;
        }
        var other = _other.Exists() ? _other.Body! : library.NullBody;
        var world = Physics.WorldOf(SceneObject);
        var held = Transform.ToWorld(_anchor);
        if (_weld is not { BallSocket.IsValid: true } || _weld.Body1 != body || _weld.Body2 != other)
        {
            Release();
            _weld = new WeldJoint(library, body, other, world.ToLibrary(held));
            if (_holdsPlace)
                _otherAnchor = _other.Exists() ? _other.Transform.ToLocal(held) : held;
        }
        _weld.BallSocket.Anchor1 = world.ToLibrary(held);
        _weld.BallSocket.Anchor2 = world.ToLibrary(_other.Exists() ? _other.Transform.ToWorld(_otherAnchor) : _otherAnchor);
    }
}
