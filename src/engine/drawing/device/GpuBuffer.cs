using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Tamsel.Engine;

/// <summary>Graphics memory for vertices, indices, uniform blocks, or tables that shaders read.</summary>
internal sealed unsafe class GpuBuffer : GpuResource
{
    internal readonly uint Id;
    private readonly BufferTargetARB _target;
    private readonly BufferUsageARB _usage;

    /// <param name="changing">True if the content changes every few frames.</param>
    internal GpuBuffer(BufferTargetARB target, bool changing)
    {
        _target = target;
        _usage = changing ? BufferUsageARB.StreamDraw : BufferUsageARB.StaticDraw;
        Id = Gpu.Api.GenBuffer();
    }

    internal int Size { get; private set; }

    /// <summary>Replaces the whole content. Does not wait for draw calls that still use the old content.</summary>
    internal void Write<T>(ReadOnlySpan<T> items) where T : unmanaged
    {
        int size = items.Length * Unsafe.SizeOf<T>();
        Bind();
        if (size > Size || _usage == BufferUsageARB.StaticDraw)
        {
            // Reserve some extra space, so that growing tables don't need new memory each time.
            int room = _usage == BufferUsageARB.StaticDraw ? size : Math.Max(size + size / 2, 1024);
            Size = room;
            SetSize(room);
        }
        Gpu.Api.BufferData(_target, (nuint)Math.Max(Size, 16), null, _usage);
        if (size > 0)
            Gpu.Api.BufferSubData(_target, 0, MemoryMarshal.AsBytes(items));
    }

    /// <summary>Changes a part of the content.</summary>
    /// <param name="start">The first item to change.</param>
    internal void Change<T>(int start, ReadOnlySpan<T> items) where T : unmanaged
    {
        Bind();
        Gpu.Api.BufferSubData(_target, start * Unsafe.SizeOf<T>(), MemoryMarshal.AsBytes(items));
    }

    private void Bind()
    {
        // Binding an index buffer changes the current vertex array. So make sure that there is none.
        if (_target == BufferTargetARB.ElementArrayBuffer)
            GpuState.Use((VertexArray?)null);
        Gpu.Api.BindBuffer(_target, Id);
    }

    internal void BindBlock(uint index) => Gpu.Api.BindBufferBase(BufferTargetARB.UniformBuffer, index, Id);

    private protected override void Free() => Gpu.Api.DeleteBuffer(Id);
}
