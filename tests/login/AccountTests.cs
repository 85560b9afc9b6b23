/*
 * Drives the path of a new player through the real windows: filling in the form, answering with
 * the code from the letter, choosing and shaping a creature, and arriving on the island. Helpers
 * such as Fill and AnswerQuestion act on the windows by path, and the tests wait with Until for
 * what the game or the server does later. Letters and ChangeData look past the game, into the
 * server's mail folder and database. ShapeFirstCreature is the common start of the creature tests
 * and can run again after a Restart, as long as the player hasn't finished shaping.
 */
using System.Text.RegularExpressions;
using Microsoft.Data.Sqlite;

namespace Tamsel.Login.Tests;

/// <summary>Creates accounts through the windows, from the empty form to the creature on the island, with all failures on the way.</summary>
public partial class AccountTests : NetTest
{
    /// <summary>
    /// The window names are the first part of the paths for Press and Fill, so they follow the
    /// classes when those are renamed.
    /// </summary>
    private const string Form = nameof(UI_Window_AccountCreation);
    private const string Question = nameof(UI_Window_RegistrationVerification);
    /// <summary>
    /// Must be a text that nothing else writes, because a test searches the data folder for it and
    /// takes a match as a stored password.
    /// </summary>
    private const string Secret = "Meadow&Rain 7%";
    private static readonly HSVColor Blue = new(0.6f, 0.5f, 0.5f);

    [GeneratedRegex(@"Your code is (\d+)")]
    private static partial Regex Code { get; }

    /// <summary>
    /// A window that doesn't exist counts as closed, so this can be polled before the window is
    /// created and after it is gone.
    /// </summary>
    private static bool IsOpen<T>() where T : UI_Window => CoreWindowManager.GetWindow<T>().OrNull() is { IsOpen: true };

    private void OpenForm()
    {
        Scenes.Load("Splash");
        UntilMainMenu();
        Press("UI_Window_Login/NewAccountButton");
        Until(() => IsOpen<UI_Window_AccountCreation>());
    }

    /// <summary>
    /// Replaces the text of a field as a player would, with the mouse and the keys. The old text is
    /// deleted before typing, so an empty text just clears the field. The field keeps the focus
    /// afterwards.
    /// </summary>
    private void Fill(string field, string text)
    {
        Press(field);
        Focus.Selected!.Get<InputField>()!.SelectAll();
        Hand.Hold(Key.Delete);
        Hand.LetGo(Key.Delete);
        Hand.Type(text);
        Frames();
    }

    private void ChooseMonth()
    {
        // The list must have opened before its row can be pressed, hence the pause between the two
        // clicks.
        Press($"{Form}/Month/Chosen");
        Run(0.5f);
        Press($"{Form}/Month/List/Row");
        Run(0.5f);
    }

    private void FillForm(string name, string email, string password)
    {
        Fill($"{Form}/Username/Field", name);
        Fill($"{Form}/Email/Field", email);
        Fill($"{Form}/Password/Field", password);
        // Takes the focus off the password, so that the last field is left like the two before it.
        Focus.Select(null);
        Frames();
    }

    /// <summary>
    /// Takes paths below the form's own container, unlike Press, whose paths start with the window.
    /// The form must exist, or this throws.
    /// </summary>
    private static SceneObject Part(string path) =>
        CoreWindowManager.GetWindow<UI_Window_AccountCreation>()!.SceneObject.Find($"Inputs/Form/{path}")!;
    private static string ErrorOf(string field) => Part($"{field}/Error").Get<Label>()!.Text;
    /// <summary>
    /// Null while no mark is shown. Otherwise the sprite's name, "right" or "wrong", tells how the
    /// field was judged.
    /// </summary>
    private static string? MarkOf(string field) => Part($"{field}/Field/FieldMark/Mark").Get<KxImage>()!.Sprite.OrNull()?.Name;

