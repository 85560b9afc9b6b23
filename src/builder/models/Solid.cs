using System.Numerics;
using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>A corner of a <see cref="Solid"/>.</summary>
/// <param name="Joint">The index of the joint that moves the corner, or -1.</param>
internal record struct Corner(Vector3 Position, Vector3 Normal, Vector4 Paint, Vector2 Uv, int Joint = -1);

/// <summary>Triangles that share a material. Seen from outside, their corners run clockwise.</summary>
internal sealed class Solid
{
    internal readonly List<Corner> Corners = [];
    internal readonly List<int> Triangles = [];

    internal int Add(Vector3 position, Vector3 normal, Vector2 uv = default)
    {
        Corners.Add(new Corner(position, normal, Vector4.One, uv));
        return Corners.Count - 1;
    }

    internal void Triangle(int a, int b, int c)
    {
        // The normals decide about the order of the corners, so callers can pass them in any order.
        var cross = Vector3.Cross(Corners[b].Position - Corners[a].Position, Corners[c].Position - Corners[a].Position);
        if (cross.LengthSquared() < 1e-16f)
            return;
        bool outside = Vector3.Dot(cross, Corners[a].Normal + Corners[b].Normal + Corners[c].Normal) >= 0;
        Triangles.AddRange(outside ? [a, b, c] : [a, c, b]);
    }

    internal void Quad(int a, int b, int c, int d)
    {
        Triangle(a, b, c);
        Triangle(a, c, d);
    }

    internal void Append(Solid other, in Matrix4x4 matrix, int joint = -1)
    {
        int first = Corners.Count;
        Matrix4x4.Invert(matrix, out var inverse);
        var normals = Matrix4x4.Transpose(inverse);
        foreach (var corner in other.Corners)
        {
            Corners.Add(corner with
            {
                Position = Vector3.Transform(corner.Position, matrix),
                Normal = Vector3.TransformNormal(corner.Normal, normals).Normalized(),
                Joint = joint,
            });
        }
        bool mirrored = matrix.GetDeterminant() < 0;
        for (int i = 0; i < other.Triangles.Count; i += 3)
        {
            Triangles.Add(first + other.Triangles[i]);
            Triangles.Add(first + other.Triangles[i + (mirrored ? 2 : 1)]);
            Triangles.Add(first + other.Triangles[i + (mirrored ? 1 : 2)]);
        }
    }

    /// <summary>Makes all triangles look flat: each gets its own corners, with the same normal.</summary>
    internal void Facet()
    {
        var corners = new List<Corner>();
        for (int i = 0; i < Triangles.Count; i += 3)
        {
            Corner a = Corners[Triangles[i]], b = Corners[Triangles[i + 1]], c = Corners[Triangles[i + 2]];
            var normal = Vector3.Cross(b.Position - a.Position, c.Position - a.Position).Normalized();
            corners.AddRange([a with { Normal = normal }, b with { Normal = normal }, c with { Normal = normal }]);
        }
        Corners.Clear();
        Corners.AddRange(corners);
        Triangles.Clear();
        Triangles.AddRange(Enumerable.Range(0, corners.Count));
    }
}
