/*
 * Resets a password in two steps that are tied together by a Reset token. SendLink makes the token
 * for the account and mails it inside a link; the page behind the link posts the new password to
 * Change, which looks the account up by that token alone. Tokens and accounts are used only in
 * turns, and hashing happens between two of them.
 */
using System.Text.Json.Nodes;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Routing;

namespace Tamsel.Server;

/// <summary>Helps players who have forgotten their password: an e-mail leads them to a page that takes a new one.</summary>
[ServerPart]
internal sealed class PasswordReset(Turns turns, Accounts accounts, Tokens tokens, Passwords passwords, Emails emails, PasswordGuard guard,
    Settings settings) : IWebPart
{
    /// <summary>
    /// The form names no target, so the browser posts it to the page's own address, which carries
    /// the token. The lengths only guide the browser: Change checks against AccountRules, and both
    /// must agree.
    /// </summary>
    private static string Form(HttpContext request) => $"""
        <form method="post"><label>{request.Translate("NewPassword")}
        <input type="password" name="password" minlength="6" maxlength="128" required autofocus></label>
        <button>{request.Translate("ChangeIt")}</button></form>
        """;

    public void Map(IEndpointRouteBuilder routes)
    {
        routes.MapPost("/a/reset_password_request/{email}", SendLink);
        // Opening the page neither checks nor uses up the token. A player with an ended link
        // learns of it only after sending the form.
        routes.MapGet("/a/new_password/{token}", request => request.ShowPage(Form(request)));
        routes.MapPost("/a/new_password/{token}", Change);
    }

    /// <summary>The answer is the same whether the address has an account or not.</summary>
    private async Task SendLink(HttpContext request)
    {
        string email = request.Path("email"), client = request.Token();
        // There are three outcomes: a stranger gives (false, null), an unknown address (true,
        // null), and an account (true, token).
        var (isGenuine, token) = await turns.TakeForWeb(() => !tokens.IsValid(TokenKind.Client, client) ? (false, null)
            : (true, accounts.ByEmail(email) is { } account ? tokens.Make(TokenKind.Reset, account.Uuid) : null));
        if (!isGenuine)
        {
            await request.RefuseStranger();
            return;
        }
        if (token is not null)
        {
            string link = request.LinkTo($"/a/new_password/{token}", settings);
            // Each account has a limited number of tokens. Unsent ones would push out those that its owner has got by e-mail.
            if (!emails.Send(email, request.Translate("ResetSubject"), request.Translate("ResetLetter", link)))
                await turns.TakeForWeb(() => tokens.End(token));
        }
        await request.Answer(new JsonObject { ["email"] = email, ["error"] = "" });
    }

    private async Task Change(HttpContext request)
    {
        string token = request.Path("token");
        string password = await request.FormText("password");
        if (AccountRules.CheckPassword(password, "") is not null)
        {
            string rule = request.Translate("PasswordLength", AccountRules.ShortestPassword, AccountRules.LongestPassword);
            await request.ShowPage($"<p>{rule}</p>{Form(request)}");
            return;
        }
        // This early look spares the costly hash when the link has already ended.
        bool isValid = await turns.TakeForWeb(() => tokens.AccountOf(TokenKind.Reset, token)) is not null;
        string? hash = isValid ? await passwords.Hash(password, request.RequestAborted) : null;
        // The token is looked up again, because it may have ended during the hashing. The change
        // and its consequences then happen in one turn.
        bool isDone = hash is not null && await turns.TakeForWeb(() =>
        {
            if (tokens.AccountOf(TokenKind.Reset, token) is not { } uuid)
                return false;
            accounts.SetPassword(uuid, hash);
            tokens.Revoke(uuid);
            // The guard counts by address, but the token yields only the account's id, so the
            // address comes from the account.
            guard.ForgetAttempts(accounts.ByUuid(uuid)!.Email);
            return true;
        });
        await request.ShowPage($"<p>{request.Translate(isDone ? "PasswordChanged" : "ResetLinkEnded")}</p>");
    }
}