    /// <summary>
    /// Reads the folder anew on each access, so it can be polled. The letters are in the order of
    /// their file names, and the tests rely on the newest being last. The folder may be missing
    /// while no letter has been sent, which counts as no letters.
    /// </summary>
    private string[] Letters => Directory.Exists(Path.Combine(DataFolder, "server", "mail"))
        ? [.. Directory.GetFiles(Path.Combine(DataFolder, "server", "mail"), "*.txt").Order().Select(File.ReadAllText)]
        : [];

    /// <summary>
    /// Gives an empty string if the letter has no code, since a failed match has empty groups.
    /// </summary>
    private static string CodeOf(string letter) => Code.Match(letter).Groups[1].Value;

    /// <summary>Changes what the server has stored.</summary>
    /// <returns>The number of changed rows.</returns>
    private int ChangeData(string sql)
    {
        using var data = new SqliteConnection($"Data Source={Path.Combine(DataFolder, "server", "server.db")}");
        data.Open();
        using var command = data.CreateCommand();
        command.CommandText = sql;
        // The number of rows lets a caller make sure that the statement hit something. An UPDATE
        // that matches nothing is no error in SQL.
        return command.ExecuteNonQuery();
    }

    private void AnswerQuestion(string code)
    {
        // Sending the form or a code takes a trip to the server, so the window may not be there
        // yet. Fill then also replaces a code that is already in the field.
        Until(() => IsOpen<UI_Window_RegistrationVerification>());
        Fill($"{Question}/Code/Field", code);
        Press($"{Question}/SubmitButton");
    }

    /// <summary>
    /// The loaded level alone is not enough: the HUD must be open too, which isn't so while the
    /// first creature is being shaped in the same land.
    /// </summary>
    private void UntilOnTheIsland() =>
        Until(() => RoomManager.instance.OrNull() is { IsLevelFinishedLoading: true, CurrentLevelDefID: "820" } && IsOpen<UI_Window_HUD>());

    [Fact]
    public void Tab_goes_to_the_next_field_while_help_lies_beside_the_form()
    {
        OpenForm();
        // Nobody is writing yet, so the help gets the keys.
        Focus.Select(null);
        UI_Window_TutorialPopup.OpenWindow(CraftableItemChartData.GetDefWithDefID(CraftableItemDefDefines.HELP_WELCOME));
        Until(static () => CoreWindowManager.GetFocusedWindow() is UI_Window_TutorialPopup { IsOpen: true }, what: "help with the keys");
        // The click has to bring the keys back from the help to the form. If the help kept them,
        // Tab would not move to the e-mail field and "pip" would not arrive there.
        Press($"{Form}/Username/Field");
        Press(Key.Tab);
        Hand.Type("pip");
        Frames();
        Assert.Equal("pip",
            CoreWindowManager.GetWindow<UI_Window_AccountCreation>()!.SceneObject.FindBelow("Email")!.GetInChildren<InputField>()!.Text);
    }

