using System.Numerics;
using System.Runtime.Intrinsics;

namespace Tamsel.Engine;

/// <summary>The space that a camera sees, as six planes that face inwards.</summary>
public readonly struct Frustum
{
    /// <summary>Four planes side by side: the first row has the x of their normals, the last one their distances from the origin.</summary>
    private readonly Matrix4x4 _sides, _ends;

    /// <param name="viewProjection">Transforms from the world to clip space, with depths from -w to w.</param>
    public Frustum(in Matrix4x4 viewProjection)
    {
        var m = Matrix4x4.Transpose(viewProjection);
        var (x, y, z, w) = (m.X, m.Y, m.Z, m.W);
        _sides = Matrix4x4.Transpose(Matrix4x4.Create(w + x, w - x, w + y, w - y));
        _ends = Matrix4x4.Transpose(Matrix4x4.Create(w + z, w - z, w + z, w - z));
    }

    /// <summary>True if a part of the box may be inside. Boxes just outside a corner can count too.</summary>
    public bool Sees(Vector3 center, Vector3 extents) => IsInside(_sides, center, extents) && IsInside(_ends, center, extents);

    public bool Sees(Bounds bounds) => !bounds.IsEmpty && Sees(bounds.Center, bounds.Extents);

    /// <summary>True if a part of the box is on the inner side of each of the four planes.</summary>
    private static bool IsInside(in Matrix4x4 planes, Vector3 center, Vector3 extents)
    {
        var middle = planes.X * center.X + planes.Y * center.Y + planes.Z * center.Z + planes.W;
        var reach = Vector4.Abs(planes.X) * extents.X + Vector4.Abs(planes.Y) * extents.Y + Vector4.Abs(planes.Z) * extents.Z;
        return Vector128.GreaterThanOrEqualAll((middle + reach).AsVector128(), Vector128<float>.Zero);
    }
}
