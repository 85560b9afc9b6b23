using Silk.NET.OpenGL;

namespace Tamsel.Engine;

/// <summary>Something to draw into: a texture, with depth and with several samples a pixel where asked.</summary>
internal sealed class GpuTarget : GpuResource
{
    private readonly uint _frame, _drawFrame, _colorSamples, _depthSamples;
    private readonly bool _ownsDepth;

    /// <param name="depthOf">Another target of the same size: what is drawn into one stands before or behind what is in the other.</param>
    internal GpuTarget(int width, int height, TargetFormat format, bool depth, int samples, GpuTarget? depthOf = null)
    {
        var gl = Gpu.Api;
        (Width, Height, Samples) = (width, height, samples);
        Color = new GpuTexture(width, height, format == TargetFormat.Light ? PixelFormat.Light : PixelFormat.Color);
        _frame = _drawFrame = gl.GenFramebuffer();
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, _frame);
        gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment0, TextureTarget.Texture2D, Color.Id, 0);
        if (samples > 1)
        {
            _drawFrame = gl.GenFramebuffer();
            gl.BindFramebuffer(FramebufferTarget.Framebuffer, _drawFrame);
            _colorSamples = Buffer(format == TargetFormat.Light ? InternalFormat.Rgba16f : InternalFormat.Rgba8, FramebufferAttachment.ColorAttachment0);
        }
        if (depth && samples > 1)
        {
            _depthSamples = Buffer(InternalFormat.DepthComponent24, FramebufferAttachment.DepthAttachment);
        }
        else if (depth)
        {
            _ownsDepth = depthOf is null;
            Depth = depthOf?.Depth ?? new GpuTexture(width, height, PixelFormat.Depth);
            gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.DepthAttachment, TextureTarget.Texture2D, Depth.Id, 0);
        }
        var status = gl.CheckFramebufferStatus(FramebufferTarget.Framebuffer);
        if (status != GLEnum.FramebufferComplete)
            throw new InvalidOperationException($"The graphics card refuses a target of {width} × {height}, {format}, {samples} samples: {status}");
        GpuState.TargetChanged();
        SetSize((long)width * height * (depth ? 8 : 4) * samples);

        uint Buffer(InternalFormat stored, FramebufferAttachment place)
        {
            uint buffer = gl.GenRenderbuffer();
            gl.BindRenderbuffer(RenderbufferTarget.Renderbuffer, buffer);
            gl.RenderbufferStorageMultisample(RenderbufferTarget.Renderbuffer, (uint)samples, stored, (uint)width, (uint)height);
            gl.FramebufferRenderbuffer(FramebufferTarget.Framebuffer, place, RenderbufferTarget.Renderbuffer, buffer);
            return buffer;
        }
    }

    internal int Width { get; }
    internal int Height { get; }
    internal int Samples { get; }
    internal GpuTexture Color { get; }

    /// <summary>How far away everything is, from 0 at the near plane to 1 at the far one; none with several samples.</summary>
    internal GpuTexture? Depth { get; }

    /// <summary>What draw calls go into.</summary>
    internal uint DrawFrame => _drawFrame;

    /// <summary>What is read and shown. With several samples, <see cref="Resolve"/> fills it.</summary>
    internal uint ReadFrame => _frame;

    /// <summary>Blends the samples of each pixel into the texture, after the last draw call.</summary>
    internal void Resolve()
    {
        if (_drawFrame == _frame)
            return;
        CopyTo(_frame, Width, Height, _drawFrame);
    }

    /// <summary>Copies the picture onto another frame, stretched to its size.</summary>
    internal void CopyTo(uint frame, int width, int height)
    {
        bool stretched = width != Width || height != Height;
        if (stretched)
            Resolve();
        CopyTo(frame, width, height, stretched ? _frame : _drawFrame);
    }

    /// <summary>Copies picture and distances onto another target of the same size.</summary>
    internal void CopyTo(GpuTarget target) => CopyTo(target.DrawFrame, Width, Height, _drawFrame, ClearBufferMask.ColorBufferBit | ClearBufferMask.DepthBufferBit);

    private void CopyTo(uint frame, int width, int height, uint from, ClearBufferMask what = ClearBufferMask.ColorBufferBit)
    {
        var gl = Gpu.Api;
        GpuState.SetScissor(null);
        gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, from);
        gl.BindFramebuffer(FramebufferTarget.DrawFramebuffer, frame);
        var filter = width == Width && height == Height ? BlitFramebufferFilter.Nearest : BlitFramebufferFilter.Linear;
        gl.BlitFramebuffer(0, 0, Width, Height, 0, 0, width, height, what, filter);
        GpuState.TargetChanged();
    }

    /// <summary>Copies a part into memory, the lowest row first. Waits until everything is drawn.</summary>
    internal unsafe void Read(int x, int y, int width, int height, Span<byte> into)
    {
        if (into.Length < width * height * 4)
            throw new ArgumentException($"{width} × {height} pixels need {width * height * 4} bytes; there is room for {into.Length}.");
        Bind();
        fixed (byte* start = into)
            Gpu.Api.ReadPixels(x, y, (uint)width, (uint)height, Silk.NET.OpenGL.PixelFormat.Rgba, PixelType.UnsignedByte, start);
        GpuState.TargetChanged();
    }

    /// <summary>Makes it the source of the next read.</summary>
    internal void Bind()
    {
        Gpu.Api.BindFramebuffer(FramebufferTarget.ReadFramebuffer, _frame);
        Gpu.Api.PixelStore(PixelStoreParameter.PackAlignment, 1);
    }

    private protected override void Free()
    {
        var gl = Gpu.Api;
        gl.DeleteFramebuffer(_frame);
        if (_drawFrame != _frame)
            gl.DeleteFramebuffer(_drawFrame);
        if (_colorSamples != 0)
            gl.DeleteRenderbuffer(_colorSamples);
        if (_depthSamples != 0)
            gl.DeleteRenderbuffer(_depthSamples);
        if (_ownsDepth)
            Depth!.Dispose();
        Color.Dispose();
        GpuState.TargetChanged();
    }
}
