using SDL;

namespace Tamsel.Engine;

public static unsafe partial class Screen
{
    private const float DefaultDpi = 96;

    /// <summary>Dots per inch of the display, as far as the system reports it.</summary>
    public static float Dpi => _window is null ? DefaultDpi : DefaultDpi * SDL3.SDL_GetWindowDisplayScale(_window);

    /// <summary>True if the window was moved and sized to cover the display, because no window manager could make it full screen.</summary>
    private static bool _coversDisplay;

    public static bool IsFullScreen => _window is not null
        && (_coversDisplay || (SDL3.SDL_GetWindowFlags(_window) & SDL_WindowFlags.SDL_WINDOW_FULLSCREEN) != 0);

    /// <summary>How many displays the machine has; 1 without a window.</summary>
    public static int DisplayCount
    {
        get
        {
            if (_window is null)
                return 1;
            using var displays = SDL3.SDL_GetDisplays();
            return Math.Max(1, displays?.Count ?? 0);
        }
    }

    /// <summary>The sizes in pixels that the display under the window supports, smallest first; one entry per size and refresh rate.</summary>
    public static IReadOnlyList<Resolution> Resolutions
    {
        get
        {
            var found = new List<Resolution>();
            if (_window is not null)
            {
                int count;
                var modes = SDL3.SDL_GetFullscreenDisplayModes(SDL3.SDL_GetDisplayForWindow(_window), &count);
                for (int i = 0; modes is not null && i < count; i++)
                    found.Add(ToResolution(modes[i]));
                SDL3.SDL_free(modes);
            }
            if (found.Count == 0)
                found.Add(CurrentMode());
            return [.. found.Distinct().OrderBy(r => r.Width).ThenBy(r => r.Height).ThenBy(r => r.RefreshRate)];
        }
    }

    /// <summary>The current resolution of the display under the window.</summary>
    public static Resolution Resolution => CurrentMode();

    /// <summary>Resizes the window to this many pixels, or makes it full screen.</summary>
    public static void SetSize(int width, int height, bool fullScreen)
    {
        if (width <= 0 || height <= 0)
            throw new ArgumentOutOfRangeException(nameof(width), $"A window can't have {width} × {height} pixels.");
        if (_window is null)
        {
            SetSizes(new(width, height), width, height);
            return;
        }
        if (_coversDisplay)
        {
            _coversDisplay = false;
            SDL3.SDL_SetWindowBordered(_window, true);
            SDL3.SDL_SetWindowPosition(_window, (int)SDL3.SDL_WINDOWPOS_CENTERED, (int)SDL3.SDL_WINDOWPOS_CENTERED);
        }
        bool done = SDL3.SDL_SetWindowFullscreen(_window, fullScreen);
        if (done && !fullScreen)
        {
            // A window that was maximised before it became full screen is maximised again now.
            SDL3.SDL_SyncWindow(_window);
            // A maximised window would keep its size.
            if ((SDL3.SDL_GetWindowFlags(_window) & SDL_WindowFlags.SDL_WINDOW_MAXIMIZED) != 0)
            {
                SDL3.SDL_RestoreWindow(_window);
                SDL3.SDL_SyncWindow(_window);
            }
            float density = SDL3.SDL_GetWindowPixelDensity(_window);
            if (density <= 0)
                density = 1;
            done = SDL3.SDL_SetWindowSize(_window, (int)MathF.Round(width / density), (int)MathF.Round(height / density));
            // The upper left corner has stayed in place, so a larger window could reach beyond the display.
            int center = (int)SDL3.SDL_WINDOWPOS_CENTERED | (int)SDL3.SDL_GetDisplayForWindow(_window);
            SDL3.SDL_SetWindowPosition(_window, center, center);
        }
        if (!done)
            Log.Warning($"The window can't be changed to {width} × {height}{(fullScreen ? " on the full screen" : "")}: {SDL3.SDL_GetError()}");
        SDL3.SDL_SyncWindow(_window);
        if (fullScreen && !IsFullScreen)
            CoverDisplay();
        Refresh();
    }

    private static void CoverDisplay()
    {
        SDL_Rect display;
        if (!SDL3.SDL_GetDisplayBounds(SDL3.SDL_GetDisplayForWindow(_window), &display))
            return;
        _coversDisplay = true;
        SDL3.SDL_SetWindowBordered(_window, false);
        SDL3.SDL_SetWindowPosition(_window, display.x, display.y);
        SDL3.SDL_SetWindowSize(_window, display.w, display.h);
        SDL3.SDL_SyncWindow(_window);
    }

    private static Resolution CurrentMode()
    {
        var mode = _window is null ? null : SDL3.SDL_GetCurrentDisplayMode(SDL3.SDL_GetDisplayForWindow(_window));
        return mode is null ? new Resolution(PixelWidth, PixelHeight, 60) : ToResolution(mode);
    }

    private static Resolution ToResolution(SDL_DisplayMode* mode)
    {
        float density = mode->pixel_density > 0 ? mode->pixel_density : 1;
        return new Resolution((int)(mode->w * density), (int)(mode->h * density), mode->refresh_rate > 0 ? mode->refresh_rate : 60);
    }
}
