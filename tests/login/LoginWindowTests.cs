/*
 * Drives the login form with simulated keys and button presses against a running server, and
 * checks which window, message or saved value follows. Each test calls Start to reach the main
 * menu; after that, Submit usually fills in and sends the form, and UntilInTheWorld or
 * ExpectRefusal waits for the outcome. Changes on the server go through OnServer or the settings
 * file. Tests that break the connection or end the session wait until the game has started over
 * before they look at it again, and errors that a test provokes are named at its end.
 */
namespace Tamsel.Login.Tests;

/// <summary>Logs in through the window, as players do, on the real server.</summary>
public class LoginWindowTests : NetTest
{
    /// <summary>
    /// Looked up again at each use, because the game can close the form and make a new one. Use it
    /// only where the form is known to exist.
    /// </summary>
    private static UI_Window_Login Window => CoreWindowManager.GetWindow<UI_Window_Login>()!;

    /// <summary>
    /// Anything that the first screen has to find, such as HasPasswordChanged, must be set before
    /// this call.
    /// </summary>
    private void Start()
    {
        Scenes.Load("Splash");
        UntilMainMenu();
    }

    /// <summary>
    /// Without a password it takes the one from PasswordOf, so tests pass one for a wrong password
    /// or an unknown address. It returns right after the press, and the caller has to wait for the
    /// result.
    /// </summary>
    private void Submit(string email, string? password = null)
    {
        (Window.Email, Window.Password) = (email, password ?? PasswordOf(email));
        Press("UI_Window_Login/LoginButton");
    }

    /// <summary>
    /// The level, its id and the HUD must be right in the same check. OrNull lets the wait begin
    /// before the room manager or the HUD exists: the pattern then simply doesn't match.
    /// </summary>
    private void UntilInTheWorld() => Until(() => RoomManager.instance.OrNull() is { IsLevelFinishedLoading: true } rooms
        && rooms.CurrentLevelDefID == "820"
        && CoreWindowManager.GetWindow<UI_Window_HUD>().OrNull() is { IsOpen: true });

    /// <summary>Checks the text of the error popup, closes it and waits for the login form.</summary>
    private void ExpectRefusal(string textId)
    {
        Until(() => CoreWindowManager.GetWindow<UI_Window_OkErrorPopup>().OrNull() is { IsOpen: true }, 60, "a message");
        // This query runs when Assert.Contains reads it, so the check has to stay before the press
        // that closes the popup. One label must equal the whole text.
        var told = CoreWindowManager.GetWindow<UI_Window_OkErrorPopup>()!.GetAllInChildren<KxTextLabel>().Select(label => label.Text);
        Assert.Contains(LocalizationChartData.GetString(textId), told);
        Press("UI_Window_OkErrorPopup/OkButton");
        Until(() => FormIsReady);
    }

    /// <summary>
    /// Describes the form after a refusal, when the password is being edited. It doesn't fit a
    /// fresh form, where typing starts in the email field.
    /// </summary>
    private static bool FormIsReady =>
        Focus.Selected.OrNull()?.Get<InputField>() is { IsEditing: true, Name: "PasswordField" } && !CoreLoadingManager.ProgressScreenIsVisible;

    [Fact]
    public void The_keyboard_is_enough_to_get_in()
    {
        Start();
        Until(static () => Objects.All<TamselAudioBehaviour>()
            .Exists(static it => it.GetInfo("event:/Music/Evening") is { Instance.IsPlaying: true }), what: "the music");
        // The first Escape opens a question and the second closes it, after which the form must
        // have the focus again.
        Press(Key.Escape);
        Until(() => CoreWindowManager.GetWindow<UI_Window_YesNoPopup>().OrNull() is { IsOpen: true });
        Run(1);
        Press(Key.Escape);
        Until(() => !CoreWindowManager.GetWindow<UI_Window_YesNoPopup>().Exists());
        Run(1);
        Assert.True(Window.IsFocused);

        Assert.False(Hand.Press("UI_Window_Login/LoginButton"));
        Hand.Type(SeedAccounts.Ready);
        Frames();
        // Enter goes from the email to the password. The first Tab reaches the box for remembering
        // the player, which Enter ticks, and the second Tab reaches the login button.
        Press(Key.Enter);
        Hand.Type(PasswordOf(SeedAccounts.Ready));
        Frames();
        Press(Key.Tab);
        Press(Key.Enter);
        Assert.True(Window.RememberMe);
        Press(Key.Tab);
        Press(Key.Enter);
        UntilInTheWorld();
        Assert.Equal(("Ready", SeedAccounts.Ready, 500), (UserManager.DisplayName, UserManager.Email, UserManager.Me!.Likes));
        Assert.Equal("1929", UserManager.Me.ActiveAvatarAppearance?.actorClassDefID);
        Assert.Equal(SeedAccounts.Ready, LocalSaveManager.instance.GetString("Email"));
        // The chat and voice connections are separate from the game's own, so being in the world
        // doesn't prove that they are up.
        Until(() => NetworkManager.ChatServiceConnection is { IsConnected: true }
            && NetworkManager.VoiceChatServiceConnection is { IsConnected: true });
    }

