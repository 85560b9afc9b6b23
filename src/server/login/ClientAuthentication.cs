using System.Security.Cryptography;
using System.Text.Json.Nodes;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Routing;
using Tamsel.Protocol;

namespace Tamsel.Server;

/// <summary>Gives genuine clients the token that the other services ask for. A client proves itself by answering a challenge.</summary>
[ServerPart]
internal sealed class ClientAuthentication(Turns turns, Tokens tokens, Settings settings, TimeProvider time) : IWebPart
{
    private const int MaxOpenChallenges = 1000;
    private static readonly TimeSpan _answerTime = TimeSpan.FromMinutes(2);

    /// <summary>An answer that the server waits for.</summary>
    private sealed record Expected(string Answer, string OtherAnswer, DateTimeOffset End);

    /// <summary>Open challenges, the oldest first. A client doesn't say which one it answers.</summary>
    private readonly List<Expected> _expected = [];

    public void Map(IEndpointRouteBuilder routes)
    {
        routes.MapGet("/ca/request-token", request => request.Answer(MakeChallenge()));
        routes.MapPost("/ca/auth/{client}/{answer}", CheckAnswer);
    }

    private JsonObject MakeChallenge()
    {
        var now = time.GetUtcNow();
        string challenge = Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(24));
        string iv = Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(ClientChallenge.IvLength / 2));
        // The right answer changes at midnight, and the client may answer after it.
        var expected = new Expected(ClientChallenge.Answer(challenge, iv, settings.ClientKey, now),
            ClientChallenge.Answer(challenge, iv, settings.ClientKey, now + _answerTime), now + _answerTime);
        lock (_expected)
        {
            _expected.RemoveAll(open => open.End < now);
            if (_expected.Count >= MaxOpenChallenges)
                _expected.RemoveAt(0);
            _expected.Add(expected);
        }
        return new JsonObject { ["iv"] = iv, ["challenge"] = challenge };
    }

    private async Task CheckAnswer(HttpContext request)
    {
        string answer = request.Path("answer");
        var now = time.GetUtcNow();
        bool isRight;
        lock (_expected)
            isRight = _expected.RemoveAll(open => open.End >= now && (open.Answer == answer || open.OtherAnswer == answer)) > 0;
        if (isRight)
            await request.Answer(new JsonObject { ["authorization_key"] = await turns.TakeForWeb(() => tokens.Make(TokenKind.Client)) });
        else
            await request.Refuse("wrong_answer", StatusCodes.Status403Forbidden);
    }
}
