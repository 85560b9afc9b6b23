using System.Buffers.Binary;
using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Tamsel.Engine;

/// <summary>A corner as the shaders of surface.glsl read it.</summary>
[StructLayout(LayoutKind.Sequential, Pack = 4)]
internal struct SurfaceVertex
{
    internal Vector3 Place;
    internal uint Normal;
    internal Vector2 Uv, Uv2;
    internal uint Color;
    internal uint Joints, Shares;

    internal static readonly VertexField[] Fields =
    [
        new(0, 3, VertexKind.Float, 0), new(1, 3, VertexKind.Signed, 12), new(2, 4, VertexKind.Float, 16),
        new(3, 4, VertexKind.Share, 32), new(4, 4, VertexKind.Number, 36), new(5, 4, VertexKind.Share, 40),
    ];

    internal SurfaceVertex(Vector3 place, Vector3 normal, Vector2 uv, uint color)
    {
        (Place, Normal, Uv, Color) = (place, Pack(normal), uv, BinaryPrimitives.ReverseEndianness(color));
    }

    internal static uint Pack(Vector3 normal) =>
        (uint)((byte)(sbyte)(normal.X * 127) | (byte)(sbyte)(normal.Y * 127) << 8 | (byte)(sbyte)(normal.Z * 127) << 16);
}

/// <summary>Triangles in graphics memory: those of a mesh, or a shape that is written anew again and again.</summary>
internal sealed class GpuMesh : GpuResource
{
    private static int _count;

    private readonly GpuBuffer _vertices, _indices;
    internal readonly VertexArray Array;

    /// <summary>Small and unique, for sorting.</summary>
    internal readonly int Number = ++_count;

    internal GpuMesh(MeshData data) : this(changing: false)
    {
        var vertices = new SurfaceVertex[data.Positions.Length];
        for (int i = 0; i < vertices.Length; i++)
        {
            var normal = data.Normals.Length > 0 ? data.Normals[i] : Vector3.UnitY;
            ref var vertex = ref vertices[i];
            vertex = new SurfaceVertex(data.Positions[i], normal, data.Uv.Length > 0 ? data.Uv[i] : default, data.Colors.Length > 0 ? data.Colors[i] : uint.MaxValue);
            if (data.Uv2.Length > 0)
                vertex.Uv2 = data.Uv2[i];
            if (data.Weights.Length == 0)
                continue;
            var weights = data.Weights[i];
            vertex.Joints = (uint)(weights.Joint0 | weights.Joint1 << 8 | weights.Joint2 << 16 | weights.Joint3 << 24);
            vertex.Shares = PackShares(weights.Shares);
        }
        Write(vertices, data.Indices);
    }

    /// <summary>One to be filled by <see cref="Write"/>.</summary>
    internal GpuMesh(bool changing)
    {
        _vertices = new GpuBuffer(BufferTargetARB.ArrayBuffer, changing);
        _indices = new GpuBuffer(BufferTargetARB.ElementArrayBuffer, changing);
        Array = new VertexArray(_vertices, _indices, Unsafe.SizeOf<SurfaceVertex>(), SurfaceVertex.Fields);
    }

    internal void Write(ReadOnlySpan<SurfaceVertex> vertices, ReadOnlySpan<int> indices)
    {
        _vertices.Write(vertices);
        _indices.Write(indices);
    }

    /// <summary>Bytes whose sum is exactly 255, or a vertex would shrink towards the origin.</summary>
    private static uint PackShares(Vector4 shares)
    {
        float sum = shares.X + shares.Y + shares.Z + shares.W;
        if (sum <= 0)
            return 255;
        uint y = Byte(shares.Y), z = Byte(shares.Z), w = Byte(shares.W);
        return 255 - Math.Min(y + z + w, 255) | y << 8 | z << 16 | w << 24;

        uint Byte(float share) => (uint)(share / sum * 255 + 0.5f);
    }

    private protected override void Free()
    {
        Array.Dispose();
        _vertices.Dispose();
        _indices.Dispose();
    }
}