    [Theory]
    [InlineData("TermsButton", "Be kind", "Sei nett")]
    [InlineData("PrivacyButton", "Nobody can read your password", "Dein Passwort kann niemand lesen")]
    public void The_rules_open_in_the_browser_in_the_language_of_the_game(string button, string english, string german)
    {
        Start();
        Press("UI_Window_Login/NewAccountButton");
        Until(() => CoreWindowManager.GetWindow<UI_Window_AccountCreation>().OrNull() is { IsOpen: true });
        Press($"UI_Window_AccountCreation/{button}");
        string address = Browser.LastAddress!;
        using var http = new HttpClient();
        Assert.Contains(english, Await(http.GetStringAsync(address)));
        // If the game left its language out of the address, Replace would change nothing and the
        // German text would be missing.
        Assert.Contains(german, Await(http.GetStringAsync(address.Replace("language=en", "language=de"))));
    }

    [Fact]
    public void Letters_typed_after_Tab_go_to_the_next_field_also_in_a_long_frame()
    {
        Start();
        // Frames comes only after both texts and the Tab, so the game has to keep their order
        // within one frame: "pip" goes to the email and "kin" to the password.
        Hand.Type("pip");
        Hand.Hold(Key.Tab);
        Hand.Type("kin");
        Frames();
        Hand.LetGo(Key.Tab);
        Assert.Equal(("pip", "kin"), (Window.Email, Window.Password));
    }

    [Fact]
    public void Enter_answers_the_message_about_a_new_password()
    {
        UI_Window_Login.HasPasswordChanged = true;
        Start();
        Until(() => CoreWindowManager.GetWindow<UI_Window_OkPopup>().OrNull() is { IsOpen: true }, 60, "the message");
        // The popup can be there before the form behind it is open and buttons accept keys. An
        // Enter pressed earlier could go unanswered.
        Until(() => Window.IsOpen && KxButton.AcceptsKeys);
        Press(Key.Enter);
        Until(() => !CoreWindowManager.GetWindow<UI_Window_OkPopup>().Exists());
        Until(() => Window.IsFocused);
    }

    [Fact]
    public void Refused_players_see_the_reason_and_can_try_again()
    {
        Start();
        Submit(SeedAccounts.Ready, "wrong");
        ExpectRefusal("3556");
        // An unknown address gets the same message as a wrong password.
        Submit("nobody@tamsel.example", "wrong");
        ExpectRefusal("3556");
        Submit(SeedAccounts.Suspended);
        ExpectRefusal("3561");

        // While the guest plays with this account, the right password is refused with another
        // message, and the game logs an error. Disposing the guest frees the account, so the same
        // form then gets the player in.
        var guest = Enter(SeedAccounts.Friend);
        Submit(SeedAccounts.Friend);
        ExpectRefusal("3557");
        ExpectErrors("Server Login failed!");
        guest.Dispose();
        Submit(SeedAccounts.Friend);
        UntilInTheWorld();
        // The box for remembering the player wasn't ticked in this test, so no email is saved.
        Assert.Equal("", LocalSaveManager.instance.GetString("Email"));
    }

