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
}
