/*
 * Drives the client's account code: login, renewal of tokens, names of other users, saved accounts
 * and encryption. Tests that need the server call Start, which adds the user and settings
 * managers. Some then put wrong values into the static fields of NetworkManager and watch whether
 * the calls recover. That state is shared, so the order of assignments and calls within a test
 * matters.
 */
namespace Tamsel.Login.Tests;

/// <summary>Tests of the user's account that need no window.</summary>
public class UserTests : NetTest
{
    private void Start() => StartGame(core =>
    {
        core.userManager = Template<UserManager>("login/UserManager");
        core.gameSettingsManager = Template<GameSettingsManager>("settings/GameSettingsManager");
    });

    private LoginMessage LogInAs(string email) => Await(LoginHelper.Login(email, PasswordOf(email)));

    [Fact]
    public void Names_of_others_are_asked_for_together_and_once()
    {
        Start();
        Assert.True(LogInAs(SeedAccounts.Ready).Success);
        string friend = (string)Authenticate(SeedAccounts.Friend, PasswordOf(SeedAccounts.Friend)).Answer["uuid"]!;
        string me = UserManager.Me!.UUID;

        var calls = new[] { friend, me, friend, "nobody" }.Select(UserManager.GetUserInfoAsync).ToArray();
        var users = Await(Task.WhenAll(calls));
        Assert.Equal(["Friend", "Ready", "Friend", null], users.Select(user => user?.Name));
        Assert.Same(users[0], users[2]);
        // The known object is handed back even when another name is given, so references held
        // elsewhere stay the current ones.
        Assert.Same(users[0], UserManager.AddOrReplaceUserInfo(friend, "Somebody else"));
        Assert.Null(UserManager.GetUserInfoImmediate("nobody"));

        // The service is gone for a moment, as while another program takes over the server.
        string host = Web;
        string newcomer = (string)Authenticate(SeedAccounts.New, PasswordOf(SeedAccounts.New)).Answer["uuid"]!;
        // Requests to this address are meant to fail, so the newcomer's id had to be fetched
        // before. The task must stay open during the outage and finish with the name once the host
        // is back, not end with null.
        NetworkManager.Environment!.serviceApiHost = "http://127.0.0.1:9";
        var asked = UserManager.GetUserInfoAsync(newcomer);
        Run(3);
        Assert.False(asked.IsCompleted);
        NetworkManager.Environment.serviceApiHost = host;
        Assert.Equal("New", Await(asked)?.Name);

        // With the server gone for good, the answer is null and a logged error, not an exception.
        Server.Dispose();
        Assert.Null(Await(UserManager.GetUserInfoAsync("stranger")));
        ExpectErrors("Error requesting display names");
    }

    [Fact]
    public void A_token_that_has_run_out_is_renewed()
    {
        Start();
        Assert.True(LogInAs(SeedAccounts.Ready).Success);
        string used = NetworkManager.autoLoginAuthToken!;
        Await(NetworkManager.DisconnectAsync(DisconnectReason.Manual).ContinueWith(_ => true));

        // Only the refresh token is still good here, so the login must get a new auth token with
        // it, neither the bad one nor the one used before.
        NetworkManager.autoLoginAuthToken = "run out";
        Assert.True(Await(LoginHelper.LoginWithToken(SeedAccounts.Ready, "run out")).Success);
        Assert.NotEqual("run out", NetworkManager.autoLoginAuthToken);
        Assert.NotEqual(used, NetworkManager.autoLoginAuthToken);
        Assert.Equal(("Ready", SeedAccounts.Ready), (UserManager.DisplayName, UserManager.Email));

        // Now both tokens are bad, and nothing is left to renew with.
        NetworkManager.autoLoginRefreshToken = "run out";
        Assert.Equal(LoginStatus.Error_LoginWithTokenFailed, Await(LoginHelper.LoginWithToken(SeedAccounts.Ready, "run out")).Status);
        Assert.Null(LoginHelper.instance);
        ExpectErrors("Server connection lost: Manual"); // in the main menu, a lost connection doesn't reset the game
    }

    /// <summary>Client tokens expire after some hours, but the game may run for longer.</summary>
    [Fact]
    public void An_ended_client_token_is_replaced()
    {
        Start();
        NetworkManager.JWT = "ended";
        Assert.True(LogInAs(SeedAccounts.Ready).Success);
        string friend = (string)Authenticate(SeedAccounts.Friend, PasswordOf(SeedAccounts.Friend)).Answer["uuid"]!;
        NetworkManager.JWT = "ended";
        Assert.Equal("Friend", Await(UserManager.GetUserInfoAsync(friend))?.Name);
        // The token is spoiled again before the next call too, as a successful call replaces it.
        // Reading the setting back shows that the write arrived.
        NetworkManager.autoLoginAuthToken = "ended";
        Assert.True(Await(UserSrvHandler.SetPrivacySettings(new UserProfilePrivacyResponse { voice_chat = "nobody" })).IsSuccess);
        NetworkManager.autoLoginAuthToken = "ended";
        Assert.Equal("nobody", Await(UserSrvHandler.GetUserProfile()).value.privacy.voice_chat);
    }

    [Fact]
    public void Players_who_must_change_their_name_get_a_key_and_no_game_server()
    {
        Start();
        var answer = LogInAs(SeedAccounts.MustRename);
        Assert.Equal((LoginStatus.Rename_Required, true, false), (answer.Status, answer.renameRequired, NetworkManager.IsConnected));
        Assert.NotEqual("", answer.renameRequiredKey);
    }

    [Fact]
    public void Accounts_are_remembered_without_their_tokens()
    {
        Assert.Null(LocalSaveManager.GetLastPlayedSavedAccount());
        var now = new DateTime(2026, 5, 4, 3, 2, 1, DateTimeKind.Utc);
        // The account created first was seen last, so the two orders differ: the last played one
        // goes by LastSeen, the sorted list by Created with the newest first.
        LocalSaveManager.SaveAccountData([
            new() { Email = "old", Token = "secret", Created = now.AddDays(-9), LastSeen = now },
            new() { Email = "new", Created = now.AddDays(-1), LastSeen = now.AddDays(-1) },
        ]);
        var last = LocalSaveManager.GetLastPlayedSavedAccount()!;
        Assert.Equal(("old", now, ""), (last.Email, last.LastSeen, last.Token));
        Assert.Equal(["new", "old"], LocalSaveManager.GetSavedAccounts(SavedAccountData.SortOrder.DateCreated)!.Select(account => account.Email));
    }

    [Fact]
    public void Texts_are_hidden_and_found_again()
    {
        string hidden = KxCrypto.EncryptPassword("Füchse", "key");
        Assert.NotEqual(hidden, KxCrypto.EncryptPassword("Füchse", "key"));
        byte[] bytes = Convert.FromBase64String(hidden);
        // The result begins with 16 bytes that decryption needs beside the key, and the encrypted
        // text follows them.
        Assert.Equal("Füchse", KxCrypto.DecryptStringFromBytes(bytes[16..], KxCrypto.CreateEncryptionKeyBytesFromHashKey("key"), bytes[..16]));
        string key = KxCrypto.StringToHexString("\n123456789abcdef");
        // The newline is byte 0a and the digit 1 is byte 31, so the leading zero must be kept and
        // letters are small.
        Assert.StartsWith("0a31", key);
        // Capital digits and one extra digit at the end of the key change nothing. Unlike
        // EncryptPassword, EncryptText gives the same result for the same input.
        Assert.Equal(KxCrypto.EncryptText("Füchse", key), KxCrypto.EncryptText("Füchse", key.ToUpperInvariant() + "f"));
    }
}
