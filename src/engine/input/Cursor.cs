using System.Numerics;
using SDL;

namespace Tamsel.Engine;

/// <summary>How the mouse is shown on the window.</summary>
public static unsafe class Cursor
{
    private static bool _visible = true;
    private static bool _locked;

    public static bool IsVisible
    {
        get => _visible;
        set
        {
            if (_visible == value)
                return;
            _visible = value;
            Show();
        }
    }

    /// <summary>The cursor stays where it is, unseen, while <see cref="Mouse.Delta"/> goes on without end.</summary>
    public static bool IsLocked
    {
        get => _locked;
        set
        {
            if (_locked == value)
                return;
            _locked = value;
            Show();
        }
    }

    private static void Show()
    {
        if (Screen.Window is null)
            return;
        SDL3.SDL_SetWindowRelativeMouseMode(Screen.Window, _locked);
        if (_visible)
            SDL3.SDL_ShowCursor();
        else
            SDL3.SDL_HideCursor();
    }

    internal static void Reset()
    {
        _visible = true;
        _locked = false;
        Show();
    }
}
