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

    public Vector3 Center { get => _center; set => _center = value; }
    public float Radius { get => _radius; set => _radius = value; }

    /// <summary>From sole to crown, round ends included.</summary>
    public float Height { get => _height; set => _height = value; }

    /// <summary>What it climbs without a jump, and how far it stays on the ground when that drops.</summary>
    public float StepHeight { get => _stepHeight; set => _stepHeight = value; }

    /// <summary>Degrees. It neither climbs nor stands on what is steeper.</summary>
    public float SlopeLimit { get => _slopeLimit; set => _slopeLimit = value; }

    /// <summary>How hard it pushes bodies that stand in its way; 0: they are walls.</summary>
    public float PushForce { get => _pushForce; set => _pushForce = value; }

    /// <summary>It stood on something at the end of its last move.</summary>
    public bool IsGrounded => throw new NotImplementedException();

    /// <summary>Upright if it stands on nothing.</summary>
    public Vector3 GroundNormal => throw new NotImplementedException();

    /// <summary>What it really moved in this frame, or up to its move in the last one, a second; teleports do not count.</summary>
    public Vector3 Velocity => throw new NotImplementedException();

    /// <summary>Moves it by this much as far as the world lets it. Behaviours of both sides hear of contacts meanwhile.</summary>
    public void Move(Vector3 by) => throw new NotImplementedException();

    /// <summary>Walks with this velocity for the length of this frame, and falls by the world's gravity. Its height is not used.</summary>
    public void Walk(Vector3 velocity) => throw new NotImplementedException();
}
