using SDL;

namespace Tamsel.Engine;

/// <summary>
/// Whether key presses type text. While they do, the system's input methods are active, and <see cref="Devices.Events"/>
/// contains typed and unfinished text. A text field switches this on while it is selected.
/// </summary>
public static unsafe class Typing
{
    /// <summary>People who write pause longer than this only to think, or when they have finished.</summary>
    private const double PauseSeconds = 1;

    private static bool _started; // text input was started in the current window
    private static double _lastText;

    public static bool IsOn { get; private set; }

    /// <summary>True while somebody is writing, and for a moment after the last letter.</summary>
    public static bool IsBusy => IsOn && Clock.UnscaledTime - _lastText is >= 0 and < PauseSeconds;

    internal static void NoteText() => _lastText = Clock.UnscaledTime;

    /// <param name="where">The edited line, in points. Input methods open their lists beside it.</param>
    /// <param name="caret">The distance of the caret from the line's left end.</param>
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
        if (!_started)
            _started = SDL3.SDL_StartTextInput(Screen.Window);
    }

    /// <summary>Stops typing. Unfinished text of an input method is discarded.</summary>
    public static void End()
    {
        IsOn = false;
        if (_started && Screen.Window is not null)
            SDL3.SDL_StopTextInput(Screen.Window);
        _started = false;
    }
}
