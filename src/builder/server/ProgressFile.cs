/*
 * Checks and writes what players are rewarded for: levels of experience, deeds, the season's tiers
 * and challenges, and gifts. Check adds problems, while Levels, Experience, Season and Occasions
 * each build a JSON node that WorldFile puts among its facts. All of them get typed components
 * through Read, and both kinds of achievements go through IsIn when checked and Conditions when
 * written. Season relies on the rules that Check reports, since it takes first actions, enum names
 * and weeks without testing them again.
 */
using System.Globalization;
using System.Text.Json.Nodes;
using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>Writes the levels of experience and the season, with their rewards, into the file that the server reads.</summary>
internal static class ProgressFile
{
    /// <summary>The gift that players get with their account. All others belong to a feast.</summary>
    private const string Arrival = "arrival";

    /// <summary>The server shortens longer waits, because the machine's date may have been wrong when they began.</summary>
    private static readonly TimeSpan _longestRest = TimeSpan.FromDays(1);

    /// <summary>What the server gives experience for, each with the tags that it can have together.</summary>
    private static readonly Dictionary<AchievementActionType, AchievementTag[][]> _paid = new()
    {
        [AchievementActionType.GainItem] = [[AchievementTag.Harvest], [AchievementTag.Dig], [AchievementTag.Craft]],
        [AchievementActionType.Complete] = [[AchievementTag.Chest], [AchievementTag.Trade], [AchievementTag.Quest], [AchievementTag.QuestStep],
            [AchievementTag.Challenge], [AchievementTag.Game, AchievementTag.Gold]],
        [AchievementActionType.CompleteLevel] = [[AchievementTag.Game]],
        [AchievementActionType.Visit] = [[AchievementTag.First]],
        [AchievementActionType.SanctuaryExpand] = [[]],
        [AchievementActionType.SanctuaryUpgrade] = [[]],
    };

    /// <summary>What the server counts for the challenges of the season, each with the tags that it can have together.</summary>
    private static readonly Dictionary<AchievementActionType, AchievementTag[][]> _counted = new()
    {
        [AchievementActionType.GainItem] = [[AchievementTag.Harvest], [AchievementTag.Dig], [AchievementTag.Craft], [AchievementTag.Inspiration],
            [AchievementTag.Enigma]],
        [AchievementActionType.LoseItem] = [[AchievementTag.Unbind]],
        [AchievementActionType.Score] = [[AchievementTag.Game]],
        [AchievementActionType.Talk] = [[]],
        [AchievementActionType.TradeAction] = [[]],
        [AchievementActionType.Complete] = [[AchievementTag.Chest, AchievementTag.Bronze], [AchievementTag.Chest, AchievementTag.Silver],
            [AchievementTag.Chest, AchievementTag.Gold], [AchievementTag.Trade], [AchievementTag.Quest], [AchievementTag.Game, AchievementTag.Gold]],
        [AchievementActionType.PerformAction] = [[]],
        [AchievementActionType.Edit] = [[AchievementTag.Dye]],
        [AchievementActionType.Save] = [[AchievementTag.Sanctuary]],
        [AchievementActionType.Visit] = [[AchievementTag.Expanse], [AchievementTag.Sanctuary]],
        [AchievementActionType.CompleteLevel] = [[AchievementTag.Game]],
        [AchievementActionType.Login] = [[]],
        [AchievementActionType.SelfieShot] = [[]],
        [AchievementActionType.Equip] = [[AchievementTag.Clothing]],
        [AchievementActionType.DigAction] = [[]],
        [AchievementActionType.SanctuaryUpgrade] = [[]],
        [AchievementActionType.SanctuaryExpand] = [[]],
    };

    /// <summary>What the server counts without saying what it was done with, so challenges can't name a thing for it.</summary>
    private static readonly HashSet<AchievementActionType> _nameless =
    [
        AchievementActionType.Talk, AchievementActionType.TradeAction, AchievementActionType.DigAction, AchievementActionType.Visit,
        AchievementActionType.Login, AchievementActionType.Save, AchievementActionType.CompleteLevel, AchievementActionType.SanctuaryUpgrade,
        AchievementActionType.SanctuaryExpand,
    ];

