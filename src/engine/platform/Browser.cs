using SDL;

namespace Tamsel.Engine;

/// <summary>Opens addresses in the user's web browser or mail program.</summary>
public static class Browser
{
    /// <summary>The address that was opened last. Without a window it is only recorded here, and no browser starts.</summary>
    public static string? LastAddress { get; private set; }

    /// <summary>
    /// Opens a web page, or a new e-mail for a "mailto" address. Addresses can come from outside, so all other kinds are refused:
    /// they could start programs or open files.
    /// </summary>
    /// <returns>False if nothing was opened; the log says why.</returns>
    public static bool Open(string address)
    {
        if (!Uri.TryCreate(address, UriKind.Absolute, out var uri) || uri.Scheme is not ("https" or "http" or "mailto"))
        {
            Log.Warning($"\"{address}\" was not opened: only web pages and e-mail addresses can be.");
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
