/*
 * Answers two questions of a starting client. The game server's address goes only to callers whose
 * account token is found in a turn; the configuration asks for no token.
 */
using System.Text.Json.Nodes;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Routing;
using Tamsel.Protocol;

namespace Tamsel.Server;

/// <summary>Tells clients which game server to use, and which version of the definitions.</summary>
[ServerPart]
internal sealed class Director(Turns turns, Tokens tokens) : IWebPart
{
    public void Map(IEndpointRouteBuilder routes)
    {
        routes.MapGet("/v1/bestGameServer", async request =>
            await (await turns.TakeForWeb(() => tokens.AccountOf(TokenKind.Account, request.Token())) is null
                ? request.RefuseStranger()
                : request.Answer(new JsonObject { ["issServer"] = ServerAddress.Host })));
        // Repeats the version from the path, so a client that names "7" is told "7".
        routes.MapGet("/cc/client-configuration/{version}", request =>
            request.Answer(new JsonObject { ["chart_version"] = request.Path("version"), ["chart_sha"] = "" }));
    }
}
