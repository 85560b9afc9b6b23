using SDL;
using Silk.NET.OpenGL;
using static SDL.SDL3;

namespace Tamsel.Engine;

/// <summary>The graphics device. It exists while a window is open. Most tests run without one.</summary>
internal static unsafe class Gpu
{
    private static SDL_GLContextState* _context;
    private static GL? _api;

    internal static bool IsReady => _api is not null;

    /// <summary>The drawing functions. Only the main thread may call them.</summary>
    internal static GL Api =>
        _api ?? throw new InvalidOperationException("There is no graphics device: the engine runs without a window.");

    /// <summary>Counts the devices since the program started. Resources of earlier devices are lost.</summary>
    internal static int Age { get; private set; }

    /// <summary>The name that the driver reports.</summary>
    internal static string DeviceName { get; private set; } = "";

    /// <summary>True if the processor does the drawing, because there is no graphics card.</summary>
    internal static bool IsSoftware { get; private set; }

    /// <summary>How many samples per pixel the device can draw.</summary>
    internal static int MostSamples { get; private set; } = 1;

    internal static void Start()
    {
        _context = SDL_GL_CreateContext(Window.Handle);
        if (_context == null)
            throw new DisplayException($"This graphics card cannot draw the game; OpenGL 3.3 is needed: {SDL_GetError()}");
        SDL_GL_MakeCurrent(Window.Handle, _context);
        _api = GL.GetApi(static name => SDL_GL_GetProcAddress(name));
        Age++;
        DeviceName = _api.GetStringS(StringName.Renderer);
        IsSoftware = DeviceName.Contains("llvmpipe") || DeviceName.Contains("softpipe") || DeviceName.Contains("SwiftShader");
        Log.Info($"Drawing with {DeviceName}, {_api.GetStringS(StringName.Version)}");
        MostSamples = Math.Max(1, _api.GetInteger(GLEnum.MaxSamples));
        GpuState.Reset();
    }

    internal static void Stop()
    {
        if (_api is null)
            return;
        GpuResource.FreeDropped();
        _api.Dispose();
        _api = null;
        SDL_GL_DestroyContext(_context);
        _context = null;
    }

    /// <summary>Logs an error of the driver. Asking is slow, so only do it in tests and after rare steps.</summary>
    internal static void Check(string step)
    {
        var error = Api.GetError();
        if (error != GLEnum.NoError)
            Log.Error($"The graphics driver reports {error} after {step}");
    }
}