    /// <summary>
    /// The level's number isn't written: its place in the sorted array tells it, so levels 1, 2 and
    /// 3 land at indexes 0, 1 and 2 in whatever order they are defined. A level that names no
    /// reward item gets null as its reward.
    /// </summary>
    internal static JsonArray Levels(ChartSet definitions) => new([.. Read<XpLevelDefComponent>(definitions).Values
        .OrderBy(static level => level.level)
        .Select(static level => new JsonObject { ["required"] = level.requiredXP, ["reward"] = Amount(level.Reward) })]);

    internal static void Check(ChartSet definitions, Problems problems)
    {
        // The three tests exclude each other, so a definition gets one problem at most. The number
        // of actions comes first, because IsIn holds for an empty list of actions and couldn't
        // notice that there is none.
        foreach (var (id, given) in Read<XpDefComponent>(definitions))
        {
            if ((given.uniqueType.Count > 0 || given.actions.Count != 1) && definitions.Find(id) is { } def)
                problems.Add(new Problem(def.source, def.line, $"\"{def.name}\" needs one action: the server knows no uniqueType."));
            else if (RestOf(given) is null && definitions.Find(id) is { } rare)
                problems.Add(new Problem(rare.source, rare.line, $"\"{rare.name}\" has a repeatWindow that the server doesn't know. It can be Timed, up "
                    + "to 24h, or Always."));
            else if (!IsIn(_paid, given) && definitions.Find(id) is { } idle)
                problems.Add(new Problem(idle.source, idle.line, $"\"{idle.name}\" would never give anything. There is experience for "
                    + $"{Describe(_paid)}."));
        }
        // The week of a challenge stands in a component of its own under the same id, so the two
        // are joined by id, here and again in Season.
        var weeks = Read<SeasonWeekDefComponent>(definitions);
        foreach (var (id, challenge) in Read<SeasonPassChallengeDefComponent>(definitions))
        {
            var def = definitions.Find(id)!;
            // Exactly one action with a value above 0 passes, so the later branches can use
            // actions[0]. IsIn must also come before the test with _nameless: it proves that the
            // action's name is known, and Enum.Parse would throw on an unknown one.
            if (challenge.actions is not [{ value: > 0 }])
                problems.Add(new Problem(def.source, def.line, $"\"{def.name}\" needs one action, and how often: do=\"GainItem 20\"."));
            else if (!IsIn(_counted, challenge))
                problems.Add(new Problem(def.source, def.line, $"\"{def.name}\" would never count. Challenges can be about {Describe(_counted)}."));
            else if (!Enum.TryParse<AchievementOperation>(challenge.operation, out _))
                problems.Add(new Problem(def.source, def.line, $"\"{def.name}\" has no operation \"{challenge.operation}\": there are "
                    + $"{string.Join(", ", Enum.GetNames<AchievementOperation>())}."));
            else if (challenge.defs.Count > 0 && _nameless.Contains(Enum.Parse<AchievementActionType>(challenge.actions[0].action)))
                problems.Add(new Problem(def.source, def.line, $"\"{def.name}\" would never count: {challenge.actions[0].action} counts "
                    + "for all things alike. Take out \"about\"."));
            // Stands apart from the chain above, so a challenge can get a problem for its action
            // and another for its week. Without a week component the lookup gives null, which is
            // in no range and is reported as well.
            if (weeks.GetValueOrDefault(id)?.week is not (>= 1 and <= SeasonRules.Weeks))
                problems.Add(new Problem(def.source, def.line, $"\"{def.name}\" needs a week from 1 to {SeasonRules.Weeks}."));
        }
        var seasons = Read<SeasonPassDefComponent>(definitions).Keys.Select(id => definitions.Find(id)!).ToList();
        foreach (var def in seasons.Skip(1))
            problems.Add(new Problem(def.source, def.line, $"There can be only one season. Change \"{seasons[0].name}\" or take it out."));
        var listed = Read<SeasonPassDefComponent>(definitions).Values
            .SelectMany(static season => season.tiers.DefIDs.Concat(season.challenges.DefIDs));
        var known = Read<SeasonPassTierDefComponent>(definitions).Keys.Concat(Read<SeasonPassChallengeDefComponent>(definitions).Keys);
        // A warning is enough, since Season walks the season's own lists and simply leaves out the
        // rest.
        foreach (var def in known.Except(listed).Select(id => definitions.Find(id)!))
            problems.Add(new Problem(def.source, def.line, $"\"{def.name}\" would never come: the season doesn't name it.", IsWarning: true));
        // Tiers call their gift Reward and feasts call it gives. The joined pairs keep only the
        // name that both share, Key, so the second part must be read as Item2.
        var rewards = Read<SeasonPassTierDefComponent>(definitions).Select(static tier => (tier.Key, tier.Value.Reward))
            .Concat(Read<OccasionDefComponent>(definitions).Select(static feast => (feast.Key, feast.Value.gives)));
        foreach (var def in rewards.Where(static one => Amount(one.Item2) is null).Select(one => definitions.Find(one.Key)!))
            problems.Add(new Problem(def.source, def.line, $"\"{def.name}\" gives nothing: name what players get."));
        // Occasions writes the name of a gift and not its id, so the name has to be unique, even
        // between definitions with different ids.
        var names = new HashSet<string>();
        foreach (var (id, feast) in Read<OccasionDefComponent>(definitions))
        {
            var def = definitions.Find(id)!;
            // Only the gift of arrival may leave out both days, and if it has one, it needs the
            // other, too. IsDay puts the year 2001 in front, which is no leap year, so 02-29
            // fails. The two days aren't compared, so 12-28 to 01-03 passes.
            if ((def.name != Arrival || feast.from.Length + feast.to.Length > 0) && !(IsDay(feast.from) && IsDay(feast.to)))
                problems.Add(new Problem(def.source, def.line, $"\"{def.name}\" needs its first and last day, such as from=\"12-18\" to=\"12-31\"."));
            if (!names.Add(def.name))
                problems.Add(new Problem(def.source, def.line, $"Another gift is called \"{def.name}\", too: players would get only one of them."));
        }
    }

