using System.Numerics;

namespace Tamsel.Engine;

/// <summary>A part of a mesh that is drawn with one material.</summary>
public readonly record struct MeshPart(int FirstIndex, int IndexCount);

/// <summary>
/// The data of a mesh. Can be created on any thread. All lists except positions and indices can be empty. Triangles are visible
/// from the side where their corners run clockwise.
/// </summary>
public sealed class MeshData
{
    public Vector3[] Positions = [];
    public Vector3[] Normals = [];
    public Vector2[] Uv = [];

    /// <summary>A second set of texture coordinates, for decals.</summary>
    public Vector2[] Uv2 = [];

    /// <summary>The colour of each vertex as 0xRRGGBBAA.</summary>
    public uint[] Colors = [];

    public int[] Indices = [];

    /// <summary>One part per material. Empty if one material is enough for the whole mesh.</summary>
    public MeshPart[] Parts = [];

    /// <summary>For each vertex, the joints that move it.</summary>
    public JointWeights[] Weights = [];

    /// <summary>For each joint, the matrix from the mesh's axes to the joint's axes in the pose in which the model was made.</summary>
    public Matrix4x4[] BindPoses = [];

    /// <summary>The names of the joints. Used to find them when the model is created.</summary>
    public string[] JointNames = [];

    public int PartCount => Math.Max(Parts.Length, 1);

    public MeshPart Part(int slot) => Parts.Length == 0 ? new MeshPart(0, Indices.Length) : Parts[slot];

    public Bounds MeasureBounds()
    {
        var bounds = Bounds.Empty;
        foreach (var position in Positions)
            bounds.Add(position);
        return bounds;
    }

    /// <exception cref="InvalidDataException">The lists don't match.</exception>
    public void Check()
    {
        int count = Positions.Length;
        Fits(Normals.Length, nameof(Normals));
        Fits(Uv.Length, nameof(Uv));
        Fits(Uv2.Length, nameof(Uv2));
        Fits(Colors.Length, nameof(Colors));
        Fits(Weights.Length, nameof(Weights));
        if (Indices.Length % 3 != 0)
            throw new InvalidDataException($"A mesh needs three indices per triangle, but has {Indices.Length} indices.");
        foreach (int index in Indices)
        {
            if ((uint)index >= (uint)count)
                throw new InvalidDataException($"A mesh of {count} vertices has a triangle with vertex {index}.");
        }
        foreach (var part in Parts)
        {
            if (part.FirstIndex < 0 || part.IndexCount < 0 || part.FirstIndex + (long)part.IndexCount > Indices.Length)
                throw new InvalidDataException("A part of the mesh lies outside its triangles.");
        }
        foreach (var weights in Weights)
        {
            if (Math.Max(Math.Max(weights.Joint0, weights.Joint1), Math.Max(weights.Joint2, weights.Joint3)) >= BindPoses.Length)
                throw new InvalidDataException("A vertex of the mesh follows a joint without a bind pose.");
        }

        void Fits(int length, string list)
        {
            if (length != 0 && length != count)
                throw new InvalidDataException($"{list} has {length} entries for {count} vertices.");
        }
    }
}

/// <summary>The joints that move a vertex, and how strongly each of them does. The shares add up to 1.</summary>
public record struct JointWeights(byte Joint0, byte Joint1, byte Joint2, byte Joint3, Vector4 Shares)
{
    /// <summary>For a vertex that follows a single joint.</summary>
    public static JointWeights Only(int joint) => new((byte)joint, 0, 0, 0, Vector4.UnitX);
}
