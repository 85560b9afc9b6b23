/*
 * Feeds Devices.Send with what SDL reports, one Translate call for one SDL event. Start sets up
 * SDL and the keyboard layout lookup, and Stop undoes this. Between them, two pieces of state live
 * on across calls: the gamepads opened so far, and the slots that turn SDL's finger ids into small
 * numbers. Positions are converted on the way to points with y growing upwards, so later code
 * doesn't meet SDL's downward axis.
 */
using System.Numerics;
using SDL;

namespace Tamsel.Engine;

/// <summary>Translates the system's events of keyboard, mouse, touch screen and gamepads into <see cref="InputEvent"/>.</summary>
internal sealed unsafe class SystemInput
{
    /// <summary>
    /// Opened gamepads by SDL's id. The handles are kept as nint because C# doesn't allow pointers
    /// as type arguments. This class owns them and must close them.
    /// </summary>
    private readonly Dictionary<SDL_JoystickID, nint> _pads = [];
    /// <summary>
    /// The index is the finger number sent to Devices; null marks a slot that is free for the next
    /// finger.
    /// </summary>
    private readonly List<SDL_FingerID?> _fingers = [];

    internal void Start()
    {
        // Devices already moves the mouse with the first finger. Without these hints the system would send that movement again.
        SDL3.SDL_SetHint(SDL3.SDL_HINT_TOUCH_MOUSE_EVENTS, "0"u8);
        SDL3.SDL_SetHint(SDL3.SDL_HINT_MOUSE_TOUCH_EVENTS, "0"u8);
        // The cast works because Key and SDL's scancodes both use the USB usage codes. Asking
        // without modifiers gives the plain character, not the shifted one.
        Keyboard.Layout = static key => LetterOf(SDL3.SDL_GetKeyFromScancode((SDL_Scancode)key, SDL_Keymod.SDL_KMOD_NONE, false));
        // A failure here only costs the gamepads. Keyboard, mouse and touch go on working.
        if (!SDL3.SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_GAMEPAD))
            Log.Warning($"Gamepads can't be used: {SDL3.SDL_GetError()}");
    }

    internal void Stop()
    {
        Keyboard.Layout = null;
        // The handles are closed before the gamepad subsystem shuts down below. No PadRemoved
        // events are sent for them.
        foreach (nint pad in _pads.Values)
            SDL3.SDL_CloseGamepad((SDL_Gamepad*)pad);
        _pads.Clear();
        _fingers.Clear();
        SDL3.SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_GAMEPAD);
    }

    internal void Translate(in SDL_Event e)
    {
        // Event types without a case are ignored.
        switch (e.Type)
        {
            // Keys without a known position can't be told apart.
            case SDL_EventType.SDL_EVENT_KEY_DOWN or SDL_EventType.SDL_EVENT_KEY_UP when e.key.scancode == SDL_Scancode.SDL_SCANCODE_UNKNOWN:
                break;
            case SDL_EventType.SDL_EVENT_KEY_DOWN:
                var pressed = InputEvent.KeyDown((Key)e.key.scancode, LetterOf(e.key.key));
                // While Typing is on, the text arrives as an event of its own, so Character stays
                // empty.
                Devices.Send(Typing.IsOn ? pressed : pressed with { Character = TypedBy(e.key) });
                break;
            case SDL_EventType.SDL_EVENT_KEY_UP:
                Devices.Send(InputEvent.KeyUp((Key)e.key.scancode));
                break;
            case SDL_EventType.SDL_EVENT_TEXT_INPUT:
                Devices.Send(InputEvent.Typed(e.text.GetText() ?? ""));
                break;
            case SDL_EventType.SDL_EVENT_TEXT_EDITING:
                string text = e.edit.GetText() ?? "";
                Devices.Send(InputEvent.Composing(text, MarkedPart(text, e.edit.start, e.edit.length)));
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_MOTION:
                // A locked cursor has no meaningful position, so only the relative movement is
                // sent and Place stays null.
                Devices.Send(Cursor.IsLocked
                    ? InputEvent.MouseBy(Screen.MovementFromWindow(e.motion.xrel, e.motion.yrel))
                    : InputEvent.MouseTo(Screen.FromWindow(e.motion.x, e.motion.y)));
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN or SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP:
                if (ButtonOf(e.button.Button) is { } button)
                {
                    var sent = e.Type == SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN ? InputEvent.MouseDown(button) : InputEvent.MouseUp(button);
                    // The place goes along so that the press counts where it happened, even if no
                    // motion event came before it.
                    Devices.Send(sent with { Place = Screen.FromWindow(e.button.x, e.button.y) });
                }
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_WHEEL:
                Devices.Send(InputEvent.Turn(new Vector2(e.wheel.x, e.wheel.y)));
                break;
            // A locked cursor stays in place. The mouse only leaves because the player has gone to another program.
            case SDL_EventType.SDL_EVENT_WINDOW_MOUSE_LEAVE when !Cursor.IsLocked:
                Devices.Send(InputEvent.MouseTo(JustOutside(Mouse.Position)));
                break;
            case SDL_EventType.SDL_EVENT_FINGER_DOWN or SDL_EventType.SDL_EVENT_FINGER_MOTION
                or SDL_EventType.SDL_EVENT_FINGER_UP or SDL_EventType.SDL_EVENT_FINGER_CANCELED:
                TranslateFinger(e.tfinger);
                break;
            case SDL_EventType.SDL_EVENT_GAMEPAD_ADDED:
                AddPad(e.gdevice.which);
                break;
            case SDL_EventType.SDL_EVENT_GAMEPAD_REMOVED:
                // Only gamepads that AddPad has opened are in the dictionary, so one that failed
                // to open causes no PadRemoved.
                if (_pads.Remove(e.gdevice.which, out nint gone))
                {
                    SDL3.SDL_CloseGamepad((SDL_Gamepad*)gone);
                    Devices.Send(InputEvent.PadRemoved((int)e.gdevice.which));
                }
                break;
            case SDL_EventType.SDL_EVENT_GAMEPAD_BUTTON_DOWN:
                Devices.Send(InputEvent.PadDown((int)e.gbutton.which, (PadButton)e.gbutton.button));
                break;
            case SDL_EventType.SDL_EVENT_GAMEPAD_BUTTON_UP:
                Devices.Send(InputEvent.PadUp((int)e.gbutton.which, (PadButton)e.gbutton.button));
                break;
            case SDL_EventType.SDL_EVENT_GAMEPAD_AXIS_MOTION:
                // Dividing by 32767 brings the raw value to about -1 to 1. A stick pulled fully
                // down reports 32767 on its Y axis and is sent as -1. Triggers keep their sign.
                var axis = (PadAxis)e.gaxis.axis;
                // The system's stick values grow downwards, ours upwards.
                float value = e.gaxis.value / 32767f * (axis is PadAxis.LeftY or PadAxis.RightY ? -1 : 1);
                Devices.Send(InputEvent.PadMove((int)e.gaxis.which, axis, value));
                break;
        }
    }

    /// <summary>
    /// SDL reports buttons and axes only for gamepads that are open, so a new one is opened before
    /// it is announced.
    /// </summary>
    private void AddPad(SDL_JoystickID id)
    {
        // A gamepad announced twice must not be opened again: the second handle would have no
        // place, as Add throws on a known id.
        if (_pads.ContainsKey(id))
            return;
        var pad = SDL3.SDL_OpenGamepad(id);
        if (pad is null)
        {
            Log.Warning($"A gamepad was plugged in but can't be used: {SDL3.SDL_GetError()}");
            return;
        }
        _pads.Add(id, (nint)pad);
        Devices.Send(InputEvent.PadAdded((int)id, SDL3.SDL_GetGamepadName(pad) ?? "Gamepad"));
    }

    private void TranslateFinger(in SDL_TouchFingerEvent touch)
    {
        // This is -1 for an id without a slot. Movement and lifting of such a finger are dropped
        // below.
        int finger = _fingers.IndexOf(touch.fingerID);
        // SDL gives fractions of the window, with y from the top. In a window 800 points high, a y
        // of 0.25 becomes 600.
        var point = new Vector2(touch.x * Screen.Width, (1 - touch.y) * Screen.Height);
        if (touch.type == SDL_EventType.SDL_EVENT_FINGER_DOWN)
        {
            // The lowest free slot is taken, and the list grows only if there is none. If fingers
            // 0 and 1 are down and 0 is lifted, the next finger becomes 0 while the other remains
            // 1.
            finger = _fingers.IndexOf(null);
            if (finger < 0)
            {
                finger = _fingers.Count;
                _fingers.Add(null);
            }
            _fingers[finger] = touch.fingerID;
            Devices.Send(InputEvent.TouchDown(finger, point));
        }
        else if (finger >= 0 && touch.type == SDL_EventType.SDL_EVENT_FINGER_MOTION)
        {
            Devices.Send(InputEvent.TouchMove(finger, point));
        }
        else if (finger >= 0)
        {
            // Frees the number for the next finger. The list doesn't shrink, since that would
            // renumber fingers still down.
            _fingers[finger] = null;
            Devices.Send(InputEvent.TouchUp(finger) with { Place = point, IsCanceled = touch.type == SDL_EventType.SDL_EVENT_FINGER_CANCELED });
        }
    }

    /// <summary>A point just beyond the nearest edge of the window, so that no element is under the mouse any more.</summary>
    private static Vector2 JustOutside(Vector2 last)
    {
        // The distance to the nearer edge on each axis. In a window of 1000 by 800, (950, 400)
        // leaves room of 50 and 400, so the result is (1001, 400).
        var room = Vector2.Min(last, Screen.Size - last);
        return room.X < room.Y
            ? last with { X = last.X < Screen.Width / 2 ? -1 : Screen.Width + 1 }
            : last with { Y = last.Y < Screen.Height / 2 ? -1 : Screen.Height + 1 };
    }

    /// <summary>
    /// Null for further buttons, whose events are then dropped.
    /// </summary>
    private static MouseButton? ButtonOf(SDLButton button) => button switch
    {
        SDLButton.SDL_BUTTON_LEFT => MouseButton.Left,
        SDLButton.SDL_BUTTON_RIGHT => MouseButton.Right,
        SDLButton.SDL_BUTTON_MIDDLE => MouseButton.Middle,
        SDLButton.SDL_BUTTON_X1 => MouseButton.Back,
        SDLButton.SDL_BUTTON_X2 => MouseButton.Forward,
        _ => null,
    };

    /// <summary>The character on the key. Keys that type nothing have codes from 2^30 up and return none.</summary>
    private static char LetterOf(SDL_Keycode key) => (uint)key is >= ' ' and < 0xFFFF ? char.ToLowerInvariant((char)key) : default;

    private static char TypedBy(in SDL_KeyboardEvent pressed)
    {
        // With one of these modifiers held, the key is a shortcut and types nothing.
        if ((pressed.mod & (SDL_Keymod.SDL_KMOD_CTRL | SDL_Keymod.SDL_KMOD_ALT | SDL_Keymod.SDL_KMOD_GUI)) != 0)
            return default;
        // Shift and Caps Lock are passed on here, so Shift with A gives a capital letter, unlike
        // LetterOf.
        uint typed = (uint)SDL3.SDL_GetKeyFromScancode(pressed.scancode, pressed.mod, false);
        // Control characters such as Enter, Tab and Delete (0x7F) don't count as typed.
        return typed is >= ' ' and < 0xFFFF and not 0x7F ? (char)typed : default;
    }

    /// <summary>Converts the marked part to C# indexes: the system counts characters, C# counts rare ones as two.</summary>
    private static Range MarkedPart(string text, int start, int length)
    {
        // A negative start means that nothing is marked. The result is an empty range at the end.
        if (start < 0)
            return text.Length..text.Length;
        // If the text begins with a character that takes two chars, a start of 1 and a length of 1
        // give 2..3.
        int from = Skip(text, 0, start);
        return from..Skip(text, from, Math.Max(0, length));
    }

    /// <summary>
    /// Moves an index on by whole characters, taking a surrogate pair as one. It stops at the end
    /// of the text, so counts that are too large still give a valid index.
    /// </summary>
    private static int Skip(string text, int at, int characters)
    {
        for (; characters > 0 && at < text.Length; characters--)
            at += char.IsHighSurrogate(text[at]) && at + 1 < text.Length ? 2 : 1;
        return at;
    }
}
