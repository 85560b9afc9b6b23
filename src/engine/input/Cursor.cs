using System.Numerics;
using SDL;

namespace Tamsel.Engine;

/// <summary>The mouse cursor on the window: its picture, whether it is visible, and whether it is locked.</summary>
public static unsafe class Cursor
{
    private static bool _visible = true;
    private static bool _resting, _locked;
    private static Texture? _picture;
    private static Vector2 _hotspot;
    private static int _steeredFrame = -1;
    private static SDL_Cursor* _shape;

    public static bool IsVisible
    {
        get => _visible;
        set
        {
            if (_visible == value)
                return;
            _visible = value;
            Show();
        }
    }

    /// <summary>Hides the cursor as long as the user doesn't need it, such as while a gamepad moves a creature.</summary>
    public static bool IsResting
    {
        get => _resting;
        set
        {
            if (_resting == value)
                return;
            _resting = value;
            Show();
        }
    }

    /// <summary>Whether the user sees the cursor now.</summary>
    internal static bool IsShown => _visible && !_resting && !_locked;

    /// <summary>While locked, the cursor is hidden and stays in place. <see cref="Mouse.Delta"/> still reports all movement.</summary>
    public static bool IsLocked
    {
        get => _locked;
        set
        {
            if (_locked == value)
                return;
            _locked = value;
            Show();
            if (!value)
                PutBack();
        }
    }

    /// <summary>Returns the cursor to where it was locked. The system has moved it meanwhile.</summary>
    private static void PutBack()
    {
        Devices.SetUnlockedPosition(Mouse.Position);
        Warp(Mouse.Position);
    }

    /// <summary>True while the game moves the cursor, such as by a gamepad's stick. The stick scrolls nothing then.</summary>
    internal static bool IsSteered => _steeredFrame == Clock.FrameCount;

    /// <summary>Moves the cursor, as if the user had moved the mouse there.</summary>
    public static void MoveTo(Vector2 point)
    {
        _steeredFrame = Clock.FrameCount;
        Devices.Send(InputEvent.MouseTo(point));
        Warp(point);
    }

    private static void Warp(Vector2 point)
    {
        // While the player uses another program, the mouse belongs to that one.
        if (Screen.Window is null || !Attention.IsFocused)
            return;
        var place = Screen.ToWindow(point);
        SDL3.SDL_WarpMouseInWindow(Screen.Window, place.X, place.Y);
    }

    /// <summary>The cursor's own picture; null for the system's arrow.</summary>
    public static Texture? Picture => _picture.OrNull();

    /// <param name="hotspot">The pixel that points at things, counted from the upper left corner.</param>
    public static void SetPicture(Texture? picture, Vector2 hotspot = default)
    {
        picture = picture.OrNull();
        if (picture == _picture && hotspot == _hotspot)
            return;
        (_picture, _hotspot) = (picture, hotspot);
        if (Screen.Window is null)
            return;
        var old = _shape;
        _shape = picture is null ? null : MakeShape(picture, hotspot);
        SDL3.SDL_SetCursor(_shape is null ? SDL3.SDL_GetDefaultCursor() : _shape);
        if (old is not null)
            SDL3.SDL_DestroyCursor(old);
    }

    private static SDL_Cursor* MakeShape(Texture picture, Vector2 hotspot)
    {
        int row = picture.Width * 4;
        var pixels = picture.Pixels;
        byte[] fromTop = new byte[pixels.Length];
        for (int y = 0; y < picture.Height; y++)
            pixels.Slice((picture.Height - 1 - y) * row, row).CopyTo(fromTop.AsSpan(y * row));
        fixed (byte* data = fromTop)
        {
            var surface = SDL3.SDL_CreateSurfaceFrom(picture.Width, picture.Height, SDL3.SDL_PIXELFORMAT_RGBA32, (nint)data, row);
            var shape = surface is null ? null : SDL3.SDL_CreateColorCursor(surface, (int)hotspot.X, (int)hotspot.Y);
            if (shape is null)
                Log.Warning($"The cursor can't look like {picture}: {SDL3.SDL_GetError()}", picture);
            SDL3.SDL_DestroySurface(surface);
            return shape;
        }
    }

    private static void Show()
    {
        if (Screen.Window is null)
            return;
        SDL3.SDL_SetWindowRelativeMouseMode(Screen.Window, _locked);
        if (IsShown)
            SDL3.SDL_ShowCursor();
        else
            SDL3.SDL_HideCursor();
    }

    internal static void Reset()
    {
        // The system has already freed the cursor shapes together with the last window.
        _shape = null;
        _picture = null;
        _hotspot = default;
        _visible = true;
        _resting = _locked = false;
    }
}
