/*
 * Plays through the graphics and sound pages of the settings window and checks what
 * ResolutionChecker, the screen, the labels and the stored preferences hold afterwards. A choice
 * of quality passes through three stages: it is only noted while the window is open, applied when
 * the window closes, and kept once the player confirms it in a second window. Without that answer
 * it goes back, whether time runs out or the program restarts.
 */
using Tamsel.Ui.Tests;

namespace Tamsel.Settings.Tests;

public class GraphicsSettingsTests : UiTest
{
    /// <summary>Some graphics settings can make the screen unreadable. So they are undone unless the player confirms them.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Graphics_go_back_unless_the_player_says_that_all_is_well(bool confirms)
    {
        StartGame();
        UI_Window_Settings.OpenWindow();
        Opened<UI_Window_Settings>();
        PressCalmly("UI_Window_Settings/GraphicsTab");
        Assert.Equal(DeviceQualityLevel.Low, ResolutionChecker.QualityLevel);
        PressCalmly("Quality/Next");
        Assert.Equal(DeviceQualityLevel.Low, ResolutionChecker.QualityLevel);

        Press("UI_Window_Settings/CloseButton");
        Assert.True(Opened<UI_Window_ConfirmGraphicsSettings>().Get<TamselAudioBehaviour>().Exists(), "The question is silent.");
        Assert.Equal(DeviceQualityLevel.Medium, ResolutionChecker.QualityLevel);
        if (confirms)
            Press("KeepButton");
        // Without a press the question has to close by itself, so this wait serves both cases. The
        // seven seconds after it would reveal a confirmed choice that is undone late.
        Until(() => !CoreWindowManager.GetWindow<UI_Window_ConfirmGraphicsSettings>().Exists());
        Run(7);
        Assert.Equal(confirms ? DeviceQualityLevel.Medium : DeviceQualityLevel.Low, ResolutionChecker.QualityLevel);
        Assert.Equal((int)ResolutionChecker.QualityLevel, Preferences.GetInt("StandaloneDeviceQualityLevel"));
    }

    [Fact]
    public void A_window_whose_edges_were_dragged_keeps_its_size()
    {
        StartGame();
        UI_Window_Settings.OpenWindow();
        var window = Opened<UI_Window_Settings>();
        PressCalmly("UI_Window_Settings/GraphicsTab");
        // Setting the size from here takes the place of dragging. The settings window did not
        // choose this size, so it must show it, and on closing neither ask about it nor bring the
        // old one back.
        var size = (Width: Screen.PixelWidth - 100, Height: Screen.PixelHeight - 60);
        Screen.SetSize(size.Width, size.Height, fullScreen: false);
        Run(0.5f);
        Assert.Equal($"{size.Width}x{size.Height}", window.SceneObject.FindBelow("Size")!.GetInChildren<KxTextLabel>()!.Text);
        Press("UI_Window_Settings/CloseButton");
        Until(() => !CoreWindowManager.GetWindow<UI_Window_Settings>().Exists());
        // Leaves time for a question to open, so that its absence means something.
        Run(1);
        Assert.False(CoreWindowManager.GetWindow<UI_Window_ConfirmGraphicsSettings>().Exists());
        Assert.Equal(size, (Screen.PixelWidth, Screen.PixelHeight));
    }

    /// <summary>Presses a button and waits, because buttons ignore a second click that follows too soon.</summary>
    private void PressCalmly(string button)
    {
        Press(button);
        Run(0.5f);
    }

    [Fact]
    public void Graphics_go_back_if_the_program_closes_before_the_player_has_confirmed_them()
    {
        StartGame();
        UI_Window_Settings.OpenWindow();
        Opened<UI_Window_Settings>();
        PressCalmly("UI_Window_Settings/GraphicsTab");
        PressCalmly("Quality/Next");
        Press("UI_Window_Settings/CloseButton");
        Opened<UI_Window_ConfirmGraphicsSettings>();
        // The restart comes while Medium is applied but not confirmed. The preferences must hold
        // Low by then, or the next start would use a level that nobody confirmed.
        Restart();
        Assert.Equal((int)DeviceQualityLevel.Low, Preferences.GetInt("StandaloneDeviceQualityLevel"));
    }

