/*
 * Checks that choices reach the server although the connection breaks or the player is leaving or
 * away, and that players hear of it when the server cannot store anything. A test makes a change,
 * causes the disturbance with helpers such as ContinueServer, LoseConnection or SetWritable, and
 * waits for the stored value or the right window. Speed opens the controls page for the tests that
 * go through the camera's slider.
 */
using Tamsel.Server;
using PrivacyLevel = PrivacySetting.PrivacyLevel;

namespace Tamsel.Settings.Tests;

public class SettingsLossTests : WorldTest
{
    [Fact]
    public void A_choice_that_was_made_while_the_world_moved_is_stored()
    {
        Arrive();
        var settings = GameSettingsManager.instance!;
        ContinueServer();
        // The game has not noticed the loss yet.
        settings.GoToPlayerPrivacy = PrivacyLevel.NoOne;
        // The client still believes that it is logged in, so the change is applied on a connection
        // about to break and must outlive the loss awaited next.
        settings.ApplySettings();
        Until(() => !NetworkManager.IsLoggedIn, what: "the loss");
        var stored = new CachedUserVar("40311");
        Until(() => stored.Value == (int)PrivacyLevel.NoOne, what: "the server's confirmation");
    }

    [Fact]
    public void Players_hear_that_the_server_cannot_store_anything_and_go_on_once_it_can()
    {
        Arrive();
        SetWritable(false);
        _ = new CachedUserVar("65100") { Value = 1 };
        Until(static () => UI_Reset.resetPopup, what: "the reason");
        // The store must take changes again before the button is pressed, or the way back could
        // meet the same refusal.
        SetWritable(true);
        UI_Reset.instance!.BtnClicked_Button();
        UntilIn(Island);
        ExpectErrors(nameof(SplashError.SERVER_OUT_OF_SPACE));

        // With query_only on, SQLite refuses changes through this connection but still reads.
        void SetWritable(bool isWritable) => OnServer(() => Part<Store>().Run($"PRAGMA query_only = {(isWritable ? 0 : 1)}"));
    }

    /// <summary>Quests remember what players have answered and found.</summary>
    [Fact]
    public void A_variable_that_was_set_without_a_connection_is_stored()
    {
        Arrive();
        LoseConnection();
        // Set after the loss and before the return, so the value has to wait in the client until
        // there is a server to take it.
        var variable = new CachedUserVar("65100") { Value = 1 };
        UntilReturned();
        Until(() => variable.Value == 1, what: "the server's confirmation");
    }

    [Theory]
    [InlineData("QuitButton")]
    [InlineData("LogOutButton")]
    public void A_choice_is_stored_before_the_player_leaves_the_game_and_looks_the_same_later(string button)
    {
        Arrive();
        Assert.Equal(34, Speed(chosen: 34).Value);
        Press($"UI_Window_Settings/{button}");
        var stored = new CachedUserVar("40308");
        // The slider runs to hundredths and the server keeps thousandths, so 34 becomes 340. The
        // value must arrive while the question is still unanswered.
        Until(() => stored.Value == 340, what: "the server's confirmation");
        Until(() => CoreWindowManager.GetWindow<UI_Window_YesNoPopup>().OrNull() is { IsOpen: true });
        Press("UI_Window_YesNoPopup/NoButton");
        Until(() => !CoreWindowManager.GetWindow<UI_Window_YesNoPopup>().Exists());
        UI_Window_Settings.CloseWindow();
        Until(() => !CoreWindowManager.GetWindow<UI_Window_Settings>().Exists());
        // Called without a value, Speed only reads: the stored 340 has to come back as 34.
        Assert.Equal(34, Speed().Value);
    }

    [Fact]
    public void Escape_at_the_question_about_logging_out_brings_the_settings_back_and_yes_logs_out()
    {
        Arrive();
        UI_Window_Settings.OpenWindow();
        Until(() => CoreWindowManager.GetWindow<UI_Window_Settings>().OrNull() is { IsOpen: true });
        Press("UI_Window_Settings/LogOutButton");
        Until(() => CoreWindowManager.GetWindow<UI_Window_YesNoPopup>().OrNull() is { IsOpen: true });
        var settings = CoreWindowManager.GetWindow<UI_Window_Settings>()!;
        // The settings stay alive behind the question with only their canvas off. The same object
        // is checked again below, so opening a new window would not pass.
        Assert.False(settings.canvas!.Enabled);
        Hand.Hold(Key.Escape);
        Frames();
        Hand.LetGo(Key.Escape);
        Until(() => !CoreWindowManager.GetWindow<UI_Window_YesNoPopup>().Exists());
        Assert.True(settings.canvas.Enabled);
        Assert.True(NetworkManager.IsLoggedIn);

        Press("UI_Window_Settings/LogOutButton");
        Until(() => CoreWindowManager.GetWindow<UI_Window_YesNoPopup>().OrNull() is { IsOpen: true });
        Run(0.5f);
        Press("UI_Window_YesNoPopup/YesButton");
        Until(() => !NetworkManager.IsLoggedIn, what: "the end of the connection");
        Until(() => CoreWindowManager.GetWindow<UI_Window_Login>().OrNull() is { IsOpen: true }, 30, "the login");
    }

    /// <summary>Opens the page with the speed of the camera, and changes it.</summary>
    private Slider Speed(float? chosen = null)
    {
        UI_Window_Settings.OpenWindow();
        Until(() => CoreWindowManager.GetWindow<UI_Window_Settings>().OrNull() is { IsOpen: true });
        Press("UI_Window_Settings/ControlsTab");
        Run(0.5f);
        // Takes the first slider found on the panel, which has to be the one for the camera's
        // speed.
        var slider = CoreWindowManager.GetWindow<UI_Window_Settings>()!.SceneObject.GetInChildren<UI_SettingsPanel_Controls>()!
            .SceneObject.GetInChildren<Slider>()!;
        // Without a chosen value the slider is given the one it already has.
        slider.Value = chosen ?? slider.Value;
        return slider;
    }

    [Fact]
    public void A_look_that_was_changed_while_the_world_moved_is_stored()
    {
        Arrive();
        var look = UserManager.Me!.ActiveAvatarLookItem!;
        ContinueServer();
        Until(() => !NetworkManager.IsLoggedIn, what: "the loss");
        // The task isn't awaited here, because it may not end before the connection is back, which
        // the next line waits for.
        look.SaveAndApply().FireAndForget();
        UntilReturned();
        Until(() => !look.IsUnsaved, what: "the server's confirmation");
    }

    [Fact]
    public void A_choice_is_stored_while_its_player_is_away()
    {
        Arrive();
        Speed(chosen: 34);
        // The settings window is still open and the test has not applied the choice, so this
        // message alone must get it stored.
        CoreMessageManager.SendMessage(new PlayerAwayMessage());
        var stored = new CachedUserVar("40308");
        Until(() => stored.Value == 340, what: "the server's confirmation");
    }
}
