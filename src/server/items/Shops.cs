using Server;

namespace Tamsel.Server;

/// <summary>
/// Sells things, and takes orders from players: they hand over things and get likes for them. The server alone decides about offers,
/// prices and limits. A purchase happens in one turn, so that nobody pays without getting the thing.
/// </summary>
[ServerPart]
internal sealed class Shops(Turns turns, Goods goods, Items items, WorldFacts facts, QuestScripts scripts, Expansions homes, Starters starters,
    Experience experience, Season season, Store store, TimeProvider time)
{
    private const int OrdersPerDay = 3;

    /// <summary>A player has bought something. Passes the definition of the offer.</summary>
    public event Action<Player, string>? Bought;

    /// <summary>
    /// Says whether an offer is of use to a player now. Some things help only in one moment of a game, and nobody should pay for them at another
    /// time, such as with a second click.
    /// </summary>
    public Func<Player, string, bool>? IsUseful { get; set; }

    private DateTime Now => time.GetUtcNow().UtcDateTime;
    private int Today => DateOnly.FromDateTime(Now).DayNumber;

    [Command(XtCmd.ShopList)]
    public void List(Player player, ShopListRequest request) => player.Send(XtCmd.ShopList,
        new ShopListResponse(int.TryParse(request.ShopDefId, out int shop) ? shop : 0, [.. OffersOf(request.ShopDefId, player)]));

    /// <summary>What a shop offers to a player now. Empty if it is closed, or doesn't exist.</summary>
    private IEnumerable<string> OffersOf(string shop, Player player)
    {
        if (!facts.Shops.TryGetValue(shop, out var known) || known.When?.Contains(Now) == false || known.IsDebug && !player.IsDeveloper)
            return [];
        string[] offers = [.. known.Offers.Concat(TodaysPieceOf(known)).Concat(SolvedIn(known, player)).Distinct()
            .Where(offer => facts.Things.GetValueOrDefault(offer) is { Cost.Count: > 0 } thing && thing.When?.Contains(Now) != false)];
        string[] orders = [.. offers.Where(IsDaily)];
        // Today's orders follow those of yesterday in the list, so that all of them come in turn.
        var today = Enumerable.Range(Today * OrdersPerDay, Math.Min(OrdersPerDay, orders.Length)).Select(i => orders[i % orders.Length]);
        return offers.Where(offer => !IsDaily(offer)).Concat(today)
            .Where(offer => !IsFilled(offer, player) && !IsOwned(offer, player));
    }

    /// <summary>Whether the player already has what an offer gives, and nobody can have two of it, such as wings or the season's pass.</summary>
    private bool IsOwned(string offer, Player player) => facts.Things[offer].Yields.TrueForAll(part => IsUnique(part) && Owns(player.Uuid, part));

    private bool IsUnique(AmountFacts part) => facts.Things.GetValueOrDefault(part.Item) is { IsUnique: true };

    private bool Owns(string owner, AmountFacts part) => items.FindByDef(owner, facts.Things[part.Item].Type, part.Item) is not null;

    /// <summary>
    /// Authors can add parts to a pack, such as wings for a new creature. Players who have bought it get them: nobody can buy the pack twice, and
    /// nothing else brings the new parts.
    /// </summary>
    public void CompletePacks(string owner)
    {
        foreach (var pack in facts.Things.Values.Where(thing => thing is { Cost.Count: > 0, Yields.Count: > 1 } && thing.Yields.TrueForAll(IsUnique)))
        {
            var parts = pack.Yields.Where(part => facts.HasOneSource(part.Item)).ToLookup(part => Owns(owner, part));
            foreach (var missing in parts[true].Any() ? parts[false] : [])
                goods.Give(owner, missing.Item, missing.Count);
        }
    }

    /// <summary>Each round begins with another piece. Otherwise, each of seven pieces would have its own day of the week.</summary>
    private IEnumerable<string> TodaysPieceOf(ShopFacts shop) =>
        shop.Daily is { Count: > 0 } pieces ? [pieces[(Today + Today / pieces.Count) % pieces.Count]] : [];

    /// <summary>What a shop makes only for players who have solved the riddles of these things.</summary>
    private IEnumerable<string> SolvedIn(ShopFacts shop, Player player) => (shop.Riddles ?? [])
        .Where(riddle => facts.Riddles.ContainsKey(riddle) && items.FindByDef(player.Uuid, ItemType.Enigma, riddle) is not null)
        .Select(riddle => facts.Riddles[riddle].Unlocks);

    /// <summary>Whether players get likes for the offer.</summary>
    private bool IsOrder(string offer) => facts.Things[offer].Yields.Exists(yield => yield.Item == Goods.Likes);

    private bool IsDaily(string offer) => IsOrder(offer) && !facts.Things[offer].IsUnique;

    /// <summary>
    /// Whether an offer is an order that the player has filled already: a unique one at any time, another one today. If the server's clock
    /// is set back, filled orders stay filled.
    /// </summary>
    private bool IsFilled(string offer, Player player)
    {
        int day = IsOrder(offer) ? store.First("SELECT day FROM orders WHERE owner = ? AND def = ?", row => row.GetInt32(0), player.Uuid, offer) : 0;
        return day > 0 && (facts.Things[offer].IsUnique || day >= Today);
    }

    [Command(XtCmd.ShopBuyItem)]
    public void Buy(Player player, BuyItemRequest request) => player.Send(XtCmd.ShopBuyItem, Sell(player, request));

    private BuyItemResponse Sell(Player player, BuyItemRequest request)
    {
        if (request.Quantity is < 1 or > ShopLimits.MaxQuantity)
            return new BuyItemResponse(PurchaseResult.Unknown);
        if (!OffersOf(request.ShopDefId, player).Contains(request.ItemDefId) || IsOrder(request.ItemDefId) && request.Quantity > 1
            || IsUseful?.Invoke(player, request.ItemDefId) == false)
            return new BuyItemResponse(PurchaseResult.NotAvailable);
        var thing = facts.Things[request.ItemDefId];
        if (request.Price is { } price && price != BuyItemRequest.PriceOf(thing.Cost.Select(static cost => (cost.Item, cost.Count))))
            return new BuyItemResponse(PurchaseResult.NotAvailable);
        if (!thing.Cost.TrueForAll(cost => goods.CountOf(player.Uuid, cost.Item) >= (long)cost.Count * request.Quantity))
            return new BuyItemResponse(PurchaseResult.CantAfford);
        if (!thing.Yields.TrueForAll(yield => goods.HasRoom(player.Uuid, yield.Item, (long)yield.Count * request.Quantity)))
            return new BuyItemResponse(PurchaseResult.InventoryFull);

        foreach (var cost in thing.Cost)
            goods.Take(player, cost.Item, cost.Count * request.Quantity);
        if (IsOrder(request.ItemDefId))
        {
            store.Run("INSERT INTO orders (owner, def, day) VALUES (?, ?, ?) ON CONFLICT DO UPDATE SET day = excluded.day",
                player.Uuid, request.ItemDefId, Today);
        }
        var bought = Give(player, thing.Yields, request.Quantity);
        CountFor(player, request.ItemDefId, request.Quantity);
        int luckyCount = thing.Luck is { } luck ? Enumerable.Range(0, request.Quantity).Count(_ => RandomNumbers.Shared.Next(100) < luck.Chance) : 0;
        var lucky = luckyCount > 0 ? Give(player, [new AmountFacts(thing.Luck!.Item, 1)], luckyCount) : [];
        turns.Tell(Bought, hear => hear(player, request.ItemDefId));
        // The client shows what it finds in the player's inventory, so it must hear of that first.
        return new BuyItemResponse([.. bought.Select(item => item.Id)], thing.Yields.Sum(yield => yield.Count) * request.Quantity)
        {
            RareItemIds = [.. lucky.Select(item => item.Id)],
            RareItemCount = luckyCount,
        };
    }

    /// <summary>Counts orders and things that the shop has made from the player's ingredients. Mere purchases are no achievement.</summary>
    private void CountFor(Player player, string offer, int quantity)
    {
        if (IsOrder(offer))
        {
            experience.Reward(player, AchievementActionType.Complete, quantity, offer, AchievementTag.Trade);
            season.Count(player, AchievementActionType.Complete, thing: offer, tags: AchievementTag.Trade);
        }
        else if (facts.Things[offer].Cost.Exists(cost => facts.Things[cost.Item].Type == ItemType.Ingredient))
        {
            experience.RewardMaking(player, offer, quantity);
            season.Count(player, AchievementActionType.GainItem, quantity, offer, tags: AchievementTag.Craft);
        }
    }

    private List<Item> Give(Player player, List<AmountFacts> things, int times)
    {
        List<Item> given = [.. things.SelectMany(thing => goods.Give(player.Uuid, thing.Item, thing.Count * times))];
        Items.Tell(player, [.. given]);
        foreach (var thing in things)
            scripts.Get(player, thing.Item);
        if (given.Exists(static item => item.Type == ItemType.House))
            homes.Furnish(player);
        if (given.Exists(static item => item.Type == ItemType.SeasonPass))
            season.AddPass(player);
        // Players can buy wings before the first ones are given to them.
        if (given.Exists(item => facts.Wings.Contains(item.DefId)))
            starters.UnlockWings(player);
        return given;
    }
}
