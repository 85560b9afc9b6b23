using System.Numerics;
using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>
/// Sets the texture coordinates for decals on a skin. The picture is projected on a face from the front, and laid around the cheeks, where
/// the coordinates go below 0 and above 1. The back of the head gets a further square of the picture, projected from behind. On all other
/// parts the picture is projected from both sides, and each side shows one half of it. So decals are hardly distorted.
/// </summary>
internal static class DecalPicture
{
    /// <summary>The part of the picture that shows on the front of a face, from 0 to 1.</summary>
    private const float Face = 0.9f;

    /// <summary>The middle of the back. The gap between the two squares keeps large decals on the face off the back.</summary>
    private static readonly Vector2 _back = new(2, 0.5f);

    /// <summary>How far before the middle of the head the cheeks begin, as a share of half its size. The eyes are in front of them.</summary>
    private const float Cheeks = 0.35f;

    /// <param name="middle">The middle of the head.</param>
    /// <param name="size">The size of the head. The picture is as wide as its greater side.</param>
    internal static void OnFace(MeshData mesh, Vector3 middle, Vector3 size)
    {
        int back = Detach(mesh, (a, b, c) => mesh.Normals[a].Z + mesh.Normals[b].Z + mesh.Normals[c].Z < -1.5f && mesh.Positions[a].Z < middle.Z);
        float half = MathF.Max(size.X, size.Y) / 2;
        mesh.Uv2 = [.. mesh.Positions.Select((point, i) => i < back ? InFront(point - middle, half) : Behind(point - middle, half))];
    }

    private static Vector2 Behind(Vector3 from, float half) => _back + new Vector2(from.X, from.Y) / half * (Face / 2);

    private static Vector2 InFront(Vector3 from, float half)
    {
        // Seen from the front, the creature's left is on the right of the picture.
        var flat = new Vector2(-from.X, from.Y) / half;
        // On the cheeks and the forehead, the way to the back counts, too. Otherwise, decals would be drawn out there.
        if (flat != Vector2.Zero)
            flat += Vector2.Normalize(flat) * MathF.Max(Cheeks - from.Z / half, 0);
        flat.Y = Math.Clamp(flat.Y, -1 / Face, 1 / Face);
        return new Vector2(0.5f) + flat * (Face / 2);
    }

    internal static void OnSides(MeshData mesh)
    {
        int right = Detach(mesh, (a, b, c) => mesh.Positions[a].X + mesh.Positions[b].X + mesh.Positions[c].X > 0);
        var bounds = mesh.MeasureBounds();
        float size = MathF.Max(MathF.Max(bounds.Size.Z * 2, bounds.Size.Y), 1e-4f);
        mesh.Uv2 = [.. mesh.Positions.Select((point, i) =>
        {
            var flat = point - bounds.Center;
            // Seen from its left side a creature looks to the left, and from its right side to the right.
            return new Vector2(i < right ? 0.25f - flat.Z / size : 0.75f + flat.Z / size, 0.5f + flat.Y / size);
        })];
    }

    /// <summary>Gives the chosen triangles corners of their own, so that they can have other texture coordinates than their neighbours.</summary>
    /// <returns>The index of the first new corner.</returns>
    private static int Detach(MeshData mesh, Func<int, int, int, bool> chosen)
    {
        int count = mesh.Positions.Length;
        var own = new Dictionary<int, int>();
        var old = new List<int>();
        for (int i = 0; i < mesh.Indices.Length; i += 3)
        {
            var corners = mesh.Indices.AsSpan(i, 3);
            if (!chosen(corners[0], corners[1], corners[2]))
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
        if (mesh.Weights.Length > 0)
            mesh.Weights = [.. mesh.Weights, .. old.Select(corner => mesh.Weights[corner])];
        return count;
    }
}
