using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>
/// Checks the prices. Players can buy, make, take apart and hand over things as often as they like, so no step may bring more than it
/// costs. Likes and ingredients count with their worth, all other things with what the take-apart machine gives for them.
/// </summary>
internal sealed class Economy
{
    private const string Likes = CraftableItemDefDefines.CURRENCY_LIKE;

    private readonly ChartSet _definitions;
    private readonly Dictionary<string, int> _worth;
    private readonly Dictionary<string, PurchaseableDefComponent> _prices;

    private Economy(ChartSet definitions)
    {
        _definitions = definitions;
        _worth = Read<WorthDefComponent>().ToDictionary(static thing => thing.Id, static thing => thing.Component.worth);
        _worth[Likes] = 1;
        _prices = Read<PurchaseableDefComponent>().Where(static thing => thing.Component.Cost.Count > 0)
            .ToDictionary(static thing => thing.Id, static thing => thing.Component);
    }

    internal static void Check(ChartSet definitions, Problems problems)
    {
        var economy = new Economy(definitions);
        economy.CheckShelves(problems);
        economy.CheckPrices(problems);
        economy.CheckLuck(problems);
        economy.CheckTiers(problems);
        economy.CheckGames(problems);
        economy.CheckFinds(problems);
    }

    private IEnumerable<(string Id, T Component)> Read<T>(string chart = WorldFile.Items) where T : DefComponent, new()
    {
        foreach (var (id, json) in _definitions.Components<T>(chart))
        {
            var component = FieldJson.Read<T>(json.ToJsonString());
            component.def = new BaseDef { defID = id };
            yield return (id, component);
        }
    }

    /// <summary>Nothing in a shop is free, everything there has a price, and what has a price can be bought.</summary>
    private void CheckShelves(Problems problems)
    {
        var prices = Read<PurchaseableDefComponent>().Concat(Read<PurchaseableDefComponent>(Trade.Packs)).ToList();
        foreach (var (id, price) in prices)
        {
            if (price.Cost.Exists(static entry => entry.count <= 0))
                Refuse(problems, id, "has a price of 0. Give it a price, or none at all if nobody can buy it.");
        }
        var sold = prices.Where(static thing => thing.Component.Cost.Count > 0).Select(static thing => thing.Id).ToHashSet();
        var offers = Read<ListDefComponent>("ShopContent").SelectMany(static shelf => shelf.Component.list.DefIDs)
            .Concat(Read<DailyOfferDefComponent>("Shop").SelectMany(static shop => shop.Component.list.DefIDs))
            .Concat(Read<EnigmaDefComponent>().Select(static riddle => riddle.Component.itemDefID)).ToHashSet();
        foreach (string id in offers.Where(id => !sold.Contains(id)))
            Refuse(problems, id, "is offered in a shop, but has no price.");
        // Houses and rooms are sold at home, not in shops. Only rooms cost time, too: that is how to recognise them.
        var atHome = Read<SanctuaryHouseDefComponent>().Select(static house => house.Id)
            .Concat(_prices.Where(static thing => thing.Value.Cost.Exists(static entry => entry.itemDefID == CraftableItemDefDefines.COST_TIME))
                .Select(static thing => thing.Key));
        foreach (string id in _prices.Keys.Except(offers).Except(atHome))
            Refuse(problems, id, "has a price, but nobody can buy it: name it in the \"offers\" of a shop.", isWarning: true);

        // The star shop has a tab for each category, and shows no other packs.
        var shelves = Read<ShopContentDefComponent>("Shop").Where(static shop => shop.Id == ShopDefDefines.ASTRALSHOP_V2)
            .Select(static shop => shop.Component.shopContentDefID).ToHashSet();
        var sorted = Read<AstralShopCategoryRefDefComponent>(Trade.Packs).Select(static pack => pack.Id).ToHashSet();
        foreach (string id in Read<ListDefComponent>("ShopContent").Where(shelf => shelves.Contains(shelf.Id))
            .SelectMany(static shelf => shelf.Component.list.DefIDs).Where(id => !sorted.Contains(id)))
            Refuse(problems, id, "is in none of the star shop's tabs: give it a category.");
    }

