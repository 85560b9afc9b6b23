using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Tamsel.Engine;

/// <summary>Memory of the graphics device for vertices, indices, blocks of uniforms or tables that shaders read.</summary>
internal sealed unsafe class GpuBuffer : GpuResource
{
    internal readonly uint Id;
    private readonly BufferTargetARB _target;
    private readonly BufferUsageARB _usage;

    /// <param name="changing">Written anew every few frames.</param>
    internal GpuBuffer(BufferTargetARB target, bool changing)
    {
        _target = target;
        _usage = changing ? BufferUsageARB.StreamDraw : BufferUsageARB.StaticDraw;
        Id = Gpu.Api.GenBuffer();
    }

    internal int Size { get; private set; }

    /// <summary>Replaces the whole content; drawings that still use the old one are not held up.</summary>
    internal void Write<T>(ReadOnlySpan<T> items) where T : unmanaged
    {
        int size = items.Length * Unsafe.SizeOf<T>();
        Bind();
        if (size > Size || _usage == BufferUsageARB.StaticDraw)
        {
            // Some room to grow, so that a table that gains a row now and then is not moved each time.
            int room = _usage == BufferUsageARB.StaticDraw ? size : Math.Max(size + size / 2, 1024);
            Size = room;
            SetSize(room);
        }
        Gpu.Api.BufferData(_target, (nuint)Math.Max(Size, 16), null, _usage);
        if (size > 0)
            Gpu.Api.BufferSubData(_target, 0, MemoryMarshal.AsBytes(items));
    }

    /// <summary>Changes a part of what is there.</summary>
    /// <param name="start">The first item to change.</param>
    internal void Change<T>(int start, ReadOnlySpan<T> items) where T : unmanaged
    {
        Bind();
        Gpu.Api.BufferSubData(_target, start * Unsafe.SizeOf<T>(), MemoryMarshal.AsBytes(items));
    }

    private void Bind()
    {
        // The index buffer belongs to the vertex array that is bound: none may be changed by accident.
        if (_target == BufferTargetARB.ElementArrayBuffer)
            GpuState.Use((VertexArray?)null);
        Gpu.Api.BindBuffer(_target, Id);
    }

    internal void BindBlock(uint place) => Gpu.Api.BindBufferBase(BufferTargetARB.UniformBuffer, place, Id);

    private protected override void Free() => Gpu.Api.DeleteBuffer(Id);
}
