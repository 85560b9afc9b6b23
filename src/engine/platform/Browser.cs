using SDL;

namespace Tamsel.Engine;

/// <summary>The person's web browser.</summary>
public static class Browser
{
    /// <summary>What was opened last; without a window that is all that happens.</summary>
    public static string? LastAddress { get; private set; }

    /// <summary>Shows a page, or begins a mail. Addresses can come from outside: none may start a program or open a file.</summary>
    /// <returns>False, with a line in the log, if it was not opened.</returns>
    public static bool Open(string address)
    {
        if (!Uri.TryCreate(address, UriKind.Absolute, out var uri) || uri.Scheme is not ("https" or "http" or "mailto"))
        {
            Log.Warning($"\"{address}\" is no address of a page or mailbox and was not opened.");
            return false;
        }
        LastAddress = uri.AbsoluteUri;
        if (GameLoop.Options.Headless || GameLoop.Options.Offscreen || SDL3.SDL_OpenURL(uri.AbsoluteUri))
            return true;
        Log.Warning($"The browser could not be opened: {SDL3.SDL_GetError()}");
        return false;
    }

    internal static void Start() => LastAddress = null;
}
