/*
 * Plays clients against a running server and checks what limits wrong passwords, mailed codes and
 * tokens. Requests go to the address in Web, and the tests compare status codes: 401 for a wrong
 * password, 429 for too many attempts. Letters are read back through LastMail from the server's
 * mail folder, so a test must cause a letter before it takes a link or code from it. HourlyLimit
 * is tried alone.
 */
using System.Text.Json.Nodes;
using Tamsel.Server;

namespace Tamsel.Login.Tests;

/// <summary>How the server protects accounts from others.</summary>
public class StrictAccountTests : NetTest
{
    /// <summary>
    /// Max compares the paths as strings, so this is the latest letter only while the file names
    /// sort in the order of writing. With an empty folder Max gives null and the read throws.
    /// </summary>
    private string LastMail => File.ReadAllText(Directory.GetFiles(Path.Combine(DataFolder, "server", "mail")).Max()!);

    [Fact]
    public void A_new_password_ends_the_sessions_of_an_intruder()
    {
        StartGame();
        var intruder = Enter(SeedAccounts.Ready);
        // Players who have forgotten their password have often tried many.
        for (int guess = 0; guess <= PasswordGuard.WrongPasswordsPerHour; guess++)
            Authenticate(SeedAccounts.Ready, $"wrong {guess}");
        using var http = new HttpClient();
        using var request = new HttpRequestMessage(HttpMethod.Post, $"{Web}/a/reset_password_request/{SeedAccounts.Ready}");
        // The link in the letter must not follow this header: the check below wants it to begin
        // with the address in Web.
        request.Headers.Host = "evil.example";
        request.Headers.Add("Accept-Language", "de");
        request.Headers.Add("Authorization", $"Bearer {ClientToken()}");
        Assert.True(Await(http.SendAsync(request)).IsSuccessStatusCode);
        string link = LastMail.Split('\n').Single(line => line.StartsWith("http", StringComparison.Ordinal));
        Assert.StartsWith($"{Web}/a/new_password/", link);
        Assert.Contains("Wähle hier", LastMail);

        using var form = new FormUrlEncodedContent([new("password", "my new one")]);
        Assert.Contains("Passwort wurde geändert", Await(Await(http.PostAsync(link, form)).Content.ReadAsStringAsync()));
        Until(() => intruder.Pump().Losses == 1);
        // The loop above went one past the hourly limit, which would mean 429 here. Getting 401
        // shows that the reset cleared the count, and that the old password is now simply wrong.
        Assert.Equal(401, Authenticate(SeedAccounts.Ready, PasswordOf(SeedAccounts.Ready)).Status);
        var (_, account) = Authenticate(SeedAccounts.Ready, "my new one");
        var owner = Connect();
        owner.LogIn((string)account["uuid"]!, (string)account["auth_token"]!);
        Until(() => owner.Pump().Reply is not null);
        Assert.Equal(1, (int)owner.Reply!["status"]!);
    }

    [Fact]
    public void Codes_of_new_accounts_cannot_be_guessed_and_residents_keep_their_names()
    {
        StartGame();
        string client = ClientToken();
        string? Register(string code, string name = "Nova") => (string?)Post("/u/register", new JsonObject
        {
            ["username"] = "nova@tamsel.example", ["password"] = "long enough", ["display_name"] = name, ["otp"] = code,
        }, client).Answer["error"];
        Assert.Equal("display_name_already_taken", Register("", "bramble"));
        Assert.Equal("pending_otp_confirmation", Register(""));
        // Takes the six characters after the phrase. The wrong code differs from the right one in
        // either case: for 123456 it is 654321, for anything else 123456.
        string code = LastMail.Split("code is ")[1][..6], wrong = code == "123456" ? "654321" : "123456";
        // Ten wrong codes use up the guesses. From the eleventh on the answer changes, and the
        // right code is refused as well.
        for (int guess = 0; guess < 10; guess++)
            Assert.Equal("invalid_otp", Register(wrong));
        // There are no guesses left, not even for the right code.
        foreach (string late in new[] { wrong, code })
            Assert.Equal("too_many_otps", Register(late));
    }

