using System.Numerics;

namespace Tamsel.Engine;

/// <summary>
/// A solid shape, or a trigger that only reports who is inside. It belongs to the nearest <see cref="RigidBody"/> on its
/// object or above; without one it stands still, but code may move, turn, scale, switch or change it at any time.
/// </summary>
public abstract partial class Collider : Component
{
    [Authored] private bool _isTrigger;

    /// <summary>Nothing bumps into a trigger; it reports what enters, stays and leaves.</summary>
    public bool IsTrigger
    {
        get => _isTrigger;
        set => _isTrigger = value;
    }

    /// <summary>The body that carries it, if there is one.</summary>
    public RigidBody? Body => throw new NotImplementedException();

    /// <summary>The box along the world's axes around it, also while it is off.</summary>
    public Bounds Bounds => throw new NotImplementedException();

    /// <summary>The nearest point of its surface, or the given point itself if that lies inside.</summary>
    public Vector3 Nearest(Vector3 point) => throw new NotImplementedException();

    /// <summary>Whether a ray meets this collider, whatever else stands in the way.</summary>
    public bool Cast(Ray ray, out CastHit hit, float length = float.PositiveInfinity) => throw new NotImplementedException();

    /// <summary>From now on these two pass through each other and report nothing, until it is taken back.</summary>
    public void Ignore(Collider other, bool ignore = true) => throw new NotImplementedException();
}
