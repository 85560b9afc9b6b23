using System.Text.Json.Nodes;
using Server;

namespace Tamsel.Server;

/// <summary>Dyes what players own. Each area that gets another colour costs one dye.</summary>
[ServerPart]
internal sealed class Dyes(Items items, Goods goods, Season season, WorldFacts facts, HomeVisits homes)
{
    internal const string Component = "Colorable";

    /// <summary>The most areas with colours of their own that a thing has.</summary>
    internal const int Areas = 4;

    [Command(XtCmd.ItemUseDye)]
    public void Use(Player player, ItemDyeRequest request)
    {
        var item = items.Find(player.Uuid, request.ItemId);
        bool isDone = item is not null && Dye(player, item, request);
        player.Send(XtCmd.ItemUseDye, new ItemDyeResponse(isDone, isDone ? item!.Id : ""));
    }

    /// <returns>False if the player may not do this. Nothing has changed then.</returns>
    private bool Dye(Player player, Item item, ItemDyeRequest request)
    {
        int[] areas = [.. request.ChannelIndexes, .. request.UndyedChannelIndexes];
        if (areas.Length == 0 || areas.Distinct().Count() != areas.Length
            || !Array.TrueForAll(areas, area => area >= 0 && area < facts.DyeAreas(item.DefId)))
            return false;
        if (item.Components[Component] is not JsonObject colors || facts.Colors(item.DefId) is not { } firstColors
            || FindDyes(player, request.DyeItemIds) is not { } dyes)
            return false;
        var used = new List<string>();
        for (int i = 0; i < request.DyeItemIds.Length; i++)
        {
            string key = KeyOf(request.ChannelIndexes[i]);
            var color = facts.Dye(dyes[request.DyeItemIds[i]].DefId);
            // An area that has the colour already needs no dye.
            if (JsonNode.DeepEquals(colors[key], color))
                continue;
            colors[key] = color;
            used.Add(request.DyeItemIds[i]);
        }
        foreach (int area in request.UndyedChannelIndexes)
            colors[KeyOf(area)] = firstColors[KeyOf(area)]?.DeepClone();
        items.Save(item);
        Items.Tell(player, item);
        homes.TellChanged(player, item);
        foreach (var (id, count) in used.CountBy(static id => id))
            goods.Take(player, dyes[id], count);
        if (used.Count > 0)
            season.Count(player, AchievementActionType.Edit, thing: item.DefId, tags: AchievementTag.Dye);
        return true;
    }

    internal static string KeyOf(int area) => $"color{area + 1}HSV";

    /// <summary>Returns the dyes by their ids; null if the player has too few of one.</summary>
    private Dictionary<string, Item>? FindDyes(Player player, string[] ids)
    {
        var found = new Dictionary<string, Item>();
        foreach (var (id, count) in ids.CountBy(static id => id))
        {
            if (items.Find(player.Uuid, id) is not { Type: ItemType.Dye } dye || dye.Quantity < count || facts.Dye(dye.DefId) is null)
                return null;
            found.Add(id, dye);
        }
        return found;
    }
}
