/*
 * Tests the server's answers to logins, registrations and renames, mostly through direct requests
 * and guest connections instead of the login form. Authenticate trades an email and password for
 * account data, whose uuid and token then let a guest into the game or authorize a further
 * request. Each test calls StartGame, and those that prepare accounts or break the settings first
 * do so before it and apply the change with ContinueServer. The settings and the mails are files
 * below DataFolder, which tests edit or read directly.
 */
using System.Text.Json.Nodes;
using Tamsel.Server;

namespace Tamsel.Login.Tests;

public class ServerLoginTests : NetTest
{
    /// <summary>
    /// The order matters: the types are requested one by one, and the types in the answers are
    /// compared in the same order.
    /// </summary>
    private static readonly int[] _startTypes =
        [1, 200, 2, 104, 100, 3, 111, 7, 8, 9, 4, 302, 105, 102, 6, 5, 201, 10, 103, 300, 303, 304, 110, 400, 311];

    [Fact]
    public void A_player_logs_in_and_hears_of_every_kind_of_item()
    {
        StartGame();
        bool complete = false;
        // Subscribed before the login, because the message could otherwise arrive before anyone
        // listens.
        CoreMessageManager.OnMessage<LoginCompleteResponse>(_ => complete = true);
        var answer = LogIn();
        Assert.Equal(LoginStatus.Success, answer.Status);
        Assert.True(NetworkManager.IsLoggedIn);
        Assert.True((answer.Data!.pendingFlags & (int)AccountPendingFlag.CustomizationCompleted) != 0);
        Until(() => complete);

        var friend = Enter(SeedAccounts.Friend);
        var types = new List<int>();
        // Waits for each answer before the next request, so the types line up with the requests.
        // Types without items drop out of both sides of the comparison, while an item in the wrong
        // answer would upset the order.
        foreach (int type in _startTypes)
        {
            friend.Send(XtCmd.ItemListOfTypeRequest, $"{type}");
            foreach (var item in Expect(friend, XtCmd.ItemListResponse).ReadJsonCompressed()!.AsArray())
                types.Add((int)item!["type"]!);
        }
        // Each answer has only items of the requested type. Which items new players own is up to the content.
        Assert.Equal(_startTypes.Where(types.Contains), types.Distinct());
        // The first argument is the superset: these six types must be among those received, and
        // others may be, too.
        Assert.Subset(types.ToHashSet(), new HashSet<int> { 200, 104, 100, 111, 102, 103 });
    }

    [Theory]
    [InlineData(SeedAccounts.Ready, "wrong", 401, "invalid_credential")]
    [InlineData("nobody@tamsel.example", "wrong", 401, "invalid_credential")]
    [InlineData(SeedAccounts.Suspended, null, 403, "player_suspended")]
    [InlineData("' OR 1=1 --", "' OR 1=1 --", 401, "invalid_credential")]
    public void A_refused_player_learns_why(string email, string? password, int status, string error)
    {
        StartGame();
        var answer = Authenticate(email, password ?? PasswordOf(email));
        Assert.Equal((status, error), (answer.Status, (string?)answer.Answer["error"]));
        // Without a valid client token the answer is 401 for each row, even for the suspended
        // account, which otherwise gets 403.
        Assert.Equal(401, Post("/a/authenticate", new JsonObject { ["username"] = email, ["password"] = "" }, "no client").Status);
    }

    [Fact]
    public void The_game_lets_nobody_in_twice_but_a_session_can_move_on()
    {
        StartGame();
        var (_, account) = Authenticate(SeedAccounts.Ready, PasswordOf(SeedAccounts.Ready));
        string uuid = (string)account["uuid"]!, token = (string)account["auth_token"]!;
        // Returns null for a successful login, because the reply then has no statusId. Session 0
        // asks for a new session, and another number asks to take over that one. Pass a fresh
        // guest, since an earlier Reply would end the wait at once.
        int? StatusOf(Guest guest, int session = 0, string? with = null, string version = "1.0")
        {
            guest.LogIn(uuid, with ?? token, session, version);
            Until(() => guest.Pump().Reply is not null);
            return (int?)guest.Reply!["statusId"];
        }

        Assert.Equal((int)LoginStatus.Error_InvalidLogin, StatusOf(Connect(), with: "made up"));
        var first = Connect();
        Assert.Null(StatusOf(first));
        Assert.Equal((int)LoginStatus.Error_InUse, StatusOf(Connect()));
        // The refused second login must not have disturbed the first connection.
        first.Send(XtCmd.SyncClock);
        Expect(first, XtCmd.SyncClock);

        var next = Connect();
        // With the session id of the first guest, the same account gets in although it is in use,
        // and the first guest loses its connection once.
        Assert.Null(StatusOf(next, (int)first.Reply!["params"]!["sessionId"]!));
        Until(() => first.Pump().Losses == 1);
        // After the connection has ended, the player can log in again.
        next.Dispose();
        Assert.Null(StatusOf(Connect()));

        string settings = Path.Combine(DataFolder, "server", "settings.json");
        File.WriteAllText(settings, File.ReadAllText(settings).Replace("\"RequiredClientVersion\": \"\"", "\"RequiredClientVersion\": \"2.0\""));
        // The guest from the last login is still connected, so the version is reported before the
        // account in use.
        Assert.Equal((int)LoginStatus.Error_ClientVersionMismatch, StatusOf(Connect()));
    }

