using System.Text.Json.Nodes;
using Tamsel.Server;

namespace Tamsel.Login.Tests;

/// <summary>How the server protects accounts from others.</summary>
public class StrictAccountTests : NetTest
{
    private string LastMail => File.ReadAllText(Directory.GetFiles(Path.Combine(DataFolder, "server", "mail")).Max()!);

    [Fact]
    public void A_new_password_ends_the_sessions_of_an_intruder()
    {
        StartGame();
        var intruder = Enter(SeedAccounts.Ready);
        using var http = new HttpClient();
        using var request = new HttpRequestMessage(HttpMethod.Post, $"{Web}/a/reset_password_request/{SeedAccounts.Ready}");
        request.Headers.Host = "evil.example";
        request.Headers.Add("Authorization", $"Bearer {ClientToken()}");
        Assert.True(Await(http.SendAsync(request)).IsSuccessStatusCode);
        string link = LastMail.Split('\n').Single(line => line.StartsWith("http", StringComparison.Ordinal));
        Assert.StartsWith($"{Web}/a/new_password/", link);

        using var form = new FormUrlEncodedContent([new("password", "my new one")]);
        Assert.Contains("has changed", Await(Await(http.PostAsync(link, form)).Content.ReadAsStringAsync()));
        Until(() => intruder.Pump().Losses == 1);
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
        string code = LastMail.Split("code is ")[1][..6], wrong = code == "123456" ? "654321" : "123456";
        for (int guess = 0; guess < 20; guess++)
            Assert.Equal("invalid_otp", Register(wrong));
        // There are no guesses left, not even for the right code.
        Assert.Equal("invalid_otp", Register(code));
    }

    [Fact]
    public void Nobody_can_try_out_many_passwords()
    {
        StartGame();
        string client = ClientToken();
        int LogIn(string email, string password) =>
            Post("/a/authenticate", new JsonObject { ["username"] = email, ["password"] = password }, client).Status;
        for (int guess = 0; guess < 50; guess++)
            Assert.Equal(401, LogIn(SeedAccounts.Ready, $"{guess}"));
        Assert.Equal(429, LogIn(SeedAccounts.Ready.ToUpperInvariant(), PasswordOf(SeedAccounts.Ready)));
        Assert.Equal(200, LogIn(SeedAccounts.Friend, PasswordOf(SeedAccounts.Friend)));
    }
}
