using System.Numerics;

namespace Tamsel.Engine;

internal enum MeetingKind : byte
{
    None,

    /// <summary>At least one is a trigger.</summary>
    Trigger,

    /// <summary>Two solid ones, one of which the physics library moves: it reports them in each step.</summary>
    Solved,

    /// <summary>Two solid ones that only code moves.</summary>
    Placed,
}

/// <summary>Two colliders that meeting.</summary>
internal sealed class Meeting
{
    internal Collider A = null!, B = null!;
    internal MeetingKind Kind;

    /// <summary>The objects of the bodies that carried them when it began: who heard of the begin hears of the end.</summary>
    internal SceneObject? BodyA, BodyB;

    /// <summary>Both sides have heard of its begin, so they will hear of its end.</summary>
    internal bool IsAnnounced;
    internal bool HasEnded;

    /// <summary>The last search or step that found it.</summary>
    internal int Seen;

    internal Vector3 Point;

    /// <summary>From A to B.</summary>
    internal Vector3 Normal;

    /// <summary>Of A, seen from B.</summary>
    internal Vector3 Velocity;
}
