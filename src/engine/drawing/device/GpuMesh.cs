using System.Numerics;
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Tamsel.Engine;

/// <summary>A mesh in graphics memory.</summary>
internal sealed class GpuMesh : GpuResource
{
    private static int _count;

    private readonly GpuBuffer _vertices, _indices;
    internal readonly VertexArray Array;

    /// <summary>Small and unique, for sorting.</summary>
    internal readonly int Number = ++_count;

    [StructLayout(LayoutKind.Sequential, Pack = 4)]
    private struct Vertex
    {
        internal Vector3 Position;
        internal uint Normal;
        internal Vector2 Uv, Uv2;
        internal uint Color;
        internal uint Joints, Shares;
    }

    private static readonly VertexField[] _fields =
    [
        new(0, 3, VertexKind.Float, 0), new(1, 3, VertexKind.Signed, 12), new(2, 4, VertexKind.Float, 16),
        new(3, 4, VertexKind.Share, 32), new(4, 4, VertexKind.Number, 36), new(5, 4, VertexKind.Share, 40),
    ];

    internal GpuMesh(MeshData data)
    {
        var vertices = new Vertex[data.Positions.Length];
        for (int i = 0; i < vertices.Length; i++)
        {
            ref var vertex = ref vertices[i];
            vertex.Position = data.Positions[i];
            vertex.Normal = data.Normals.Length > 0 ? Pack(data.Normals[i]) : Pack(Vector3.UnitY);
            vertex.Uv = data.Uv.Length > 0 ? data.Uv[i] : default;
            vertex.Uv2 = data.Uv2.Length > 0 ? data.Uv2[i] : default;
            vertex.Color = data.Colors.Length > 0 ? BinaryReverse(data.Colors[i]) : uint.MaxValue;
            if (data.Weights.Length > 0)
            {
                var weights = data.Weights[i];
                vertex.Joints = (uint)(weights.Joint0 | weights.Joint1 << 8 | weights.Joint2 << 16 | weights.Joint3 << 24);
                vertex.Shares = BinaryReverse(((Color)weights.Shares).Packed);
            }
        }
        _vertices = new GpuBuffer(BufferTargetARB.ArrayBuffer, changing: false);
        _vertices.Write<Vertex>(vertices);
        _indices = new GpuBuffer(BufferTargetARB.ElementArrayBuffer, changing: false);
        _indices.Write<int>(data.Indices);
        Array = new VertexArray(_vertices, _indices, Marshal.SizeOf<Vertex>(), _fields);
    }

    private static uint BinaryReverse(uint value) => System.Buffers.Binary.BinaryPrimitives.ReverseEndianness(value);

    private static uint Pack(Vector3 normal) =>
        (uint)((byte)(sbyte)(normal.X * 127) | (byte)(sbyte)(normal.Y * 127) << 8 | (byte)(sbyte)(normal.Z * 127) << 16);

    private protected override void Free()
    {
        Array.Dispose();
        _vertices.Dispose();
        _indices.Dispose();
    }
}
