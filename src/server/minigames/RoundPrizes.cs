using Server;

namespace Tamsel.Server;

/// <summary>
/// Gives prizes for rounds of the large games. After a number of rounds, a player gets ingredients instead of likes until the next day.
/// </summary>
[ServerPart]
internal sealed class RoundPrizes(Loot loot, Goods goods, WorldFacts facts, Experience experience, Season season, DailyCounts counts)
{
    private const string Rounds = "rounds";
    private const int PaidRoundsPerDay = 30;

    /// <summary>Nobody plays more rounds a day by hand. Further ones bring nothing, and the client is told of 0 likes.</summary>
    private const int MostRoundsPerDay = 100;

    /// <summary>The ingredients that replace likes have about this share of their worth.</summary>
    private const double ShareInIngredients = 0.5;

    /// <summary>Rarer ingredients than this never replace likes.</summary>
    private const int DearestIngredient = 4;

    /// <summary>Gives what a table of loot yields this time, and tells the client so.</summary>
    /// <param name="prizeIndex1">Says what the prize is for. Each game has its own numbers.</param>
    /// <param name="comesOnce">The player gets this prize only once ever. Then it is the same on each day.</param>
    /// <returns>What the client was told. The caller can tell it again if that was lost with the connection.</returns>
    public List<MinigamePrizeMessage> Give(Player player, string table, int prizeIndex1 = 0, int prizeIndex2 = 0, bool comesOnce = false)
    {
        var told = new List<MinigamePrizeMessage>();
        int rounds = comesOnce ? 0 : counts.Of(player.Uuid, Rounds);
        if (rounds >= MostRoundsPerDay)
        {
            player.Send(XtCmd.MinigamePrize, new MinigamePrizeMessage(Goods.Likes, 0, given: true, prizeIndex1, prizeIndex2));
            return told;
        }
        if (!comesOnce)
            counts.Add(player.Uuid, Rounds);
        bool isPaid = rounds < PaidRoundsPerDay;
        foreach (var (thing, count) in loot.Draw(player, table).ToList())
        {
            var (prize, number) = thing == Goods.Likes && !isPaid ? InIngredients(count) : (thing, count);
            var given = goods.GiveFound(player.Uuid, prize, number);
            if (given.Count == 0)
                continue;
            Items.Tell(player, [.. given]);
            season.CountSketches(player, given);
            told.Add(new MinigamePrizeMessage(prize, number, given: true, prizeIndex1, prizeIndex2));
            player.Send(XtCmd.MinigamePrize, told[^1]);
        }
        experience.Reward(player, AchievementActionType.CompleteLevel, thing: player.Room?.LevelDefId ?? "", tags: AchievementTag.Game);
        return told;
    }

    private (string Thing, int Count) InIngredients(int likes)
    {
        string[] common = [.. facts.Things.Where(static thing => thing.Value is { Type: ItemType.Ingredient, Worth: > 0 and <= DearestIngredient })
            .Select(static thing => thing.Key)];
        if (common.Length == 0)
            return (Goods.Likes, 0);
        string ingredient = common[RandomNumbers.Shared.Next(common.Length)];
        return (ingredient, Math.Max(1, (int)(likes * ShareInIngredients / facts.Things[ingredient].Worth)));
    }
}