    /// <summary>
    /// Each action must be in the table, and one of its tag sets must contain all tags of the
    /// achievement. In _counted, Complete with Game and Gold fits the last set, while Chest and
    /// Trade together fit none. An achievement without tags fits any set, so an action that takes
    /// no tags needs [[]]: with no set at all it would be refused.
    /// </summary>
    private static bool IsIn(Dictionary<AchievementActionType, AchievementTag[][]> known, AchievementDefComponent achievement) =>
        achievement.actions.TrueForAll(done => Enum.TryParse(done.action, out AchievementActionType action) && known.TryGetValue(action, out var all)
            && Array.Exists(all, together =>
                achievement.tags.TrueForAll(word => Enum.TryParse(word, out AchievementTag tag) && together.Contains(tag))));

    /// <summary>
    /// Tags of one set are joined with blanks and the sets with slashes, as in "GainItem
    /// Harvest/Dig/Craft". An empty set leaves a blank after the action, which TrimEnd takes away.
    /// </summary>
    private static string Describe(Dictionary<AchievementActionType, AchievementTag[][]> known) => string.Join(", ", known.Select(static one =>
        $"{one.Key} {string.Join('/', one.Value.Select(static together => string.Join(' ', together)))}".TrimEnd()));

    /// <summary>Whether every year has this day.</summary>
    private static bool IsDay(string day) =>
        DateTime.TryParseExact($"2001-{day}", "yyyy-MM-dd", CultureInfo.InvariantCulture, DateTimeStyles.None, out _);

    /// <summary>What players get experience for.</summary>
    internal static JsonArray Experience(ChartSet definitions)
    {
        var periods = Trade.Periods(definitions, WorldFile.Items);
        var found = new JsonArray();
        // Conditions reads actions[0], so entries without an action have to be left out before.
        foreach (var (id, given) in Read<XpDefComponent>(definitions).Where(static known => known.Value.actions.Count > 0))
        {
            // Conditions makes the part that challenges have as well, and the reward and the
            // limits are added to it. A repeat window of 20 hours gives a rest of 72000 seconds, a
            // missing one gives 0, and one of 25 hours gives null.
            var known = Conditions(given);
            (known["id"], known["gives"], known["forEach"], known["when"], known["rest"]) =
                (id, given.xpRewarded, given.multiply, periods.GetValueOrDefault(id)?.DeepClone(), RestOf(given));
            found.Add(known);
        }
        return found;
    }

    /// <summary>After how many seconds a deed brings experience again. 0 for each time, and null if the server can't keep to it.</summary>
    private static int? RestOf(XpDefComponent given) => given.repeatWindow?._durationMode switch
    {
        null or ChartDurationMode.Always => 0,
        ChartDurationMode.Timed when given.repeatWindow.Length is var rest && rest <= _longestRest => (int)rest.TotalSeconds,
        _ => null,
    };

