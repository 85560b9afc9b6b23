using System.Numerics;
using Silk.NET.OpenGL;
using static SDL.SDL3;

namespace Tamsel.Engine;

/// <summary>The picture that the window shows. It is drawn here first, so that it can be captured and drawn over at any time.</summary>
internal static unsafe class ScreenPicture
{
    private static GpuTarget? _target, _smooth;
    private static VertexArray? _noVertices;
    private static int _syncs = -1;

    /// <summary>Times the window's size, while a larger picture is taken.</summary>
    internal static int Enlarged { get; set; } = 1;

    internal static GpuTarget Target
    {
        get
        {
            int width = Screen.PixelWidth * Enlarged, height = Screen.PixelHeight * Enlarged;
            if (_target is not { IsAlive: true } || _target.Width != width || _target.Height != height)
            {
                _target?.Dispose();
                _target = new GpuTarget(width, height, TargetFormat.Color, depth: true, samples: 1);
            }
            return _target;
        }
    }

    /// <summary>A target with several samples a pixel in place of the window's picture, which it is copied to afterwards.</summary>
    internal static GpuTarget SmoothFor(GpuTarget target)
    {
        int samples = DrawQuality.Samples;
        if (target != _target || samples < 2)
            return target;
        if (_smooth is not { IsAlive: true } || _smooth.Width != target.Width || _smooth.Height != target.Height || _smooth.Samples != samples)
        {
            _smooth?.Dispose();
            _smooth = new GpuTarget(target.Width, target.Height, TargetFormat.Color, depth: true, samples);
        }
        return _smooth;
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

    /// <summary>Puts the finished picture into the window.</summary>
    internal static void Show()
    {
        if (_syncs != FramePace.VerticalSyncs)
        {
            _syncs = FramePace.VerticalSyncs;
            SDL_GL_SetSwapInterval(_syncs > 0 ? 1 : 0);
        }
        Target.CopyTo(0, Screen.PixelWidth, Screen.PixelHeight);
        SDL_GL_SwapWindow(Window.Handle);
    }

    internal static void Reset() => _syncs = -1;
}
