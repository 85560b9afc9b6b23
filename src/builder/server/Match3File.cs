/*
 * Prepares the match-3 definitions for the server and checks that they can be played. Games copies
 * the settings of each game and adds the packs from the minigame component with the same id. Check
 * reads the same components in typed form and reports unplayable levels, prizes that don't exist
 * and picture pieces without a text. Both match components by the id of their definition, and
 * neither changes the definitions.
 */
using System.Text.Json;
using System.Text.Json.Nodes;
using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>What the server knows of the match-3 games.</summary>
internal static class Match3File
{
    /// <summary>
    /// Names that differ from the fields only in capitals would otherwise be skipped silently, and
    /// Validate would judge default values.
    /// </summary>
    private static readonly JsonSerializerOptions _anyCase = new() { PropertyNameCaseInsensitive = true };

    /// <summary>The settings of each game, by its level, and the packs by which players can go on.</summary>
    internal static JsonObject Games(ChartSet definitions)
    {
        var retries = definitions.Components<MinigameDefComponent>(WorldFile.Levels)
            .ToDictionary(static game => game.Id, static game => game.Component["retryPurchaseDefs"]?["_defIDs"]);
        var games = new JsonObject();
        foreach (var (id, component) in definitions.Components<Match3DefComponent>(WorldFile.Levels))
        {
            // A JSON node can have only one parent, so the component and the packs are cloned
            // before they go into the new tree. This also keeps the added "retries" out of the
            // definition.
            var game = (JsonObject)component.DeepClone();
            // Games without a minigame component or without packs get an empty array, so the
            // property is there for each game.
            game["retries"] = retries.GetValueOrDefault(id)?.DeepClone() ?? new JsonArray();
            games[id] = game;
        }
        return games;
    }

    /// <summary>Players can come to any level, and each must have objectives. The prizes that levels name must exist, and so must the texts of what
    /// players do for pieces of pictures.</summary>
    internal static void Check(ChartSet definitions, Problems problems)
    {
        // Counts the entries of the first loot list only. A game without lists counts as having 0
        // prizes.
        var prizes = definitions.Components<MinigameRewardDefComponent>(WorldFile.Levels).ToDictionary(static game => game.Id,
            static game => game.Component["lootLists"]?.AsArray().FirstOrDefault()?["list"]?["_defIDs"]?.AsArray().Count ?? 0);
        foreach (var (id, component) in definitions.Components<Match3DefComponent>(WorldFile.Levels))
        {
            if (component.Deserialize<Match3LevelData>(_anyCase)?.Validate() is { } problem && definitions.Find(id) is { } def)
                problems.Add(new Problem(def.source, def.line, $"\"{def.name}\" has levels that can't be played. {problem}"));
            // The highest index is enough to check them all. A reward without an index counts as
            // 0, and a game without rewards gives -1, which passes even with 0 prizes. With three
            // prizes, 2 passes and 3 is refused.
            int last = (component["levelRewards"]?.AsArray() ?? []).Select(static reward => (int?)reward!["rewardIndex"] ?? 0)
                .DefaultIfEmpty(-1).Max();
            if (last >= prizes.GetValueOrDefault(id) && definitions.Find(id) is { } game)
                problems.Add(new Problem(game.source, game.line, $"\"{game.name}\" has no prize number {last}: the first of its lootLists "
                    + $"has {prizes.GetValueOrDefault(id)}, and counts from 0."));
            var settings = FieldJson.Read<Match3DefComponent>(component.ToJsonString());
            // Distinct gives one report for each kind of achievement, however many pieces use it.
            foreach (var count in settings.achievementPuzzles.SelectMany(static puzzle => puzzle.achievements)
                .Select(static piece => piece.achievementType).Where(count => settings.FindTypeData(count) is null).Distinct())
            {
                var named = definitions.Find(id)!;
                problems.Add(new Problem(named.source, named.line, $"\"{named.name}\" has pieces for {count}, and players wouldn't know what to "
                    + $"do for them. Give {count.OfAllGames()} a text in its achievementTypeDatas."));
            }
        }
    }
}
