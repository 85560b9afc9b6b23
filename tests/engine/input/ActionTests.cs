/*
 * Feeds simulated device events into the engine and checks what an ActionPlayer reports for
 * numbered actions: axes, presses, holds, releases and double presses. The constructor binds
 * keyboard, mouse, joystick and a custom controller to shared action numbers. A test then calls
 * `Do`, which sends events and runs a frame, and reads the player before the next `Do`, because
 * presses and mouse movement last a single frame. Held keys and sticks carry over from one `Do` to
 * the next, so the order of the steps matters.
 */
using System.Numerics;

namespace Tamsel.Engine.Tests;

public class ActionTests : EngineTest
{
    /// <summary>
    /// Bindings with the same number feed the same action, whatever device they belong to.
    /// </summary>
    private const int MoveX = 0, MoveY = 1, LookX = 8, Back = 12, Jump = 29, Zoom = 46;
    /// <summary>
    /// Movement is shared by the keyboard and the joystick map, so switching it off silences both.
    /// </summary>
    private const int Gameplay = 1, Interface = 2, Movement = 3;

    private readonly ActionPlayer _player;
    /// <summary>
    /// Emptied at the start of `Do`, so it holds only the presses reported since the latest call
    /// began.
    /// </summary>
    private readonly List<int> _pressed = [];

    public ActionTests()
    {
        // The player is fetched while nothing is set up yet, and this same object must work with
        // the maps that `Use` brings in afterwards.
        _player = ActionInput.Player(0);
        Assert.False(ActionInput.IsReady);
        ActionInput.Use(new ActionSetup
        {
            CustomControllers = [new() { Source = 0, Name = "VirtualControls" }],
            Maps =
            [
                new()
                {
                    Controller = ControllerKind.Keyboard, Category = Movement,
                    Bindings =
                    [
                        new() { Action = MoveX, Key = Key.D }, new() { Action = MoveX, Key = Key.A, Negative = true },
                        new() { Action = MoveY, Key = Key.W }, new() { Action = MoveY, Key = Key.S, Negative = true },
                        new() { Action = Jump, Key = Key.Space },
                    ],
                },
                new() { Controller = ControllerKind.Keyboard, Category = Interface, Bindings = [new() { Action = Back, Key = Key.Escape }] },
                new() { Controller = ControllerKind.Mouse, Category = Gameplay, Bindings = [new() { Action = LookX, Mouse = MouseInput.MoveX }] },
                new()
                {
                    Controller = ControllerKind.Joystick, Category = Movement,
                    Bindings =
                    [
                        new() { Action = MoveX, Pad = PadInput.LeftX }, new() { Action = MoveY, Pad = PadInput.LeftY },
                        new() { Action = Jump, Pad = PadInput.South }, new() { Action = Jump, Pad = PadInput.RightTrigger },
                    ],
                },
                new() { Controller = ControllerKind.Custom, Source = 0, Category = Gameplay, Bindings = [new() { Action = Zoom, Element = 12 }] },
            ],
        });
        _player.ActionPressed += _pressed.Add;
    }

    /// <summary>
    /// Events passed in one call fall into the same frame, so a key that goes down and up in one
    /// call is a tap shorter than a frame.
    /// </summary>
    private void Do(params InputEvent[] happened)
    {
        _pressed.Clear();
        foreach (var one in happened)
            Devices.Send(one);
        Frames();
    }

    private (bool Pressed, bool Held, bool Released) JumpState => (_player.WasPressed(Jump), _player.IsHeld(Jump), _player.WasReleased(Jump));

