using System.Numerics;
using Silk.NET.OpenGL;
using static SDL.SDL3;

namespace Tamsel.Engine;

/// <summary>
/// The picture in the window. Everything is drawn into this target first. So it can be captured, and code can add to it at any time.
/// </summary>
internal static unsafe class ScreenPicture
{
    private static RenderTarget? _picture;
    private static GpuTarget? _unsmoothed, _unsmoothedFor;
    private static readonly Material _smoothing = new("Hidden/Smooth");
    private static VertexArray? _noVertices;
    private static bool? _waitsForDisplay;

    /// <summary>The size of the picture as a multiple of the window's size. Above 1 while a larger picture is captured.</summary>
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

    /// <summary>
    /// The target to draw the world into. It differs from the window's picture if edges are smoothed: the result is then copied
    /// with <see cref="Smooth"/>.
    /// </summary>
    internal static GpuTarget UnsmoothedTarget(GpuTarget target)
    {
        bool isScaled = DrawQuality.WorldScale != Vector2.One;
        if (target != _picture?.Target)
            return target;
        if (!DrawQuality.SmoothEdges && !isScaled)
        {
            // There may be one that only a photo has needed.
            _unsmoothed?.Dispose();
            _unsmoothed = null;
            return target;
        }
        int samples = isScaled ? 1 : DrawQuality.Samples;
        var (width, height) = (ScaledSize(target.Width, DrawQuality.WorldScale.X), ScaledSize(target.Height, DrawQuality.WorldScale.Y));
        if (_unsmoothed is not { IsAlive: true } || _unsmoothedFor != target
            || (_unsmoothed.Width, _unsmoothed.Height, _unsmoothed.Samples) != (width, height, samples))
        {
            _unsmoothed?.Dispose();
            _unsmoothed = new GpuTarget(width, height, TargetFormat.Color, depth: true, samples, depthOf: isScaled ? null : target);
            _unsmoothedFor = target;
        }
        return _unsmoothed;
    }

    private static int ScaledSize(int size, float scale) => Math.Max(1, (int)MathF.Ceiling(size * scale));

    /// <summary>Copies a picture to another target, and smooths its edges.</summary>
    internal static void Smooth(GpuTarget from, GpuTarget to)
    {
        if ((from.Width, from.Height) != (to.Width, to.Height))
        {
            from.StretchTo(to);
            return;
        }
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

    /// <summary>
    /// Transforms from points of the window, counted from the lower left corner, to clip space. Leaves out the depth: otherwise, elements that
    /// are moved or turned out of the canvas's plane would be cut off.
    /// </summary>
    internal static Matrix4x4 PointsToClip => new() { M11 = 2 / Screen.Width, M22 = 2 / Screen.Height, M41 = -1, M42 = -1, M44 = 1 };

    /// <summary>An empty array, for shaders that compute their own corners.</summary>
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

    /// <summary>Copies the finished picture to the window.</summary>
    internal static void Show()
    {
        if (_waitsForDisplay != FramePace.WaitsForDisplay)
        {
            _waitsForDisplay = FramePace.WaitsForDisplay;
            SDL_GL_SetSwapInterval(FramePace.WaitsForDisplay ? 1 : 0);
        }
        if (GameLoop.Options.Offscreen)
        {
            Gpu.Api.Flush();
            return;
        }
        Target.CopyTo(0, Screen.PixelWidth, Screen.PixelHeight);
        SDL_GL_SwapWindow(Window.Handle);
    }

    internal static void Reset() => _waitsForDisplay = null;
}
