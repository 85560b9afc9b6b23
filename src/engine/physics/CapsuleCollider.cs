using System.Numerics;

namespace Tamsel.Engine;

public enum CapsuleAxis { X, Y, Z }

/// <summary>A rounded column along one axis of its object. Its height counts the round ends.</summary>
public sealed class CapsuleCollider : Collider
{
    [Authored] private Vector3 _center;
    [Authored] private float _radius = 0.5f;
    [Authored] private float _height = 2;
    [Authored] private CapsuleAxis _axis = CapsuleAxis.Y;

    public Vector3 Center { get => _center; set => _center = value; }
    public float Radius { get => _radius; set => _radius = value; }
    public float Height { get => _height; set => _height = value; }
    public CapsuleAxis Axis { get => _axis; set => _axis = value; }
}
