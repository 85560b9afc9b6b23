using System.Numerics;

namespace Tamsel.Engine;

/// <summary>What a texture shows outside its edges.</summary>
public enum TextureWrap { Clamp, Repeat, Mirror }

/// <summary>A picture for drawing. Pixels are counted from the lower left corner.</summary>
public class Texture : Asset
{
    [Authored] private Media? _picture;
    [Authored] private TextureWrap _wrap;
    [Authored] private bool _smooth = true;
    [Authored] private bool _mipmaps;

    private byte[]? _pixels;
    private GpuTexture? _gpu;
    private bool _changed;

    public Texture() { }

    /// <summary>Creates a transparent picture. Fill it with <see cref="Pixels"/> or <see cref="SetPixel"/>.</summary>
    public Texture(int width, int height, bool mipmaps = false)
    {
        if (width < 1 || height < 1)
            throw new ArgumentOutOfRangeException(nameof(width), $"A texture can't have {width} × {height} pixels.");
        (Width, Height, _mipmaps) = (width, height, mipmaps);
    }

    public int Width { get; private protected set; } = 1;
    public int Height { get; private protected set; } = 1;
    public Vector2 Size => new(Width, Height);

    public TextureWrap Wrap
    {
        get => _wrap;
        set
        {
            _wrap = value;
            _gpu?.SetSampling(_wrap, _smooth, _mipmaps);
        }
    }

    /// <summary>Blends between pixels. If false, enlarged pixels stay sharp squares.</summary>
    public bool Smooth
    {
        get => _smooth;
        set
        {
            _smooth = value;
            _gpu?.SetSampling(_wrap, _smooth, _mipmaps);
        }
    }

    /// <summary>Bytes for red, green, blue and alpha, the lowest row first. Call <see cref="Apply"/> after changing them.</summary>
    public virtual Span<byte> Pixels
    {
        get
        {
            if (_pixels is null && _picture is not null)
                ReadPixels(_picture);
            return _pixels ??= new byte[Width * Height * 4];
        }
    }

    public Color GetPixel(int x, int y)
    {
        int at = (Math.Clamp(y, 0, Height - 1) * Width + Math.Clamp(x, 0, Width - 1)) * 4;
        var pixels = Pixels;
        return new Color(pixels[at] / 255f, pixels[at + 1] / 255f, pixels[at + 2] / 255f, pixels[at + 3] / 255f);
    }

    public void SetPixel(int x, int y, Color color)
    {
        if ((uint)x >= (uint)Width || (uint)y >= (uint)Height)
            return;
        uint packed = color.Packed;
        System.Buffers.Binary.BinaryPrimitives.WriteUInt32BigEndian(Pixels[((y * Width + x) * 4)..], packed);
    }

    /// <summary>The colour at texture coordinates from 0 to 1, blended from the four nearest pixels.</summary>
    public Color Sample(Vector2 uv)
    {
        float x = ToPixels(uv.X, Width) - 0.5f, y = ToPixels(uv.Y, Height) - 0.5f;
        int left = (int)MathF.Floor(x), bottom = (int)MathF.Floor(y);
        var low = Color.Lerp(Wrapped(left, bottom), Wrapped(left + 1, bottom), x - left);
        var high = Color.Lerp(Wrapped(left, bottom + 1), Wrapped(left + 1, bottom + 1), x - left);
        return Color.Lerp(low, high, y - bottom);

        float ToPixels(float share, int size) => (_wrap == TextureWrap.Clamp ? Maths.Clamp01(share) : share - MathF.Floor(share)) * size;

        Color Wrapped(int px, int py) =>
            _wrap == TextureWrap.Clamp ? GetPixel(px, py) : GetPixel((px + Width) % Width, (py + Height) % Height);
    }

    /// <summary>Uploads changed pixels before the texture is drawn the next time.</summary>
    public void Apply() => _changed = true;

    /// <summary>Creates a texture from a PNG or JPEG file.</summary>
    /// <exception cref="InvalidDataException">The bytes are not a picture.</exception>
    public static Texture FromFile(ReadOnlySpan<byte> file)
    {
        var pixels = Pictures.Decode(file, out int width, out int height);
        return new Texture(width, height) { _pixels = pixels };
    }

    /// <summary>Creates a texture from a PNG or JPEG file. Decodes it on a worker thread.</summary>
    public static async Task<Texture> FromFileAsync(byte[] file)
    {
        var (pixels, width, height) = await Task.Run(() => (Pictures.Decode(file, out int w, out int h), w, h));
        return new Texture(width, height) { _pixels = pixels };
    }

    /// <summary>Creates a texture that uses the given pixels, the lowest row first.</summary>
    internal static Texture FromPixels(byte[] pixels, int width, int height) => new(width, height) { _pixels = pixels };

    public byte[] ToPng() => Pictures.ToPng(Pixels, Width, Height);
    public byte[] ToJpeg(int quality) => Pictures.ToJpeg(Pixels, Width, Height, quality);

    /// <summary>Creates a texture with a picture file as its source. For importers.</summary>
    internal static Texture Authored(Media picture, TextureWrap wrap = TextureWrap.Clamp, bool smooth = true, bool mipmaps = false) =>
        new() { _picture = picture, _wrap = wrap, _smooth = smooth, _mipmaps = mipmaps };

    protected internal override void Decode()
    {
        if (_picture is null || _pixels is not null)
            return;
        if (Gpu.IsReady)
            ReadPixels(_picture);
        else
            // Without graphics, hardly any pixels are needed. The first code that reads some decodes the picture.
            (Width, Height) = Pictures.SizeOf(_picture.Read());
    }

    private void ReadPixels(Media picture)
    {
        _pixels = Pictures.Decode(picture.Read(), out int width, out int height);
        (Width, Height) = (width, height);
    }

    protected internal override void OnLoaded()
    {
        if (Gpu.IsReady)
            _ = Uploaded;
        // Save memory: the pixels are now in graphics memory. If code needs them later, the file is read again.
        if (_picture is not null && _gpu is not null)
            _pixels = null;
    }

    /// <summary>The texture in graphics memory, with all changes.</summary>
    internal virtual GpuTexture Uploaded
    {
        get
        {
            if (_gpu is null || !_gpu.IsAlive)
            {
                _gpu = new GpuTexture(Width, Height, PixelFormat.Color);
                _gpu.SetSampling(_wrap, _smooth, _mipmaps);
                _changed = true;
            }
            if (_changed)
            {
                _changed = false;
                _gpu.Write(Pixels);
                if (_mipmaps)
                    _gpu.MakeMipmaps();
            }
            return _gpu;
        }
    }

    protected internal override void Free()
    {
        _gpu?.Dispose();
        _gpu = null;
        _pixels = null;
    }
}