    [Fact]
    public void A_new_player_makes_an_account_and_chooses_a_creature()
    {
        OpenForm();
        Press($"{Form}/ShowPassword");
        Assert.True(Objects.Find("ShowPassword")!.Get<TamselAudioBehaviour>().Exists(), "The eye is silent.");
        // Whoever wants to see the password types on after the click.
        Hand.Type("Meadow");
        Frames();
        Assert.Equal("Meadow", Part("Password/Field").Get<InputField>()!.Text);
        // The empty password clears the "Meadow" typed above. The name is checked by the server,
        // so the test waits for that before it goes on.
        FillForm("Ada.7", "ada@tamsel.example", "");
        Until(() => CoreWindowManager.GetWindow<UI_Window_AccountCreation>()!.IsValidUsername);
        Fill($"{Form}/Password/Field", Secret);
        Press($"{Form}/CreateButton");
        Run(0.5f);
        // The form shows an error for terms that are not accepted, but nobody has to tell their birthday.
        Assert.Equal((LocalizationChartData.GetString("41128"), LocalizationChartData.GetString("41126")),
            (Markup.Strip(ErrorOf("Birthday")), Part("TermsError").Get<Label>()!.Text));
        // Without accepted terms nothing was sent: the server would have written a letter with a
        // code.
        Assert.Empty(Letters);
        ChooseMonth();
        Fill($"{Form}/Day", "7");
        // The year 19 gets an error of its own, but it doesn't hold the form back. The question
        // for the code still opens after Enter below.
        Fill($"{Form}/Year", "19");
        Press($"{Form}/Terms");
        Run(0.1f);
        Assert.Equal(LocalizationChartData.GetString("3576"), ErrorOf("Birthday"));
        // The last click was on a tick box. Enter sends the form all the same, and leaves the tick.
        Hand.Hold(Key.Enter);
        Hand.LetGo(Key.Enter);
        // Codes consist of digits, so the "x" makes sure that this one can't be right by chance.
        AnswerQuestion("000000x");
        // After a wrong code the window opens again. It doesn't accept the same code twice.
        Until(() => CoreWindowManager.GetWindow<UI_Window_RegistrationVerification>().OrNull() is { IsOpen: true, Code: "000000x" });
        Assert.False(Hand.Press($"{Question}/SubmitButton"));
        // Typing replaces the wrong code.
        Hand.Type("1");
        Frames();
        Assert.Equal("1", CoreWindowManager.GetWindow<UI_Window_RegistrationVerification>()!.Code);
        // The right code expires after an hour. Sending the form again brings a new one.
        Assert.Equal(1, ChangeData("UPDATE codes SET ends = ends - 3600"));
        // Single also shows that the wrong answer above brought no second letter.
        string old = CodeOf(Letters.Single());
        AnswerQuestion(old);
        // The expired code is refused like a wrong one: the window comes back with the code still
        // in it.
        Until(() => CoreWindowManager.GetWindow<UI_Window_RegistrationVerification>().OrNull() is { IsOpen: true } question && question.Code == old);
        Press($"{Question}/CancelButton");
        Press($"{Form}/Password/Field");
        Hand.Hold(Key.Enter);
        Hand.LetGo(Key.Enter);
        Until(() => Letters.Length == 2);
        // The letter is on this machine, so its code is in the field already.
        Until(() => IsOpen<UI_Window_RegistrationVerification>());
        Assert.Equal(CodeOf(Letters[^1]), CoreWindowManager.GetWindow<UI_Window_RegistrationVerification>()!.Code);
        Press(Key.Enter);

        Until(() => IsOpen<UI_Window_SelectStartingAvatar>());
        // Both earlier windows must be gone, or they would lie behind the choice of the creature.
        Assert.False(UI_Window_Login.IsThere || CoreWindowManager.GetWindow<UI_Window_AccountCreation>().Exists());
        Press("UI_Window_SelectStartingAvatar/CatButton");
        // After choosing a kind of creature, players can change its look before they enter the world.
        Until(() => UI_Window_CreatureCustomization.Current.OrNull() is { IsOpen: true }
            && UI_Stage_Avatar.EditedLook is not null, what: "the creature to shape");
        // Choosing the kind of creature doesn't finish the customization yet. Only the Done button
        // below does.
        Assert.False(UserManager.Me!.HasCompletedCustomization);
        Assert.False(InventoryHelperManager.instance!.HasUnlockedWings);
        UI_Stage_Avatar.EditedLook!.BodyColor1HSV = Blue;
        Run(0.5f);
        Press("UI_Window_CreatureCustomization/DoneButton");
        UntilOnTheIsland();
        // The name was typed as "Ada.7" and comes back in small letters. "2757" is the class of
        // the cat chosen above.
        Assert.Equal(("ada.7", "2757", true),
            (UserManager.Me!.Name, UserManager.Me.ActiveAvatarAppearance?.actorClassDefID, UserManager.Me.HasCompletedCustomization));
        // One error for each refused code: first the wrong one, then the expired one.
        ExpectError("invalid_otp");
        ExpectError("invalid_otp");

        // The new look is stored on the server. The password must not be stored or logged anywhere.
        Restart();
        Scenes.Load("Splash");
        UntilMainMenu();
        var login = CoreWindowManager.GetWindow<UI_Window_Login>()!;
        (login.Email, login.Password) = ("ada@tamsel.example", Secret);
        Press("UI_Window_Login/LoginButton");
        UntilOnTheIsland();
        Assert.Equal(("2757", Blue), (UserManager.Me!.ActiveAvatarAppearance!.actorClassDefID, UserManager.Me.ActiveAvatarAppearance.BodyColor1HSV));
        GameLoop.Stop();
        foreach (string file in CompleteFiles(DataFolder, SearchOption.AllDirectories))
        {
            // The sharing flags allow reading files that are still open elsewhere, for writing or
            // deleting too.
            using var stream = new FileStream(file, FileMode.Open, FileAccess.Read, FileShare.ReadWrite | FileShare.Delete);
            // Latin-1 turns each byte into exactly one character, so binary files can be searched
            // as well and the password, which is plain ASCII, would be found in them.
            Assert.DoesNotContain(Secret, new StreamReader(stream, System.Text.Encoding.Latin1).ReadToEnd());
        }
    }