    [Fact]
    public void Keys_mouse_and_sticks_steer_the_same_axes()
    {
        // A is the negative key of MoveX, hence -1. The mouse movement of 30 arrives on LookX as
        // 30 * 0.05 = 1.5.
        Do(InputEvent.KeyDown(Key.W), InputEvent.KeyDown(Key.A), InputEvent.MouseBy(new(30, 0)));
        Assert.Equal((new Vector2(-1, 1), 1.5f), (_player.Axes(MoveX, MoveY), _player.Axis(LookX)));

        // The stick's full 1 joins the held W, yet MoveY stays at 1 and doesn't grow to 2. LookX
        // drops to 0 because this frame brought no mouse movement.
        Do(InputEvent.PadAdded(3, "Pad"), InputEvent.PadMove(3, PadAxis.LeftY, 1));
        Assert.Equal((new Vector2(-1, 1), 0f), (_player.Axes(MoveX, MoveY), _player.Axis(LookX)));
        Do(InputEvent.KeyUp(Key.W), InputEvent.KeyUp(Key.A), InputEvent.PadMove(3, PadAxis.LeftY, -0.5f));
        Assert.InRange(_player.Axis(MoveY), -0.5f, -0.4f);
        // A stick that nobody touches still reports small values.
        Do(InputEvent.PadMove(3, PadAxis.LeftY, 0.1f), InputEvent.PadMove(3, PadAxis.LeftX, -0.05f));
        // 0.1 and -0.05 lie inside the dead zone and must read as exactly zero, not merely as
        // something small.
        Assert.Equal(Vector2.Zero, _player.Axes(MoveX, MoveY));
    }

    [Fact]
    public void A_press_is_reported_once_whatever_it_came_from()
    {
        Do(InputEvent.KeyDown(Key.Space), InputEvent.KeyDown(Key.Escape), InputEvent.PadAdded(3, "Pad"));
        // Sorted downwards, 29 before 12, so the check doesn't depend on which of the two presses
        // was reported first.
        Assert.Equal([Jump, Back], _pressed.Order().Reverse());
        Assert.Equal((true, true, false), JumpState);
        // Space already holds the action down, so a second source adds no new press.
        Do(InputEvent.PadDown(3, PadButton.South));
        Assert.Equal((false, true, false), JumpState);
        // South still holds the action. The release is reported only when the last source lets go.
        Do(InputEvent.KeyUp(Key.Space));
        Assert.Equal((false, true, false), JumpState);
        Do(InputEvent.PadUp(3, PadButton.South));
        Assert.Equal((false, false, true), JumpState);
        // The trigger is an axis used as a button: 0.8 counts as down, and easing off to 0.7 keeps
        // it down without a new press.
        Do(InputEvent.PadMove(3, PadAxis.RightTrigger, 0.8f));
        Assert.Equal((true, true, false), JumpState);
        Do(InputEvent.PadMove(3, PadAxis.RightTrigger, 0.7f));
        Assert.Equal((false, true, false), JumpState);
        // The trigger is let go in a frame of its own, so the tap that follows starts from an
        // action that is up.
        Do(InputEvent.PadMove(3, PadAxis.RightTrigger, 0));
        Do(InputEvent.KeyDown(Key.Space), InputEvent.KeyUp(Key.Space));
        Assert.Equal((true, false, true), JumpState);
        Assert.Equal([Jump], _pressed);
    }

    [Fact]
    public void Two_quick_presses_are_a_double_press()
    {
        var doubles = new List<bool>();
        foreach (float pause in new[] { 0f, 0.1f, 0.1f, 0.1f, 1 })
        {
            // At 0.02 seconds a frame the pauses become 0, 5, 5, 5 and 50 frames.
            Frames((int)(pause / 0.02f));
            Do(InputEvent.KeyDown(Key.Space), InputEvent.KeyUp(Key.Space));
            doubles.Add(_player.WasDoublePressed(Jump));
        }
        // The second press completes a pair and uses it up, so the third starts afresh and the
        // fourth completes the next pair. The fifth comes a second later, which is too late.
        Assert.Equal([false, true, false, true, false], doubles);
    }

    [Fact]
    public void A_category_switched_off_lets_nothing_through_and_comes_back_quietly()
    {
        Do(InputEvent.KeyDown(Key.W), InputEvent.KeyDown(Key.Space));
        _player.EnableMaps(Movement, false);
        Do(InputEvent.PadAdded(3, "Pad"), InputEvent.PadDown(3, PadButton.South));
        // Space is still down, but losing its map ends the jump with a release. South belongs to
        // the same category and can't start it again.
        Assert.Equal((Vector2.Zero, (false, false, true)), (_player.Axes(MoveX, MoveY), JumpState));
        Do(InputEvent.KeyDown(Key.Escape));
        Assert.Equal([Back], _pressed);

        // Keys that are still held move the creature again, but don't count as newly pressed.
        _player.EnableMaps(Movement, true);
        Do();
        Assert.Equal((1f, (false, true, false)), (_player.Axis(MoveY), JumpState));
        Assert.Empty(_pressed);
    }

