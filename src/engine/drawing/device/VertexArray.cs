using Silk.NET.OpenGL;

namespace Tamsel.Engine;

/// <summary>How the numbers of a vertex are stored and read.</summary>
internal enum VertexKind
{
    Float,

    /// <summary>Bytes that are read as 0 to 1.</summary>
    Share,

    /// <summary>Signed bytes that are read as -1 to 1.</summary>
    Signed,

    /// <summary>Bytes that are read as whole numbers in floats.</summary>
    Number,

    /// <summary>32-bit whole numbers, declared as <c>in int</c>.</summary>
    Int,
}

/// <summary>One input of a vertex shader.</summary>
/// <param name="Location">The <c>layout(location)</c> in the shader.</param>
/// <param name="Offset">Position in the vertex, in bytes.</param>
internal readonly record struct VertexField(uint Location, int Count, VertexKind Kind, int Offset);

/// <summary>Connects the buffers of a shape with the inputs of vertex shaders.</summary>
internal sealed unsafe class VertexArray : GpuResource
{
    internal readonly uint Id;

    internal VertexArray(GpuBuffer vertices, GpuBuffer? indices, int stride, ReadOnlySpan<VertexField> fields)
    {
        var gl = Gpu.Api;
        Id = gl.GenVertexArray();
        GpuState.Use(this);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, vertices.Id);
        if (indices is not null)
            gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, indices.Id);
        foreach (var field in fields)
        {
            gl.EnableVertexAttribArray(field.Location);
            void* offset = (void*)field.Offset;
            if (field.Kind == VertexKind.Int)
            {
                gl.VertexAttribIPointer(field.Location, field.Count, VertexAttribIType.Int, (uint)stride, offset);
                continue;
            }
            var type = field.Kind switch
            {
                VertexKind.Float => VertexAttribPointerType.Float,
                VertexKind.Signed => VertexAttribPointerType.Byte,
                _ => VertexAttribPointerType.UnsignedByte,
            };
            bool normalized = field.Kind is VertexKind.Share or VertexKind.Signed;
            gl.VertexAttribPointer(field.Location, field.Count, type, normalized, (uint)stride, offset);
        }
    }

    private protected override void Free()
    {
        GpuState.Forget(this);
        Gpu.Api.DeleteVertexArray(Id);
    }
}
