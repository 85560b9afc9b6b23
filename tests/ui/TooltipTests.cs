/*
 * Checks when tooltips appear and vanish, for a mouse and for a finger. The tests open the HUD,
 * wait for the tooltip body, point at a button and read Shown as time passes.
 */
using System.Numerics;

namespace Tamsel.Ui.Tests;

public class TooltipTests : UiTest
{
    private static UI_TooltipBody? Body => UI_TooltipController.instance.OrNull()?.GetInChildren<UI_TooltipBody>();

    /// <summary>
    /// Gives an empty text whenever the tooltip is missing or hidden, so tests need not tell these
    /// cases apart.
    /// </summary>
    private static string Shown => Body is var body && body.Exists() && body.canvasGroup.SceneObject.Active ? body.text.Text : "";

    [Fact]
    public void A_resting_pointer_is_told_what_a_button_is_for()
    {
        StartGame();
        UI_Window_HUD.OpenWindow();
        Opened<UI_Window_HUD>();
        Until(() => Body.Exists());
        Hand.PointAt("SettingsButton");
        // Nothing may show after 0.4 seconds, but the text must be there after 1 second, so the
        // delay lies between the two.
        Run(0.4f);
        Assert.Equal("", Shown);
        Run(0.6f);
        Assert.Equal("Settings", Shown);

        // At the edge of the screen the tooltip stays fully visible, and its arrow still points at the button.
        var corners = new Vector3[4];
        Body!.body.GetCorners(corners);
        Assert.InRange(corners[2].X, 0, Screen.Width - 10);
        float arrow = Body.arrowUp.Transform.Position.X;
        ((Rect)Objects.Find("SettingsButton")!.Transform).GetCorners(corners);
        Assert.InRange(arrow, corners[0].X, corners[2].X);

        // The pointer leaves the button before the delay is over, so no tooltip may follow.
        Hand.PointAt("SketchesButton");
        Devices.Send(InputEvent.MouseTo(new Vector2(Screen.Width / 2, Screen.Height / 2)));
        Run(0.5f);
        Assert.Equal("", Shown);

        // The button comes back below the resting pointer.
        Press("SettingsButton");
        Opened<UI_Window_Settings>();
        Run(1);
        CoreWindowManager.CloseWindow<UI_Window_Settings>();
        Run(2);
        Assert.Equal("", Shown);
        // A button that appears under a still pointer does not count. Moving by a single unit is
        // enough to start the tooltip.
        Devices.Send(InputEvent.MouseTo(Mouse.Position + Vector2.One));
        Run(1);
        Assert.Equal("Settings", Shown);
    }

    [Fact]
    public void A_finger_that_stays_on_a_button_is_told_what_it_is_for()
    {
        StartGame();
        TouchTrial.IsOn = true;
        UI_Window_HUD.OpenWindow();
        Opened<UI_Window_HUD>();
        Until(() => Body.Exists());
        Hand.PointAt("SettingsButton");
        Frames(2);
        Hand.Hold(MouseButton.Left);
        Run(1);
        Assert.Equal("Settings", Shown);
        Hand.LetGo(MouseButton.Left);
        Run(1);
        Assert.Equal("", Shown);
        // Letting go after a long hold must not count as a press, or the settings would have
        // opened.
        Assert.False(CoreWindowManager.GetWindow<UI_Window_Settings>().Exists());
    }
}