    /// <summary>The island stays loaded when the player goes on from the first level into the city.</summary>
    [Fact]
    public void Players_without_a_creature_shape_one_on_the_island_and_arrive_there()
    {
        ShapeFirstCreature();
        // On a slow machine, the creatures to choose from come after the choice. They must not stay in front of the chosen one.
        var late = RoomManager.instance!.AddLevel(LevelDefDefines.UI_FIRSTCREATURESTAGE);
        Until(() => late is { IsRunning: false });
        // Looked for only after the level has loaded. Before that there is no late stage yet, and
        // the wait would end at once without having tested anything.
        Until(static () => !Objects.First<UI_LoginAndRegistrationStage>().Exists(), 1, "the end of the late stage");
        // Whoever closes the program meanwhile comes back to the same place.
        Restart();
        // The choice is offered again because the customization was never finished.
        ShapeFirstCreature();
        Assert.Equal(LevelDefDefines.TUTORIALCITYULMORA, RoomManager.instance!.CurrentLevelDefID);
        // The land is already loaded behind the creature, but the player isn't in it: there is no
        // HUD and no avatar until Done is pressed.
        Assert.False(CoreWindowManager.GetWindow<UI_Window_HUD>().Exists() || Avatar_Local.instance.Exists());
        // Nobody can follow the player there.
        OnServer(() => Assert.Null(Part<Players>().Find(NetworkManager.UUID!)!.Room));
        // Compared after the arrival, to show that the land was kept and not loaded a second time.
        var land = Scenes.Active;
        Press("UI_Window_CreatureCustomization/DoneButton");
        UntilOnTheIsland();
        Assert.Equal("1929", UserManager.Me!.ActiveAvatarAppearance?.actorClassDefID);
        Assert.True(OnboardingOutroController.OnboardingOutroInProgress);
        Assert.Same(land, Scenes.Active);
        // Objects and inhabitants may appear some time after the arrival, so they are waited for.
        Until(static () => WorldObjectManager.GetByObjectId("island_berries").Exists() && Objects.Find("Quill").Exists(), what: "life in the land");
    }

