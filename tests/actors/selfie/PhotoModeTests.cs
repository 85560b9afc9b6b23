namespace Tamsel.Actors.Tests;

public class PhotoModeTests : WorldTest
{
    private static UI_Window_SelfieMode? Window => CoreWindowManager.GetWindow<UI_Window_SelfieMode>();

    [Fact]
    public void The_tools_can_be_reached_in_both_views()
    {
        Arrive();
        UI_Window_SelfieMode.OpenWindow();
        Until(() => Window.OrNull() is { IsOpen: true });
        foreach (bool isFirstPerson in new[] { true, false })
        {
            // Real clicks last some frames.
            Until(() => KxButton.AcceptsClicks && Hand.PointAt("EyesButton"), what: "the button");
            Hand.Hold(MouseButton.Left);
            Frames(5);
            Hand.LetGo(MouseButton.Left);
            Until(() => TamselCamera.FirstPersonModeOrForced == isFirstPerson, 5, "the view");
            Run(0.5f);
            Assert.False(Cursor.IsLocked);
        }
    }
}
