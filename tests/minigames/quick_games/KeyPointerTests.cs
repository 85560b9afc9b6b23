namespace Tamsel.QuickGames.Tests;

/// <summary>Games that are made for the mouse, played without one.</summary>
public class KeyPointerTests : GameTest
{
    [Fact]
    public void Keys_move_the_pointer_and_press_its_button()
    {
        new SceneObject("Game").Add<KeyPointer>();
        Hand.PointAt(new Vector2(100, 100));
        Frames();
        Hand.Hold(Key.D);
        Run(0.5f);
        Hand.LetGo(Key.D);
        Frames(2);
        Assert.InRange(Mouse.Position.X, 150, 1000);
        Assert.Equal(100, Mouse.Position.Y);

        // On slow frames, a key can be pressed and let go within one frame. Players still aim with it.
        float x = Mouse.Position.X;
        Hand.Hold(Key.D);
        Hand.LetGo(Key.D);
        Frame(0.2f);
        Frames(2);
        Assert.InRange(Mouse.Position.X, x + 2, x + 20);
        Hand.Hold(Key.E);
        Hand.LetGo(Key.E);
        int clicks = 0;
        for (int i = 0; i < 5; i++)
        {
            Frames();
            clicks += Mouse.WasPressed(MouseButton.Left) ? 1 : 0;
        }
        Assert.Equal((1, false), (clicks, Mouse.IsHeld(MouseButton.Left)));
    }

    [Theory, InlineData(true), InlineData(false)]
    public void Players_who_click_with_a_gamepad_or_key_still_count_as_using_it(bool isGamepad)
    {
        ConnectGamepad();
        StartGame();
        new SceneObject("Game").Add<KeyPointer>();
        Hand.Push(PadAxis.LeftY, 1);
        Frames(2);
        // Old sticks don't come back to the middle.
        Hand.Push(PadAxis.LeftY, 0.3f);
        Frames(2);
        Assert.True(Cursor.IsResting);
        if (isGamepad)
            Hand.Hold(PadButton.RightShoulder);
        else
            Hand.Hold(Key.E);
        Frames(3);
        Assert.Equal((true, isGamepad, false), (Mouse.IsHeld(MouseButton.Left), ControlHint.ShowsGamepad, Cursor.IsResting));
        Hand.LetGo(PadButton.RightShoulder);
        Hand.LetGo(Key.E);
        Frames(2);

        // They see which button of the next window is selected.
        UI_Window_OkPopup.OpenWindow("Title", "Message");
        Until(static () => CoreWindowManager.GetFocusedWindow() is UI_Window_OkPopup);
        Assert.Equal(("OkButton", true), (Focus.Selected.OrNull()?.Name, Focus.IsMarked));
    }
}
