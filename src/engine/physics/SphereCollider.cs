using System.Numerics;

namespace Tamsel.Engine;

/// <summary>A ball; the largest scale of its object counts. Without a radius of its own it takes that of the object's mesh.</summary>
public sealed class SphereCollider : Collider
{
    [Authored] private Vector3 _center;
    [Authored] private float _radius;

    public Vector3 Center { get => _center; set => _center = value; }
    public float Radius { get => _radius; set => _radius = value; }
}