    [Fact]
    public void The_last_code_works_until_there_can_be_a_new_one()
    {
        StartGame();
        string client = ClientToken();
        string? Register(string code) => (string?)Post("/u/register", new JsonObject
        {
            ["username"] = "nova@tamsel.example", ["password"] = "long enough", ["display_name"] = "Nova", ["otp"] = code,
        }, client).Answer["error"];
        for (int i = 0; i < 6; i++)
            Assert.Equal("pending_otp_confirmation", Register(""));
        string code = LastMail.Split("code is ")[1][..6];
        // Brings the end of the code nearer by 3500 instead of waiting. The code read before must
        // still register the account afterwards, which gives null instead of an error.
        OnServer(() => Assert.Equal(1, Part<Store>().Run("UPDATE codes SET ends = ends - 3500")));
        Assert.Null(Register(code));
    }

    [Fact]
    public void Of_many_passwords_at_once_only_a_few_can_be_right()
    {
        StartGame();
        string client = ClientToken();
        Task<WWWResponse> Guess(string email, string password)
        {
            var body = new JsonObject { ["username"] = email, ["password"] = password };
            return WebUtils.PostAsync($"{Web}/a/authenticate", System.Text.Encoding.UTF8.GetBytes(body.ToJsonString()),
                [new("Content-Type", "application/json"), new("Authorization", $"Bearer {client}")]);
        }
        // These cannot be anybody's address or password, so they must not count.
        for (int guess = 0; guess < 2 * PasswordGuard.WrongPasswordsPerHour; guess++)
            Assert.Equal(401, Await(Guess(SeedAccounts.Ready + (guess % 2 == 0 ? "" : " "), new string('x', 200))).status);
        // Select is lazy: the requests start when Task.WhenAll walks through them, without waiting
        // for answers in between.
        var guesses = Enumerable.Range(0, 3 * PasswordGuard.WrongPasswordsPerHour).Select(guess => Guess(SeedAccounts.Ready, $"{guess}"));
        int[] answers = [.. Await(Task.WhenAll(guesses)).Select(static answer => answer.status)];
        // If guesses were counted only after their answers, more than the limit would get 401.
        // With a limit of 10, these 30 guesses must give ten times 401 and twenty times 429. The
        // exact number also shows that the overlong passwords before cost nothing.
        Assert.Equal(PasswordGuard.WrongPasswordsPerHour, answers.Count(status => status == 401));
        Assert.All(answers, status => Assert.Contains(status, new[] { 401, 429 }));
        // Capitals in the address lead to the same count, and even the right password is refused
        // while it is used up. The friend's account, asked with the same client token, has a count
        // of its own.
        Assert.Equal(429, Await(Guess(SeedAccounts.Ready.ToUpperInvariant(), PasswordOf(SeedAccounts.Ready))).status);
        Assert.Equal(200, Await(Guess(SeedAccounts.Friend, PasswordOf(SeedAccounts.Friend))).status);
    }

    [Fact]
    public void Each_letter_lets_the_owner_in_however_often_passwords_were_wrong()
    {
        StartGame();
        string client = ClientToken();
        int LogIn(string password) =>
            Post("/a/authenticate", new JsonObject { ["username"] = SeedAccounts.Ready, ["password"] = password }, client).Status;
        for (int letter = 1; letter <= 2; letter++)
        {
            // Ends only when the server refuses. In the second round the link has cleared the
            // count, so it must be used up anew.
            while (LogIn("wrong") != 429) { }
            Assert.Equal(429, LogIn(PasswordOf(SeedAccounts.Ready)));
            string folder = Path.Combine(DataFolder, "server", "mail");
            // The letter may come after the 429, so this waits for one more file per round.
            // GetFiles would throw on a missing folder, hence the check before it.
            Until(() => Directory.Exists(folder) && Directory.GetFiles(folder, "*.txt").Length == letter);
            string link = LastMail.Split('\n').Single(line => line.StartsWith("http", StringComparison.Ordinal));
            Assert.Contains("Go back to the game", Await(WebUtils.PostJsonAsync(link, false)).body);
            Assert.Equal(200, LogIn(PasswordOf(SeedAccounts.Ready)));
        }
    }

