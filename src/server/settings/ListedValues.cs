using System.Globalization;
using System.Text.Json.Nodes;

namespace Tamsel.Server;

/// <summary>
/// Some variables of players have a place for each entry of a list, such as the best scores of a game's levels. If an author adds an entry in the
/// middle, removes some or changes their order, the values move along with their entries.
/// </summary>
[ServerPart]
internal sealed class ListedValues(Items items, WorldFacts facts)
{
    /// <summary>In the item of a variable: the names of the entries that its values belong to. Clients don't know this component.</summary>
    private const string Entries = "Entries";

    /// <summary>In the item of a variable: the values of entries that were removed. They come back with them.</summary>
    private const string Former = "FormerValues";

    /// <summary>For variables with one value, which counts the entries that the player has done.</summary>
    private const int Counted = 0;

    /// <summary>The variables with the names of their entries, and how many places each entry has.</summary>
    private IEnumerable<(string Variable, IEnumerable<string>? Names, int Places)> Lists =>
    [
        .. facts.BuildersYards.Values.Select(static yard => (yard.LevelScoresUserVarDefId, (IEnumerable<string>?)yard.LevelNames, 1)),
        .. facts.BuildersYards.Values.Select(static yard => (yard.ExpertLevelScoresUserVarDefId, (IEnumerable<string>?)yard.ExpertLevelNames, 1)),
        .. facts.CodeBreakers.Values.Select(static game => (game.ScoreUserVarDefId, LevelsOf(game), 1)),
        .. facts.CodeBreakers.Values.Select(static game => (game.LevelsUnlockedUserVarDefId, LevelsOf(game), Counted)),
        .. facts.Match3.Values.Select(static game => (game.PuzzleRedemptionStatusUserVarDefId, PuzzlesOf(game), 1)),
        .. facts.Match3.Values.Select(static game => (game.PuzzlePieceRedemptionStatusUserVarDefId, PuzzlesOf(game), Match3Rules.PiecesOfPuzzle)),
    ];

    private static IEnumerable<string>? LevelsOf(CodeBreakerFacts game) => game.Levels?.Select(static level => level.Name);

    private static IEnumerable<string>? PuzzlesOf(Match3Facts game) => game.AchievementPuzzles.Select(static puzzle => puzzle.PortraitNameRef);

    /// <summary>Brings all variables of a player in line with the content.</summary>
    public void FollowContent(string owner)
    {
        foreach (var item in items.Of(owner, ItemType.UserVar))
        {
            if (FollowContent(item.DefId, item.Components, UserVars.ValuesIn(item.Components)))
                items.Save(item);
        }
    }

    /// <returns>True if something has changed.</returns>
    public bool FollowContent(string variable, JsonObject components, JsonObject values)
    {
        var list = Lists.FirstOrDefault(list => list.Variable == variable);
        string[] now = [.. list.Names ?? []];
        // Without names, nobody can tell the entries apart.
        if (now.Length == 0 || now.Contains("") || now.Distinct().Count() < now.Length)
            return false;
        string[]? before = (components[Entries] as JsonArray)?.Select(static name => (string)name!).ToArray();
        if (before?.SequenceEqual(now) == true)
            return false;
        components[Entries] = new JsonArray([.. now.Select(static name => (JsonNode)name)]);
        // Older versions of the game have stored no names.
        if (before is null)
            return true;
        var former = components[Former] as JsonObject ?? [];
        components[Former] = list.Places == Counted ? Count(values, before, now, former) : Move(values, before, now, list.Places, former);
        return true;
    }

    /// <returns>The entries that the player has done and that the content no longer has.</returns>
    private static JsonObject Count(JsonObject values, string[] before, string[] now, JsonObject former)
    {
        string[] done = [.. before.Take((int?)values["0"] ?? 0).Union(former.Select(static entry => entry.Key))];
        values["0"] = done.Select(name => Array.IndexOf(now, name) + 1).Append(0).Max();
        return new JsonObject(done.Except(now).Select(static name => KeyValuePair.Create(name, (JsonNode?)1)));
    }

    /// <returns>The values of entries that the content no longer has.</returns>
    private static JsonObject Move(JsonObject values, string[] before, string[] now, int places, JsonObject former)
    {
        var all = (JsonObject)former.DeepClone();
        for (int i = 0; i < before.Length * places; i++)
        {
            if (values.Remove(i.ToString(CultureInfo.InvariantCulture), out var value))
                all[$"{before[i / places]} {i % places}"] = value;
        }
        for (int i = 0; i < now.Length * places; i++)
        {
            if (all.Remove($"{now[i / places]} {i % places}", out var value))
                values[i.ToString(CultureInfo.InvariantCulture)] = value;
        }
        return all;
    }
}
