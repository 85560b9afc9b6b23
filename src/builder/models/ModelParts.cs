using System.Numerics;
using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>A joint with its position in the model and the index of its parent, or -1.</summary>
internal sealed record ModelJoint(string Name, int Parent, Vector3 At)
{
    /// <summary>True for a place where clothing is attached. It moves no mesh itself.</summary>
    internal bool IsPlace;

    /// <summary>The rotation of what is attached here, in degrees, and its size.</summary>
    internal Vector3 Turn;
    internal float Scale = 1;
}

/// <summary>A mesh that moves with the joints.</summary>
internal sealed record ModelSkin(string Material, MeshData Mesh)
{
    /// <summary>A simpler mesh that is shown at a distance.</summary>
    internal MeshData? Far;
    internal SoftPaint? Paint;

    /// <summary>The width of the texture for its colours, in pixels. With 0 the colours are stored in the mesh's corners instead.</summary>
    internal int Picture;

    /// <summary>How much the skin shines by itself, from 0 to 1. Only skins with a texture can.</summary>
    internal float Shine;
}

/// <summary>The result of a recipe: joints, and a mesh for each material.</summary>
internal sealed class ModelParts
{
    internal readonly List<ModelJoint> Joints = [];

    /// <summary>True for a body part, whose joints come from a shared skeleton. The model keeps only the joints that move it.</summary>
    internal bool IsPart;

    /// <summary>Fixed meshes, in the order in which the recipe names their materials.</summary>
    internal readonly List<(string Material, Solid Solid)> Solids = [];
    internal readonly List<ModelSkin> Skins = [];

    /// <summary>Hard forms that each follow one joint, such as eyes, claws and buckles.</summary>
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
