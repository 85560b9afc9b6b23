/*
 * Checks the question that appears when a gamepad is connected or lost, and what the game does
 * with the answer. Events are sent through Devices, and Asks is polled with Until because the
 * window opens and closes over several frames. Pads are told apart by their number, so the first
 * test can refuse pad 1 and then go on with pad 2.
 */
namespace Tamsel.CameraInput.Tests;

public class ControllerTests : GameTest
{
    /// <summary>
    /// Already true while the window is opening, and false if there is no such window.
    /// </summary>
    private static bool Asks => CoreWindowManager.GetWindow<UI_Window_ControllerChangedPrompt>().OrNull() is { IsOpenOrOpening: true };

    [Fact]
    public void A_gamepad_is_asked_about_and_can_be_left_alone()
    {
        StartGame();
        var onlyWithPad = new SceneObject("Hint");
        onlyWithPad.Add<JoystickOnly>();
        Assert.False(onlyWithPad.Active);

        Devices.Send(InputEvent.PadAdded(1, "Pad"));
        Until(() => Asks);
        Assert.True(onlyWithPad.Active);
        Assert.False(TamselInputManager.instance!.ControlsEnabled);
        Press("KeepKeyboardButton");
        Until(() => !Asks);
        Assert.True(TamselInputManager.instance.ControlsEnabled);
        Assert.False(TamselInputManager.instance.IsUsingJoystick);
        Assert.False(onlyWithPad.Active);
        // The player kept the keyboard, so neither a button nor a fully pushed stick of this pad
        // may reach the game.
        Devices.Send(InputEvent.PadDown(1, PadButton.South));
        Devices.Send(InputEvent.PadMove(1, PadAxis.LeftX, 1));
        Frames();
        Assert.False(Devices.AnyPressed);
        Assert.Equal((false, 0), (GameKeys.Act.IsHeld, GameKeys.Sideways));

        Devices.Send(InputEvent.PadRemoved(1)); // was never used, so nothing happens
        Run(0.5f);
        Assert.False(Asks);
        Devices.Send(InputEvent.PadAdded(2, "Pad"));
        Until(() => Asks);
        Devices.Send(InputEvent.PadRemoved(2)); // removed before the player answers the question
        Until(() => !Asks);
        Assert.False(onlyWithPad.Active);
    }

    [Fact]
    public void A_gamepad_that_comes_back_at_once_leaves_no_question()
    {
        StartGame();
        Devices.Send(InputEvent.PadAdded(1, "Pad"));
        Press("GoOnButton");
        Run(1);
        // Both events are sent with no frame between them, so the game meets the loss and the
        // return together.
        Devices.Send(InputEvent.PadRemoved(1));
        Devices.Send(InputEvent.PadAdded(1, "Pad"));
        Run(1);
        Assert.False(Asks);
        Assert.True(TamselInputManager.instance!.ControlsEnabled);
        Devices.Send(InputEvent.PadRemoved(1));
        Until(() => Asks);
        // Asks turns true before the window has fully opened, so this gives it time before Escape
        // is pressed.
        Run(1);
        Press(Key.Escape);
        Until(() => !Asks, what: "Escape to close the question");
    }
}
