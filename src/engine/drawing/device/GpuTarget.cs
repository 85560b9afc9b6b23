using Silk.NET.OpenGL;

namespace Tamsel.Engine;

/// <summary>A texture to draw into, optionally with a depth buffer and with several samples per pixel.</summary>
internal sealed class GpuTarget : GpuResource
{
    private readonly uint _readFrame, _drawFrame, _colorSamples, _depthSamples;
    private readonly bool _ownsDepth;

    /// <param name="depthOf">A target of the same size that shares its depth buffer. Objects in one target then hide those in the other.</param>
    internal GpuTarget(int width, int height, TargetFormat format, bool depth, int samples, GpuTarget? depthOf = null)
    {
        var gl = Gpu.Api;
        (Width, Height, Samples) = (width, height, samples);
        Color = new GpuTexture(width, height, format == TargetFormat.Light ? PixelFormat.Light : PixelFormat.Color);
        _readFrame = _drawFrame = gl.GenFramebuffer();
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, _readFrame);
        gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment0, TextureTarget.Texture2D, Color.Id, 0);
        if (samples > 1)
        {
            _drawFrame = gl.GenFramebuffer();
            gl.BindFramebuffer(FramebufferTarget.Framebuffer, _drawFrame);
            var colors = format == TargetFormat.Light ? InternalFormat.Rgba16f : InternalFormat.Rgba8;
            _colorSamples = Buffer(colors, FramebufferAttachment.ColorAttachment0);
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

    /// <summary>The distance of each pixel, from 0 at the near plane to 1 at the far plane. Null if there are several samples.</summary>
    internal GpuTexture? Depth { get; }

    /// <summary>The framebuffer for draw calls.</summary>
    internal uint DrawFrame => _drawFrame;

    /// <summary>Mixes the samples of each pixel. Call it after the last draw call.</summary>
    internal void Resolve()
    {
        if (_drawFrame == _readFrame)
            return;
        CopyTo(_readFrame, Width, Height, _drawFrame);
    }

    /// <summary>Copies the picture to another framebuffer, stretched to its size.</summary>
    internal void CopyTo(uint frame, int width, int height)
    {
        bool stretched = width != Width || height != Height;
        if (stretched)
            Resolve();
        CopyTo(frame, width, height, stretched ? _readFrame : _drawFrame);
    }

    /// <summary>Copies the whole picture into the middle of a target of another size, as large as possible. The rest becomes black.</summary>
    /// <returns>Where it is there, in pixels from the lower left corner.</returns>
    internal Area CopyInside(GpuTarget target)
    {
        Resolve();
        GpuState.SetTarget(target);
        GpuState.SetScissor(null);
        Gpu.Api.ClearColor(0, 0, 0, 1);
        Gpu.Api.Clear(ClearBufferMask.ColorBufferBit);
        float scale = MathF.Min((float)target.Width / Width, (float)target.Height / Height);
        int width = (int)MathF.Round(Width * scale), height = (int)MathF.Round(Height * scale);
        int left = (target.Width - width) / 2, bottom = (target.Height - height) / 2;
        CopyTo(target.DrawFrame, width, height, _readFrame, left: left, bottom: bottom);
        return new Area(new(left, bottom), new(left + width, bottom + height));
    }

    /// <summary>Copies the picture and the depth buffer to a target of the same size.</summary>
    internal void CopyTo(GpuTarget target) =>
        CopyTo(target.DrawFrame, Width, Height, _drawFrame, ClearBufferMask.ColorBufferBit | ClearBufferMask.DepthBufferBit);

    /// <summary>Copies the picture and the depth buffer to a target of another size.</summary>
    internal void StretchTo(GpuTarget target)
    {
        CopyTo(target.DrawFrame, target.Width, target.Height, _drawFrame);
        CopyTo(target.DrawFrame, target.Width, target.Height, _drawFrame, ClearBufferMask.DepthBufferBit);
    }

    private void CopyTo(uint frame, int width, int height, uint from, ClearBufferMask what = ClearBufferMask.ColorBufferBit,
        int left = 0, int bottom = 0)
    {
        var gl = Gpu.Api;
        GpuState.SetScissor(null);
        gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, from);
        gl.BindFramebuffer(FramebufferTarget.DrawFramebuffer, frame);
        bool isExact = width == Width && height == Height || what == ClearBufferMask.DepthBufferBit;
        var filter = isExact ? BlitFramebufferFilter.Nearest : BlitFramebufferFilter.Linear;
        gl.BlitFramebuffer(0, 0, Width, Height, left, bottom, left + width, bottom + height, what, filter);
        GpuState.TargetChanged();
    }

    /// <summary>Copies a part of the picture into memory, the lowest row first. Waits until everything is drawn.</summary>
    internal unsafe void Read(int x, int y, int width, int height, Span<byte> into)
    {
        if (into.Length < width * height * 4)
            throw new ArgumentException($"{width} × {height} pixels need {width * height * 4} bytes; there is room for {into.Length}.");
        Bind();
        fixed (byte* start = into)
            Gpu.Api.ReadPixels(x, y, (uint)width, (uint)height, Silk.NET.OpenGL.PixelFormat.Rgba, PixelType.UnsignedByte, start);
        GpuState.TargetChanged();
    }

    /// <summary>Selects this target as the source of the next read.</summary>
    internal void Bind()
    {
        Gpu.Api.BindFramebuffer(FramebufferTarget.ReadFramebuffer, _readFrame);
        Gpu.Api.PixelStore(PixelStoreParameter.PackAlignment, 1);
    }

    private protected override void Free()
    {
        var gl = Gpu.Api;
        gl.DeleteFramebuffer(_readFrame);
        if (_drawFrame != _readFrame)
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
