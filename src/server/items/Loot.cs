using Server;

namespace Tamsel.Server;

/// <summary>Draws what players get from the tables of loot.</summary>
[ServerPart]
internal sealed class Loot(WorldFacts facts, Goods goods, Season season)
{
    /// <summary>Tables of loot can contain others. Tables nested more deeply than this give nothing, so that a circle ends.</summary>
    private const int DeepestTable = 8;

    private const int TakeOne = 0, DrawEach = 1;

    /// <summary>Gives a player what the table yields this time. The client shows it.</summary>
    public void Give(Player player, string table)
    {
        Item[] found = [.. Draw(player, table).SelectMany(find => goods.GiveFound(player.Uuid, find.Item, find.Count))];
        if (found.Length == 0)
            return;
        Items.Tell(player, found);
        season.CountSketches(player, found);
    }

    /// <summary>Draws random items from a table of loot.</summary>
    public IEnumerable<(string Item, int Count)> Draw(Player player, string table) => Draw(player, table, DeepestTable);

    private IEnumerable<(string Item, int Count)> Draw(Player player, string table, int depth)
    {
        // An author may have deleted the table since the player's game started. The game still promises what was in it.
        if (depth == 0 || (facts.Loot.GetValueOrDefault(table) ?? player.Content.Loot.GetValueOrDefault(table)) is not { } loot)
            return [];
        var taken = loot.OperationType switch
        {
            TakeOne => TakeAny(loot.Choices),
            DrawEach => loot.Choices.Where(choice => RandomNumbers.Shared.Next(100) < choice.Weight),
            _ => loot.Choices,
        };
        return taken.ToList().SelectMany(choice => facts.Things.ContainsKey(choice.ItemDefID)
            ? [(choice.ItemDefID, RandomNumbers.Shared.Next(choice.MinCount, Math.Max(choice.MinCount, choice.MaxCount) + 1))]
            : Draw(player, choice.LootTableDefID, depth - 1)).Where(find => find.Item2 > 0);
    }

    private static IEnumerable<LootChoiceFacts> TakeAny(List<LootChoiceFacts> choices)
    {
        int left = RandomNumbers.Shared.Next(Math.Max(1, choices.Sum(choice => choice.Weight)));
        return choices.SkipWhile(choice => (left -= choice.Weight) >= 0).Take(1);
    }
}
