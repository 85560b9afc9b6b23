using System.Numerics;
using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>A joint as a recipe places it, in the model's space.</summary>
internal sealed record ModelJoint(string Name, int Parent, Vector3 At);

/// <summary>What a recipe makes: joints, and a mesh for each material.</summary>
internal sealed class ModelParts
{
    internal readonly List<ModelJoint> Joints = [];

    /// <summary>In the order in which the recipe names the materials.</summary>
    internal readonly List<(string Material, Solid Solid)> Solids = [];
    internal readonly List<(string Material, MeshData Mesh)> Skins = [];

    internal Solid SolidOf(string material)
    {
        foreach (var (name, solid) in Solids)
        {
            if (name == material)
                return solid;
        }
        var added = new Solid();
        Solids.Add((material, added));
        return added;
    }

    internal static MeshData ToMesh(Solid solid) => new()
    {
        Positions = [.. solid.Corners.Select(corner => corner.Position)],
        Normals = [.. solid.Corners.Select(corner => corner.Normal)],
        Uv = [.. solid.Corners.Select(corner => corner.Uv)],
        Colors = [.. solid.Corners.Select(corner => ((Color)corner.Paint).Packed)],
        Indices = [.. solid.Triangles],
    };
}
