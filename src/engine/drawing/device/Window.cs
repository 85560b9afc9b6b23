using SDL;
using static SDL.SDL3;

namespace Tamsel.Engine;

/// <summary>The program's one native window and the one place where the system's events are read.</summary>
public static unsafe class Window
{
    private static readonly List<SDL_Event> _events = [];
    private static readonly List<SDL_Event> _posted = [];
    private static int _eventFrame = -1;
    private static string _title = "";

    public static bool IsOpen => Handle != null;
    public static bool HasFocus { get; private set; } = true;

    /// <summary>The user asked to close it. Without a listener the program quits.</summary>
    public static event Action? CloseAsked;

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

    // --- Events -------------------------------------------------------------------------------------------------

    /// <summary>
    /// Everything that the system reported since the last frame, in order. The first reader in a frame fetches it;
    /// texts inside are valid until the frame ends.
    /// </summary>
    internal static ReadOnlySpan<SDL_Event> Events
    {
        get
        {
            if (_eventFrame != Clock.FrameCount)
            {
                _eventFrame = Clock.FrameCount;
                Fetch();
            }
            return System.Runtime.InteropServices.CollectionsMarshal.AsSpan(_events);
        }
    }

    /// <summary>Adds an event to the next frame's as if it came from the system: for scripted players and tests, with or without a window.</summary>
    internal static void Post(in SDL_Event one) => _posted.Add(one);

    private static void Fetch()
    {
        _events.Clear();
        _events.AddRange(_posted);
        _posted.Clear();
        SDL_Event next;
        while (IsOpen && SDL_PollEvent(&next))
            _events.Add(next);
        foreach (var one in _events)
            Handled(one);
    }

    private static void Handled(in SDL_Event one)
    {
        switch (one.Type)
        {
            case SDL_EventType.SDL_EVENT_QUIT:
                if (CloseAsked is { } listeners)
                    listeners();
                else
                    GameLoop.Quit();
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED:
                SetFocus(true);
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST:
                SetFocus(false);
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_PIXEL_SIZE_CHANGED:
            case SDL_EventType.SDL_EVENT_WINDOW_DISPLAY_CHANGED:
                Screen.Measure();
                break;
        }
    }

    private static void SetFocus(bool focused)
    {
        if (HasFocus == focused)
            return;
        HasFocus = focused;
        foreach (var behaviour in Objects.All<Behaviour>())
        {
            try
            {
                behaviour.OnFocusChanged(focused);
            }
            catch (Exception exception)
            {
                Log.Exception(exception, behaviour);
            }
        }
    }

    // --- Opening and closing ------------------------------------------------------------------------------------

    internal static void Open(LoopOptions options)
    {
        HasFocus = true;
        _title = options.Title;
        if (options.Offscreen)
            SDL_SetHint(SDL_HINT_VIDEO_DRIVER, "offscreen"u8);
        if (!SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO))
            throw new InvalidOperationException($"No window can be opened: {SDL_GetError()}. Without a screen, start with --offscreen.");

        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MINOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_PROFILE_MASK, (int)SDL_GLProfile.SDL_GL_CONTEXT_PROFILE_CORE);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_FLAGS, (int)SDL_GLContextFlag.SDL_GL_CONTEXT_FORWARD_COMPATIBLE_FLAG);
        // The picture is drawn into a target of our own; the window's buffer only receives it.
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DEPTH_SIZE, 0);
        var flags = SDL_WindowFlags.SDL_WINDOW_OPENGL | SDL_WindowFlags.SDL_WINDOW_RESIZABLE | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY;
        Handle = SDL_CreateWindow(options.Title, options.Width, options.Height, flags);
        if (Handle == null)
            throw new InvalidOperationException($"No window can be opened: {SDL_GetError()}");
        SDL_SetWindowMinimumSize(Handle, 640, 360);
        Screen.Measure();
    }

    internal static void Close()
    {
        _events.Clear();
        _posted.Clear();
        _eventFrame = -1;
        CloseAsked = null;
        if (!IsOpen)
            return;
        SDL_DestroyWindow(Handle);
        Handle = null;
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO);
    }
}
