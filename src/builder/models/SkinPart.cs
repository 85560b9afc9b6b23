/*
 * Checks that the skins of a part fit together, reduces the joint list and then builds one near
 * mesh and, if any skin has a Far mesh, one for the distance. KeepUsed comes first, because the
 * private Join copies the joint names and bind poses from parts and renumbers the weights with its
 * result. If a skin asks for a picture, PaintPicture.Make calls Paint to get the colour of a place
 * on a triangle. Join and Paint must go through the skins in the same order, as triangle numbers
 * depend on it.
 */
using System.Numerics;
using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>
/// Joins all skins of a body part into one mesh. It keeps only the joints that move the part. The joints have no parents, since
/// the game attaches each to the joint of the same name in the creature's skeleton.
/// </summary>
internal static class SkinPart
{
    /// <summary>
    /// Runs only while the result is enumerated, so errors also appear then. Enumerate it once: it
    /// shortens parts.Joints, while the weights in the skins keep their old numbers.
    /// </summary>
    internal static IEnumerable<ModelPiece> Join(ModelParts parts)
    {
        if (parts.Skins.Count == 0)
            throw new FormatException("a part of a creature needs a Skin, or forms that follow a joint");
        string material = parts.Skins[0].Material;
        if (parts.Skins.Exists(skin => skin.Material != material) || parts.Solids.Exists(solid => solid.Solid.Triangles.Count > 0))
            throw new FormatException($"a part of a creature is one skin: all of its forms need a joint and the material \"{material}\"");

        // Near and far meshes are looked at together, because both use the same joint list.
        int[] joints = KeepUsed(parts, [.. parts.Skins.Select(skin => skin.Mesh), .. parts.Skins.Select(skin => skin.Far).OfType<MeshData>()]);
        bool hasFar = parts.Skins.Exists(skin => skin.Far is not null);
        var meshes = new List<MeshData> { Join(parts, skin => skin.Mesh, joints) };
        // A skin without a Far mesh lends its near one, so that nothing is missing in the
        // distance.
        if (hasFar)
            meshes.Add(Join(parts, skin => skin.Far ?? skin.Mesh, joints));
        if (parts.Skins.Max(skin => skin.Picture) is > 0 and var picture)
        {
            (meshes, var areas, var tone) = PaintPicture.Make([.. meshes.Select((mesh, i) => (mesh, i == 0 ? 1 : FarFineness))], picture,
                (mesh, triangle, at) => Paint(parts, mesh == 0 ? skin => skin.Mesh : skin => skin.Far ?? skin.Mesh, triangle, at));
            yield return new ModelPiece("Skin", ModelPieces.Full(material), meshes[0], true, false, true)
            { Paint = (areas, tone), Shine = parts.Skins.Max(static skin => skin.Shine) };
        }
        else
            yield return new ModelPiece("Skin", ModelPieces.Full(material), meshes[0], true, false, true);
        if (hasFar)
            yield return new ModelPiece(ModelPiece.Far, ModelPieces.Full(material), meshes[1], true, false, true);
    }

    /// <summary>The mesh for the distance gets fewer pixels of the texture.</summary>
    private const float FarFineness = 0.3f;

    /// <summary>
    /// Finds the skin by counting down the triangles. With skins of 100 and 50 triangles, number
    /// 120 is triangle 20 of the second. meshOf must choose the same meshes as it did for Join.
    /// </summary>
    private static (Vector4 Areas, Vector3 Tone) Paint(ModelParts parts, Func<ModelSkin, MeshData> meshOf, int triangle, Vector3 at)
    {
        foreach (var skin in parts.Skins)
        {
            var mesh = meshOf(skin);
            if (triangle >= mesh.Indices.Length / 3)
            {
                triangle -= mesh.Indices.Length / 3;
                continue;
            }
            // Without a paint, the whole triangle gets the colour of its first corner and a
            // neutral tone.
            if (skin.Paint is not { } paint)
                return (Color.FromPacked(mesh.Colors[mesh.Indices[triangle * 3]]), Vector3.One);
            // Triangles are flat and lie slightly inside the round form. Move to the real surface and take its colour.
            for (int step = 0; step < 2; step++)
                at -= paint.Field.Normal(at) * paint.Field.Distance(at) * 0.9f;
            return (paint.AreasAt(at), paint.ToneAt(at, paint.Field.Normal(at)));
        }
        throw new InvalidOperationException();
    }