    [Fact]
    public void The_back_key_leads_from_the_first_creature_to_the_choice_and_keeps_its_shape()
    {
        ShapeFirstCreature();
        UI_Stage_Avatar.EditedLook!.BodyColor1HSV = Blue;
        Press(Key.Escape);
        // The window can open before its creatures are there, so the test also waits for the fox,
        // whose colour it reads next.
        Until(() => IsOpen<UI_Window_SelectStartingAvatar>() && Chosen("FoxPlace").Exists(), what: "the choice");
        Assert.False(UserManager.Me!.HasCompletedCustomization);
        Assert.Equal(Blue, Chosen("FoxPlace")!.Info!.BodyColor1HSV);
        // The restart must not come before the look is saved, or the next login would have nothing
        // to show.
        Until(() => !UserManager.Me.ActiveAvatarLookItem!.IsUnsaved, what: "the saved look");

        // It is also there after the next login.
        Restart();
        ShapeFirstCreature();
        Assert.Equal(Blue, UI_Stage_Avatar.EditedLook!.BodyColor1HSV);

        // Players can still arrive with the other creature. The hill of the login may come only now, and must not hide it.
        Press(Key.Escape);
        Until(() => IsOpen<UI_Window_SelectStartingAvatar>(), what: "the choice");
        var hill = RoomManager.instance!.AddLevel(LevelDefDefines.UI_LOGINANDREGISTRATIONSTAGE);
        Until(() => hill is { IsRunning: false });
        // The order matters: the hill has to be loaded before the count means anything. A count of
        // 1 then says that the hill didn't leave a second stage beside the one in use.
        Until(static () => Objects.All<UI_LoginAndRegistrationStage>().Count == 1 && UI_LoginAndRegistrationStage.instance!.IsReady,
            what: "the creatures without the hill");
        Press("UI_Window_SelectStartingAvatar/CatButton");
        // The look of the fox may still be there right after the click, so the test waits for the
        // class and not just for any look.
        Until(static () => UI_Stage_Avatar.EditedLook is { actorClassDefID: "2757" }, what: "the other creature");
        Run(0.5f);
        Press("UI_Window_CreatureCustomization/DoneButton");
        UntilOnTheIsland();
        Assert.Equal("2757", UserManager.Me!.ActiveAvatarAppearance?.actorClassDefID);

        // Gives null while the place or its creature is missing, so that it can be used inside
        // Until.
        static ActorBase? Chosen(string place) => Objects.Find(place).OrNull()?.GetInChildren<ActorBase>();
    }

    /// <summary>A friend's program may have run the server.</summary>
    [Fact]
    public void New_players_keep_the_creature_that_they_shape_when_another_program_takes_over_the_server()
    {
        ShapeFirstCreature();
        var look = UI_Stage_Avatar.EditedLook!;
        look.BodyColor1HSV = Blue;
        ContinueServer();
        Until(static () => !NetworkManager.IsLoggedIn, what: "the loss");
        Until(static () => NetworkManager.IsLoggedIn, what: "the return");
        // Gives the new login time to replace the look, if it were to do so.
        Run(1);
        // Compares the object and not its colour: the player must go on shaping the very same look
        // after the return.
        Assert.Same(look, UI_Stage_Avatar.EditedLook);
        Server.Dispose();
        Until(static () => !NetworkManager.IsLoggedIn, what: "the next loss");
        // Done is pressed while there is no connection. The two frames let the game handle the
        // click before the server returns, so the choice has to survive until then.
        Press("UI_Window_CreatureCustomization/DoneButton");
        Frames(2);
        ContinueServer();
        UntilOnTheIsland();
        // The lost connections leave errors in the log, which are part of this test.
        ForgetErrors();
        Assert.Equal(Blue, UserManager.Me!.ActiveAvatarAppearance!.BodyColor1HSV);
    }

    /// <summary>
    /// Logs in with an account that has no finished creature, chooses the fox and returns when its
    /// look can be edited. The account must still be unfinished, so no test may call this again
    /// after pressing Done.
    /// </summary>
    private void ShapeFirstCreature()
    {
        Scenes.Load("Splash");
        UntilMainMenu();
        var login = CoreWindowManager.GetWindow<UI_Window_Login>()!;
        (login.Email, login.Password) = (SeedAccounts.New, PasswordOf(SeedAccounts.New));
        Press("UI_Window_Login/LoginButton");
        Until(() => IsOpen<UI_Window_SelectStartingAvatar>());
        Assert.False(UserManager.Me!.HasCompletedCustomization || !UI_LoginAndRegistrationStage.instance.Exists());
        Press("UI_Window_SelectStartingAvatar/FoxButton");
        Until(() => UI_Window_CreatureCustomization.Current.OrNull() is { IsOpen: true }
            && UI_Stage_Avatar.EditedLook is not null, what: "the creature to shape");
        Run(0.5f);
    }

