using System.Numerics;
using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>A joint as a recipe places it, in the model's space.</summary>
internal sealed record ModelJoint(string Name, int Parent, Vector3 At);

/// <summary>A mesh that follows the joints.</summary>
internal sealed record ModelSkin(string Material, MeshData Mesh)
{
    /// <summary>A plainer one for when it is far.</summary>
    internal MeshData? Far;
    internal SoftPaint? Paint;

    /// <summary>How wide the picture of its paint is; 0 paints the corners instead.</summary>
    internal int Picture;
}

/// <summary>What a recipe makes: joints, and a mesh for each material.</summary>
internal sealed class ModelParts
{
    internal readonly List<ModelJoint> Joints = [];

    /// <summary>The joints come from a skeleton that many parts share: the model keeps only those that move it.</summary>
    internal bool IsPart;

    /// <summary>In the order in which the recipe names the materials.</summary>
    internal readonly List<(string Material, Solid Solid)> Solids = [];
    internal readonly List<ModelSkin> Skins = [];

    /// <summary>Hard forms that follow a joint each: eyes, claws, buckles.</summary>
    internal readonly List<(string Material, Solid Solid)> Rigid = [];

    internal Solid SolidOf(string material) => Find(Solids, material);
    internal Solid RigidOf(string material) => Find(Rigid, material);

    private static Solid Find(List<(string Material, Solid Solid)> solids, string material)
    {
        foreach (var (name, solid) in solids)
        {
            if (name == material)
                return solid;
        }
        var added = new Solid();
        solids.Add((material, added));
        return added;
    }

    internal MeshData ToSkin(Solid solid)
    {
        var mesh = ToMesh(solid);
        mesh.Weights = [.. solid.Corners.Select(corner => JointWeights.Only(corner.Joint))];
        mesh.BindPoses = BindPoses;
        mesh.JointNames = [.. Joints.Select(joint => joint.Name)];
        return mesh;
    }

    internal Matrix4x4[] BindPoses => [.. Joints.Select(joint => Matrix4x4.CreateTranslation(-joint.At))];

    internal static MeshData ToMesh(Solid solid) => new()
    {
        Positions = [.. solid.Corners.Select(corner => corner.Position)],
        Normals = [.. solid.Corners.Select(corner => corner.Normal)],
        Uv = [.. solid.Corners.Select(corner => corner.Uv)],
        Colors = [.. solid.Corners.Select(corner => ((Color)corner.Paint).Packed)],
        Indices = [.. solid.Triangles],
    };
}
