/*
 * Adds up the sizes of the meshes, then copies them one after another into arrays of exactly that
 * length. Between meshes, first holds the vertex where the next one starts, and next the free
 * place in the indices. Parts stays empty, which MeshData treats as one part with all triangles.
 */
using System.Numerics;

namespace Tamsel.Engine;

/// <summary>Joins several meshes into one.</summary>
internal static class MeshJoin
{
    internal static MeshData Combine(IReadOnlyList<(Mesh Mesh, Matrix4x4 Place)> meshes)
    {
        int vertices = 0, indices = 0;
        foreach (var (mesh, _) in meshes)
        {
            vertices += mesh.Data.Positions.Length;
            indices += mesh.Data.Indices.Length;
        }
        var all = new MeshData
        {
            Positions = new Vector3[vertices],
            Normals = new Vector3[vertices],
            Uv = new Vector2[vertices],
            Uv2 = new Vector2[vertices],
            Colors = new uint[vertices],
            Indices = new int[indices],
        };
        int first = 0, next = 0;
        foreach (var (mesh, place) in meshes)
        {
            var data = mesh.Data;
            for (int i = 0; i < data.Positions.Length; i++)
            {
                all.Positions[first + i] = Vector3.Transform(data.Positions[i], place);
                if (data.Normals.Length > 0)
                    all.Normals[first + i] = Vector3.TransformNormal(data.Normals[i], place).Normalized();
                all.Colors[first + i] = data.Colors.Length > 0 ? data.Colors[i] : uint.MaxValue;
            }
            // Each list is empty or has one entry per vertex. An empty one copies nothing and
            // leaves zeros.
            data.Uv.CopyTo(all.Uv, first);
            data.Uv2.CopyTo(all.Uv2, first);
            // If the matrix mirrors the mesh, the corners must change their order. Otherwise the triangles would face inwards.
            bool mirrored = place.GetDeterminant() < 0;
            for (int i = 0; i < data.Indices.Length; i += 3)
            {
                // Indices count from the start of their own mesh. After a mesh of 24 vertices, the
                // triangle 0, 1, 2 becomes 24, 25, 26, or 24, 26, 25 if mirrored.
                all.Indices[next++] = first + data.Indices[i];
                all.Indices[next++] = first + data.Indices[i + (mirrored ? 2 : 1)];
                all.Indices[next++] = first + data.Indices[i + (mirrored ? 1 : 2)];
            }
            first += data.Positions.Length;
        }
        return all;
    }
}
