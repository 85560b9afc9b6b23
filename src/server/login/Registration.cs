/*
 * Registers new players in two rounds of the same request. Without a code, the form is checked and
 * a code is mailed; with one, the password is hashed and the account is made. Only a hash of the
 * code is stored, together with its end and a count of tries. Work on the store happens in turns,
 * while hashing the password and sending the mail stay outside them.
 */
using System.Security.Cryptography;
using System.Text;
using System.Text.Json.Nodes;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Routing;

namespace Tamsel.Server;

/// <summary>New accounts. The first request only sends a code to the address; the same request with the code makes the account.</summary>
[ServerPart]
internal sealed class Registration(Turns turns, Store store, Accounts accounts, Tokens tokens, Authentication authentication, Mailbox mailbox,
    ServerOptions options, TimeProvider time) : IWebPart
{
    private const int MostTries = 5;
    /// <summary>
    /// The mail tells the player half an hour, so its text must change along with this value.
    /// </summary>
    private static readonly TimeSpan _codeLife = TimeSpan.FromMinutes(30);

    /// <summary>
    /// Empty text in Code marks the first round; null stands for a birthday or gender that was left
    /// out.
    /// </summary>
    private sealed record Form(string Email, string Password, string Name, string? Birthday, string? Gender, bool Marketing, string Code);

    public void Map(IEndpointRouteBuilder routes) => routes.MapPost("/u/register", Register);

    private async Task Register(HttpContext request)
    {
        string client = request.Token();
        var body = await request.Body();
        // The password is taken exactly as typed, while address and code are trimmed. Only a JSON
        // true counts as consent to marketing; the text "true" does not.
        var form = new Form(body.Text("username").Trim(), body.Text("password"), Uri.UnescapeDataString(body.Text("display_name")),
            body.Text("birthday") is { Length: > 0 } birthday ? birthday : null, body.Text("gender") is { Length: > 0 } gender ? gender : null,
            body["marketing_opt_in"]?.GetValueKind() == System.Text.Json.JsonValueKind.True, body.Text("otp").Trim());

        if (!turns.Take(() => tokens.IsValid(TokenKind.Client, client)))
        {
            await request.RefuseStranger();
            return;
        }
        string? error = turns.Take(() => Check(form));
        // Reached without an error only if the form is in order, so no mail goes out for a form
        // that would fail anyway. The client learns that a code is needed from an error key, not
        // from a successful answer.
        if (error is null && form.Code.Length == 0)
        {
            SendCode(form.Email);
            error = "pending_otp_confirmation";
        }
        if (error is not null)
        {
            await request.Refuse(error);
            return;
        }
        // Hashing is slow on purpose, so it is done before the turn and doesn't hold up others.
        string hash = Passwords.Hash(form.Password, options.PasswordRounds);
        var (late, answer) = turns.Take(() => Make(form, hash));
        await (answer is null ? request.Refuse(late!) : request.Answer(answer));
    }

    /// <summary>
    /// The first error found is the answer. The rules that need only the form come first, and the
    /// two lookups of accounts last.
    /// </summary>
    private string? Check(Form form) =>
        NameRules.OfEmail(form.Email)
        ?? NameRules.OfName(form.Name)
        ?? NameRules.OfPassword(form.Password, form.Name)
        ?? NameRules.OfBirthday(form.Birthday, time.GetUtcNow())
        ?? (form.Gender is null or "female" or "male" ? null : "invalid_gender")
        ?? (accounts.ByEmail(form.Email) is null ? null : "username_already_exists")
        ?? (accounts.IsNameTaken(form.Name) ? "display_name_already_taken" : null);

    /// <summary>Checks again what another player may have taken meanwhile.</summary>
    private (string? Error, JsonObject? Answer) Make(Form form, string hash)
    {
        // The code is tested first, so each attempt counts as a try even if the form is then
        // refused. In that case the code stays stored and can be sent again while tries are left.
        if (!IsRightCode(form.Email, form.Code))
            return ("invalid_otp", null);
        if (Check(form) is { } error)
            return (error, null);
        store.Run("DELETE FROM codes WHERE email = ?", form.Email);
        return (null, authentication.Answer(accounts.Add(form.Email, hash, form.Name, form.Birthday, form.Gender, form.Marketing)));
    }

    // --- Codes --------------------------------------------------------------------------------------------------

    private void SendCode(string email)
    {
        // Kept as text because leading zeros belong to the code, as in "004217".
        string code = RandomNumberGenerator.GetString("0123456789", 6);
        // A new code takes the place of the former one for this address and starts again with no
        // tries.
        turns.Take(() => store.Run("INSERT OR REPLACE INTO codes (email, hash, ends, tries) VALUES (?, ?, ?, 0)",
            email, Hash(email, code), (time.GetUtcNow() + _codeLife).ToUnixTimeSeconds()));
        mailbox.Send(email, "Your Tamsel code", $"Welcome to Tamsel!\n\nYour code is {code}\n\nIt works for half an hour.");
    }

    /// <summary>A code that has been guessed at too often is worth nothing any more.</summary>
    private bool IsRightCode(string email, string code)
    {
        // Counts before comparing: the fifth try still finds tries = 5 and can succeed, the sixth
        // fails even with the right code.
        store.Run("UPDATE codes SET tries = tries + 1 WHERE email = ?", email);
        return store.First("SELECT 1 FROM codes WHERE email = ? AND hash = ? AND ends > ? AND tries <= ?", row => true,
            email, Hash(email, code), time.GetUtcNow().ToUnixTimeSeconds(), MostTries);
    }

    /// <summary>
    /// The address is part of the hash, so it must be spelled the same in both rounds.
    /// </summary>
    private static string Hash(string email, string code) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes($"{email}:{code}")));
}
