/*
 * Drives the running game with simulated key presses and checks what the input manager passes on:
 * which listener an action reaches, and when movement stops and returns. Both tests start the game
 * first, because they take the manager's instance from it. The second test keeps W down
 * throughout, so the move vector shows directly whether input gets through.
 */
using Tamsel.Ui.Tests;

namespace Tamsel.Input.Tests;

public class InputTests : UiTest
{
    [Fact]
    public void Only_the_latest_listener_gets_the_action()
    {
        StartGame();
        var input = TamselInputManager.instance!;
        var told = new List<string>();
        void Window() => told.Add("window");
        void Popup() => told.Add("popup");
        input.RegisterAction(InputMapConsts.UIBack, Window);
        input.RegisterAction(InputMapConsts.UIBack, Popup);
        Press(Key.Escape);
        input.UnregisterAction(InputMapConsts.UIBack, Popup);
        Run(BackButtonHandler.BackButtonMinimumTime);
        Press(Key.Escape);
        Assert.Equal(["popup", "window"], told);
    }

    [Fact]
    public void Requests_are_counted_and_actions_come_back_a_moment_later()
    {
        StartGame();
        var input = TamselInputManager.instance!;
        Devices.Send(InputEvent.KeyDown(Key.W));
        Frames();
        Assert.Equal(1, input.GetMoveVector().Y);

        Send(true, exclude: true);
        Assert.False(GameplayIsOn);
        Assert.Equal(1, input.GetMoveVector().Y);
        Send(false, exclude: true);

        // Two requests to disable and one to enable leave one open (2 - 1 = 1), so movement is
        // still 0 after half a second. The next one closes the last request, yet two frames later
        // gameplay is still off.
        Send(true);
        Send(true);
        Send(false);
        Run(0.5f);
        Assert.Equal(0, input.GetMoveVector().Y);
        Send(false);
        Frames(2);
        Assert.False(GameplayIsOn);
        Send(true); // disabled again before the keys are back
        Run(0.5f);
        Assert.False(GameplayIsOn);
        Send(false);
        Send(false); // enabled once more than disabled
        Run(0.5f);
        Assert.True(GameplayIsOn);
        Assert.Equal(1, input.GetMoveVector().Y);

        static void Send(bool disable, bool exclude = false) =>
            CoreMessageManager.SendMessage(new DisableGameplayActionCategoryMessage(disable, exclude));
    }
}
