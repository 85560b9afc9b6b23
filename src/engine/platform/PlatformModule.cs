/*
 * Connects the engine to the system through SDL. Start resets the static platform classes for a
 * new run, and Input then empties the event queue, passing each event to Handle. Handle turns
 * window and program events into calls on other classes and leaves the rest to SystemInput. In a
 * headless run no events are read and SystemInput is neither started nor stopped, but preferences
 * are still opened and saved.
 */
using SDL;

namespace Tamsel.Engine;

/// <summary>
/// The only place that reads the system's events. Window events are handled here; events of input devices go to
/// <see cref="SystemInput"/>.
/// </summary>
internal sealed unsafe class PlatformModule : Module
{
    private readonly SystemInput _input = new();
    private bool _hasSystem;

    internal override void Start(LoopOptions options)
    {
        Screen.Start(options);
        Attention.Start();
        Preferences.Open(options.DataFolder);
        Device.Start();
        Browser.Start();
        // An answer left from an earlier run would otherwise keep replying instead of the user.
        FileDialogs.Answer = null;
        // Only Headless turns events off; an offscreen run still polls them.
        _hasSystem = !options.Headless;
        if (_hasSystem)
            _input.Start();
    }

    internal override void Input()
    {
        if (!_hasSystem)
            return;
        SDL_Event next;
        while (SDL3.SDL_PollEvent(&next))
            Handle(in next);
    }

    private void Handle(in SDL_Event happened)
    {
        switch (happened.Type)
        {
            case SDL_EventType.SDL_EVENT_QUIT or SDL_EventType.SDL_EVENT_WINDOW_CLOSE_REQUESTED:
                GameLoop.Close();
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_RESIZED or SDL_EventType.SDL_EVENT_WINDOW_PIXEL_SIZE_CHANGED
                or SDL_EventType.SDL_EVENT_WINDOW_SAFE_AREA_CHANGED or SDL_EventType.SDL_EVENT_WINDOW_DISPLAY_CHANGED:
                Screen.Refresh();
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED:
                Devices.Send(InputEvent.Focus(true));
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST:
                Devices.Send(InputEvent.Focus(false));
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_MINIMIZED or SDL_EventType.SDL_EVENT_WINDOW_HIDDEN or SDL_EventType.SDL_EVENT_WINDOW_OCCLUDED:
                // Being hidden doesn't pause the program: a minimized window sets only this flag,
                // and Attention.IsPaused stays as it was.
                FramePace.IsHidden = true;
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_RESTORED or SDL_EventType.SDL_EVENT_WINDOW_SHOWN or SDL_EventType.SDL_EVENT_WINDOW_EXPOSED
                or SDL_EventType.SDL_EVENT_WINDOW_MAXIMIZED:
                FramePace.IsHidden = false;
                break;
            case SDL_EventType.SDL_EVENT_DID_ENTER_BACKGROUND:
                Attention.SetPaused(true);
                break;
            case SDL_EventType.SDL_EVENT_WILL_ENTER_FOREGROUND:
                Attention.SetPaused(false);
                break;
            case SDL_EventType.SDL_EVENT_LOW_MEMORY:
                Device.RaiseMemoryLow();
                break;
            default:
                // Gets every event without a case above, so adding a case there takes that event
                // away from SystemInput.
                _input.Translate(in happened);
                break;
        }
    }

    internal override void Stop()
    {
        if (_hasSystem)
            _input.Stop();
        _hasSystem = false;
        Preferences.Save();
        // Comes last because reading Folders.Data afterwards would create a new temporary folder
        // if no data folder was given.
        Folders.Stop();
    }
}
