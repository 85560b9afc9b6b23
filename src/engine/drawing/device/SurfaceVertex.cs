/*
 * Defines the 44 bytes of a vertex and the table that describes them to a VertexArray. Field order
 * and offsets must change together.
 */
using System.Buffers.Binary;
using System.Numerics;
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Tamsel.Engine;

/// <summary>A vertex in the layout that surface.glsl expects.</summary>
[StructLayout(LayoutKind.Sequential, Pack = 4)]
internal struct SurfaceVertex
{
    internal Vector3 Place;
    internal uint Normal;
    internal Vector2 Uv, Uv2;
    internal uint Color;
    internal uint Joints, Weights;

    /// <summary>
    /// Location 2 reads Uv and Uv2 as one group of four floats: 16 bytes from offset 16, so Color
    /// starts at 32.
    /// </summary>
    internal static readonly VertexField[] Fields =
    [
        new(0, 3, VertexKind.Float, 0), new(1, 3, VertexKind.Signed, 12), new(2, 4, VertexKind.Float, 16),
        new(3, 4, VertexKind.Share, 32), new(4, 4, VertexKind.Number, 36), new(5, 4, VertexKind.Share, 40),
    ];

    /// <summary>
    /// Reversing 0x11223344 puts byte 11 first in little-endian memory. Uv2, Joints and Weights
    /// stay zero.
    /// </summary>
    internal SurfaceVertex(Vector3 place, Vector3 normal, Vector2 uv, uint color)
    {
        (Place, Normal, Uv, Color) = (place, Pack(normal), uv, BinaryPrimitives.ReverseEndianness(color));
    }

    /// <summary>Packs a normal into three signed bytes.</summary>
    internal static uint Pack(Vector3 normal) =>
        (uint)((byte)(sbyte)(normal.X * 127) | (byte)(sbyte)(normal.Y * 127) << 8 | (byte)(sbyte)(normal.Z * 127) << 16);
}
