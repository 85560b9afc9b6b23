/*
 * Opens the selfie window and switches to first person and back, checking after each press that
 * the cursor is free, since a locked one could not reach the tools.
 */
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
            Press("EyesButton");
            Run(1);
            Assert.Equal(isFirstPerson, Window!.IsFirstPersonView);
            Assert.False(Cursor.IsLocked);
        }
    }
}
