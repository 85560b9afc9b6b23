using System.Numerics;

namespace Tamsel.Engine;

internal enum ContactKind : byte
{
    None,

    /// <summary>At least one of the two colliders is a trigger.</summary>
    Trigger,

    /// <summary>Two solid colliders, at least one of them moved by the physics library, which reports the contact in each step.</summary>
    Solved,

    /// <summary>Two solid colliders that only code moves.</summary>
    Placed,
}

/// <summary>Two colliders that touch.</summary>
internal sealed class ContactPair
{
    internal Collider A = null!, B = null!;
    internal ContactKind Kind;

    /// <summary>The objects of the two bodies when the contact began. They get the end event too, even if the colliders have moved on.</summary>
    internal SceneObject? BodyA, BodyB;

    /// <summary>True once both sides got the begin event. Only then do they get an end event.</summary>
    internal bool IsAnnounced;
    internal bool HasEnded;

    /// <summary>Number of the last search or physics step that found this contact.</summary>
    internal int LastFound;

    internal Vector3 Point;

    /// <summary>Points from A to B.</summary>
    internal Vector3 Normal;

    /// <summary>Velocity of A as seen from B.</summary>
    internal Vector3 Velocity;
}
