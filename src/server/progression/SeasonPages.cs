/*
 * Answers three web requests about the season: a player's level and points, their unfinished
 * challenges and their completed ones. Each goes through Answer, which finds the player by the
 * request's token and builds the JSON within a turn, then sends it after the turn. Describe and
 * List return null when they have nothing to show, and the client gets a 404.
 */
using System.Globalization;
using System.Text.Json.Nodes;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Routing;

namespace Tamsel.Server;

/// <summary>Tells clients how far their player is in the season.</summary>
[ServerPart]
internal sealed class SeasonPages(Turns turns, Tokens tokens, Players players, Season season) : IWebPart
{
    public void Map(IEndpointRouteBuilder routes)
    {
        routes.MapGet("/bp/seasons/player-season", request => Answer(request, Describe));
        const string challenges = "/bp/challenges/{season}/player-challenges";
        routes.MapGet(challenges, request => Answer(request, player => List(request, player, isDone: false)));
        routes.MapGet($"{challenges}/completed", request => Answer(request, player => List(request, player, isDone: true)));
    }

    private async Task Answer(HttpContext request, Func<Player, JsonObject?> describe)
    {
        string token = request.Token();
        // The flag keeps apart two cases that both have no JSON: a stranger, and a known player
        // without a season to describe.
        var (isKnown, answer) = await turns.TakeForWeb(() =>
            players.Find(tokens.AccountOf(TokenKind.Account, token) ?? "") is { } player ? (true, describe(player)) : (false, null));
        await (!isKnown ? request.RefuseStranger()
            : answer is null ? request.Refuse("no_season", StatusCodes.Status404NotFound)
            : request.Answer(answer));
    }

    /// <summary>
    /// Clients get this id as "uuid", and List compares the season in the path with it, so both
    /// must keep one format, such as "season-4".
    /// </summary>
    private static string IdOf(int number) => string.Create(CultureInfo.InvariantCulture, $"season-{number}");

    private JsonObject? Describe(Player player)
    {
        if (season.Facts is not { } facts)
            return null;
        int number = season.BeginWeek(player);
        var (left, hasPass) = season.ProgressOf(player.Uuid, number);
        // Points are a total that each full tier uses up. With tiers of 100 and 200, 150 points
        // give level 2 with 50 left. Past the last tier, the level is one more than the number of
        // tiers.
        int level = 0;
        while (level < facts.Tiers.Count && left >= facts.Tiers[level].Points)
            left -= facts.Tiers[level++].Points;
        return new JsonObject
        {
            ["def_id"] = facts.Id, ["uuid"] = IdOf(number), ["current_level"] = level + 1, ["current_points"] = left, ["has_pass"] = hasPass,
            ["completed"] = level == facts.Tiers.Count,
            ["start_date"] = season.EndOf(number - 1).ToString("O", CultureInfo.InvariantCulture),
            ["end_date"] = season.EndOf(number).ToString("O", CultureInfo.InvariantCulture),
        };
    }

    private JsonObject? List(HttpContext request, Player player, bool isDone)
    {
        var (number, week) = season.Begin(player);
        // Only the current season has lists; any other id in the path gives null.
        if (season.Facts is not { } facts || request.Path("season") != IdOf(number))
            return null;
        // Challenges of earlier weeks stay, those of later weeks are left out.
        var counts = facts.Challenges.Where(challenge => challenge.Week <= week)
            .Select(challenge => (challenge.Id, Count: season.CountOf(player.Uuid, number, challenge), challenge.Target));
        // The comparison with the target comes first, then isDone, so 5 of 5 is only in the
        // completed list and 4 of 5 only in the other.
        return new JsonObject
        {
            ["error"] = "",
            ["challenges"] = new JsonArray([.. counts.Where(challenge => challenge.Count >= challenge.Target == isDone)
                .Select(static challenge => new JsonObject { ["def_id"] = challenge.Id, ["progress_count"] = challenge.Count })]),
        };
    }
}
