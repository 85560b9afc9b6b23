/*
 * Matches the sketches a player owns against the known riddles and gives the matching riddle to
 * the player as an Enigma item, so owning that item is what counts as solved. Combine starts from
 * a set the client sends, SolveFor from a shop whose riddles a quest script shows. Both check with
 * HasAll and IsSolved, then go through Solve and Tell.
 */
using Server;
using Status = InspirationCombineResponse.Status;

namespace Tamsel.Server;

/// <summary>Lets players solve riddles with their sketches.</summary>
[ServerPart]
internal sealed class Inspirations
{
    private readonly Items _items;
    private readonly Goods _goods;
    private readonly Season _season;
    private readonly WorldFacts _facts;

    public Inspirations(Items items, Goods goods, Season season, WorldFacts facts, QuestScripts scripts)
    {
        (_items, _goods, _season, _facts) = (items, goods, season, facts);
        scripts.RiddlesShown += SolveFor;
    }

    [Command(XtCmd.ItemInspirationCombine)]
    public void Combine(Player player, InspirationCombineRequest request)
    {
        // As a set, order and duplicates don't matter: a, b, a matches a riddle of b and a, but a,
        // b, c does not.
        var sketches = request.InspirationDefIds.ToHashSet();
        // Without a match, FirstOrDefault yields a default pair whose key is null.
        string? riddle = HasAll(player, sketches)
            ? _facts.Riddles.FirstOrDefault(known => sketches.SetEquals(known.Value.Sketches)).Key : null;
        var status = riddle is null ? Status.INVALID_COMBO : IsSolved(player, riddle) ? Status.ALREADY_OWNED : Status.SUCCESS;
        if (status == Status.SUCCESS)
        {
            Solve(player, riddle!);
            foreach (string shop in _facts.Shops.Where(shop => shop.Value.Riddles?.Contains(riddle!) == true).Select(static shop => shop.Key))
                Tell(player, shop, riddle!);
        }
        player.Send(XtCmd.ItemInspirationCombine, new InspirationCombineResponse(status, riddle));
    }

    /// <summary>Solves the riddles of a shop for which the player has all sketches. Always answers, because the talk waits for it.</summary>
    private void SolveFor(Player player, string shop)
    {
        // Built in full before solving. A lazy query would run again in Tell, find the riddles
        // solved and report none.
        string[] solved = [.. (_facts.Shops.GetValueOrDefault(shop)?.Riddles ?? [])
            .Where(riddle => !IsSolved(player, riddle) && HasAll(player, _facts.Riddles[riddle].Sketches))];
        foreach (string riddle in solved)
            Solve(player, riddle);
        Tell(player, shop, solved);
    }

    /// <summary>False if there are no sketches: some riddles are solved by a recipe that lies elsewhere.</summary>
    private bool HasAll(Player player, IReadOnlyCollection<string> sketches) => sketches.Count > 0
        && sketches.All(sketch => _items.FindByDef(player.Uuid, ItemType.Inspiration, sketch) is not null);

    private bool IsSolved(Player player, string riddle) => _items.FindByDef(player.Uuid, ItemType.Enigma, riddle) is not null;

    /// <summary>
    /// Goods.Give doesn't check for an Enigma the player already has, so callers test IsSolved
    /// first.
    /// </summary>
    private void Solve(Player player, string riddle)
    {
        Items.Tell(player, [.. _goods.Give(player.Uuid, riddle, 1)]);
        _season.Count(player, AchievementActionType.GainItem, thing: riddle, tags: AchievementTag.Enigma);
    }

    private void Tell(Player player, string shop, params string[] riddles) =>
        player.Send(XtCmd.ShopUnlockItem, new ShopUnlockItemResponse(shop, [.. riddles.Select(riddle => _facts.Riddles[riddle].Unlocks)]));
}
