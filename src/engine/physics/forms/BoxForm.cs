/*
 * Gives the physics library a box as a centre and three half sides in the body's axes, which may
 * be skewed. Set fills all the fields, and the other methods only read them. Until it has run, the
 * box is a single point at the body's origin that no ray hits. Collision, bounds and mass use the
 * half sides, while rays use the inverse matrix.
 */
using System.Numerics;
using Jitter2.LinearMath;

namespace Tamsel.Engine;

/// <summary>
/// A box, stored as its centre and half of each side as a vector. Uneven scales above a rotated object can skew the box, so
/// its sides are not always at right angles.
/// </summary>
internal sealed class BoxForm(Collider owner) : ColliderForm(owner)
{
    private Vector3 _center, _x, _y, _z;
    private Matrix4x4 _toUnit;

    /// <param name="box">Transforms from a cube between -1 and 1 to the axes of the body.</param>
    internal void Set(in Matrix4x4 box)
    {
        _center = box.Translation;
        _x = new Vector3(box.M11, box.M12, box.M13);
        _y = new Vector3(box.M21, box.M22, box.M23);
        _z = new Vector3(box.M31, box.M32, box.M33);
        // A box without volume has no inverse. The zero matrix then turns each ray into a
        // standstill at the middle, so LocalRayCast reports no hit.
        _toUnit = Matrix4x4.Invert(box, out var inverse) ? inverse : default;
    }

    /// <summary>
    /// The farthest point is always a corner, and each half side can be chosen by itself, even in a
    /// skewed box.
    /// </summary>
    public override void SupportMap(in JVector direction, out JVector result)
    {
        Vector3 way = direction;
        result = _center
            + (Vector3.Dot(way, _x) >= 0 ? _x : -_x)
            + (Vector3.Dot(way, _y) >= 0 ? _y : -_y)
            + (Vector3.Dot(way, _z) >= 0 ? _z : -_z);
    }

    public override void GetCenter(out JVector point) => point = _center;

    public override void CalculateBoundingBox(in JQuaternion orientation, in JVector position, out JBoundingBox box)
    {
        Quaternion turn = orientation;
        var center = (Vector3)position + Vector3.Transform(_center, turn);
        // Summing the absolute parts gives the exact reach: half sides of 1 turned by 45 degrees
        // reach 0.707 + 0.707 = 1.414.
        var reach = Vector3.Abs(Vector3.Transform(_x, turn)) + Vector3.Abs(Vector3.Transform(_y, turn)) + Vector3.Abs(Vector3.Transform(_z, turn));
        box = new JBoundingBox(center - reach, center + reach);
    }

    /// <summary>Rays that start inside don't hit the box.</summary>
    public override bool LocalRayCast(in JVector origin, in JVector direction, out JVector normal, out float lambda)
    {
        normal = default;
        lambda = 0;
        // In the cube's space each pair of faces lies at -1 and 1. The way isn't normalized, so
        // lambda still counts in lengths of the given direction.
        var from = Vector3.Transform(origin, _toUnit);
        var way = Vector3.TransformNormal(direction, _toUnit);
        float enter = float.NegativeInfinity, leave = float.PositiveInfinity;
        int side = 0;
        for (int axis = 0; axis < 3; axis++)
        {
            if (way[axis] == 0)
            {
                if (MathF.Abs(from[axis]) > 1)
                    return false;
                continue;
            }
            // From -3 with a way of 2, the ray enters at (-1 + 3) / 2 = 1 and leaves at (1 + 3) /
            // 2 = 2.
            float near = (-MathF.Sign(way[axis]) - from[axis]) / way[axis];
            float far = (MathF.Sign(way[axis]) - from[axis]) / way[axis];
            if (near > enter)
                (enter, side) = (near, axis);
            leave = MathF.Min(leave, far);
        }
        if (enter < 0 || enter > leave)
            return false;
        // This column of the inverse is perpendicular to the face that was entered last. The half
        // side itself would not be in a skewed box.
        var gradient = new Vector3(_toUnit[0, side], _toUnit[1, side], _toUnit[2, side]);
        normal = (gradient * -MathF.Sign(way[side])).Normalized();
        lambda = enter;
        return true;
    }

    public override void CalculateMassInertia(out JSymmetricMatrix inertia, out JVector com, out float mass)
    {
        com = _center;
        mass = 8 * MathF.Abs(Vector3.Dot(_x, Vector3.Cross(_y, _z)));
        var spread = JSymmetricMatrix.Outer(_x) + JSymmetricMatrix.Outer(_y) + JSymmetricMatrix.Outer(_z);
        // Taken about the box's centre, at density 1. Half sides 1, 2 and 3 give mass 48 and,
        // around x, (14 - 1) * 16 = 208.
        inertia = (spread.Trace() * JSymmetricMatrix.Identity - spread) * (mass / 3);
    }
}
