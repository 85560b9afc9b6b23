/// <summary>Sounds from the triangles of a mesh. It has no inside. Each triangle costs time in every frame, so use it for small meshes.</summary>
public class SoundMesh : SoundVolume
{
    /// <summary>If null, the mesh that the object shows.</summary>
    public Mesh? mesh;

    /// <summary>
    /// With no inside, FinalPoint goes on to the surface even if isHollow is false.
    /// </summary>
    private protected override bool Contains(Vector3 local) => false;

    private protected override Vector3? Surface(Vector3 local)
    {
        // The mesh found is kept in the field, so a later change of the shown mesh goes unnoticed
        // while this one exists.
        if (!mesh.Exists())
            mesh = GetInChildren<MeshVisual>()?.Mesh.OrNull() ?? GetInChildren<SkinVisual>()?.Mesh;
        if (!mesh.Exists())
            return null;
        Vector3? best = null;
        float nearest = float.MaxValue;
        var (corners, points) = (mesh.Data.Indices, mesh.Data.Positions);
        // Three indices make a triangle; one or two left over at the end are skipped.
        for (int i = 0; i + 2 < corners.Length; i += 3)
        {
            var point = OnTriangle(local, points[corners[i]], points[corners[i + 1]], points[corners[i + 2]]);
            float distance = Vector3.DistanceSquared(local, point);
            if (distance < nearest)
                (nearest, best) = (distance, point);
        }
        return best;
    }

    private static Vector3 OnTriangle(Vector3 from, Vector3 a, Vector3 b, Vector3 c)
    {
        // Not of length 1, hence the division by its squared length below. With a (0,0,0), b
        // (2,0,0), c (0,2,0) and from (0.5,0.5,3), it is (0,0,4) and size is 16. The dot product
        // 12 / 16 gives 0.75, and the result is (0.5,0.5,0).
        var normal = Vector3.Cross(b - a, c - a);
        float size = normal.LengthSquared();
        // A triangle with almost no area has no usable normal, so its edges decide.
        if (size > 1e-12f && IsLeft(a, b) && IsLeft(b, c) && IsLeft(c, a))
            return from - normal * (Vector3.Dot(from - a, normal) / size);
        var (ab, bc, ca) = (OnEdge(from, a, b), OnEdge(from, b, c), OnEdge(from, c, a));
        var best = Vector3.DistanceSquared(from, ab) <= Vector3.DistanceSquared(from, bc) ? ab : bc;
        return Vector3.DistanceSquared(from, best) <= Vector3.DistanceSquared(from, ca) ? best : ca;

        bool IsLeft(Vector3 start, Vector3 end) => Vector3.Dot(Vector3.Cross(end - start, from - start), normal) >= 0;
    }

    internal static Vector3 OnEdge(Vector3 from, Vector3 start, Vector3 end)
    {
        var way = end - start;
        // The clamp keeps the point between the ends, and the lower limit avoids 0 / 0 when both
        // ends are equal; then the result is start.
        return start + way * Maths.Clamp01(Vector3.Dot(from - start, way) / MathF.Max(way.LengthSquared(), 1e-6f));
    }
}