    [Fact]
    public void After_many_wrong_passwords_an_email_lets_the_owner_in()
    {
        Start();
        // Asks the server directly, without the form, until it answers 429. From then on even the
        // right password leads to a letter instead of the world.
        while (Authenticate(SeedAccounts.Ready, "wrong").Status != 429) { }
        Submit(SeedAccounts.Ready);
        string link = OpenLink(1);
        Assert.Contains("let me log in", Await(WebUtils.GetAsync(link, false)).body);
        // Opening the page hasn't unlocked anything yet, so this login is refused again and brings
        // a second letter with another link. The first link still works: posting to it lets the
        // next login through.
        Submit(SeedAccounts.Ready);
        Assert.NotEqual(link, OpenLink(2));
        Assert.Contains("Go back to the game", Await(WebUtils.PostJsonAsync(link, false)).body);
        Submit(SeedAccounts.Ready);
        UntilInTheWorld();
    }

    /// <summary>Presses the button of the message about a letter.</summary>
    /// <param name="letters">How many letters the server has written then.</param>
    /// <returns>The page that opens.</returns>
    private string OpenLink(int letters)
    {
        string folder = Path.Combine(DataFolder, "server", "mail");
        // GetFiles throws if the folder is missing, so Exists comes first. The count covers the
        // letters of the whole test, which is why a second call passes 2, and one letter too many
        // makes the wait fail.
        Until(() => CoreWindowManager.GetWindow<UI_Window_OkPopup>().OrNull() is { IsOpen: true }
            && Directory.Exists(folder) && Directory.GetFiles(folder, "*.txt").Length == letters, 60, "the message and the letter");
        Press("UI_Window_OkPopup/OkButton");
        Until(static () => Window.IsFocused);
        return Browser.LastAddress!;
    }

    [Fact]
    public void A_client_that_the_server_no_longer_takes_has_to_be_updated()
    {
        Start();
        // The form is already open when the required version changes, so the game learns of it
        // during the login. The answer is the reset screen, not an error popup.
        ChangeSettings("\"RequiredClientVersion\": \"\"", "\"RequiredClientVersion\": \"2.0\"");
        Submit(SeedAccounts.Ready);
        Until(() => ResetMessage.Length > 0);
        Assert.StartsWith("Tamsel is out of date.", ResetMessage);
        ExpectErrors("WRONG_VERSION");
    }

    [Fact]
    public void Without_a_server_the_game_starts_over()
    {
        Start();
        Server.Dispose();
        Submit(SeedAccounts.Ready, "any");
        Until(() => ResetMessage.Length > 0);
        Assert.StartsWith("Your connection to the server has been lost!", ResetMessage);
        ExpectErrors("Reset: LOST_SERVER_CONNECTION");
    }

    [Fact]
    public void A_player_who_lost_the_connection_needs_no_password()
    {
        Start();
        // Must change before the login for the new intervals to apply. Three minutes are 180
        // seconds, of which 72 are 40 percent and 54 are 30 percent.
        ChangeSettings("\"IdleMinutes\": 10", "\"IdleMinutes\": 3");
        Submit(SeedAccounts.Ready);
        UntilInTheWorld();
        Assert.Equal((72, 54), (KeepAlive.instance!.WARNING_INTERVAL_SEC, KeepAlive.instance.SEND_INTERVAL_SEC));
        LoseConnectionForGood();
        Press("ResetScreen/Ok");
        // The old world may still be loaded right after the press and would satisfy
        // UntilInTheWorld at once. Nothing is submitted here, so the game has to log in by itself.
        Until(() => !Core.Loaded);
        UntilInTheWorld();
        ExpectErrors("Server connection lost");
    }

    /// <summary>The server ends the connection, and all attempts to return, until the game gives up.</summary>
    private void LoseConnectionForGood()
    {
        bool isOver = false;
        OnServer(() =>
        {
            foreach (var player in Part<Players>().All)
                player.Session.End("Test");
            // Ending the present sessions isn't enough, because the game tries to return. The
            // handler stays subscribed, so isOver has to switch it off once the game has given up;
            // otherwise later logins in the same test would be ended, too.
            Part<Players>().Came += player =>
            {
                if (!isOver)
                    player.Session.End("Test");
            };
        });
        Until(() => ResetMessage.Length > 0);
        isOver = true;
    }

