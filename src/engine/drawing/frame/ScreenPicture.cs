using System.Numerics;
using Silk.NET.OpenGL;
using static SDL.SDL3;

namespace Tamsel.Engine;

/// <summary>The picture that the window shows. It is drawn here first, so that it can be captured and drawn over at any time.</summary>
internal static unsafe class ScreenPicture
{
    private static RenderTarget? _picture;
    private static GpuTarget? _rough, _roughFor;
    private static readonly Material _smoothing = new("Hidden/Smooth");
    private static VertexArray? _noVertices;
    private static int _syncs = -1;

    /// <summary>Times the window's size, while a larger picture is taken.</summary>
    internal static int Enlarged { get; set; } = 1;

    internal static RenderTarget Picture
    {
        get
        {
            int width = Screen.PixelWidth * Enlarged, height = Screen.PixelHeight * Enlarged;
            if (_picture is null || _picture.Width != width || _picture.Height != height)
            {
                _picture?.DestroyNow();
                _picture = new RenderTarget(width, height);
            }
            return _picture;
        }
    }

    internal static GpuTarget Target => Picture.Target;

    /// <summary>Where the world is drawn instead of into the window's picture, for its edges to be smoothed on the way there.</summary>
    internal static GpuTarget RoughFor(GpuTarget target)
    {
        if (target != _picture?.Target || !DrawQuality.SmoothEdges)
            return target;
        int samples = DrawQuality.Samples;
        if (_rough is not { IsAlive: true } || _roughFor != target || _rough.Samples != samples)
        {
            _rough?.Dispose();
            _rough = new GpuTarget(target.Width, target.Height, TargetFormat.Color, depth: true, samples, depthOf: target);
            _roughFor = target;
        }
        return _rough;
    }

    internal static void Smooth(GpuTarget from, GpuTarget to)
    {
        if (from.Samples > 1)
        {
            from.CopyTo(to);
            return;
        }
        GpuState.SetTarget(to);
        _smoothing.Prepare();
        DrawList.SetUp(_smoothing);
        GpuState.Bind(ShaderSource.FirstTextureUnit, from.Color);
        Draw.DrawScreen(_smoothing, 3, 1);
    }

    /// <summary>From points of the window, (0, 0) at the lower left, to clip space.</summary>
    internal static Matrix4x4 PointsToClip => new() { M11 = 2 / Screen.Width, M22 = 2 / Screen.Height, M33 = 1, M41 = -1, M42 = -1, M44 = 1 };

    /// <summary>For shaders that make their corners themselves.</summary>
    internal static VertexArray NoVertices
    {
        get
        {
            if (_noVertices is not { IsAlive: true })
                _noVertices = new VertexArray(new GpuBuffer(BufferTargetARB.ArrayBuffer, changing: false), null, 0, []);
            return _noVertices;
        }
    }

    internal static void Clear()
    {
        GpuState.SetTarget(Target);
        GpuState.SetScissor(null);
        Gpu.Api.ClearColor(0, 0, 0, 1);
        Gpu.Api.Clear(ClearBufferMask.ColorBufferBit);
    }

    /// <summary>Puts the finished picture into the window.</summary>
    internal static void Show()
    {
        if (_syncs != FramePace.VerticalSyncs)
        {
            _syncs = FramePace.VerticalSyncs;
            SDL_GL_SetSwapInterval(_syncs > 0 ? 1 : 0);
        }
        if (GameLoop.Options.Offscreen)
        {
            Gpu.Api.Flush();
            return;
        }
        Target.CopyTo(0, Screen.PixelWidth, Screen.PixelHeight);
        SDL_GL_SwapWindow(Window.Handle);
    }

    internal static void Reset() => _syncs = -1;
}
