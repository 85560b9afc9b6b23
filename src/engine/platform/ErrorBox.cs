using System.Runtime.InteropServices;
using SDL;

namespace Tamsel.Engine;

/// <summary>Tells the user about an error in a dialog of the system, when the game can't show a window of its own.</summary>
public static unsafe class ErrorBox
{
    /// <summary>Returns when the user has closed the dialog. Without a screen, nothing is shown.</summary>
    public static void Show(string title, string text)
    {
        if (!GameLoop.Options.Offscreen && !SDL3.SDL_ShowSimpleMessageBox(SDL_MessageBoxFlags.SDL_MESSAGEBOX_ERROR, title, text, null))
            Log.Warning($"The user didn't see the error: {SDL3.SDL_GetError()}");
    }

    /// <summary>Asks a question about an error, in a dialog of the system.</summary>
    /// <param name="yes">The button for "yes".</param>
    /// <param name="no">The button for "no". Closing the dialog means the same.</param>
    /// <returns>False without a screen.</returns>
    public static bool Ask(string title, string text, string yes, string no)
    {
        if (GameLoop.Options.Offscreen)
            return false;
        string[] texts = [title, text, yes, no];
        nint[] copies = [.. texts.Select(Marshal.StringToCoTaskMemUTF8)];
        var buttons = stackalloc SDL_MessageBoxButtonData[]
        {
            new() { flags = SDL_MessageBoxButtonFlags.SDL_MESSAGEBOX_BUTTON_ESCAPEKEY_DEFAULT, buttonID = 0, text = (byte*)copies[3] },
            new() { buttonID = 1, text = (byte*)copies[2] },
        };
        var box = new SDL_MessageBoxData
        {
            flags = SDL_MessageBoxFlags.SDL_MESSAGEBOX_ERROR, title = (byte*)copies[0], message = (byte*)copies[1], numbuttons = 2, buttons = buttons,
        };
        int pressed = 0;
        if (!SDL3.SDL_ShowMessageBox(&box, &pressed))
            Log.Warning($"The user didn't see the question: {SDL3.SDL_GetError()}");
        foreach (nint copy in copies)
            Marshal.FreeCoTaskMem(copy);
        return pressed == 1;
    }
}
