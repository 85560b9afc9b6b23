using SDL;

namespace Tamsel.Engine;

/// <summary>The system's clipboard. Without a window, copied text is only kept inside the program.</summary>
public static unsafe class Clipboard
{
    private static string _own = "";

    /// <summary>Empty when it holds no text.</summary>
    public static string Text
    {
        get => Screen.Window is null ? _own : SDL3.SDL_GetClipboardText() ?? "";
        set
        {
            _own = value;
            if (Screen.Window is not null && !SDL3.SDL_SetClipboardText(value))
                Log.Warning($"Nothing was copied: {SDL3.SDL_GetError()}");
        }
    }
}
