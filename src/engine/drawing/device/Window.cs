using SDL;
using static SDL.SDL3;

namespace Tamsel.Engine;

/// <summary>The program's only window. For its size see <see cref="Screen"/>. The platform module handles its events.</summary>
public static unsafe class Window
{
    /// <summary>In smaller windows, texts would be too small to read.</summary>
    private const int MinWidth = 1024, MinHeight = 640;

    /// <summary>A window that is enlarged takes at most this share of the display's width and height.</summary>
    private const float MostOfDisplay = 0.9f;

    private static string _title = "";

    public static bool IsOpen => Handle != null;

    internal static SDL_Window* Handle { get; private set; }

    public static string Title
    {
        get => _title;
        set
        {
            _title = value;
            if (IsOpen)
                SDL_SetWindowTitle(Handle, value);
        }
    }

    internal static void Open(LoopOptions options)
    {
        _title = options.Title;
        if (options.Offscreen)
            SDL_SetHint(SDL_HINT_VIDEO_DRIVER, "offscreen"u8);
        if (!SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO))
            throw new DisplayException($"No window can be opened: {SDL_GetError()}. Without a screen, start with --offscreen.");

        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MINOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_PROFILE_MASK, (int)SDL_GLProfile.SDL_GL_CONTEXT_PROFILE_CORE);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_FLAGS, (int)SDL_GLContextFlag.SDL_GL_CONTEXT_FORWARD_COMPATIBLE_FLAG);
        // Everything is drawn into our own target first and then copied to the window. So the window needs no depth buffer.
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DEPTH_SIZE, 0);
        var flags = SDL_WindowFlags.SDL_WINDOW_OPENGL | SDL_WindowFlags.SDL_WINDOW_RESIZABLE | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY;
        var (width, height) = options.ScalesWithDisplay ? ScaledSize(options) : (options.Width, options.Height);
        Handle = SDL_CreateWindow(options.Title, width, height, flags);
        if (Handle == null)
            throw new DisplayException($"No window can be opened: {SDL_GetError()}");
        // On a small display, the system makes the window still smaller, so that there is room for its frame.
        if (!options.Offscreen)
            SDL_SetWindowMinimumSize(Handle, Math.Min(MinWidth, (int)(width * MostOfDisplay)), Math.Min(MinHeight, (int)(height * MostOfDisplay)));
        Screen.Attach(Handle);
    }

    /// <summary>
    /// Where the system counts a window's size in pixels, the window grows with the display's scale. Elsewhere, that scale is 1. The window is
    /// never larger than the display.
    /// </summary>
    private static (int Width, int Height) ScaledSize(LoopOptions options)
    {
        var display = SDL_GetPrimaryDisplay();
        float scale = SDL_GetDisplayContentScale(display);
        var room = default(SDL_Rect);
        if (SDL_GetDisplayUsableBounds(display, &room))
            scale = MathF.Min(scale, MostOfDisplay * MathF.Min((float)room.w / options.Width, (float)room.h / options.Height));
        scale = MathF.Max(scale, 1);
        var (width, height) = ((int)(options.Width * scale), (int)(options.Height * scale));
        return room.w > 0 ? (Math.Min(width, room.w), Math.Min(height, room.h)) : (width, height);
    }

    internal static void Close()
    {
        if (!IsOpen)
            return;
        Screen.Detach();
        SDL_DestroyWindow(Handle);
        Handle = null;
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO);
    }
}