    [Fact]
    public void Each_field_says_what_is_wrong_with_it()
    {
        OpenForm();
        // The mark shakes for each wrong address.
        var mark = Part("Email/Field/FieldMark/Mark").Transform;
        // The second address follows a wrong one, so the mark already says "wrong". It has to
        // shake again nevertheless.
        foreach (string wrong in new[] { "ada@tamsel", "ada@tamse" })
        {
            Fill($"{Form}/Email/Field", wrong);
            Focus.Select(null);
            Until(() => mark.LocalAngles.Z != 0, 1, $"a shaking mark for {wrong}");
            Run(1);
            // The mark must have come to rest before the next address, or its shaking could be
            // left over from this one.
            Assert.Equal(0, mark.LocalAngles.Z, 1f);
        }
        // An error of null stands for a text that is accepted. Some cases lie at a limit: a
        // password of 5 characters is refused and one of 6 is fine. "my Password" isn't refused
        // for its space, since Secret has one too. The last case of each field is a good one, so
        // the form ends up valid.
        foreach (var (field, text, error) in new[]
        {
            ("Username", "a", "3564"), ("Username", "abcdefghijklmnopq", "3565"), ("Username", "a b", "3566"), ("Username", "a/b", "3566"),
            ("Username", "ready", "3568"), ("Username", "Tamselito", "4421"), ("Username", "Holy.Sh1t", "4420"),
            ("Username", "ada", null),
            ("Email", "ada@tamsel", "4202"), ("Email", "ada@tamsel.example ", null),
            ("Password", "abcde", "4419"), ("Password", "my Password", "4203"), ("Password", new string('x', 129), "4418"),
            ("Password", "abcdef", null),
        })
        {
            Fill($"{Form}/{field}/Field", text);
            Focus.Select(null);
            string expected = error is null ? "" : LocalizationChartData.GetString(error);
            // Error and mark are awaited together, because the text and the picture must agree.
            // The name needs the server's answer, so the result may take a while.
            Until(() => ErrorOf(field) == expected && MarkOf(field) == (error is null ? "right" : "wrong"), 5, $"\"{expected}\" for \"{text}\"");
        }
        // The button accepts the click although the terms are not ticked. Their error only shows
        // after pressing it.
        Assert.True(Hand.Press($"{Form}/CreateButton"));
    }

    [Fact]
    public void Players_go_on_typing_after_Enter()
    {
        OpenForm();
        // No field is clicked: the form starts in the name, and Enter leads to the e-mail and then
        // to the password. "abc" is too short to be sent, so the focus stays there and "def" is
        // added to it, which makes "abcdef".
        foreach (string text in new[] { "ada", "ada@tamsel.example", "abc", "def" })
        {
            Hand.Type(text);
            Frames();
            Hand.Hold(Key.Enter);
            Hand.LetGo(Key.Enter);
            Run(0.2f);
        }
        var form = CoreWindowManager.GetWindow<UI_Window_AccountCreation>()!;
        Assert.Equal(("ada", "ada@tamsel.example", "abcdef"), (form.Username, form.Email, form.Password));
    }

