using System.Text.Json.Nodes;
using Server;

namespace Tamsel.Server;

/// <summary>New colours for what players own.</summary>
[ServerPart]
internal sealed class Dyes(Items items, WorldFacts facts)
{
    private const string Component = "Colorable";
    private const int Areas = 4;

    /// <summary>All of it happens, or nothing.</summary>
    [Command(XtCmd.ItemUseDye)]
    public void Use(Player player, ItemDyeRequest request)
    {
        var item = items.Find(player.Uuid, request.ItemId);
        string[] dyeIds = request.DyeItemIds;
        int[] dyedAreas = request.ChannelIndexes, ownColorAreas = request.UndyedChannelIndexes;
        int[] areas = [.. dyedAreas, .. ownColorAreas];
        bool isSound = areas.Length > 0 && areas.Distinct().Count() == areas.Length && areas.All(static area => area is >= 0 and < Areas);
        if (isSound && item?.Components[Component] is JsonObject colors && FindDyes(player, dyeIds) is { } dyes && facts.Colors(item.DefId) is { } ownColors)
        {
            for (int i = 0; i < dyeIds.Length; i++)
                colors[Key(dyedAreas[i])] = facts.Dye(dyes[dyeIds[i]].DefId);
            foreach (int area in ownColorAreas)
                colors[Key(area)] = ownColors[Key(area)]?.DeepClone();
            items.Save(item);
            Items.Tell(player, item);
            foreach (var used in dyeIds.CountBy(static id => id))
                Take(player, dyes[used.Key], used.Value);
        }
        else
            item = null;
        player.Send(XtCmd.ItemUseDye, new ItemDyeResponse(item is not null, item?.Id ?? ""));
    }

    private static string Key(int area) => $"color{area + 1}HSV";

    /// <summary>None if one is missing, or there is not enough of it.</summary>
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

    private void Take(Player player, Item dye, int count)
    {
        int left = dye.Quantity - count;
        if (left == 0)
        {
            items.Remove(dye);
            Items.TellRemoved(player, dye.Id);
            return;
        }
        dye.Components["Quantity"] = new JsonObject { ["quantity"] = left };
        items.Save(dye);
        Items.Tell(player, dye);
    }
}
