using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Routing;

namespace Tamsel.Server;

/// <summary>
/// Makes new accounts. The first request only sends a code to the e-mail address. The same request with the code then makes the account.
/// </summary>
[ServerPart]
internal sealed class AccountCreation(Turns turns, Store store, Accounts accounts, Tokens tokens, Passwords passwords, Authentication authentication,
    Emails emails, Occasions occasions, TimeProvider time) : IWebPart
{
    private const int GuessesPerHour = 10;

    /// <summary>As long as the limit for letters counts. Otherwise, players whose last code has ended could get no new one for a while.</summary>
    private static readonly TimeSpan _codeLifetime = TimeSpan.FromHours(1);

    private readonly HourlyLimit _guesses = new(time, GuessesPerHour);

    private sealed record Form(string Email, string Password, string Name, string? Birthday, string? Gender, bool Marketing, string Code);

    public void Map(IEndpointRouteBuilder routes) => routes.MapPost("/u/register", Register);

    private async Task Register(HttpContext request)
    {
        string client = request.Token();
        var form = ReadForm(await request.Body());
        var (isGenuine, error) = await turns.TakeForWeb(() => tokens.IsValid(TokenKind.Client, client) ? (true, Check(form)) : (false, null));
        if (!isGenuine)
        {
            await request.RefuseStranger();
            return;
        }
        if (error is null && form.Code.Length == 0)
        {
            await SendCode(request, form.Email);
            error = "pending_otp_confirmation";
        }
        // Each address has few guesses an hour, however many codes it has been sent.
        if (error is null && !_guesses.TryTake(Accounts.EmailKey(form.Email)))
            error = "too_many_otps";
        if (error is null && !await turns.TakeForWeb(() => IsRightCode(form.Email, form.Code)))
            error = "invalid_otp";
        if (error is not null)
        {
            await request.Refuse(error);
            return;
        }
        string hash = await passwords.Hash(form.Password, request.RequestAborted);
        var (lateError, answer) = await turns.TakeForWeb(() => MakeAccount(form, hash));
        await (answer is null ? request.Refuse(lateError!) : request.Answer(answer));
    }

    private static Form ReadForm(JsonObject body) => new(
        body.Text("username").Trim(), body.Text("password"), Uri.UnescapeDataString(body.Text("display_name")), OrNull(body.Text("birthday")),
        OrNull(body.Text("gender")), body["marketing_opt_in"]?.GetValueKind() == JsonValueKind.True, body.Text("otp").Trim());

    private static string? OrNull(string text) => text.Length > 0 ? text : null;

    /// <returns>The key of what is wrong with the form; null if nothing is.</returns>
    private string? Check(Form form) =>
        AccountRules.CheckEmail(form.Email)
        ?? accounts.CheckName(form.Name)
        ?? AccountRules.CheckPassword(form.Password, form.Name)
        ?? AccountRules.CheckBirthday(form.Birthday, time.GetUtcNow())
        ?? (form.Gender is null or "female" or "male" ? null : "invalid_gender")
        ?? (accounts.ByEmail(form.Email) is null ? null : "username_already_exists")
        ?? (accounts.IsNameTaken(form.Name) ? "display_name_already_taken" : null);

    private (string? Error, JsonObject? Answer) MakeAccount(Form form, string hash)
    {
        // Another player may have taken the name or used the code since the first check.
        if ((IsRightCode(form.Email, form.Code) ? Check(form) : "invalid_otp") is { } error)
            return (error, null);
        store.Run("DELETE FROM codes WHERE email = ?", Accounts.EmailKey(form.Email));
        var account = accounts.Add(form.Email, hash, form.Name, form.Birthday, form.Gender, form.Marketing);
        occasions.Welcome(account.Uuid);
        return (null, authentication.MakeTokens(account));
    }

    private async Task SendCode(HttpContext request, string email)
    {
        string code = RandomNumberGenerator.GetString("0123456789", 6), subject = request.Translate("CodeSubject");
        // Without a new letter, the code of the last one stays valid.
        if (!emails.MaySend(email, subject))
            return;
        long now = time.GetUtcNow().ToUnixTimeSeconds();
        await turns.TakeForWeb(() =>
        {
            store.Run("DELETE FROM codes WHERE ends <= ?", now);
            store.Run("INSERT OR REPLACE INTO codes (email, hash, ends, tries) VALUES (?, ?, ?, 0)",
                Accounts.EmailKey(email), Hash(email, code), now + (long)_codeLifetime.TotalSeconds);
        });
        // The letter goes last: whoever reads it at once must be able to use the code.
        emails.Write(email, subject, request.Translate("CodeLetter", code));
    }

    private bool IsRightCode(string email, string code) => store.First("SELECT 1 FROM codes WHERE email = ? AND hash = ? AND ends > ?", row => true,
        Accounts.EmailKey(email), Hash(email, code), time.GetUtcNow().ToUnixTimeSeconds());

    private static string Hash(string email, string code) =>
        Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes($"{Accounts.EmailKey(email)}:{code}")));
}