    [Fact]
    public void Refusals_of_the_server_show_at_their_field()
    {
        OpenForm();
        Press($"{Form}/Terms");
        FillForm("ada", SeedAccounts.Ready, "abcdef");
        Press($"{Form}/CreateButton");
        Until(() => ErrorOf("Email") == LocalizationChartData.GetString("3570"));
        // The button stays closed as long as the refused address is in the field.
        Assert.False(Hand.Press($"{Form}/CreateButton"));
        Assert.Empty(Letters);

        // Now the name and the password are the same, which is refused at the password.
        FillForm("abcdef", "ada@tamsel.example", "abcdef");
        Press($"{Form}/CreateButton");
        Until(() => ErrorOf("Password") == LocalizationChartData.GetString("6964"));
        // Another name is enough.
        Fill($"{Form}/Username/Field", "ada");
        Until(() => CoreWindowManager.GetWindow<UI_Window_AccountCreation>()!.IsValidUsername);
        // The password wasn't touched, but its error depended on the name and has to go with it.
        Assert.Equal(("", true), (ErrorOf("Password"), CoreWindowManager.GetWindow<UI_Window_AccountCreation>()!.IsValidPassword));

        // If the server is down, the form shows an error and stays usable.
        FillForm("ada", "ada@tamsel.example", "abcdefg");
        Until(() => CoreWindowManager.GetWindow<UI_Window_AccountCreation>()!.IsValidUsername);
        Server.Dispose();
        Press($"{Form}/CreateButton");
        Until(() => IsOpen<UI_Window_OkErrorPopup>());
        Press("UI_Window_OkErrorPopup/OkButton");
        Press($"{Form}/BackButton");
        // Back on the login window, which must be visible and have the focus, so the failure
        // hasn't locked the player out.
        Until(() => CoreWindowManager.GetWindow<UI_Window_Login>().OrNull() is { IsFocused: true } login && login.canvas!.Enabled);
        ExpectErrors("HTTP");
    }

    [Fact]
    public void Whoever_sends_the_form_again_after_a_lost_answer_gets_into_the_new_account()
    {
        const string Email = "ada@tamsel.example";
        OpenForm();
        // This server sends real e-mails, which the game can't read.
        Tamsel.Protocol.ServerAddress.Current = Server.Address with { MailFolder = "" };
        FillForm("ada", Email, Secret);
        Until(() => CoreWindowManager.GetWindow<UI_Window_AccountCreation>()!.IsValidUsername);
        Press($"{Form}/Terms");
        Press($"{Form}/CreateButton");
        Until(() => IsOpen<UI_Window_RegistrationVerification>());
        Assert.Equal("", CoreWindowManager.GetWindow<UI_Window_RegistrationVerification>()!.Code);
        // The game can't fill in the code here, so the test takes it from the server's folder. The
        // host is kept to put it back later.
        string code = CodeOf(Letters.Single()), host = Web;
        // The held link lets the game send its registration but brings no answer back, so the game
        // ends up with an error.
        using var line = new SlowLink(Server.Address.Web, TimeSpan.Zero, ServerTime) { IsHeld = true };
        NetworkManager.Environment!.serviceApiHost = $"http://{Tamsel.Protocol.ServerAddress.Host}:{line.Port}";
        AnswerQuestion(code);
        Until(() => IsOpen<UI_Window_OkErrorPopup>(), what: "the missing answer");
        NetworkManager.Environment.serviceApiHost = host;
        // The server has got the request all the same.
        Assert.Equal(200, Post("/u/register",
            new() { ["username"] = Email, ["password"] = Secret, ["display_name"] = "ada", ["otp"] = code }, ClientToken()).Status);
        Press("UI_Window_OkErrorPopup/OkButton");
        // The account exists by now, so the same address and password lead straight to the choice
        // of a creature, without another code.
        Press($"{Form}/CreateButton");
        Until(() => IsOpen<UI_Window_SelectStartingAvatar>(), what: "the new account");
        ForgetErrors();
    }