    [Fact]
    public void Graphics_that_are_too_much_for_the_machine_go_back_in_time()
    {
        StartGame();
        UI_Window_Settings.OpenWindow();
        Opened<UI_Window_Settings>();
        PressCalmly("UI_Window_Settings/GraphicsTab");
        PressCalmly("Quality/Next");
        Press("UI_Window_Settings/CloseButton");
        Opened<UI_Window_ConfirmGraphicsSettings>();
        // Forty frames of half a second make 20 seconds. A fixed number of frames, instead of a
        // wait for the window, limits how long a slow machine may keep the higher level.
        for (int frame = 0; frame < 40; frame++)
            Frame(0.5f);
        Assert.Equal(DeviceQualityLevel.Low, ResolutionChecker.QualityLevel);
    }

    [Fact]
    public void Only_the_tab_that_is_pressed_is_heard()
    {
        StartGame();
        UI_Window_Settings.OpenWindow();
        Opened<UI_Window_Settings>();
        // Opening the window is no press, so it must leave the tab silent.
        Assert.False(IsHeard("GraphicsTab"));
        PressCalmly("UI_Window_Settings/SoundTab");
        Assert.True(IsHeard("SoundTab"));
        Assert.False(IsHeard("GraphicsTab"));

        static bool IsHeard(string tab) => Objects.Find(tab)!.Get<TamselAudioBehaviour>().Exists();
    }

    [Fact]
    public void The_sizes_for_the_window_fit_the_display_that_it_is_on()
    {
        // The game restores its window before the limits for sizes are loaded. Later, the player moves it to a larger display.
        Screen.SetSize(800, 600, fullScreen: false);
        // Works out the sizes while the display is still 800x600. If that list outlasted the move,
        // 1920x1080 would not be on offer below.
        ResolutionChecker.RefreshResolutions();
        StartGame();
        Screen.SetSize(2000, 1200, fullScreen: false);
        UI_Window_Settings.OpenWindow();
        var window = Opened<UI_Window_Settings>();
        PressCalmly("UI_Window_Settings/GraphicsTab");
        PressCalmly("Size/Previous");
        Assert.Equal("1920x1080", window.SceneObject.FindBelow("Size")!.GetInChildren<KxTextLabel>()!.Text);
    }

    [Fact]
    public void Four_steps_down_from_full_volume_are_80_percent()
    {
        StartGame();
        UI_Window_Settings.OpenWindow();
        var window = Opened<UI_Window_Settings>();
        PressCalmly("UI_Window_Settings/SoundTab");
        Focus.SelectByKeys(window.SceneObject.FindBelow("Music")!);
        // Each key press takes off 5: 100, 95, 90, 85, 80.
        for (int i = 0; i < 4; i++)
            Press(Key.LeftArrow);
        Assert.Equal("80", window.SceneObject.FindBelow("Number")!.GetInChildren<KxTextLabel>()!.Text);
        // As a float, 0.59 is a little too small, and times 100 it is about 58.999997. The label
        // must round it, since cutting off the decimals would show 58.
        window.SceneObject.FindBelow("Music")!.GetInChildren<Slider>()!.Value = 0.59f;
        Assert.Equal("59", window.SceneObject.FindBelow("Number")!.GetInChildren<KxTextLabel>()!.Text);
    }

    [Fact]
    public void A_window_s_own_size_is_kept_during_full_screen_and_after_a_restart()
    {
        StartGame();
        Screen.SetSize(2000, 1200, fullScreen: false);
        var dragged = new Resolution(1400, 800, 0);
        ResolutionChecker.ApplyResolutionSettings(dragged, inIsFullscreen: true);
        Assert.Equal(dragged, ResolutionChecker.Resolution);

        // Without a real window, the display has just taken the window's size.
        Screen.SetSize(2000, 1200, fullScreen: false);
        // Reads the stored settings back; the screen's 2000x1200 must not replace the window's own
        // 1400x800.
        ResolutionChecker.LoadSettings();
        Assert.Equal(dragged, ResolutionChecker.Resolution);
    }

    [Fact]
    public void With_touch_controls_every_setting_still_shows_its_value()
    {
        StartGame();
        TouchTrial.IsOn = true;
        UI_Window_Settings.OpenWindow();
        var window = Opened<UI_Window_Settings>();
        PressCalmly("UI_Window_Settings/GraphicsTab");
        // This compares whole texts, so it fails only if some label is entirely empty.
        Assert.DoesNotContain("", window.SceneObject.FindBelow("GraphicsPage")!.GetAllInChildren<KxTextLabel>().Select(static label => label.Text));
    }
}
