using System.Net;
using System.Text.Json.Nodes;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Routing;

namespace Tamsel.Server;

/// <summary>Logs developers in to the authoring service. The answer has no token if the password is wrong or the account is no developer's.</summary>
[ServerPart]
internal sealed class AuthoringLogin(Turns turns, Accounts accounts, Authors authors, Tokens tokens, Passwords passwords, PasswordGuard guard)
    : IWebPart
{
    private const string Tool = "authoring";

    public void Map(IEndpointRouteBuilder routes) => routes.MapPost("/gateway/Lathwork.getAuthToken", LogIn);

    private async Task LogIn(HttpContext request)
    {
        // The form's only field has no name: a list with e-mail address, password, the tool's id and the version.
        byte[] form = (await request.BodyBytes(WebRequests.MaxBodyBytes)).ToArray();
        string[] words = [.. (WebRequests.Parse(WebUtility.UrlDecodeToBytes(form, 0, form.Length)) as JsonArray ?? [])
            .Select(static word => word is JsonValue value && value.TryGetValue(out string? text) ? text : "")];
        await request.Answer(words is [var email, var password, ..] ? await LogIn(email, password, request) : []);
    }

    private async Task<JsonObject> LogIn(string email, string password, HttpContext request)
    {
        if (AccountRules.CheckEmail(email) is not null || password.Length > AccountRules.LongestPassword)
            return [];
        string? stored = await turns.TakeForWeb(() => accounts.ByEmail(email)?.PasswordHash);
        bool mayEnter = guard.TryAttempt(email, Tool);
        if (!await passwords.Fits(password, stored, request.RequestAborted) || !mayEnter)
            return [];
        guard.Forgive(email, Tool);
        return await turns.TakeForWeb(() => accounts.ByEmail(email) is { } account && account.PasswordHash == stored && authors.MayChange(account)
            ? new JsonObject { ["token"] = tokens.Make(TokenKind.Authoring, account.Uuid), ["userId"] = account.Uuid } : []);
    }
}