    [Fact]
    public void Keys_answer_the_message_about_a_lost_connection_and_no_window_behind_it()
    {
        Start();
        Submit(SeedAccounts.New);
        Until(() => CoreWindowManager.GetWindow<UI_Window_SelectStartingAvatar>().OrNull() is { IsOpen: true, IsFocused: true });
        LoseConnectionForGood();
        // The player may have pressed the first key for the game, before they saw the message.
        Press(Key.Enter);
        Press(Key.Escape);
        // The Enter and Escape above came too soon to count and must have neither closed the
        // message nor opened a window behind it. After this pause, Enter does answer the message.
        Run(1.2f);
        Assert.True(ResetMessage.Length > 0);
        Assert.False(CoreWindowManager.GetWindow<UI_Window_CreatureCustomization>().Exists());
        Assert.False(CoreWindowManager.GetWindow<UI_Window_YesNoPopup>().Exists());
        Press(Key.Enter);
        Until(() => !Core.Loaded);
        Until(() => CoreWindowManager.GetWindow<UI_Window_SelectStartingAvatar>().OrNull() is { IsOpen: true, IsFocused: true });
        ExpectErrors("Server connection lost");
    }

    [Fact]
    public void A_changed_password_ends_the_game_at_the_login_form()
    {
        Start();
        Submit(SeedAccounts.Ready);
        UntilInTheWorld();
        // Without a valid token the game can't log in again by itself as it does after a lost
        // connection, so it has to end at the form and give the reason.
        OnServer(() => Part<Tokens>().Revoke(NetworkManager.UUID!));
        Until(() => !Core.Loaded);
        UntilMainMenu();
        Until(() => CoreWindowManager.GetWindow<UI_Window_OkPopup>().OrNull() is { IsOpen: true }, what: "the reason");
        var reason = CoreWindowManager.GetWindow<UI_Window_OkPopup>()!.SceneObject.FindBelow("BodyText")!;
        Assert.StartsWith("Your password has changed", reason.Get<Label>()!.Text);
        Press("UI_Window_OkPopup/OkButton");
        Until(() => !CoreWindowManager.GetWindow<UI_Window_OkPopup>().Exists());
        Submit(SeedAccounts.Ready);
        UntilInTheWorld();
        ExpectErrors("Reset: TOKEN_EXPIRED");
    }

    [Fact]
    public void A_move_to_another_node_needs_no_confirmation()
    {
        Start();
        Submit(SeedAccounts.Ready);
        UntilInTheWorld();
        // Kept to compare references: a different object with the same name and likes shows that
        // the profile was loaded again.
        var before = UserManager.Me;
        // Delivers content without changing anything in it, so the new content can be told from
        // the old by reference alone.
        OnServer(() => Deliver(static _ => { }));
        NodeHopXtHandler.RequestDrainNodeHop();
        Until(() => !Core.Loaded);
        UntilInTheWorld();
        // The game has started over and loaded the new content, so the server must use that for this player, too.
        Assert.Same(Part<WorldFacts>().Levels, OnServer(() => Part<Players>().Find(NetworkManager.UUID!)!.Content.Levels));
        Assert.NotSame(before, UserManager.Me);
        Assert.Equal(("Ready", 500), (UserManager.DisplayName, UserManager.Me!.Likes));
        Assert.False(UI_Window_Login.IsThere);
    }

    [Fact]
    public void Players_who_forgot_their_password_get_an_email()
    {
        Start();
        Window.Email = "ready";
        Press("UI_Window_Login/ForgotPasswordButton");
        Until(() => CoreWindowManager.GetWindow<UI_Window_ResetPassword>().OrNull() is { IsOpen: true });
        Assert.False(Hand.Press("UI_Window_ResetPassword/SendButton"));
        // Enter sends no half address, and the player goes on typing. A space at the end, as after pasting, does no harm.
        Hand.Type(SeedAccounts.Ready[..6]);
        Frames();
        Press(Key.Enter);
        Hand.Type(SeedAccounts.Ready[6..] + " ");
        Press("UI_Window_ResetPassword/SendButton");
        string link = OpenLink(1);
        Assert.Contains("New password", Await(WebUtils.GetAsync(link, false)).body);

        Press("UI_Window_Login/ForgotPasswordButton");
        Until(() => CoreWindowManager.GetWindow<UI_Window_ResetPassword>().OrNull() is { IsOpen: true });
        CoreWindowManager.GetWindow<UI_Window_ResetPassword>()!.Setup(SeedAccounts.Ready);
        // The window stays open after the failure, so the button must take a second press once the
        // popup is closed.
        Server.Dispose();
        Press("UI_Window_ResetPassword/SendButton");
        Until(() => CoreWindowManager.GetWindow<UI_Window_OkErrorPopup>().OrNull() is { IsOpen: true });
        Press("UI_Window_OkErrorPopup/OkButton");
        Press("UI_Window_ResetPassword/SendButton");
        ExpectErrors("HTTP");
    }

