/*
 * Describes a capsule by centre, radius, height and axis in the object's own space. Measure
 * applies a placement matrix to them, for the bounds as well as for the physics form, and each
 * setter calls Reshape after storing its value.
 */
using System.Numerics;

namespace Tamsel.Engine;

public enum CapsuleAxis { X, Y, Z }

/// <summary>A capsule along one axis of its object. The height includes the round ends.</summary>
public sealed class CapsuleCollider : Collider
{
    [Authored] private Vector3 _center;
    [Authored] private float _radius = 0.5f;
    [Authored] private float _height = 2;
    [Authored] private CapsuleAxis _axis = CapsuleAxis.Y;

    public Vector3 Center
    {
        get => _center;
        set { _center = value; Reshape(); }
    }

    public float Radius
    {
        get => _radius;
        set { _radius = value; Reshape(); }
    }

    public float Height
    {
        get => _height;
        set { _height = value; Reshape(); }
    }

    public CapsuleAxis Axis
    {
        get => _axis;
        set { _axis = value; Reshape(); }
    }

    public override Bounds Bounds
    {
        get
        {
            var (center, half, radius) = Measure(Transform.LocalToWorld);
            // Half only reaches the middle of a round end, so the radius is added along each axis.
            // Doubling then gives full side lengths.
            return Bounds.Around(center, (Vector3.Abs(half) + new Vector3(radius)) * 2);
        }
    }

    internal override ColliderForm MakeForm(ColliderForm? old, in Matrix4x4 place)
    {
        var form = old as RoundForm ?? new RoundForm(this);
        var (center, half, radius) = Measure(place);
        form.Set(center, half, radius);
        return form;
    }

    private (Vector3 Center, Vector3 Half, float Radius) Measure(in Matrix4x4 place)
    {
        Vector3 x = place.X.AsVector3(), y = place.Y.AsVector3(), z = place.Z.AsVector3();
        var (along, a, b) = _axis switch
        {
            CapsuleAxis.X => (x, y, z),
            CapsuleAxis.Y => (y, x, z),
            _ => (z, x, y),
        };
        // The larger of the two crosswise scales counts, so the ends stay round under uneven
        // scaling.
        float radius = MathF.Abs(_radius) * MathF.Max(a.Length(), b.Length());
        // The default size without scaling gives 2 / 2 - 0.5 = 0.5. If the scaled height is below
        // twice the radius, 0 remains and the capsule is a sphere.
        float half = MathF.Max(0, MathF.Abs(_height) / 2 * along.Length() - radius);
        return (Vector3.Transform(_center, place), along.Normalized() * half, radius);
    }
}
