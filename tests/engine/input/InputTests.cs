/*
 * Checks the raw state of keyboard, mouse, touches and focus after simulated events, without any
 * action bindings in between. `Do` queues events and runs a frame, after which the static classes
 * Keyboard, Mouse, Touches and Devices describe that frame. Presses, releases and movement belong
 * to one frame, while held keys and positions last, so several tests use an empty or separate `Do`
 * to let a frame pass.
 */
using System.Numerics;

namespace Tamsel.Engine.Tests;

public class InputTests : EngineTest
{
    private void Do(params InputEvent[] happened)
    {
        foreach (var one in happened)
            Devices.Send(one);
        Frames();
    }

    [Fact]
    public void Keys_are_pressed_for_one_frame_and_held_until_let_go()
    {
        Do(InputEvent.KeyDown(Key.W));
        Assert.Equal((true, true, false), (Keyboard.WasPressed(Key.W), Keyboard.IsHeld(Key.W), Keyboard.WasReleased(Key.W)));
        // A second key down without a key up is what a held key sends. It is marked as a repeat
        // and must not count as a new press.
        Do(InputEvent.KeyDown(Key.W));
        Assert.Equal((false, true, true), (Keyboard.WasPressed(Key.W), Keyboard.IsHeld(Key.W), Devices.Events[0].IsRepeat));
        Do(InputEvent.KeyUp(Key.W));
        Assert.Equal((false, false, true), (Keyboard.WasPressed(Key.W), Keyboard.IsHeld(Key.W), Keyboard.WasReleased(Key.W)));

        // A tap can be shorter than a frame.
        Do(InputEvent.KeyDown(Key.Space), InputEvent.KeyUp(Key.Space));
        Assert.Equal((true, false, true, true),
            (Keyboard.WasPressed(Key.Space), Keyboard.IsHeld(Key.Space), Keyboard.WasReleased(Key.Space), Devices.AnyPressed));
        // An empty frame ends the press and the release of the tap.
        Do();
        Assert.Equal((false, false), (Devices.AnyPressed, Devices.AnyHeld));
    }

    [Fact]
    public void Typed_keys_arrive_in_order_with_their_modifiers()
    {
        Do(InputEvent.Typed("a"), InputEvent.KeyDown(Key.Backspace), InputEvent.Typed("é"), InputEvent.KeyDown(Key.LeftShift),
            InputEvent.KeyDown(Key.LeftArrow));
        var events = Devices.Events.ToArray();
        // Typed text and key presses share one list in the order they were sent. Only typed
        // entries carry text, so the keys show up as null.
        Assert.Equal(["a", null, "é", null, null], events.Select(e => e.Text));
        Assert.Equal(KeyModifiers.None, events[1].Modifiers);
        // Shift went down earlier in the same frame, so modifiers follow the order of the events
        // and not the state at the frame's start or end.
        Assert.Equal(KeyModifiers.Shift, events[4].Modifiers);
    }

    [Fact]
    public void A_locked_cursor_stays_while_the_movement_goes_on()
    {
        // Sets the starting place in a frame of its own, so the next delta is measured from (100,
        // 200).
        Do(InputEvent.MouseTo(new(100, 200)));
        Do(InputEvent.MouseTo(new(130, 190)), InputEvent.MouseTo(new(140, 190)), InputEvent.Turn(new(0, 2)));
        // Movements within a frame add up: (30, -10) and (10, 0) give (40, -10). The wheel's 2
        // becomes 0.2 on the axis.
        Assert.Equal((new Vector2(140, 190), new Vector2(40, -10), 0.2f), (Mouse.Position, Mouse.Delta, Mouse.WheelAxis));

        Cursor.IsLocked = true;
        Do(InputEvent.MouseTo(new(150, 190)));
        // The delta is measured from the last reported 150, giving 20, although the visible
        // position stays at 140.
        Do(InputEvent.MouseTo(new(170, 190)));
        Assert.Equal((new Vector2(140, 190), new Vector2(20, 0)), (Mouse.Position, Mouse.Delta));
        Cursor.IsLocked = false;
        Do(InputEvent.MouseBy(new(1, 0)));
        // After unlocking, the position goes on from where it was locked, 140 + 1, and not from
        // the 170 reported meanwhile.
        Assert.Equal(new Vector2(141, 190), Mouse.Position);
        Do();
        Assert.Equal((Vector2.Zero, 0f), (Mouse.Delta, Mouse.WheelAxis));
    }

    [Fact]
    public void Nothing_stays_held_when_the_window_loses_the_keys()
    {
        Do(InputEvent.KeyDown(Key.W), InputEvent.MouseDown(MouseButton.Right), InputEvent.PadAdded(7, "Pad"), InputEvent.PadDown(7, PadButton.South));
        Assert.True(Attention.IsFocused);
        Do(InputEvent.Focus(false));
        // AnyHeld covers the key, the mouse button and the pad button at once. Losing the focus
        // releases them in that same frame.
        Assert.Equal((false, false, true), (Attention.IsFocused, Devices.AnyHeld, Mouse.WasReleased(MouseButton.Right)));
        // The release of the key arrives after the focus was lost, and is ignored.
        Do(InputEvent.KeyUp(Key.W));
        Assert.False(Keyboard.WasReleased(Key.W));
    }

    [Fact]
    public void Fingers_keep_their_place_and_the_first_one_is_the_mouse()
    {
        Do(InputEvent.TouchDown(0, new(100, 100)));
        Do(InputEvent.TouchDown(1, new(200, 100)));
        // Finger 1 is sent first, yet the list below keeps finger 0 in front.
        Do(InputEvent.TouchMove(1, new(260, 100)), InputEvent.TouchMove(0, new(90, 100)));
        Assert.Equal([new(0, new(90, 100), new(-10, 0), TouchPhase.Moved), new(1, new(260, 100), new(60, 0), TouchPhase.Moved)],
            Touches.All.ToArray());
        Assert.Equal((new Vector2(90, 100), true, true), (Mouse.Position, Mouse.IsHeld(MouseButton.Left), Mouse.FollowsTouch));
        Do(InputEvent.TouchUp(0));
        // A lifted finger stays listed for one more frame with the phase Ended, so the count is
        // still 2.
        Assert.Equal((2, TouchPhase.Ended, true), (Touches.Count, Touches.All[0].Phase, Mouse.WasReleased(MouseButton.Left)));
        Do(InputEvent.TouchMove(1, new(300, 100)));
        // The remaining finger doesn't take over the mouse, which stays where the first one left
        // it.
        Assert.Equal((1, new Vector2(90, 100)), (Touches.Count, Mouse.Position));
    }
}
