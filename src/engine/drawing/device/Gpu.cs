using SDL;
using Silk.NET.OpenGL;
using static SDL.SDL3;

namespace Tamsel.Engine;

/// <summary>The graphics device: there is one while a window is open, and none in tests without one.</summary>
internal static unsafe class Gpu
{
    private static SDL_GLContextState* _context;
    private static GL? _api;

    internal static bool IsReady => _api is not null;

    /// <summary>The drawing functions. Only the main thread may call them.</summary>
    internal static GL Api => _api ?? throw new InvalidOperationException("There is no graphics device: the engine runs without a window.");

    /// <summary>Counts the devices that have been; what was made on an earlier one is gone.</summary>
    internal static int Age { get; private set; }

    /// <summary>How the driver calls itself.</summary>
    internal static string DeviceName { get; private set; } = "";

    /// <summary>The processor draws, as no graphics card can.</summary>
    internal static bool IsSoftware { get; private set; }

    internal static void Start()
    {
        _context = SDL_GL_CreateContext(Window.Handle);
        if (_context == null)
            throw new InvalidOperationException($"This graphics card cannot draw the game; OpenGL 3.3 is needed: {SDL_GetError()}");
        SDL_GL_MakeCurrent(Window.Handle, _context);
        _api = GL.GetApi(static name => SDL_GL_GetProcAddress(name));
        Age++;
        DeviceName = _api.GetStringS(StringName.Renderer);
        IsSoftware = DeviceName.Contains("llvmpipe") || DeviceName.Contains("softpipe") || DeviceName.Contains("SwiftShader");
        Log.Info($"Drawing with {DeviceName}, {_api.GetStringS(StringName.Version)}");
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

    /// <summary>Asks the driver whether something went wrong; for tests and after rare steps, not for every call.</summary>
    internal static void Check(string step)
    {
        var error = Api.GetError();
        if (error != GLEnum.NoError)
            Log.Error($"The graphics driver reports {error} after {step}");
    }
}