    private static MeshData Join(ModelParts parts, Func<ModelSkin, MeshData> meshOf, int[] joints)
    {
        var meshes = parts.Skins.ConvertAll(skin => meshOf(skin));
        // The arrays for points are joined in the order of the skins and must stay equally long,
        // so a mesh without Uv2 gets zeros.
        var all = new MeshData
        {
            Positions = [.. meshes.SelectMany(mesh => mesh.Positions)],
            Normals = [.. meshes.SelectMany(mesh => mesh.Normals)],
            Uv = [.. meshes.SelectMany(mesh => mesh.Uv)],
            Uv2 = [.. meshes.SelectMany(mesh => mesh.Uv2.Length > 0 ? mesh.Uv2 : new Vector2[mesh.Positions.Length])],
            Colors = [.. meshes.SelectMany(mesh => mesh.Colors)],
            Weights = [.. meshes.SelectMany(mesh => mesh.Weights).Select(weights => Renumber(weights, joints))],
            BindPoses = parts.BindPoses,
            JointNames = [.. parts.Joints.Select(joint => joint.Name)],
        };
        int first = 0;
        var indices = new List<int>();
        foreach (var mesh in meshes)
        {
            // AddRange reads the numbers at once, before first moves on. After a mesh with 300
            // points, index 5 of the next becomes 305.
            indices.AddRange(mesh.Indices.Select(index => first + index));
            first += mesh.Positions.Length;
        }
        all.Indices = [.. indices];
        return all;
    }

    /// <summary>Removes the joints that move none of the meshes and have no place for clothing.</summary>
    /// <returns>The new index of each old joint.</returns>
    private static int[] KeepUsed(ModelParts parts, List<MeshData> meshes)
    {
        var used = new bool[parts.Joints.Count];
        foreach (var weights in meshes.SelectMany(static mesh => mesh.Weights))
        {
            // A slot with share 0 moves nothing, so its joint number does not count as used.
            var (a, b, c, d, shares) = weights;
            used[a] |= shares.X > 0;
            used[b] |= shares.Y > 0;
            used[c] |= shares.Z > 0;
            used[d] |= shares.W > 0;
        }
        // A place needs its parent, even if that joint moves no point.
        foreach (var place in parts.Joints.Where(static joint => joint.IsPlace))
            used[place.Parent] = used[parts.Joints.IndexOf(place)] = true;
        var numbers = new int[used.Length];
        var kept = new List<ModelJoint>();
        for (int i = 0; i < used.Length; i++)
        {
            // Holds the new number for a kept joint. If only the middle one of three is dropped,
            // the numbers are 0, 1, 1, so the entry of a dropped joint means nothing. A place must
            // come after its parent in the list, as the parent's number is read here. Other joints
            // lose their parent.
            numbers[i] = kept.Count;
            if (used[i])
                kept.Add(parts.Joints[i] with { Parent = parts.Joints[i].IsPlace ? numbers[parts.Joints[i].Parent] : -1 });
        }
        // Changes the list in place, so that everything that reads parts.Joints afterwards sees
        // the new numbering.
        parts.Joints.Clear();
        parts.Joints.AddRange(kept);
        return numbers;
    }

    private static JointWeights Renumber(JointWeights weights, int[] numbers)
    {
        var (a, b, c, d, shares) = weights;
        return new JointWeights(Number(a, shares.X), Number(b, shares.Y), Number(c, shares.Z), Number(d, shares.W), shares);

        // An empty slot may name a dropped joint, so it gets joint 0, which has no effect with
        // share 0. New numbers must fit into a byte.
        byte Number(byte joint, float share) => share > 0 ? (byte)numbers[joint] : (byte)0;
    }
}
