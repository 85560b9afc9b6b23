using System.Collections.Concurrent;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json.Nodes;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Routing;
using Tamsel.Protocol;

namespace Tamsel.Server;

/// <summary>Gives genuine clients the token that the other services ask for.</summary>
[ServerPart]
internal sealed class ClientAuthentication(Turns turns, Tokens tokens, Settings settings, TimeProvider time) : IWebPart
{
    private const int MostOpen = 1000;
    private static readonly TimeSpan _life = TimeSpan.FromMinutes(2);

    /// <summary>Challenges by their right answer: a client names no challenge when it answers one.</summary>
    private readonly ConcurrentDictionary<string, DateTimeOffset> _open = new();

    public void Map(IEndpointRouteBuilder routes)
    {
        routes.MapGet("/ca/request-token", request =>
        {
            var now = time.GetUtcNow();
            foreach (var (old, end) in _open)
            {
                if (end < now)
                    _open.TryRemove(old, out _);
            }
            if (_open.Count >= MostOpen)
                return request.Refuse("busy", 503);
            string challenge = Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(24));
            string iv = Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(ClientChallenge.IvLength / 2));
            // The client may answer on the other side of midnight.
            _open[ClientChallenge.Answer(challenge, iv, settings.ClientKey, now)] = now + _life;
            _open[ClientChallenge.Answer(challenge, iv, settings.ClientKey, now + _life)] = now + _life;
            return request.Answer(new JsonObject { ["iv"] = iv, ["challenge"] = challenge });
        });
        routes.MapPost("/ca/auth/{client}/{answer}", request =>
            _open.TryRemove(request.Path("answer"), out var end) && end >= time.GetUtcNow()
                ? request.Answer(new JsonObject { ["authorization_key"] = turns.Take(() => tokens.Make(TokenKind.Client)) })
                : request.Refuse("wrong_answer", 403));
    }
}
