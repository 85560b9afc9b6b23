using SDL;

namespace Tamsel.Engine;

/// <summary>
/// Whether keys type text. While they do, the system's input methods work and <see cref="Devices.Events"/> holds what was
/// typed and composed. A text field switches it on while it is selected.
/// </summary>
public static unsafe class Typing
{
    private static bool _shown; // by the window that is open

    public static bool IsOn { get; private set; }

    /// <param name="where">The line being written, in points: input methods open their lists beside it.</param>
    /// <param name="caret">The caret's distance from the line's left end.</param>
    public static void Begin(Area where, float caret = 0)
    {
        IsOn = true;
        if (Screen.Window is null)
            return;
        var corner = Screen.ToWindow(new(where.Left, where.Top));
        var end = Screen.ToWindow(new(where.Right, where.Bottom));
        var place = new SDL_Rect { x = (int)corner.X, y = (int)corner.Y, w = (int)(end.X - corner.X), h = (int)(end.Y - corner.Y) };
        int caretPlace = (int)(Screen.ToWindow(new(where.Left + caret, 0)).X - corner.X);
        SDL3.SDL_SetTextInputArea(Screen.Window, &place, caretPlace);
        if (!_shown)
            _shown = SDL3.SDL_StartTextInput(Screen.Window);
    }

    /// <summary>Drops what an input method has not finished.</summary>
    public static void End()
    {
        IsOn = false;
        if (_shown && Screen.Window is not null)
            SDL3.SDL_StopTextInput(Screen.Window);
        _shown = false;
    }
}
