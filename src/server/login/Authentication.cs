using System.Text.Json.Nodes;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Routing;

namespace Tamsel.Server;

/// <summary>Gives players the tokens of their accounts.</summary>
[ServerPart]
internal sealed class Authentication(Turns turns, Accounts accounts, Tokens tokens) : IWebPart
{
    public void Map(IEndpointRouteBuilder routes)
    {
        routes.MapPost("/a/authenticate", WithPassword);
        routes.MapPost("/a/authenticate_with_token", WithToken);
        routes.MapGet("/a/auth_token/{refresh}", Renew);
    }

    private async Task WithPassword(HttpContext request)
    {
        string client = request.Token();
        var body = await request.Body();
        string password = body.Text("password");
        var (genuine, account) = turns.Take(() => (tokens.IsValid(TokenKind.Client, client), accounts.ByEmail(body.Text("username"))));
        if (!genuine)
            await request.RefuseStranger();
        else if (account is null)
            await request.Refuse("credential_not_found", 404);
        else if (!Passwords.Fits(password, account.Password))
            await request.Refuse("invalid_credential", 401);
        else if (account.IsSuspended)
            await request.Refuse("player_suspended", 403);
        else
            await request.Answer(turns.Take(() => Answer(account)));
    }

    /// <summary>All that a player needs from here on.</summary>
    internal JsonObject Answer(Account account)
    {
        var answer = new JsonObject
        {
            ["uuid"] = account.Uuid,
            ["refresh_token"] = tokens.Make(TokenKind.Refresh, account.Uuid),
            ["auth_token"] = tokens.Make(TokenKind.Account, account.Uuid),
        };
        if (account.MustRename)
        {
            answer["rename_required"] = true;
            answer["rename_required_key"] = tokens.Make(TokenKind.Rename, account.Uuid);
        }
        return answer;
    }

    private async Task WithToken(HttpContext request)
    {
        string token = (await request.Body()).Text("auth_token");
        var account = turns.Take(() => accounts.ByUuid(tokens.AccountOf(TokenKind.Account, token)));
        if (account is null)
            await request.Refuse("invalid_auth_token", 401);
        else if (account.IsSuspended)
            await request.Refuse("player_suspended", 403);
        else
            await request.Answer(new JsonObject
            {
                ["uuid"] = account.Uuid,
                ["auth_token"] = token,
                ["rename_required"] = account.MustRename,
                ["rename_required_key"] = account.MustRename ? turns.Take(() => tokens.Make(TokenKind.Rename, account.Uuid)) : null,
            });
    }

    private Task Renew(HttpContext request)
    {
        string? token = turns.Take(() => accounts.ByUuid(tokens.AccountOf(TokenKind.Refresh, request.Path("refresh"))) is { IsSuspended: false } account
            ? tokens.Make(TokenKind.Account, account.Uuid)
            : null);
        return token is null ? request.Refuse("invalid_refresh_token", 401) : request.Answer(new JsonObject { ["auth_token"] = token });
    }
}