    /// <summary>Any error that the server logs would fail this test.</summary>
    [Fact]
    public void Damaged_requests_are_refused_without_an_error()
    {
        StartGame();
        const string json = "application/json", form = "application/x-www-form-urlencoded";
        // In a raw string the escapes stay as written, so the JSON parser meets half of a
        // surrogate pair as a list item, a name and a value.
        string half = """{"uuids":["\ud800"],"\ud800":1,"a":"\ud800"}""";
        // The other cases have bytes that are not UTF-8, a multipart body without its boundary, a
        // field name of 5000 letters and a form of 2000 fields.
        foreach (var (path, type, body) in new (string, string, byte[])[]
        {
            ("/i/display_names", json, System.Text.Encoding.ASCII.GetBytes(half)),
            ("/events/x", json, System.Text.Encoding.ASCII.GetBytes(half)),
            ("/a/authenticate", json, System.Text.Encoding.ASCII.GetBytes(half)),
            ("/events/x", json, [(byte)'{', (byte)'"', 0xff, (byte)'"', (byte)':', (byte)'1', (byte)'}']),
            ("/gateway/Lathwork.getAuthToken", json, [(byte)'[', (byte)'"', 0xff, 0xfe, (byte)'"', (byte)']']),
            ("/a/new_password/x", "multipart/form-data; boundary=x", [1, 2, 3]),
            ("/a/new_password/x", form, System.Text.Encoding.ASCII.GetBytes(new string('a', 5000) + "=1")),
            ("/a/new_password/x", form, System.Text.Encoding.ASCII.GetBytes(string.Join('&', Enumerable.Range(0, 2000).Select(n => $"{n}=1")))),
        })
        {
            int status = Await(WebUtils.PostAsync(Web + path, body, [new("Content-Type", type)])).status;
            Assert.True(status is >= 200 and < 500, $"{path}: {status}");
        }
    }

    [Fact]
    public void Nobody_can_fill_the_disk_with_tokens()
    {
        var tokens = Part<Tokens>();
        string[] made =
            OnServer(() => Enumerable.Range(0, Tokens.MaxOfAccount + 5).Select(_ => tokens.Make(TokenKind.Refresh, "somebody")).ToArray());
        // The oldest five must be gone: with a maximum of 20, 25 tokens are made and those at 5 to
        // 24 still lead to the account.
        Assert.Equal(made[5..], made.Where(token => OnServer(() => tokens.AccountOf(TokenKind.Refresh, token)) == "somebody"));
    }

    [Fact]
    public void Made_up_addresses_don_t_clear_the_counts_that_matter()
    {
        var limit = new HourlyLimit(TimeProvider.System, 3);
        while (limit.TryTake("owner")) { }
        // More keys come in than MaxKeys allows. Making room for them must not drop the owner,
        // whose takes are used up.
        for (int i = 0; i <= HourlyLimit.MaxKeys; i++)
            Assert.True(limit.TryTake($"{i}"));
        Assert.False(limit.TryTake("owner"));
        limit.GiveBack("owner");
        Assert.True(limit.TryTake("owner"));
    }

    [Fact]
    public void Players_need_no_password_as_long_as_their_game_stays_open()
    {
        StartGame();
        string refresh = (string)Authenticate(SeedAccounts.Ready, PasswordOf(SeedAccounts.Ready)).Answer["refresh_token"]!;
        int Renew(int days)
        {
            MoveDate(TimeSpan.FromDays(days));
            return Await(WebUtils.GetAsync($"{Web}/a/auth_token/{refresh}", false)).status;
        }
        // The days add up: 60 days after the login the token still works, since each use extends
        // it, but 31 days without use end it.
        Assert.Equal([200, 200, 200, 401], new[] { 20, 20, 20, 31 }.Select(Renew));
    }
}
