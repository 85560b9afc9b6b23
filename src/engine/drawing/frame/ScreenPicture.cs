using System.Numerics;
using Silk.NET.OpenGL;
using static SDL.SDL3;

namespace Tamsel.Engine;

/// <summary>The picture that the window shows. It is drawn here first, so that it can be captured and drawn over at any time.</summary>
internal static unsafe class ScreenPicture
{
    private static GpuTarget? _target, _rough;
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

    /// <summary>Where the world is drawn instead of into the window's picture, for its edges to be smoothed on the way there.</summary>
    internal static GpuTarget RoughFor(GpuTarget target)
    {
        if (target != _target || DrawQuality.Edges == EdgeMode.Rough)
            return target;
        int samples = DrawQuality.Edges == EdgeMode.Fine ? 4 : 1;
        if (_rough is not { IsAlive: true } || _rough.Width != target.Width || _rough.Height != target.Height || _rough.Samples != samples)
        {
            _rough?.Dispose();
            _rough = new GpuTarget(target.Width, target.Height, TargetFormat.Color, depth: true, samples);
        }
        return _rough;
    }

    internal static void Smooth(GpuTarget from, GpuTarget to)
    {
        if (from.Samples > 1)
        {
            from.CopyTo(to.DrawFrame, to.Width, to.Height);
            return;
        }
        var shader = Shader.Find("Hidden/Smooth")!;
        GpuState.SetTarget(to);
        GpuState.SetBlend(Blend.None);
        GpuState.SetCulling(Culling.None);
        GpuState.SetDepth(test: false, write: false);
        GpuState.Bind(ShaderSource.FirstTextureUnit, from.Color);
        shader.Program(skinned: false).Use(0);
        GpuState.Use(NoVertices);
        Gpu.Api.DrawArrays(PrimitiveType.Triangles, 0, 3);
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
