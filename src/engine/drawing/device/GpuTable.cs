using System.Runtime.CompilerServices;
using Silk.NET.OpenGL;

namespace Tamsel.Engine;

/// <summary>A table of rows with four floats. Shaders read a row with <c>texelFetch(table, row)</c> from a <c>samplerBuffer</c>.</summary>
internal sealed class GpuTable : GpuResource
{
    internal readonly uint Id;
    private readonly GpuBuffer _buffer = new(BufferTargetARB.TextureBuffer, changing: true);

    internal GpuTable()
    {
        Id = Gpu.Api.GenTexture();
        _buffer.Write<float>([0, 0, 0, 0]);
        GpuState.Bind(0, this);
        Gpu.Api.TexBuffer(TextureTarget.TextureBuffer, SizedInternalFormat.Rgba32f, _buffer.Id);
    }

    /// <summary>Replaces all rows.</summary>
    internal void Write<T>(ReadOnlySpan<T> rows) where T : unmanaged => _buffer.Write(rows);

    /// <summary>Changes some rows. The table must already be large enough.</summary>
    internal void Change<T>(int start, ReadOnlySpan<T> rows) where T : unmanaged => _buffer.Change(start, rows);

    /// <summary>True if the table is large enough for this number of rows.</summary>
    internal bool Holds<T>(int count) where T : unmanaged => count * Unsafe.SizeOf<T>() <= _buffer.Size;

    private protected override void Free()
    {
        GpuState.Forget(this);
        Gpu.Api.DeleteTexture(Id);
        _buffer.Dispose();
    }
}