    /// <summary>
    /// Empty as long as no error is shown, even if the reset screen's object exists, so tests can
    /// wait for a length above 0.
    /// </summary>
    private static string ResetMessage =>
        UI_Reset.instance.Exists() && UI_Reset.instance.groupError.Active ? UI_Reset.instance.labelMessage.Text : "";

    /// <summary>
    /// The text must match the file exactly, including spaces. If it doesn't, Replace returns the
    /// same text and the settings stay as they were, without an error.
    /// </summary>
    private void ChangeSettings(string from, string to)
    {
        string settings = Path.Combine(DataFolder, "server", "settings.json");
        File.WriteAllText(settings, File.ReadAllText(settings).Replace(from, to));
    }

    /// <summary>
    /// Points of a login, from the press on the button to the way into the world. LogInUntil turns
    /// each into a condition on the game's state.
    /// </summary>
    public enum Moment { Asked, Known, Authenticated, Profile, Connected, LoggedIn, OnTheWay }

    [Theory]
    [InlineData(Moment.Known)]
    [InlineData(Moment.Authenticated)]
    [InlineData(Moment.Profile)]
    [InlineData(Moment.Connected)]
    [InlineData(Moment.LoggedIn)]
    [InlineData(Moment.OnTheWay)]
    public void A_server_that_dies_during_the_login_leaves_a_working_form(Moment moment)
    {
        Start();
        LogInUntil(moment);
        Server.Dispose();
        // The game server's timeout is long, so the loading screen may give up first. Then the reset screen appears instead of a popup.
        // Another popup can come first, about a window whose download failed.
        var told = new HashSet<string>();
        // The condition also acts: it collects the popup's texts and closes it, since the form
        // isn't ready before that and the texts are gone afterwards. It ends with the reset
        // message alone, or with text 3558 seen and the form ready.
        Until(() =>
        {
            if (CoreWindowManager.GetWindow<UI_Window_OkErrorPopup>().OrNull() is { IsOpen: true } popup)
            {
                told.UnionWith(popup.GetAllInChildren<KxTextLabel>().Select(label => label.Text));
                Hand.Press("UI_Window_OkErrorPopup/OkButton");
            }
            return ResetMessage.StartsWith("Your connection to the server") || told.Contains(LocalizationChartData.GetString("3558")) && FormIsReady;
        }, 90, "a message about the connection");
        ExpectErrors("");
    }

    private void LogInUntil(Moment moment)
    {
        Submit(SeedAccounts.Ready);
        // A condition stays true while the login goes on, so the game may already be further when
        // the wait ends. OnTheWay is the default case, and Asked doesn't wait for any progress.
        Until(() => moment switch
        {
            Moment.Asked => true,
            Moment.Known => NetworkManager.JWT?.Length > 0,
            Moment.Authenticated => NetworkManager.autoLoginAuthToken is not null,
            Moment.Profile => UserManager.Me is not null,
            Moment.Connected => NetworkManager.IsConnected,
            Moment.LoggedIn => NetworkManager.IsLoggedIn,
            _ => UserManager.Me?.ActiveAvatarLookItem is not null,
        });
    }

    /// <summary>A friend's program may have run the server.</summary>
    [Theory]
    [InlineData(Moment.Asked)]
    [InlineData(Moment.Known)]
    [InlineData(Moment.Authenticated)]
    [InlineData(Moment.Profile)]
    [InlineData(Moment.Connected)]
    [InlineData(Moment.LoggedIn)]
    [InlineData(Moment.OnTheWay)]
    public void A_login_goes_on_when_another_program_takes_over_the_server(Moment moment)
    {
        Start();
        LogInUntil(moment);
        Server.Dispose();
        Frames(2);
        ContinueServer();
        UntilInTheWorld();
        // The change of server must not have left an error popup open. Which errors were logged
        // can depend on the moment, so none is named.
        Assert.False(CoreWindowManager.GetWindow<UI_Window_OkErrorPopup>().Exists());
        ForgetErrors();
    }
}
