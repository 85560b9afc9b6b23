using System.Globalization;
using System.Text.Json.Nodes;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Routing;
using Server;

namespace Tamsel.Server;

/// <summary>Keeps the players' experience, and tells which level it makes.</summary>
[ServerPart]
internal sealed class Experience(Turns turns, Store store, Tokens tokens, People people, StoredGifts gifts, WorldFacts facts, OwnFinds finds,
    TimeProvider time) : IWebPart
{
    private const int PaidMakingsPerDay = 10, ForDevelopers = 60;
    private const int MaxAsked = 100;

    /// <summary>The experience that residents seem to have. The server doesn't count what they do.</summary>
    private const int ResidentLeast = 1500, ResidentStep = 700, ResidentSteps = 9;

    /// <summary>Says what the gift for a level is for. Players may see it some minutes later.</summary>
    private static readonly int _reason = int.Parse(LocalizationDefDefines.GIFT_FORLEVEL, CultureInfo.InvariantCulture);

    /// <summary>How far somebody is. Levels stay reached if an author asks for more experience.</summary>
    /// <param name="Total">All experience.</param>
    /// <param name="Gained">The experience gained in the level.</param>
    private readonly record struct Progress(int Total, int Level, int Gained);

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
        var now = ProgressOf(uuid);
        var (level, gained, required) = Show(now);
        return new JsonObject
        {
            ["uuid"] = uuid, ["total_xp"] = now.Total,
            ["current_level"] = new JsonObject { ["level"] = level, ["xp"] = gained, ["required"] = required },
        };
    }

    private int RequiredFor(int level) => facts.ExperienceLevels.ElementAtOrDefault(level - 1)?.Required ?? 0;

    private Progress ProgressOf(string uuid) => people.IsResident(uuid)
        ? FromStart(ResidentLeast + ResidentStep * (people.NameOf(uuid)!.Sum(static letter => letter) % ResidentSteps))
        : Climb(Read(uuid));

    /// <summary>The player's progress at the time when they last gained something.</summary>
    private Progress Read(string uuid)
    {
        var (total, level, gained) = store.First("SELECT total, level, gained FROM experience WHERE uuid = ?",
            static row => (row.GetInt32(0), row.GetInt32(1), row.IsDBNull(2) ? (int?)null : row.GetInt32(2)), uuid);
        // Older versions of the game have only stored the total and, later, the highest level.
        return gained is { } known ? new(total, level, known)
            : level == 0 ? FromStart(total)
            : new(total, level, Math.Max(0, total - facts.ExperienceLevels.Take(level - 1).Sum(static below => below.Required)));
    }

    private void Save(string uuid, Progress now) => store.Run("""
        INSERT INTO experience (uuid, total, level, gained) VALUES (?, ?, ?, ?)
        ON CONFLICT (uuid) DO UPDATE SET total = excluded.total, level = excluded.level, gained = excluded.gained
        """, uuid, now.Total, now.Level, now.Gained);

    /// <summary>Older versions of the game have not stored how far a player is in their level.</summary>
    public void Complete(string uuid)
    {
        if (store.First("SELECT 1 FROM experience WHERE uuid = ? AND gained IS NULL", static _ => true, uuid))
            Save(uuid, Read(uuid));
    }

    private Progress FromStart(int total) => Climb(new(total, Level: 1, total));

    /// <summary>Brings a player to the level for which they have gained enough.</summary>
    private Progress Climb(Progress now)
    {
        while (now.Level < facts.ExperienceLevels.Count && now.Gained >= RequiredFor(now.Level))
            now = now with { Level = now.Level + 1, Gained = now.Gained - RequiredFor(now.Level) };
        return now;
    }

    /// <returns>The level, the experience gained in it, and how much the next level needs.</returns>
    private (int Level, int Gained, int Required) Show(Progress now)
    {
        // An author may have taken out some levels.
        int level = Math.Min(now.Level, Math.Max(1, facts.ExperienceLevels.Count)), required = RequiredFor(level);
        return (level, level < now.Level ? required : Math.Min(now.Gained, required), required);
    }

    /// <summary>What <see cref="Show"/> returns for a player who has gained so much with today's content.</summary>
    [NotYetUsed("Only tests ask this. The game shows the progress of players.")]
    internal (int Level, int Gained, int Required) LevelAt(int total) => Show(FromStart(total));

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
            .Select(known => (Known: known, Count: known.CountOf(action, things, tags)))
            .Where(done => done.Count > 0 && (done.Known.Rest == 0 || finds.TryTake(player.Uuid, $"experience {done.Known.Id}", done.Known.Rest)))
            .Sum(static done => done.Known.Gives * (done.Known.ForEach ? done.Count : 1));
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
        var last = Read(player.Uuid);
        var now = Climb(last with { Total = last.Total + gained, Gained = last.Gained + gained });
        Save(player.Uuid, now);
        var news = Describe(player, Climb(last), now);
        // The rewards are nobody else's business.
        player.Room?.Tell(XtCmd.XPUpdate, Describe(player, Climb(last), now), except: player);

        var rewards = new List<Item>();
        for (int level = last.Level; level < now.Level; level++)
        {
            var completed = new XPUpdateServerMessage.CompletedLevel { level = level, requiredXP = RequiredFor(level) };
            if (facts.ExperienceLevels[level].Reward is { } reward)
            {
                var gift = gifts.Add(player.Uuid, reward, GiftFromType.LevelUp, _reason);
                rewards.Add(gift);
                completed.reward = new()
                {
                    rewardItemDefId = int.Parse(reward.Item, CultureInfo.InvariantCulture), rewardQuantity = reward.Count, rewardItemId = gift.Id,
                };
            }
            news.completedLevels.Add(completed);
        }
        // No level follows the last one, but players hear once that they have completed it.
        var (old, current) = (news.previousLevel, news.currentLevel);
        if (current.xp == current.requiredXP && (old.level, old.xp) != (current.level, current.xp))
            news.completedLevels.Add(new XPUpdateServerMessage.CompletedLevel { level = current.level, requiredXP = current.requiredXP });
        // The client finds the rewards in the inventory, so they go first.
        if (rewards.Count > 0)
            Items.Tell(player, [.. rewards]);
        player.Send(XtCmd.XPUpdate, news);
    }

    /// <summary>Gives a player all experience but one point that the next level needs.</summary>
    internal void BringNearLevel(Player player)
    {
        var (_, gained, required) = Show(ProgressOf(player.Uuid));
        if (required - gained > 1)
            Give(player, required - gained - 1);
    }

    private XPUpdateServerMessage Describe(Player player, Progress before, Progress after)
    {
        var (old, now) = (Show(before), Show(after));
        return new XPUpdateServerMessage
        {
            userUUID = player.Uuid, totalXP = after.Total, gainedXP = after.Total - before.Total,
            currentLevel = new() { level = now.Level, xp = now.Gained, requiredXP = now.Required },
            previousLevel = new() { level = old.Level, xp = old.Gained, requiredXP = old.Required },
        };
    }

    /// <summary>Lets developers see their level again, or gain some experience.</summary>
    [Command(XtCmd.XPUpdateDEBUG)]
    public void Repeat(Player player, ServerMessage request)
    {
        if (player.IsDeveloper)
            player.Send(XtCmd.XPUpdate, Describe(player, ProgressOf(player.Uuid), ProgressOf(player.Uuid)));
    }

    [Command(XtCmd.XPGiveDEBUG)]
    public void GiveToDeveloper(Player player, ServerMessage request)
    {
        if (player.IsDeveloper)
            Give(player, ForDevelopers);
    }
}
