using System.Numerics;
using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>
/// Lays one picture over a whole head, flat on its face, so that eyes keep their shape. The back of the head has only the
/// picture's corner: no eye may show there.
/// </summary>
internal static class FacePicture
{
    /// <summary>Share of the picture's half that the face takes.</summary>
    private const float Face = 0.9f;

    /// <param name="middle">Of the head.</param>
    /// <param name="size">Of the head; the picture is as wide as its greater side.</param>
    internal static void Lay(MeshData mesh, Vector3 middle, Vector3 size)
    {
        int back = CutOffBack(mesh, middle);
        float half = MathF.Max(size.X, size.Y) / 2;
        mesh.Uv2 = [.. mesh.Positions.Select((point, i) => i < back ? Place(point - middle, half) : Vector2.Zero)];
    }

    private static Vector2 Place(Vector3 from, float half)
    {
        // Seen from the front, a creature's left is on the picture's right.
        var flat = new Vector2(-from.X, from.Y) / half;
        float distance = flat.Length();
        if (from.Z < 0 && distance > 1e-4f)
            flat *= (1 + MathF.Min(-from.Z / half, 1) * (1 / Face - 1)) / distance;
        else if (distance > 1)
            flat /= distance;
        return new Vector2(0.5f) + flat * (Face / 2);
    }

    /// <summary>Gives the triangles that look backward corners of their own.</summary>
    /// <returns>The first of these.</returns>
    private static int CutOffBack(MeshData mesh, Vector3 middle)
    {
        int count = mesh.Positions.Length;
        var own = new Dictionary<int, int>();
        var old = new List<int>();
        for (int i = 0; i < mesh.Indices.Length; i += 3)
        {
            var corners = mesh.Indices.AsSpan(i, 3);
            if (mesh.Normals[corners[0]].Z + mesh.Normals[corners[1]].Z + mesh.Normals[corners[2]].Z > -1.5f || mesh.Positions[corners[0]].Z > middle.Z)
                continue;
            foreach (ref int corner in corners)
            {
                if (own.TryAdd(corner, count + old.Count))
                    old.Add(corner);
                corner = own[corner];
            }
        }
        mesh.Positions = [.. mesh.Positions, .. old.Select(corner => mesh.Positions[corner])];
        mesh.Normals = [.. mesh.Normals, .. old.Select(corner => mesh.Normals[corner])];
        mesh.Uv = [.. mesh.Uv, .. old.Select(corner => mesh.Uv[corner])];
        mesh.Colors = [.. mesh.Colors, .. old.Select(corner => mesh.Colors[corner])];
        mesh.Weights = [.. mesh.Weights, .. old.Select(corner => mesh.Weights[corner])];
        return count;
    }
}
