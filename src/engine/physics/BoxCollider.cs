using System.Numerics;

namespace Tamsel.Engine;

/// <summary>A box in its object's axes. Without a size of its own it takes that of the object's mesh when it is added.</summary>
public sealed class BoxCollider : Collider
{
    [Authored] private Vector3 _center;
    [Authored] private Vector3 _size;

    public Vector3 Center { get => _center; set => _center = value; }
    public Vector3 Size { get => _size; set => _size = value; }
}