    /// <summary>The gifts that wait for players.</summary>
    internal static JsonArray Occasions(ChartSet definitions) => new([.. Read<OccasionDefComponent>(definitions).Select(occasion => new JsonObject
    {
        ["name"] = definitions.Find(occasion.Key)!.name, ["gives"] = Amount(occasion.Value.gives),
        ["why"] = int.Parse(occasion.Value.why, CultureInfo.InvariantCulture),
        ["from"] = occasion.Value.from, ["to"] = occasion.Value.to,
    })]);

    /// <summary>Null if the content has no season.</summary>
    internal static JsonObject? Season(ChartSet definitions)
    {
        // FirstOrDefault on an empty dictionary gives a pair whose key and value are both null, so
        // testing the value tells whether there is a season.
        var (id, season) = Read<SeasonPassDefComponent>(definitions).FirstOrDefault();
        if (season is null)
            return null;
        var (tiers, challenges) = (Read<SeasonPassTierDefComponent>(definitions), Read<SeasonPassChallengeDefComponent>(definitions));
        var weeks = Read<SeasonWeekDefComponent>(definitions);
        // The season's lists decide which tiers and challenges are written, and in what order.
        // Each id in them must have its component, and each challenge a week, or the lookup
        // throws. First also throws without the global price of points; only a missing intValue
        // counts as 0.
        return new JsonObject
        {
            ["id"] = id,
            ["pointPrice"] = definitions.Components<GlobalDefComponent>("Global")
                .Where(static value => value.Id == GlobalDefDefines.SEASONPASS_AURAPOINTCOST)
                .Select(static value => (int?)value.Component["intValue"] ?? 0).First(),
            ["tiers"] = new JsonArray([.. season.tiers.DefIDs.Select(tier => new JsonObject
            {
                ["id"] = tier, ["points"] = tiers[tier].requiredAuraPoints, ["isFree"] = tiers[tier].isFree, ["reward"] = Amount(tiers[tier].Reward),
            })]),
            ["challenges"] = new JsonArray([.. season.challenges.DefIDs
                .Select(challenge => Describe(challenge, challenges[challenge], weeks[challenge].week))]),
        };
    }

    /// <summary>
    /// Adds to the common conditions what only challenges have. An action "GainItem 20" puts its
    /// name under "action" and 20 under "target", and the operation is stored as the number of its
    /// enum value.
    /// </summary>
    private static JsonObject Describe(string id, SeasonPassChallengeDefComponent challenge, int week)
    {
        var known = Conditions(challenge);
        (known["id"], known["week"], known["points"], known["target"], known["operation"]) = (id, week, challenge.auraPointsReward,
            challenge.actions[0].value, (int)Enum.Parse<AchievementOperation>(challenge.operation));
        return known;
    }

    /// <summary>What players must do, and with what.</summary>
    private static JsonObject Conditions(AchievementDefComponent achievement) => new()
    {
        ["action"] = (int)Enum.Parse<AchievementActionType>(achievement.actions[0].action),
        ["things"] = new JsonArray([.. achievement.defs.Select(static def => (JsonNode)def)]),
        ["tags"] = new JsonArray([.. achievement.tags.Select(static tag => (JsonNode)(int)Enum.Parse<AchievementTag>(tag))]),
    };

    /// <summary>
    /// An entry without an item id means that nothing is given, and becomes null. Check reports
    /// that for tiers and feasts, while Levels writes the null as it is.
    /// </summary>
    private static JsonObject? Amount(BundlePackDefComponent.CraftableItemsEntry entry) =>
        entry.itemDefID.Length > 0 ? new JsonObject { ["item"] = entry.itemDefID, ["count"] = entry.count } : null;

    /// <summary>
    /// Each call turns the components into typed objects anew, by way of their JSON text. An id
    /// must carry the component only once, or ToDictionary throws.
    /// </summary>
    private static Dictionary<string, T> Read<T>(ChartSet definitions) where T : DefComponent, new() =>
        definitions.Components<T>(WorldFile.Items).ToDictionary(static def => def.Id, static def => FieldJson.Read<T>(def.Component.ToJsonString()));
}
