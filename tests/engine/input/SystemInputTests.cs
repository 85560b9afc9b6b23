/*
 * Pushes SDL events and a virtual gamepad through a real, offscreen SDL window and checks how they
 * arrive in the engine's own input classes. The constructor replaces the running game loop with
 * one that has such a window. Tests then queue raw events with `Push`, run frames so that the loop
 * collects them, and read Devices, Mouse, Touches or Gamepads. Window size, cursor, text input and
 * clipboard are also checked, partly by asking SDL directly.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Tamsel.Engine.Tests;

/// <summary>Sends events of the operating system to a hidden window.</summary>
public unsafe class SystemInputTests : EngineTest
{
    public SystemInputTests()
    {
        // The loop already running has to stop before another can start with a window of 960 by
        // 540 pixels.
        GameLoop.Stop();
        GameLoop.Start(new LoopOptions { Offscreen = true, Width = 960, Height = 540, ContentFolder = "" });
        Frames();
    }

    /// <summary>
    /// SDL copies the event into its queue, so the address of the parameter is needed only during
    /// the call. Memory that the event points to is not copied.
    /// </summary>
    private static void Push(SDL_Event e) => Assert.True(SDL_PushEvent(&e));

    [Fact]
    public void Places_are_turned_into_points()
    {
        // The first motion only sets a starting place. The second is measured from it.
        Push(new SDL_Event { motion = new() { type = SDL_EventType.SDL_EVENT_MOUSE_MOTION, x = 86, y = 49 } });
        Push(new SDL_Event { motion = new() { type = SDL_EventType.SDL_EVENT_MOUSE_MOTION, x = 96, y = 54 } });
        Push(new SDL_Event
        {
            button = new() { type = SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN, button = (byte)SDLButton.SDL_BUTTON_RIGHT, x = 96, y = 54 },
        });
        // Finger places come as shares of the window, from 0 to 1, and not as pixels. SDL's id 900
        // becomes finger 0.
        Push(new SDL_Event { tfinger = new() { type = SDL_EventType.SDL_EVENT_FINGER_DOWN, fingerID = (SDL_FingerID)900, x = 0.5f, y = 0.25f } });
        Frames();
        Assert.Equal((new Vector2(1920, 1080), 960), (Screen.Size, Screen.PixelWidth));
        // 960 pixels span 1920 points, so a pixel is 2 points. Points count upwards from the
        // bottom: x = 96 * 2 = 192 and y = 1080 - 54 * 2 = 972.
        Assert.Equal(new Vector2(192, 972), Devices.Events[1].Position);
        // (10, 5) pixels become (20, -10), with y turned round as well.
        Assert.Equal(new Vector2(20, -10), Devices.Events[1].Movement);
        Assert.True(Mouse.WasPressed(MouseButton.Right));
        Assert.Equal(new Touch(0, new(960, 810), default, TouchPhase.Began), Touches.All[0]);
    }

    [Fact]
    public void Keys_keep_their_place_and_the_letter_of_the_layout()
    {
        // The key in the place of Q types an A here, as on a French layout. The engine must keep
        // both facts apart: Key from the scancode, Letter from the keycode.
        Push(new SDL_Event
        {
            key = new() { type = SDL_EventType.SDL_EVENT_KEY_DOWN, scancode = SDL_Scancode.SDL_SCANCODE_Q, key = SDL_Keycode.SDLK_A, down = true },
        });
        Push(new SDL_Event
        {
            key = new() { type = SDL_EventType.SDL_EVENT_KEY_DOWN, scancode = SDL_Scancode.SDL_SCANCODE_UP, key = SDL_Keycode.SDLK_UP, down = true },
        });
        nint text = Marshal.StringToCoTaskMemUTF8("日本語");
        Push(new SDL_Event { edit = new() { type = SDL_EventType.SDL_EVENT_TEXT_EDITING, text = (byte*)text, start = 1, length = 2 } });
        Frames();
        // The queued event holds only the pointer, so the text must stay allocated until the frame
        // has read it.
        Marshal.FreeCoTaskMem(text);
        var events = Devices.Events.ToArray();
        Assert.Equal([(Key.Q, 'a'), (Key.UpArrow, '\0')], events[..2].Select(e => (e.Key, e.Letter)));
        // Start 1 and length 2 become the range 1..3, counted in characters. In UTF-8 the three
        // characters take nine bytes.
        Assert.Equal(("日本語", 1..3), (events[2].Text, events[2].Marked));
    }

    [Fact]
    public void A_gamepad_is_found_used_and_lost()
    {
        var made = new SDL_VirtualJoystickDesc
        {
            version = (uint)sizeof(SDL_VirtualJoystickDesc), type = (ushort)SDL_JoystickType.SDL_JOYSTICK_TYPE_GAMEPAD, naxes = 6, nbuttons = 15,
        };
        var id = SDL_AttachVirtualJoystick(&made);
        Frames(2);
        var pad = Assert.Single(Gamepads.All);
        // SDL finds a joystick by id only once it has been opened, so the frames that let the
        // engine discover the pad must come first.
        var joystick = SDL_GetJoystickFromID(id);
        // The enum values serve directly as SDL's button and axis indices, so their order must
        // match SDL's.
        SDL_SetJoystickVirtualButton(joystick, (int)PadButton.West, true);
        SDL_SetJoystickVirtualAxis(joystick, (int)PadAxis.LeftY, short.MinValue);
        Frames(2);
        // SDL reports a stick pushed up as negative. The engine turns that round, and -32768
        // becomes exactly 1.
        Assert.Equal((true, 1f), (pad.IsHeld(PadButton.West), pad.Axis(PadAxis.LeftY)));
        SDL_DetachVirtualJoystick(id);
        Frames(2);
        // The object outlives the device and can still be asked, but it lets go of its buttons.
        Assert.Equal((false, false), (pad.IsConnected, pad.IsHeld(PadButton.West)));
        Assert.Empty(Gamepads.All);
    }

    [Fact]
    public void The_window_takes_sizes_cursors_and_typing()
    {
        int resized = 0;
        Screen.Resized += () => resized++;
        Screen.SetSize(800, 800, fullScreen: false);
        Frames();
        // The area in points stays the same: 1920 * 1080 = 1440 * 1440. 800 pixels therefore span
        // 1440 points, at 1.8 points a pixel.
        Assert.Equal((new Vector2(1440, 1440), 800, 1), (Screen.Size, Screen.PixelHeight, resized));
        Assert.NotEmpty(Screen.Resolutions);

        var arrow = new Texture(16, 16);
        Cursor.SetPicture(arrow, new(3, 3));
        Assert.Same(arrow, Cursor.Picture);
        Cursor.SetPicture(null);
        Typing.Begin(new Area(100, 100, 300, 40), caret: 20);
        // Asks SDL itself, so the check doesn't rest on the engine's own idea of whether typing is
        // on.
        Assert.True(SDL_TextInputActive(Screen.Window));
        Typing.End();
        Assert.False(SDL_TextInputActive(Screen.Window));
        Clipboard.Text = "für später";
        Assert.Equal("für später", Clipboard.Text);
    }

    [Fact]
    public void The_mouse_belongs_to_another_program_while_the_player_uses_that()
    {
        Push(new SDL_Event { motion = new() { type = SDL_EventType.SDL_EVENT_MOUSE_MOTION, x = 480, y = 270 } });
        Frames();
        Cursor.IsLocked = true;
        // Under the lock only the relative movement is filled in, with no place.
        Push(new SDL_Event { motion = new() { type = SDL_EventType.SDL_EVENT_MOUSE_MOTION, xrel = 300 } });
        Frames();
        Push(new SDL_Event { window = new() { type = SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST } });
        Push(new SDL_Event { window = new() { type = SDL_EventType.SDL_EVENT_WINDOW_MOUSE_LEAVE } });
        Frames();
        // The 300 from the frame before must not linger once the window has lost the focus.
        Assert.Equal(Vector2.Zero, Mouse.Delta);

        Cursor.IsLocked = false;
        Frames();
        // Unlocking may put the cursor back, but that must not appear as a movement made by the
        // player.
        Assert.DoesNotContain(Devices.Events.ToArray(), static happened => happened.Kind == InputEventKind.MouseMove);
    }
}
