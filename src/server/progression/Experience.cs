using System.Globalization;
using System.Text.Json.Nodes;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Routing;
using Server;

namespace Tamsel.Server;

/// <summary>Keeps the players' experience, and tells which level it makes.</summary>
[ServerPart]
internal sealed class Experience(Turns turns, Store store, Tokens tokens, People people, StoredGifts gifts, WorldFacts facts,
    TimeProvider time) : IWebPart
{
    private const int PaidMakingsPerDay = 10, ForDevelopers = 60;
    private const int MaxAsked = 100;

    /// <summary>The experience that residents seem to have. The server doesn't count what they do.</summary>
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

    private int RequiredFor(int level) => facts.ExperienceLevels.ElementAtOrDefault(level - 1)?.Required ?? 0;

    /// <returns>The level, the experience gained in it, and how much the next level needs.</returns>
    internal (int Level, int Gained, int Required) LevelAt(int total)
    {
        int level = 1;
        for (; level < facts.ExperienceLevels.Count && total >= RequiredFor(level); level++)
            total -= RequiredFor(level);
        return (level, Math.Min(total, RequiredFor(level)), RequiredFor(level));
    }

    /// <summary>Lets players keep the highest level that they have reached, even if an author has raised the experience that it needs.</summary>
    public void KeepLevel(string owner)
    {
        int reached = store.First("SELECT level FROM experience WHERE uuid = ?", static row => row.GetInt32(0), owner);
        int needed = facts.ExperienceLevels.Take(Math.Min(reached, facts.ExperienceLevels.Count) - 1).Sum(static level => level.Required);
        store.Run("UPDATE experience SET total = ? WHERE uuid = ? AND total < ?", needed, owner, needed);
    }

    /// <summary>Gives the experience that the content's definitions have for something that a player has done. All that fit count.</summary>
    /// <param name="amount">How many things it was about.</param>
    /// <param name="thing">The definition of what it was done with.</param>
    public void Reward(Player player, AchievementActionType action, int amount = 1, string thing = "", params AchievementTag[] tags) =>
        Reward(player, action, [(thing, amount)], tags);

    /// <param name="things">The definitions and the numbers of the things that it was about.</param>
    public void Reward(Player player, AchievementActionType action, List<(string Thing, int Count)> things, params AchievementTag[] tags)
    {
        var now = time.GetUtcNow().UtcDateTime;
        int gained = facts.Experience.Where(known => known.When?.Contains(now) != false)
            .Sum(known => known.Gives * Math.Min(known.CountOf(action, things, tags), known.ForEach ? int.MaxValue : 1));
        if (gained > 0)
            Give(player, gained);
    }

    /// <summary>Gives experience for making something in a shop, a few times each day.</summary>
    public void RewardMaking(Player player, string thing, int quantity)
    {
        int today = DateOnly.FromDateTime(time.GetUtcNow().UtcDateTime).DayNumber;
        var (day, made) = store.First("SELECT made_day, made FROM experience WHERE uuid = ?",
            static row => (row.GetInt32(0), row.GetInt32(1)), player.Uuid);
        if (day >= today && made >= PaidMakingsPerDay)
            return;
        Reward(player, AchievementActionType.GainItem, quantity, thing, AchievementTag.Craft);
        store.Run("UPDATE experience SET made_day = ?, made = ? WHERE uuid = ?", Math.Max(day, today), day >= today ? made + 1 : 1, player.Uuid);
    }

    /// <summary>Gives a player experience, and the rewards of new levels. Everybody in the room sees the new level.</summary>
    public void Give(Player player, int gained)
    {
        int before = TotalOf(player.Uuid), total = before + gained;
        var news = Describe(player, total, gained);
        // The content can get more levels, or change what they need. Each still brings its gift once.
        int rewarded = store.First("SELECT level FROM experience WHERE uuid = ?", static row => row.GetInt32(0), player.Uuid);
        if (rewarded == 0)
            rewarded = news.previousLevel.level;
        store.Run("""
            INSERT INTO experience (uuid, total, level) VALUES (?, ?, ?)
            ON CONFLICT (uuid) DO UPDATE SET total = excluded.total, level = excluded.level
            """, player.Uuid, total, Math.Max(rewarded, news.currentLevel.level));
        // The rewards are nobody else's business.
        player.Room?.Tell(XtCmd.XPUpdate, Describe(player, total, gained), except: player);

        var rewards = new List<Item>();
        for (int level = Math.Min(rewarded, news.previousLevel.level); level < news.currentLevel.level; level++)
        {
            var completed = new XPUpdateServerMessage.CompletedLevel { level = level, requiredXP = RequiredFor(level) };
            if (level >= rewarded && facts.ExperienceLevels[level].Reward is { } reward)
            {
                var gift = gifts.Add(player.Uuid, reward, GiftFromType.LevelUp);
                rewards.Add(gift);
                completed.reward = new()
                {
                    rewardItemDefId = int.Parse(reward.Item, CultureInfo.InvariantCulture), rewardQuantity = reward.Count, rewardItemId = gift.Id,
                };
            }
            news.completedLevels.Add(completed);
        }
        // No level follows the last one, but players hear once that they have completed it.
        var (old, now) = (news.previousLevel, news.currentLevel);
        if (now.xp == now.requiredXP && (old.level, old.xp) != (now.level, now.xp))
            news.completedLevels.Add(new XPUpdateServerMessage.CompletedLevel { level = now.level, requiredXP = now.requiredXP });
        // The client finds the rewards in the inventory, so they go first.
        if (rewards.Count > 0)
            Items.Tell(player, [.. rewards]);
        player.Send(XtCmd.XPUpdate, news);
    }

    /// <summary>Gives a player all experience but one point that the next level needs.</summary>
    internal void BringNearLevel(Player player)
    {
        var (_, gained, required) = LevelAt(TotalOf(player.Uuid));
        if (required - gained > 1)
            Give(player, required - gained - 1);
    }

    private XPUpdateServerMessage Describe(Player player, int total, int gained)
    {
        var (old, now) = (LevelAt(total - gained), LevelAt(total));
        return new XPUpdateServerMessage
        {
            userUUID = player.Uuid, totalXP = total, gainedXP = gained,
            currentLevel = new() { level = now.Level, xp = now.Gained, requiredXP = now.Required },
            previousLevel = new() { level = old.Level, xp = old.Gained, requiredXP = old.Required },
        };
    }

    /// <summary>Lets developers see their level again, or gain some experience.</summary>
    [Command(XtCmd.XPUpdateDEBUG)]
    public void Repeat(Player player, ServerMessage request)
    {
        if (player.IsDeveloper)
            player.Send(XtCmd.XPUpdate, Describe(player, TotalOf(player.Uuid), 0));
    }

    [Command(XtCmd.XPGiveDEBUG)]
    public void GiveToDeveloper(Player player, ServerMessage request)
    {
        if (player.IsDeveloper)
            Give(player, ForDevelopers);
    }
}