    [Fact]
    public void Players_with_a_refused_name_get_in_with_a_new_one()
    {
        Scenes.Load("Splash");
        UntilMainMenu();
        var login = CoreWindowManager.GetWindow<UI_Window_Login>()!;
        (login.Email, login.Password) = (SeedAccounts.MustRename, PasswordOf(SeedAccounts.MustRename));
        // Help beside the form may stay open for long. The question opens over it.
        UI_Window_TutorialPopup.QueueWindow(BaseDef.GetDef(CraftableItemDefDefines.HELP_WELCOME, true), nameof(UI_Window_Login));
        Until(() => IsOpen<UI_Window_TutorialPopup>());
        Press("UI_Window_Login/LoginButton");
        // The question waits in the queue while the help is open. The second login that follows
        // must not bring the player a second question, which the last line of the test checks.
        Until(() => CoreWindowManager.IsQueued(nameof(UI_Window_ChangeDisplayName)));
        login.BtnClicked_Login();
        Until(() => IsOpen<UI_Window_ChangeDisplayName>());
        var window = CoreWindowManager.GetWindow<UI_Window_ChangeDisplayName>()!;
        Run(0.5f);
        Press(Key.Enter); // too early, but the player goes on typing
        Hand.Type("R");
        Frames();
        Assert.Equal("r", window.Username);
        foreach (var (name, error) in new[] { ("Ready", "3568"), ("Rename", "18016"), ("x", "3564") })
        {
            Fill("UI_Window_ChangeDisplayName/Username/Field", name);
            Press("UI_Window_ChangeDisplayName/SubmitButton");
            // The label isn't known by its path here, so the text is looked for in the whole
            // window.
            Until(() => window.SceneObject.GetAllInChildren<Label>().Any(label => label.Text == LocalizationChartData.GetString(error)),
                what: $"the refusal of {name}");
        }
        // The refused name is selected, so typing replaces it.
        Run(0.5f);
        Hand.Type("Wren");
        Frames();
        Assert.Equal("wren", window.Username);
        // The key for a new name has ended. The next login brings another, and the name is still there.
        ChangeData("UPDATE tokens SET ends = 0 WHERE kind = 4");
        Press("UI_Window_ChangeDisplayName/SubmitButton");
        // The old window must be gone first. Otherwise the check would pass at once with the
        // window that was just sent.
        Until(() => !window.Exists() && IsOpen<UI_Window_ChangeDisplayName>());
        // Nothing is typed again: the new window has to bring "wren" along, as the name at the end
        // proves.
        Press("UI_Window_ChangeDisplayName/SubmitButton");
        UntilOnTheIsland();
        Run(1);
        Assert.Equal(("wren", false), (UserManager.DisplayName, IsOpen<UI_Window_ChangeDisplayName>()));
    }

    [Fact]
    public void New_players_find_the_creature_again_that_they_were_shaping_when_the_program_closed()
    {
        ShapeFirstCreature();
        UI_Stage_Avatar.EditedLook!.BodyColor1HSV = Blue;
        // Unlike the test of the back key, this one doesn't wait for the look to be saved. The
        // change has to survive closing right after it was made.
        Restart();
        ShapeFirstCreature();
        Assert.Equal(Blue, UI_Stage_Avatar.EditedLook!.BodyColor1HSV);
    }

    [Fact]
    public void A_name_is_checked_again_if_the_server_did_not_answer()
    {
        OpenForm();
        Fill($"{Form}/Username/Field", "ada");
        Until(() => CoreWindowManager.GetWindow<UI_Window_AccountCreation>()!.IsValidUsername);
        Server.Dispose();
        Fill($"{Form}/Username/Field", "grace");
        // The test needs the failed check to have happened before the server returns. Otherwise
        // "grace" could be accepted at the first try.
        Until(() => ErrorOf("Username").Length > 0, what: "the failed check");
        ContinueServer();
        // Nothing is typed after the server's return, so the form has to repeat the check by
        // itself.
        Until(() => CoreWindowManager.GetWindow<UI_Window_AccountCreation>()!.IsValidUsername, what: "the next check");
        ForgetErrors();
    }
}
