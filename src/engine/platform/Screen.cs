using System.Numerics;
using SDL;

namespace Tamsel.Engine;

/// <param name="RefreshRate">Refreshes per second.</param>
public readonly record struct Resolution(int Width, int Height, float RefreshRate);

/// <summary>
/// The inside of the game's window, measured in points: it is 1080 points high, or 1440 wide if it is narrower than 4:3.
/// (0, 0) is the lower left corner. Members that count pixels say so in their names.
/// </summary>
public static unsafe partial class Screen
{
    private const float PointsHigh = 1080;
    private const float MinPointsWide = 1440;

    private static SDL_Window* _window;
    private static Vector2 _windowSize; // in the system's units, which pointer events use

    public static Vector2 Size { get; private set; }
    public static float Width => Size.X;
    public static float Height => Size.Y;
    public static Area Area => new(Vector2.Zero, Size);

    /// <summary>The area that no notch or rounded corner covers.</summary>
    public static Area SafeArea { get; private set; }

    public static int PixelWidth { get; private set; }
    public static int PixelHeight { get; private set; }
    public static float PixelsPerPoint => PixelHeight / Height;

    /// <summary>Raised when the size in points, the size in pixels or the safe area has changed.</summary>
    public static event Action? Resized;

    internal static SDL_Window* Window => _window;

    internal static void Start(LoopOptions options)
    {
        _window = null;
        Resized = null;
        SetSizes(new Vector2(options.Width, options.Height), options.Width, options.Height);
    }

    /// <summary>Call when the window has been created. Sizes, cursor, text input and dialogs use it from then on.</summary>
    internal static void Attach(SDL_Window* window)
    {
        _window = window;
        Refresh();
    }

    /// <summary>Call before the window is destroyed.</summary>
    internal static void Detach()
    {
        _window = null;
        _coversDisplay = false;
    }

    /// <summary>Reads the size of the window again.</summary>
    internal static void Refresh()
    {
        if (_window is null)
            return;
        int width, height, pixelWidth, pixelHeight;
        SDL3.SDL_GetWindowSize(_window, &width, &height);
        SDL3.SDL_GetWindowSizeInPixels(_window, &pixelWidth, &pixelHeight);
        // A minimised window can report a size of 0. Keep the last size, so that the interface keeps its layout.
        if (width <= 0 || height <= 0 || pixelWidth <= 0 || pixelHeight <= 0)
            return;
        SetSizes(new Vector2(width, height), pixelWidth, pixelHeight);
        FramePace.RefreshRate = CurrentMode().RefreshRate;
    }

    /// <summary>Sets the sizes of a screen without a window, as if it had been resized.</summary>
    internal static void SetSizes(Vector2 windowSize, int pixelWidth, int pixelHeight)
    {
        var old = (Size, PixelWidth, PixelHeight, SafeArea);
        _windowSize = windowSize;
        (PixelWidth, PixelHeight) = (pixelWidth, pixelHeight);
        float aspect = (float)pixelWidth / pixelHeight;
        Size = PointsHigh * aspect >= MinPointsWide
            ? new Vector2(PointsHigh * aspect, PointsHigh)
            : new Vector2(MinPointsWide, MinPointsWide / aspect);
        SafeArea = ReadSafeArea();
        if (old != (Size, PixelWidth, PixelHeight, SafeArea))
            Resized?.Invoke();
    }

    private static Area ReadSafeArea()
    {
        SDL_Rect safe;
        if (_window is null || !SDL3.SDL_GetWindowSafeArea(_window, &safe))
            return Area;
        return new Area(FromWindow(safe.x, safe.y + safe.h), FromWindow(safe.x + safe.w, safe.y));
    }

    /// <summary>Converts the system's pointer positions, which count from the top, to points.</summary>
    internal static Vector2 FromWindow(float x, float y) => new(x * Size.X / _windowSize.X, Size.Y - y * Size.Y / _windowSize.Y);

    internal static Vector2 MovementFromWindow(float x, float y) => new(x * Size.X / _windowSize.X, -y * Size.Y / _windowSize.Y);

    internal static Vector2 ToWindow(Vector2 point) => new(point.X * _windowSize.X / Size.X, (Size.Y - point.Y) * _windowSize.Y / Size.Y);
}
