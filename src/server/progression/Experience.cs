using System.Text.Json.Nodes;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Routing;
using Server;

namespace Tamsel.Server;

/// <summary>Keeps the players' experience, and tells which level it makes.</summary>
[ServerPart]
internal sealed class Experience(Turns turns, Store store, Tokens tokens, People people) : IWebPart
{
    /// <summary>What players get for something they have done.</summary>
    internal const int ForGathering = 1, ForChest = 15, ForObjective = 15;

    private const int MaxAsked = 100;
    private const int LastLevel = 50;

    /// <summary>Nobody has counted what residents have done, but they have been here for long.</summary>
    private const int ResidentLeast = 1500, ResidentStep = 700, ResidentSteps = 9;

    public void Map(IEndpointRouteBuilder routes) => routes.MapPost("/xp/xp-details", Describe);

    private async Task Describe(HttpContext request)
    {
        string[] uuids = [.. (await request.BodyList()).Select(static uuid => uuid?.ToString() ?? "").Distinct().Take(MaxAsked)];
        var (found, missing) = (new JsonArray(), new JsonArray());
        bool isKnown = await turns.TakeForWeb(() =>
        {
            if (tokens.AccountOf(TokenKind.Account, request.Token()) is null)
                return false;
            foreach (string uuid in uuids)
                (people.NameOf(uuid) is null ? missing : found).Add(Describe(uuid));
            return true;
        });
        await (isKnown ? request.Answer(new JsonObject { ["found"] = found, ["not_found"] = missing }) : request.RefuseStranger());
    }

    private JsonObject Describe(string uuid)
    {
        int total = TotalOf(uuid);
        var (level, gained, required) = LevelAt(total);
        return new JsonObject
        {
            ["uuid"] = uuid, ["total_xp"] = total,
            ["current_level"] = new JsonObject { ["level"] = level, ["xp"] = gained, ["required"] = required },
        };
    }

    private int TotalOf(string uuid) => people.IsResident(uuid)
        ? ResidentLeast + ResidentStep * (people.NameOf(uuid)!.Sum(static letter => letter) % ResidentSteps)
        : store.First("SELECT total FROM experience WHERE uuid = ?", row => row.GetInt32(0), uuid);

    private static int RequiredFor(int level) => 60 + 25 * level;

    /// <returns>The level, the experience gained in it, and how much the next level needs.</returns>
    internal static (int Level, int Gained, int Required) LevelAt(int total)
    {
        int level = 1;
        for (; level < LastLevel && total >= RequiredFor(level); level++)
            total -= RequiredFor(level);
        return (level, Math.Min(total, RequiredFor(level)), RequiredFor(level));
    }

    /// <summary>Gives a player experience. Everybody in the room sees the new level.</summary>
    public void Give(Player player, int gained)
    {
        int before = TotalOf(player.Uuid), total = before + gained;
        store.Run("INSERT INTO experience (uuid, total) VALUES (?, ?) ON CONFLICT (uuid) DO UPDATE SET total = excluded.total", player.Uuid, total);
        var (old, now) = (LevelAt(before), LevelAt(total));
        var message = new XPUpdateServerMessage
        {
            userUUID = player.Uuid, totalXP = total, gainedXP = gained,
            currentLevel = new() { level = now.Level, xp = now.Gained, requiredXP = now.Required },
            previousLevel = new() { level = old.Level, xp = old.Gained, requiredXP = old.Required },
            completedLevels = [.. Enumerable.Range(old.Level, now.Level - old.Level)
                .Select(static level => new XPUpdateServerMessage.CompletedLevel { level = level, requiredXP = RequiredFor(level) })],
        };
        player.Send(XtCmd.XPUpdate, message);
        player.Room?.Tell(XtCmd.XPUpdate, message, except: player);
    }
}
