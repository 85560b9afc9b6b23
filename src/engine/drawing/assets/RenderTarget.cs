using Silk.NET.OpenGL;

namespace Tamsel.Engine;

public enum TargetFormat
{
    /// <summary>8 bits each for red, green, blue and alpha.</summary>
    Color,

    /// <summary>16 bits each, for values above 1.</summary>
    Light,
}

/// <summary>A texture that cameras and blits draw into. What it holds has its colour multiplied by alpha.</summary>
public sealed class RenderTarget : Texture
{
    private static readonly List<RenderTarget> _pool = [];

    private GpuTarget? _gpu;

    public RenderTarget(int width, int height, TargetFormat format = TargetFormat.Color, bool depth = true, int samples = 1)
    {
        if (width < 1 || height < 1)
            throw new ArgumentOutOfRangeException(nameof(width), $"A render target of {width} × {height} pixels cannot be.");
        (Width, Height, Format, HasDepth, Samples) = (width, height, format, depth, samples);
    }

    public TargetFormat Format { get; }
    public bool HasDepth { get; }

    /// <summary>Samples a pixel for smooth edges; 1 is none.</summary>
    public int Samples { get; }

    // --- Temporary targets --------------------------------------------------------------------------------------

    /// <summary>One for a short while, from a pool. Its content is undefined. Give it back with <see cref="Return"/>.</summary>
    public static RenderTarget Take(int width, int height, TargetFormat format = TargetFormat.Color, bool depth = true, int samples = 1)
    {
        for (int i = 0; i < _pool.Count; i++)
        {
            var free = _pool[i];
            if (free.Width != width || free.Height != height || free.Format != format || free.HasDepth != depth || free.Samples != samples)
                continue;
            _pool.RemoveAt(i);
            return free;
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

    // --- Content ------------------------------------------------------------------------------------------------

    /// <summary>Fills it with a colour, and its depth with the greatest distance.</summary>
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

    /// <summary>Copies the content into a texture, before the call returns. Without a graphics device it is transparent.</summary>
    public Texture Read()
    {
        var pixels = new byte[Width * Height * 4];
        if (Gpu.IsReady)
            Target.Read(0, 0, Width, Height, pixels);
        return FromPixels(pixels, Width, Height);
    }

    /// <summary>The same without holding up the drawing: the texture comes with one of the next frames, on the main thread.</summary>
    public Task<Texture> ReadAsync() => ReadBacks.Start(this);

    /// <summary>A render target keeps no pixels on this side: <see cref="Read"/> copies them.</summary>
    public override Span<byte> Pixels => throw new InvalidOperationException("The pixels of a render target lie in graphics memory: use Read().");

    internal GpuTarget Target => _gpu is { IsAlive: true } ? _gpu : _gpu = new GpuTarget(Width, Height, Format, HasDepth, Samples);

    internal override GpuTexture Uploaded => Target.Color;

    /// <summary>Gives the memory back; the next drawing into it takes it again.</summary>
    protected internal override void Free()
    {
        _gpu?.Dispose();
        _gpu = null;
    }
}
