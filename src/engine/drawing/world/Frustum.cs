using System.Numerics;

namespace Tamsel.Engine;

/// <summary>The space that a camera sees, as six planes that face inwards.</summary>
public struct Frustum
{
    private Vector4 _left, _right, _bottom, _top, _near, _far;

    /// <param name="viewProjection">Transforms from the world to clip space, with depths from -w to w.</param>
    public Frustum(in Matrix4x4 viewProjection)
    {
        var m = Matrix4x4.Transpose(viewProjection);
        Vector4 x = new(m.M11, m.M12, m.M13, m.M14), y = new(m.M21, m.M22, m.M23, m.M24);
        Vector4 z = new(m.M31, m.M32, m.M33, m.M34), w = new(m.M41, m.M42, m.M43, m.M44);
        (_left, _right, _bottom, _top, _near, _far) = (w + x, w - x, w + y, w - y, w + z, w - z);
    }

    /// <summary>True if a part of the box may be inside. Boxes just outside a corner can count too.</summary>
    public readonly bool Sees(Vector3 center, Vector3 extents) =>
        IsInside(_left, center, extents) && IsInside(_right, center, extents) && IsInside(_bottom, center, extents)
        && IsInside(_top, center, extents) && IsInside(_near, center, extents) && IsInside(_far, center, extents);

    public readonly bool Sees(Bounds bounds) => !bounds.IsEmpty && Sees(bounds.Center, bounds.Extents);

    /// <summary>True if a part of the box is on the inner side of the plane.</summary>
    private static bool IsInside(Vector4 plane, Vector3 center, Vector3 extents)
    {
        var normal = plane.AsVector3();
        return Vector3.Dot(normal, center) + plane.W + Vector3.Dot(Vector3.Abs(normal), extents) >= 0;
    }
}
