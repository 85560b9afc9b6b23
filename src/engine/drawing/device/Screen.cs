using System.Numerics;
using SDL;
using static SDL.SDL3;

namespace Tamsel.Engine;

/// <summary>A size that a full screen can have, in pixels, and how often it is shown a second.</summary>
public readonly record struct ScreenMode(int Width, int Height, float RefreshRate);

/// <summary>
/// What the window measures. Places on it are counted in points from the lower left corner, y up: the window is 1080 points
/// high, or 1440 wide where it is narrower than 4:3.
/// </summary>
public static unsafe class Screen
{
    /// <summary>Width and height in points.</summary>
    public static Vector2 Size { get; private set; } = new(1920, 1080);

    /// <summary>Width in real pixels, for captures and render targets.</summary>
    public static int PixelWidth { get; private set; } = 1920;

    public static int PixelHeight { get; private set; } = 1080;

    public static float PixelsPerPoint => PixelHeight / Size.Y;
    public static float Aspect => Size.X / Size.Y;

    /// <summary>Pixels of the display in an inch, as far as the system knows.</summary>
    public static float DotsPerInch { get; private set; } = 96;

    public static bool IsFullScreen => Window.IsOpen && (SDL_GetWindowFlags(Window.Handle) & SDL_WindowFlags.SDL_WINDOW_FULLSCREEN) != 0;

    /// <summary>The window got another size, in pixels or points.</summary>
    public static event Action? Resized;

    /// <summary>Turns a place in the window as the system reports it (from the top left, in its own units) into points.</summary>
    public static Vector2 FromWindow(float x, float y)
    {
        int width = PixelWidth, height = PixelHeight;
        if (Window.IsOpen)
            SDL_GetWindowSize(Window.Handle, &width, &height);
        return new Vector2(x / width * Size.X, (1 - y / height) * Size.Y);
    }

    /// <summary>The inverse of <see cref="FromWindow"/>.</summary>
    public static Vector2 ToWindow(Vector2 point)
    {
        int width = PixelWidth, height = PixelHeight;
        if (Window.IsOpen)
            SDL_GetWindowSize(Window.Handle, &width, &height);
        return new Vector2(point.X / Size.X * width, (1 - point.Y / Size.Y) * height);
    }

    /// <summary>What the display can show in full screen, the largest first.</summary>
    public static List<ScreenMode> Modes()
    {
        var modes = new List<ScreenMode>();
        if (!Window.IsOpen)
            return modes;
        using var all = SDL_GetFullscreenDisplayModes(SDL_GetDisplayForWindow(Window.Handle));
        for (int i = 0; all is not null && i < all.Count; i++)
        {
            var mode = all[i];
            modes.Add(new ScreenMode((int)(mode.w * mode.pixel_density), (int)(mode.h * mode.pixel_density), mode.refresh_rate));
        }
        if (modes.Count == 0)
            modes.Add(new ScreenMode(PixelWidth, PixelHeight, FramePace.RefreshRate));
        return modes;
    }

    /// <summary>Covers the whole display, at the display's own resolution.</summary>
    public static void ShowFullScreen()
    {
        if (!Window.IsOpen)
            return;
        SDL_SetWindowFullscreenMode(Window.Handle, null);
        SetFullScreen(true);
    }

    /// <summary>A window of this many pixels.</summary>
    public static void ShowWindow(int width, int height)
    {
        if (!Window.IsOpen)
        {
            Measure(width, height);
            return;
        }
        SetFullScreen(false);
        float density = Math.Max(SDL_GetWindowPixelDensity(Window.Handle), 0.1f);
        if (!SDL_SetWindowSize(Window.Handle, (int)MathF.Round(width / density), (int)MathF.Round(height / density)))
            Log.Warning($"The window does not take the size {width} × {height}: {SDL_GetError()}");
        SDL_SyncWindow(Window.Handle);
        Measure();
    }

    private static void SetFullScreen(bool on)
    {
        if (IsFullScreen == on)
            return;
        if (!SDL_SetWindowFullscreen(Window.Handle, on))
            Log.Warning($"Full screen cannot be switched {(on ? "on" : "off")}: {SDL_GetError()}");
        SDL_SyncWindow(Window.Handle);
        Measure();
    }

    internal static void Measure()
    {
        int width, height;
        if (!SDL_GetWindowSizeInPixels(Window.Handle, &width, &height))
            return;
        uint display = (uint)SDL_GetDisplayForWindow(Window.Handle);
        var mode = SDL_GetCurrentDisplayMode((SDL_DisplayID)display);
        if (mode != null && mode->refresh_rate > 0)
            FramePace.RefreshRate = mode->refresh_rate;
        DotsPerInch = 96 * Math.Max(SDL_GetWindowDisplayScale(Window.Handle), 0.25f);
        Measure(width, height);
    }

    internal static void Measure(int width, int height)
    {
        width = Math.Max(width, 1);
        height = Math.Max(height, 1);
        if (width == PixelWidth && height == PixelHeight)
            return;
        (PixelWidth, PixelHeight) = (width, height);
        Size = width * 3 >= height * 4 ? new Vector2(1080f * width / height, 1080) : new Vector2(1440, 1440f * height / width);
        Resized?.Invoke();
    }

    internal static void Reset(LoopOptions options)
    {
        Resized = null;
        Measure(options.Width, options.Height);
    }
}
