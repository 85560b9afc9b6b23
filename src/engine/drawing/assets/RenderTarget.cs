using Silk.NET.OpenGL;

namespace Tamsel.Engine;

public enum TargetFormat
{
    /// <summary>8 bits each for red, green, blue and alpha.</summary>
    Color,

    /// <summary>16 bits each. Can hold values above 1.</summary>
    Light,
}

/// <summary>A texture that cameras and <see cref="Draw"/> can draw into. Its colours are multiplied by alpha.</summary>
public sealed class RenderTarget : Texture
{
    private static readonly List<RenderTarget> _pool = [];

    private GpuTarget? _gpu;

    public RenderTarget(int width, int height, TargetFormat format = TargetFormat.Color, bool depth = true, int samples = 1)
    {
        if (width < 1 || height < 1)
            throw new ArgumentOutOfRangeException(nameof(width), $"A render target can't have {width} × {height} pixels.");
        (Width, Height, Format, HasDepth, Samples) = (width, height, format, depth, samples);
    }

    public TargetFormat Format { get; }
    public bool HasDepth { get; }

    /// <summary>Samples per pixel for smooth edges. 1 leaves edges jagged.</summary>
    public int Samples { get; }

    /// <summary>Takes a target from a pool for a short time. Its content is undefined. Give it back with <see cref="Return"/>.</summary>
    public static RenderTarget Take(int width, int height, TargetFormat format = TargetFormat.Color, bool depth = true, int samples = 1)
    {
        for (int i = 0; i < _pool.Count; i++)
        {
            var target = _pool[i];
            if (target.Width != width || target.Height != height || target.Format != format || target.HasDepth != depth || target.Samples != samples)
                continue;
            _pool.RemoveAt(i);
            return target;
        }
        return new RenderTarget(width, height, format, depth, samples);
    }

    public void Return()
    {
        if (IsDead || _pool.Contains(this))
            return;
        _pool.Add(this);
        if (_pool.Count > 8)
        {
            _pool[0].DestroyNow();
            _pool.RemoveAt(0);
        }
    }

    internal static void ClearPool()
    {
        foreach (var target in _pool)
            target.DestroyNow();
        _pool.Clear();
    }

    /// <summary>Fills the target with a colour, and its depth buffer with the greatest distance.</summary>
    public void Clear(Color color)
    {
        if (!Gpu.IsReady)
            return;
        GpuState.SetTarget(Target);
        GpuState.SetScissor(null);
        GpuState.SetDepth(test: true, write: true);
        Gpu.Api.ClearColor(color.R * color.A, color.G * color.A, color.B * color.A, color.A);
        Gpu.Api.Clear(ClearBufferMask.ColorBufferBit | ClearBufferMask.DepthBufferBit);
        Target.Resolve();
    }

    /// <summary>Copies the content into a texture. Waits until it is drawn. Transparent if there is no graphics device.</summary>
    public Texture Read()
    {
        var pixels = new byte[Width * Height * 4];
        if (Gpu.IsReady)
            Target.Read(0, 0, Width, Height, pixels);
        return FromPixels(pixels, Width, Height);
    }

    /// <summary>Copies the content without waiting. The texture is ready some frames later, on the main thread.</summary>
    public Task<Texture> ReadAsync() => ReadBacks.Start(this);

    /// <summary>Not available: the pixels are only in graphics memory. Use <see cref="Read"/>.</summary>
    public override Span<byte> Pixels => throw new InvalidOperationException("The pixels of a render target lie in graphics memory: use Read().");

    internal GpuTarget Target => _gpu is { IsAlive: true } ? _gpu : _gpu = new GpuTarget(Width, Height, Format, HasDepth, Samples);

    internal override GpuTexture Uploaded => Target.Color;

    /// <summary>Frees the graphics memory. Drawing into the target allocates it again.</summary>
    protected internal override void Free()
    {
        _gpu?.Dispose();
        _gpu = null;
    }
}
