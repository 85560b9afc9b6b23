using System.Buffers.Binary;
using System.Numerics;
using System.Runtime.CompilerServices;
using Silk.NET.OpenGL;

namespace Tamsel.Engine;

/// <summary>Triangles in graphics memory, either of a mesh or of a shape that changes often.</summary>
internal sealed class GpuMesh : GpuResource
{
    private static int _count;

    private readonly GpuBuffer _vertices, _indices;
    internal readonly VertexArray Array;

    /// <summary>A small unique number, for sorting draw calls.</summary>
    internal readonly int Number = ++_count;

    internal GpuMesh(MeshData data) : this(changing: false)
    {
        var vertices = new SurfaceVertex[data.Positions.Length];
        for (int i = 0; i < vertices.Length; i++)
        {
            var normal = data.Normals.Length > 0 ? data.Normals[i] : Vector3.UnitY;
            ref var vertex = ref vertices[i];
            var uv = data.Uv.Length > 0 ? data.Uv[i] : default;
            vertex = new SurfaceVertex(data.Positions[i], normal, uv, data.Colors.Length > 0 ? data.Colors[i] : uint.MaxValue);
            if (data.Uv2.Length > 0)
                vertex.Uv2 = data.Uv2[i];
            if (data.Weights.Length == 0)
                continue;
            var weights = data.Weights[i];
            vertex.Joints = (uint)(weights.Joint0 | weights.Joint1 << 8 | weights.Joint2 << 16 | weights.Joint3 << 24);
            vertex.Weights = PackWeights(weights.Shares);
        }
        Write(vertices, data.Indices);
    }

    /// <summary>Creates an empty one. Fill it with <see cref="Write"/>.</summary>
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

    /// <summary>Replaces the vertices and keeps the triangles.</summary>
    internal void Write(ReadOnlySpan<SurfaceVertex> vertices) => _vertices.Write(vertices);

    /// <summary>Converts the weights to bytes whose sum is exactly 255. With a smaller sum, vertices would move towards the origin.</summary>
    private static uint PackWeights(Vector4 weights)
    {
        float sum = weights.X + weights.Y + weights.Z + weights.W;
        if (sum <= 0)
            return 255;
        uint y = Byte(weights.Y), z = Byte(weights.Z), w = Byte(weights.W);
        return 255 - Math.Min(y + z + w, 255) | y << 8 | z << 16 | w << 24;

        uint Byte(float weight) => (uint)(weight / sum * 255 + 0.5f);
    }

    private protected override void Free()
    {
        Array.Dispose();
        _vertices.Dispose();
        _indices.Dispose();
    }
}
