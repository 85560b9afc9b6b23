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

    /// <summary>The player's game loads the newest content although its session goes on.</summary>
    public void Renew(Player player)
    {
        player.Content = facts.Copy();
        Items.Tell(player, FollowContent(player.Uuid));
    }

    /// <summary>Brings all variables of a player in line with the content.</summary>
    /// <returns>Those that have changed.</returns>
    public Item[] FollowContent(string owner)
    {
        Item[] changed = [.. items.Of(owner, ItemType.UserVar).Where(item =>
            FollowContent(facts.ValueLists.GetValueOrDefault(item.DefId), item.Components, UserVars.ValuesIn(item.Components)))];
        Array.ForEach(changed, items.Save);
        return changed;
    }

    /// <returns>True if something has changed.</returns>
    public static bool FollowContent(ValueList? list, JsonObject components, JsonObject values)
    {
        if (list is not { Names: var now })
            return false;
        string[]? before = (components[Entries] as JsonArray)?.Select(static name => (string)name!).ToArray();
        if (before?.SequenceEqual(now) == true)
            return false;
        components[Entries] = new JsonArray([.. now.Select(static name => (JsonNode)name)]);
        // Older versions of the game have stored no names.
        if (before is null)
            return true;
        var former = components[Former] as JsonObject ?? [];
        if (list.CanBeRenamed)
            before = Rename(before, now, former);
        components[Former] = list.Places == ValueList.Counted ? Count(values, before, now, former) : Move(values, before, now, list.Places, former);
        return true;
    }

    /// <summary>
    /// Gives entries that were renamed their new names. An entry counts as renamed if its name is gone, and a new name stands in its place, behind
    /// the same neighbour. That can also be a new level which has replaced an old one: nothing tells the two apart. Players would rather see an old
    /// score at a new level than lose the scores of all renamed levels. Names that come back bring their own values.
    /// </summary>
    private static string[] Rename(string[] before, string[] now, JsonObject former)
    {
        int next = 0;
        return [.. before.Select(name =>
        {
            string today = now.Contains(name) || !IsNew(now.ElementAtOrDefault(next)) ? name : now[next];
            if (Array.IndexOf(now, today) is >= 0 and var place)
                next = place + 1;
            return today;
        })];

        bool IsNew(string? name) => name is not null && !before.Contains(name) && !former.ContainsKey(name) && !former.ContainsKey($"{name} 0");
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
