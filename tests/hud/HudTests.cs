using Tamsel.Ui.Tests;

namespace Tamsel.Hud.Tests;

public class HudTests : UiTest
{
    [Fact]
    public void The_HUD_is_hidden_while_any_feature_hides_it()
    {
        StartGame();
        CoreMessageManager.SendMessage(new HideHUDCommand(true));
        UI_Window_HUD.OpenWindow();
        var hud = Opened<UI_Window_HUD>();
        Assert.False(hud.canvas!.Enabled);
        CoreMessageManager.SendMessage(new HideHUDCommand(true, ["UI_Window_Chat"]));
        CoreMessageManager.SendMessage(new HideHUDCommand(false));
        Assert.False(hud.canvas.Enabled);
        Assert.False(HideHUDCommand.IsHidden("UI_Window_Chat"));
        Assert.True(HideHUDCommand.IsHidden("") && HideHUDCommand.IsHidden("UI_Window_Minimap"));
        CoreMessageManager.SendMessage(new HideHUDCommand(false, ["UI_Window_Chat"]));
        CoreMessageManager.SendMessage(new HideHUDCommand(false));
        Assert.True(hud.canvas.Enabled);
        Assert.Equal(0, HideHUDCommand.HideCount);
    }

    [Fact]
    public void Buttons_and_keys_open_what_there_is()
    {
        StartGame();
        UI_Window_HUD.OpenWindow();
        var hud = Opened<UI_Window_HUD>();
        Assert.False(Hand.Press("SketchesButton"));
        Tap(Key.J);
        Press("SettingsButton");
        Opened<UI_Window_Settings>();
        Press("UI_Window_Settings/QuitButton");
        Opened<UI_Window_YesNoPopup>();
        Press("NoButton");
        Until(() => !CoreWindowManager.GetWindow<UI_Window_YesNoPopup>().Exists());
        Press("UI_Window_Settings/CloseButton");
        Until(() => !CoreWindowManager.GetWindow<UI_Window_Settings>().Exists());
        Until(() => GameplayIsOn);
        Tap(Key.O);
        Opened<UI_Window_Settings>();
        Tap(Key.Escape);
        Run(1);

        // The HUD's keys no longer work after it is closed.
        hud.Close();
        Run(1);
        Tap(Key.O);
        Run(1);
        Assert.False(CoreWindowManager.ExistsOrIsLoading("UI_Window_Settings"));
        Assert.False(GameLoop.QuitRequested);
    }
}