    [Fact]
    public void A_new_account_needs_the_code_from_its_mail()
    {
        StartGame();
        string client = ClientToken();
        (int, string?) Register(string name, string code = "")
        {
            var answer = Post("/u/register", new JsonObject
            {
                ["username"] = "Nova@tamsel.example", ["password"] = "🦊 50% <pass>", ["display_name"] = Uri.EscapeDataString(name), ["otp"] = code,
            }, client);
            return (answer.Status, (string?)answer.Answer["error"]);
        }

        // A line break at the end and a variation selector are invisible.
        foreach (string name in new[] { "No va", "Ready\n", "Ready\uFE0F" })
            Assert.Equal((400, "display_name_invalid_format"), Register(name));
        // Differs from the existing name "Ready" only in case, which isn't enough.
        Assert.Equal((400, "display_name_already_taken"), Register("READY"));
        // The first valid request without a code creates no account but writes the mail that holds
        // the code.
        Assert.Equal((400, "pending_otp_confirmation"), Register("Növa"));
        string mail = File.ReadAllText(Directory.GetFiles(Path.Combine(DataFolder, "server", "mail")).Single());
        // Takes the six characters after "code is ".
        string code = mail.Split("code is ")[1][..6];
        // Picks a code that is wrong even if the real one happens to be 123456. The failed try
        // must not use up the real code, which the next line needs.
        Assert.Equal((400, "invalid_otp"), Register("Növa", code == "123456" ? "654321" : "123456"));
        Assert.Equal((200, null), Register("Növa", code));
        Assert.Equal((400, "username_already_exists"), Register("Nova2", code));

        // The email was registered with other capitals, so this also checks that case doesn't
        // matter.
        var (status, account) = Authenticate("nova@TAMSEL.example", "🦊 50% <pass>");
        Assert.Equal(200, status);
        var names = Post("/i/display_names", new JsonObject { ["uuids"] = new JsonArray((string)account["uuid"]!, "stranger") }, client).Answer;
        Assert.Equal("Növa", Uri.UnescapeDataString((string)names["found"]![0]!["display_name"]!));
        Assert.Equal("stranger", (string)names["not_found"]![0]!);
    }

    [Fact]
    public void The_key_for_a_new_name_works_once()
    {
        StartGame();
        var (_, account) = Authenticate(SeedAccounts.MustRename, PasswordOf(SeedAccounts.MustRename));
        Assert.True((bool)account["rename_required"]!);
        string token = (string)account["auth_token"]!;
        string? Rename(string name, string key) =>
            (string?)Post("/dn/update_display_name", new JsonObject { ["new_display_name"] = name, ["cached_action_key"] = key },
                token).Answer["error"];
        string key = (string)account["rename_required_key"]!;
        Assert.Equal("not_authorized", Rename("fresh", "no key"));
        // A name that is taken must not use up the key, because the next rename succeeds with it.
        // Success is an empty error, not a missing one.
        Assert.Equal("new_displayname_already_exists", Rename("friend", key));
        Assert.Equal("", Rename("fresh", key));
        Assert.Equal("not_authorized", Rename("fresher", key));
        Assert.Null(Authenticate(SeedAccounts.MustRename, PasswordOf(SeedAccounts.MustRename)).Answer["rename_required"]);
    }

    /// <summary>The owner changes the settings while the server is off: something else, and one password.</summary>
    [Fact]
    public void Prepared_accounts_keep_their_passwords_until_the_settings_name_others()
    {
        // Read before the file changes, because this password is the text to be replaced in it.
        string settings = Path.Combine(DataFolder, "server", "settings.json"), friend = PasswordOf(SeedAccounts.Friend);
        OnServer(() =>
        {
            foreach (string email in new[] { SeedAccounts.Ready, SeedAccounts.Friend })
                Part<Accounts>().SetPassword(Part<Accounts>().ByEmail(email)!.Uuid, Part<Passwords>().HashHere("chosen in the game"));
        });
        // The settings get a new password for the friend only. The ready player's entry stays the
        // same, so the password chosen in the game must survive the restart, while the friend's is
        // replaced.
        File.WriteAllText(settings,
            File.ReadAllText(settings).Replace("\"IdleMinutes\": 10", "\"IdleMinutes\": 11").Replace(friend, "from the owner"));
        ContinueServer();
        StartGame();
        Assert.Equal(200, Authenticate(SeedAccounts.Ready, "chosen in the game").Status);
        Assert.Equal(200, Authenticate(SeedAccounts.Friend, "from the owner").Status);
    }

    [Fact]
    public void Running_games_get_in_after_a_mistake_in_the_settings_is_corrected()
    {
        string settings = Path.Combine(DataFolder, "server", "settings.json"), good = File.ReadAllText(settings);
        File.WriteAllText(settings, good.Replace("\"IdleMinutes\": 10", "\"IdleMinutes\": ten"));
        ContinueServer();
        ExpectErrors("players in \"Suspended\" can play");
        // A second mistake doesn't make the first one readable.
        File.WriteAllText(settings, good.Replace("\"IdleMinutes\": 10", "\"IdleMinutes\": eleven"));
        // Reading the setting makes the server report the second mistake.
        _ = Part<Settings>().Suspended;
        ExpectErrors("players in \"Suspended\" can play");
        StartGame();
        // Corrected while the game and the server run, with no ContinueServer after it, so the
        // server has to notice the new file by itself.
        File.WriteAllText(settings, good);
        // Fails if the server doesn't accept the game's key.
        Assert.NotEmpty(ClientToken());
    }
}
