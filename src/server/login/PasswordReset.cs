using System.Net;
using System.Text.Json.Nodes;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Routing;

namespace Tamsel.Server;

/// <summary>Forgotten passwords: a mail leads to a page that takes a new one.</summary>
[ServerPart]
internal sealed class PasswordReset(Turns turns, Accounts accounts, Tokens tokens, Mailbox mailbox, ServerOptions options) : IWebPart
{
    public void Map(IEndpointRouteBuilder routes)
    {
        routes.MapPost("/a/reset_password_request/{email}", Request);
        routes.MapGet("/a/new_password/{token}", request => Page(request, Form));
        routes.MapPost("/a/new_password/{token}", Change);
    }

    /// <summary>The answer does not tell whether there is such an account.</summary>
    private Task Request(HttpContext request)
    {
        string email = request.Path("email");
        var (genuine, token) = turns.Take(() => (tokens.IsValid(TokenKind.Client, request.Token()),
            accounts.ByEmail(email) is { } account ? tokens.Make(TokenKind.Reset, account.Uuid) : null));
        if (!genuine)
            return request.RefuseStranger();
        if (token is not null)
            mailbox.Send(email, "A new password for Tamsel", $"Choose a new password here, within an hour:\n\nhttp://{request.Request.Host}/a/new_password/{token}\n\nIf you did not ask for this, nothing has changed.");
        return request.Answer(new JsonObject { ["email"] = email, ["error"] = "" });
    }

    private const string Form = """
        <form method="post"><label>New password <input type="password" name="password" minlength="6" maxlength="128" required autofocus></label> <button>Change it</button></form>
        """;

    private async Task Change(HttpContext request)
    {
        string token = request.Path("token");
        string password = request.Request.HasFormContentType ? (await request.Request.ReadFormAsync(request.RequestAborted))["password"].ToString() : "";
        if (NameRules.OfPassword(password, "") is not null)
        {
            await Page(request, $"<p>A password has 6 to 128 characters.</p>{Form}");
            return;
        }
        string hash = Passwords.Hash(password, options.PasswordRounds);
        bool done = turns.Take(() =>
        {
            if (tokens.AccountOf(TokenKind.Reset, token) is not { } uuid)
                return false;
            accounts.SetPassword(uuid, hash);
            tokens.EndAll(uuid);
            return true;
        });
        await Page(request, done ? "<p>Your password has changed. Go back to the game and log in.</p>" : "<p>This link has run out. Ask for a new one in the game.</p>");
    }

    private static Task Page(HttpContext request, string content)
    {
        request.Response.ContentType = "text/html; charset=utf-8";
        request.Response.StatusCode = (int)HttpStatusCode.OK;
        return request.Response.WriteAsync($"<!doctype html><meta charset=\"utf-8\"><title>Tamsel</title><body style=\"font:18px sans-serif;margin:15vh auto;max-width:30em\"><h1>Tamsel</h1>{content}", request.RequestAborted);
    }
}
