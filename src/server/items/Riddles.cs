/*
 * Checks a combination of sketches against the known riddles and, on a new match, gives the riddle
 * as an Enigma item, counts it for the season and tells the client what it unlocks in shops. The
 * answer with the status goes out last in every case.
 */
using Server;
using Status = InspirationCombineResponse.Status;

namespace Tamsel.Server;

/// <summary>Lets players solve riddles with their sketches.</summary>
[ServerPart]
internal sealed class Riddles(Items items, Goods goods, Season season, WorldFacts facts)
{
    [Command(XtCmd.ItemInspirationCombine)]
    public void Combine(Player player, InspirationCombineRequest request)
    {
        // A set, so order and duplicates in the request make no difference to SetEquals.
        var sketches = request.InspirationDefIds.ToHashSet();
        string? riddle = sketches.All(sketch => items.FindByDef(player.Uuid, ItemType.Inspiration, sketch) is not null)
            ? facts.Riddles.FirstOrDefault(known => sketches.SetEquals(known.Value.Sketches)).Key : null;
        // Null means a sketch is not owned or no riddle has exactly this set.
        var status = riddle is null ? Status.INVALID_COMBO
            : items.FindByDef(player.Uuid, ItemType.Enigma, riddle) is null ? Status.SUCCESS
            : Status.ALREADY_OWNED;
        if (status == Status.SUCCESS)
        {
            Items.Tell(player, [.. goods.Give(player.Uuid, riddle!, 1)]);
            season.Count(player, AchievementActionType.GainItem, tags: AchievementTag.Enigma);
            foreach (string shop in facts.Shops.Where(shop => shop.Value.Riddles?.Contains(riddle!) == true).Select(static shop => shop.Key))
                player.Send(XtCmd.ShopUnlockItem, new ShopUnlockItemResponse(shop, [facts.Riddles[riddle!].Unlocks]));
        }
        player.Send(XtCmd.ItemInspirationCombine, new InspirationCombineResponse(status, riddle));
    }
}