    private void CheckPrices(Problems problems)
    {
        foreach (var (id, price) in _prices)
        {
            int cost = price.Cost.Sum(entry => _worth.GetValueOrDefault(entry.itemDefID) * entry.count);
            int gain = price.Yields.Sum(entry => ValueOf(entry.itemDefID) * entry.count);
            if (gain > cost)
                Refuse(problems, id, $"costs things worth {cost} likes and brings {gain}. Whoever repeats that gets rich: change its price.");
        }
    }

    /// <summary>The most that a player can get for a thing.</summary>
    private int ValueOf(string id) => Math.Max(_worth.GetValueOrDefault(id),
        _prices.GetValueOrDefault(id)?.Cost.Sum(entry => _worth.GetValueOrDefault(entry.itemDefID) * entry.RecycleCount) ?? 0);

    private void CheckLuck(Problems problems)
    {
        foreach (var (_, luck) in Read<PurchaseRareChanceDefComponent>())
        {
            if (_prices.ContainsKey(luck.itemDefID))
                Refuse(problems, luck.itemDefID, "sometimes comes as a gift with another thing, so it must have no price.");
        }
    }

    /// <summary>Players can buy the points of a tier for star fragments.</summary>
    private void CheckTiers(Problems problems)
    {
        int pointPrice = _definitions.Components<GlobalDefComponent>("Global")
            .Where(static value => value.Id == GlobalDefDefines.SEASONPASS_AURAPOINTCOST)
            .Select(static value => (int?)value.Component["intValue"] ?? 0).FirstOrDefault();
        foreach (var (id, tier) in Read<SeasonPassTierDefComponent>())
        {
            int cost = tier.requiredAuraPoints * pointPrice;
            if (tier.Reward.itemDefID == CraftableItemDefDefines.CURRENCY_STARFRAGMENT && tier.Reward.count > cost)
                Refuse(problems, id, $"can be bought for {cost} star fragments and gives {tier.Reward.count}.");
        }
    }

    /// <summary>The server pays by the tier of a win, so each tier needs its prize.</summary>
    private void CheckGames(Problems problems)
    {
        foreach (var (id, json) in WorldFile.Games.SelectMany(_definitions.Components<QuickGameDefComponent>))
        {
            var game = FieldJson.Read<QuickGameDefComponent>(json.ToJsonString());
            int tiers = game.hasTiers ? 3 : 1;
            if (game.likes.Count != tiers || game.likes.Exists(static likes => likes <= 0))
                Refuse(problems, id, $"needs {(game.hasTiers ? "likes for bronze, silver and gold" : "a number of likes")} that a win brings.");
            if (game.embers.Count != 0 && game.embers.Count != tiers)
                Refuse(problems, id, $"needs {(game.hasTiers ? "a number of embers for bronze, silver and gold each" : "one number of embers")}.");
        }
    }

    /// <summary>Reports finds that players would never get. Numbers that content leaves out are 0.</summary>
    private void CheckFinds(Problems problems)
    {
        foreach (var (id, loot) in Read<LootDefComponent>("Loot"))
        {
            if (loot.choices.Exists(choice => choice.weight <= 0 && loot.operationType != LootOperation.PickAll
                || BaseDef.isValidDefID(choice.itemDefID) && Math.Max(choice.minCount, choice.maxCount) <= 0))
                Refuse(problems, id, "has something that never comes: each thing needs the least, the most and its chance, such as 1 2 25.");
        }
        foreach (var (id, place) in Read<HarvestPointDefComponent>("HarvestPoint"))
        {
            if (place.craftableItemRefArray.DefIDs.Exists(thing => place.GetPercent(thing) <= 0
                || Math.Max(place.GetMinimum(thing), place.GetMaximum(thing)) <= 0))
                Refuse(problems, id, "needs the least, the most and the chance of each of its items.");
        }
    }

    private void Refuse(Problems problems, string id, string why, bool isWarning = false)
    {
        if (_definitions.Find(id) is { } def)
            problems.Add(new Problem(def.source, def.line, $"\"{def.name}\" {why}", isWarning));
    }
}
