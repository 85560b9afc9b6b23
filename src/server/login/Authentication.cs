/*
 * Serves three ways to get tokens: by e-mail address and password, by an account token the player
 * still has, and by a refresh token. The handlers touch accounts and tokens only inside
 * turns.TakeForWeb, and write their answers outside it. The password login needs two such turns,
 * because the slow password check runs between them: the first reads the stored hash, the second
 * makes sure that it still holds and makes the tokens.
 */
using System.Text.Json.Nodes;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Routing;

namespace Tamsel.Server;

/// <summary>Logs players in to the web services: their password gives them a token.</summary>
[ServerPart]
internal sealed class Authentication(Turns turns, Accounts accounts, Tokens tokens, Passwords passwords, PasswordGuard guard) : IWebPart
{
    public void Map(IEndpointRouteBuilder routes)
    {
        routes.MapPost("/a/authenticate", LogInWithPassword);
        routes.MapPost("/a/authenticate_with_token", LogInWithToken);
        routes.MapGet("/a/auth_token/{refresh}", RenewToken);
    }

    private async Task LogInWithPassword(HttpContext request)
    {
        string client = request.Token();
        var body = await request.Body();
        // The password isn't trimmed, so spaces at its ends count.
        string email = body.Text("username").Trim(), password = body.Text("password");
        // The hash is null for an unknown address, and Passwords.Fits then works on its dummy hash
        // instead.
        var (isGenuine, stored) = await turns.TakeForWeb(() => (tokens.IsValid(TokenKind.Client, client), accounts.ByEmail(email)?.PasswordHash));
        if (!isGenuine)
        {
            await request.RefuseStranger();
            return;
        }
        // No account has such an address or password, so there is nothing to check or count.
        if (AccountRules.CheckEmail(email) is not null || password.Length > AccountRules.LongestPassword)
        {
            await request.Refuse("invalid_credential", StatusCodes.Status401Unauthorized);
            return;
        }
        bool mayEnter = guard.TryAttempt(email, client);
        // Runs even when the attempts are used up: the result then decides whether a link goes
        // out, and the refusal takes as long as a check.
        bool fits = await passwords.Fits(password, stored, request.RequestAborted);
        if (!mayEnter)
        {
            await request.Refuse("too_many_attempts", StatusCodes.Status429TooManyRequests);
            // The answer must not tell, by the time it takes, whether the password was right.
            await request.Response.CompleteAsync();
            if (fits)
                guard.SendLink(request, email, client);
            return;
        }
        if (fits)
            guard.Forgive(email, client);
        // A wrong password leaves account null, which differs from the stored hash. For an unknown
        // address both hashes are null, and only the second condition catches it.
        var (error, answer) = await turns.TakeForWeb(() =>
        {
            // The check took a while, and the password may have changed meanwhile.
            var account = fits ? accounts.ByEmail(email) : null;
            // The answer is the same for an unknown address, so nobody learns which addresses have accounts.
            return account?.PasswordHash != stored || account is null ? ("invalid_credential", null)
                : account.IsSuspended ? ("player_suspended", null)
                : ((string?)null, MakeTokens(account));
        });
        // The answer is set exactly when the error is null. Here, only someone with the right
        // password hears of a suspension.
        await (error is null ? request.Answer(answer!)
            : request.Refuse(error, error == "player_suspended" ? StatusCodes.Status403Forbidden : StatusCodes.Status401Unauthorized));
    }

    /// <summary>The tokens of a player who has just proved who they are.</summary>
    internal JsonObject MakeTokens(Account account)
    {
        var answer = new JsonObject
        {
            ["uuid"] = account.Uuid,
            ["refresh_token"] = tokens.Make(TokenKind.Refresh, account.Uuid),
            ["auth_token"] = tokens.Make(TokenKind.Account, account.Uuid),
        };
        // GameLogin turns such an account away with Rename_Required. These two fields exist only
        // then, while LogInWithToken puts them in each successful answer, with a null key if no
        // rename is due.
        if (account.MustRename)
        {
            answer["rename_required"] = true;
            answer["rename_required_key"] = tokens.Make(TokenKind.Rename, account.Uuid);
        }
        return answer;
    }

    private async Task LogInWithToken(HttpContext request)
    {
        string token = (await request.Body()).Text("auth_token");
        var (account, renameKey) = await turns.TakeForWeb(() =>
        {
            var account = accounts.ByUuid(tokens.AccountOf(TokenKind.Account, token));
            return (account, account is { MustRename: true, IsSuspended: false } ? tokens.Make(TokenKind.Rename, account.Uuid) : null);
        });
        if (account is null)
            await request.Refuse("invalid_auth_token", StatusCodes.Status401Unauthorized);
        else if (account.IsSuspended)
            await request.Refuse("player_suspended", StatusCodes.Status403Forbidden);
        else
            await request.Answer(new JsonObject
            {
                ["uuid"] = account.Uuid, ["auth_token"] = token, ["rename_required"] = account.MustRename, ["rename_required_key"] = renameKey,
            });
    }

    private async Task RenewToken(HttpContext request)
    {
        string refreshToken = request.Path("refresh");
        string? token = await turns.TakeForWeb(() =>
        {
            // The pattern fails for a missing account and for a suspended one, so both get the
            // same 401, unlike in the other two logins.
            if (accounts.ByUuid(tokens.AccountOf(TokenKind.Refresh, refreshToken)) is not { IsSuspended: false } account)
                return null;
            // The answer holds no new refresh token, so the client goes on with the one it sent.
            tokens.Renew(TokenKind.Refresh, refreshToken);
            return tokens.Make(TokenKind.Account, account.Uuid);
        });
        if (token is null)
            await request.Refuse("invalid_refresh_token", StatusCodes.Status401Unauthorized);
        else
            await request.Answer(new JsonObject { ["auth_token"] = token });
    }
}
