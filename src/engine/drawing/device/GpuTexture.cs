/*
 * Holds a two-dimensional OpenGL texture of fixed size and format. The format decides, through
 * Layout and BytesPerPixel, how pixels are stored, handed over and counted. The constructor
 * reserves memory without filling it, Write fills it, and MakeMipmaps derives the smaller levels.
 * Each of them binds the texture to unit 0 first, because these OpenGL calls act on the bound
 * texture.
 */
using Silk.NET.OpenGL;

namespace Tamsel.Engine;

internal enum PixelFormat
{
    /// <summary>Red, green, blue and alpha, one byte each.</summary>
    Color,

    /// <summary>Red, green, blue and alpha as 16-bit floats.</summary>
    Light,

    /// <summary>One byte per pixel.</summary>
    Single,

    Depth,
}

/// <summary>A picture in graphics memory. The lowest row comes first.</summary>
internal sealed unsafe class GpuTexture : GpuResource
{
    internal readonly uint Id;
    internal readonly int Width, Height;
    private readonly PixelFormat _format;

    internal GpuTexture(int width, int height, PixelFormat format)
    {
        (Width, Height, _format) = (width, height, format);
        var gl = Gpu.Api;
        Id = gl.GenTexture();
        GpuState.Bind(0, this);
        var (stored, given, type) = Layout;
        gl.TexImage2D(TextureTarget.Texture2D, 0, (int)stored, (uint)width, (uint)height, 0, given, type, null);
        // OpenGL's default filter for shrinking expects mipmaps. With only level 0 present, the
        // texture would be incomplete without this call.
        SetSampling(TextureWrap.Clamp, smooth: format != PixelFormat.Depth, mipmaps: false);
        SetSize((long)width * height * BytesPerPixel);
    }

    /// <summary>
    /// Light takes four channels of 2 bytes. Depth counts as 4 bytes, because its 24 bits are
    /// handed over as 32-bit integers.
    /// </summary>
    private int BytesPerPixel => _format switch { PixelFormat.Light => 8, PixelFormat.Single => 1, _ => 4 };

    private (InternalFormat, Silk.NET.OpenGL.PixelFormat, PixelType) Layout => _format switch
    {
        PixelFormat.Light => (InternalFormat.Rgba16f, Silk.NET.OpenGL.PixelFormat.Rgba, PixelType.HalfFloat),
        PixelFormat.Single => (InternalFormat.R8, Silk.NET.OpenGL.PixelFormat.Red, PixelType.UnsignedByte),
        PixelFormat.Depth => (InternalFormat.DepthComponent24, Silk.NET.OpenGL.PixelFormat.DepthComponent, PixelType.UnsignedInt),
        _ => (InternalFormat.Rgba8, Silk.NET.OpenGL.PixelFormat.Rgba, PixelType.UnsignedByte),
    };

    internal void SetSampling(TextureWrap wrap, bool smooth, bool mipmaps)
    {
        var gl = Gpu.Api;
        GpuState.Bind(0, this);
        int edge = (int)(wrap switch
        {
            TextureWrap.Repeat => TextureWrapMode.Repeat,
            TextureWrap.Mirror => TextureWrapMode.MirroredRepeat,
            _ => TextureWrapMode.ClampToEdge,
        });
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapS, edge);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapT, edge);
        var near = smooth ? TextureMagFilter.Linear : TextureMagFilter.Nearest;
        // The mipmap filters read the one nearest level and do not blend two. Until MakeMipmaps
        // has run, they leave the texture incomplete.
        var far = mipmaps
            ? smooth ? TextureMinFilter.LinearMipmapNearest : TextureMinFilter.NearestMipmapNearest
            : smooth ? TextureMinFilter.Linear : TextureMinFilter.Nearest;
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMagFilter, (int)near);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMinFilter, (int)far);
    }

    /// <summary>Replaces all pixels.</summary>
    internal void Write(ReadOnlySpan<byte> pixels) => Write(0, 0, Width, Height, pixels);

    /// <summary>Replaces a part of the picture. The new pixels have no gaps between their rows.</summary>
    internal void Write(int x, int y, int width, int height, ReadOnlySpan<byte> pixels)
    {
        // OpenGL gets only a pointer, so it would read past the end of a short span.
        if (pixels.Length < width * height * BytesPerPixel)
            throw new ArgumentException($"{width} × {height} pixels need {width * height * BytesPerPixel} bytes; there are {pixels.Length}.");
        GpuState.Bind(0, this);
        // By default, OpenGL expects rows to start at multiples of 4 bytes. A Single picture 3
        // pixels wide would then need 4 bytes per row instead of 3.
        Gpu.Api.PixelStore(PixelStoreParameter.UnpackAlignment, 1);
        var (_, given, type) = Layout;
        fixed (byte* start = pixels)
            Gpu.Api.TexSubImage2D(TextureTarget.Texture2D, 0, x, y, (uint)width, (uint)height, given, type, start);
    }

    /// <summary>
    /// Write changes level 0 only, so the smaller levels stay old until this runs again.
    /// </summary>
    internal void MakeMipmaps()
    {
        GpuState.Bind(0, this);
        Gpu.Api.GenerateMipmap(TextureTarget.Texture2D);
    }

    private protected override void Free()
    {
        GpuState.Forget(this);
        Gpu.Api.DeleteTexture(Id);
    }
}
