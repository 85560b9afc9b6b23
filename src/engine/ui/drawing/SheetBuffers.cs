/*
 * Copies the arrays of a sheet into GPU buffers that a vertex array ties together. Send looks at
 * what the sheet has marked as changed, writes whole arrays or just the marked range, and then
 * resets the marks. Since a sheet has one set of marks, new buffers can't rely on them and need a
 * call with all set.
 */
using System.Numerics;
using System.Runtime.CompilerServices;
using Silk.NET.OpenGL;

namespace Tamsel.Engine;

/// <summary>The vertices, triangles and records of a canvas on the graphics device. Only changed parts are sent.</summary>
internal sealed class SheetBuffers
{
    /// <summary>
    /// The last number is the byte offset in ElementVertex and must match its layout: two floats
    /// take 8 bytes, so the second field starts at 8.
    /// </summary>
    private static readonly VertexField[] _fields =
    [
        new(0, 2, VertexKind.Float, 0), new(1, 2, VertexKind.Float, 8), new(2, 4, VertexKind.Float, 16),
        new(3, 4, VertexKind.Share, 32), new(4, 1, VertexKind.Int, 40),
    ];

    private readonly GpuBuffer _vertices = new(BufferTargetARB.ArrayBuffer, changing: true);
    private readonly GpuBuffer _indices = new(BufferTargetARB.ElementArrayBuffer, changing: true);
    internal readonly GpuTable Records = new();
    internal readonly VertexArray Array;

    internal SheetBuffers() => Array = new VertexArray(_vertices, _indices, Unsafe.SizeOf<ElementVertex>(), _fields);

    internal bool IsAlive => Array.IsAlive;

    internal void Send(Sheet sheet, bool all)
    {
        var vertices = sheet.Vertices;
        if (all || sheet.ChangedVertices.Any)
        {
            // The size is in bytes, so the count is multiplied. A buffer that is too small is
            // rewritten whole, since a range can't be changed beyond its end.
            if (all || vertices.Length * Unsafe.SizeOf<ElementVertex>() > _vertices.Size)
                _vertices.Write(vertices);
            else
                _vertices.Change(sheet.ChangedVertices.Start, vertices[sheet.ChangedVertices.Start..sheet.ChangedVertices.End]);
            sheet.ChangedVertices.Clear();
        }
        if (all || sheet.IndicesChanged)
        {
            // Indices have no changed range, just a flag, so they are sent whole.
            _indices.Write(sheet.Indices);
            sheet.IndicesChanged = false;
        }
        if (all || sheet.ChangedRecords.Any)
        {
            var records = sheet.Records;
            if (all || !Records.Holds<Vector4>(records.Length))
                Records.Write(records);
            else
                Records.Change(sheet.ChangedRecords.Start, records[sheet.ChangedRecords.Start..sheet.ChangedRecords.End]);
            sheet.ChangedRecords.Clear();
        }
    }

    internal void Free()
    {
        // The vertex array goes first, as it refers to the buffers.
        Array.Dispose();
        _vertices.Dispose();
        _indices.Dispose();
        Records.Dispose();
    }
}