    [Fact]
    public void Another_key_can_be_bound_and_a_single_axis_switched_off()
    {
        // The joystick map has a Jump too, but the keyboard map comes first. The binding is
        // changed in place, without another call of `Use`.
        _player.Maps.First(map => map.Find(Jump) is not null).Find(Jump)!.Key = Key.J;
        _player.Maps.First(map => map.Controller == ControllerKind.Mouse).Bindings[0].Enabled = false;
        Do(InputEvent.KeyDown(Key.Space), InputEvent.MouseBy(new(30, 0)));
        // With its binding enabled, the same mouse movement would give 1.5.
        Assert.Equal((false, 0f), (_player.IsHeld(Jump), _player.Axis(LookX)));
        Do(InputEvent.KeyDown(Key.J));
        Assert.True(_player.WasPressed(Jump));
    }

    [Fact]
    public void Gamepads_come_go_and_can_be_taken_away()
    {
        var heard = new List<string>();
        // The handlers note the player's gamepad count at the moment they are called, which shows
        // when the list changes relative to the events.
        Gamepads.Connected += pad => heard.Add($"+{pad} {_player.Gamepads.Count}");
        Gamepads.Disconnecting += pad => heard.Add($"?{pad} {_player.Gamepads.Count}");
        Gamepads.Disconnected += pad => heard.Add($"-{pad} {_player.Gamepads.Count}");

        Do(InputEvent.PadAdded(1, "One"), InputEvent.PadAdded(2, "Two"), InputEvent.PadDown(2, PadButton.South));
        Assert.True(_player.IsHeld(Jump));
        Do(InputEvent.PadRemoved(2));
        // The lost pad was the one holding Jump, so its removal counts as letting go.
        Assert.Equal((false, false, true), JumpState);
        // The pad is still listed during Disconnecting and gone by Disconnected.
        Assert.Equal(["+One 1", "+Two 2", "?Two 2", "-Two 1"], heard);

        Gamepads.Remove(1);
        // The device keeps sending after `Remove`, and its events must no longer reach the player.
        Do(InputEvent.PadDown(1, PadButton.South));
        Assert.Equal((false, 0), (_player.IsHeld(Jump), _player.Gamepads.Count));
        Do(InputEvent.PadRemoved(1), InputEvent.PadAdded(4, "One again"), InputEvent.PadDown(4, PadButton.South));
        Assert.True(_player.WasPressed(Jump));
    }

    [Fact]
    public void A_custom_controller_holds_only_what_is_written_in_the_frame()
    {
        float pinch = 0.4f;
        // Writes nothing when `pinch` is 0, so the axis can return to 0 only if the controller
        // forgets the value of the frame before.
        void Feed()
        {
            if (pinch != 0)
                _player.CustomController(0)!.SetAxis(12, pinch);
        }
        ActionInput.ReadingSources += Feed;
        Do();
        Assert.Equal(0.4f, _player.Axis(Zoom));
        pinch = 0;
        Do();
        Assert.Equal(0, _player.Axis(Zoom));
    }

    [Fact]
    public void Reading_actions_allocates_nothing()
    {
        Do(InputEvent.KeyDown(Key.W), InputEvent.PadAdded(1, "Pad"), InputEvent.PadDown(1, PadButton.South));
        // Gives buffers and other first-time allocations a chance to happen before the
        // measurement.
        Frames(20);
        long before = GC.GetAllocatedBytesForCurrentThread();
        for (int i = 0; i < 100; i++)
        {
            // Sent directly, because `Do` would allocate an array for its parameters and spoil the
            // count.
            Devices.Send(InputEvent.MouseBy(Vector2.One));
            Frames();
        }
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }
}
