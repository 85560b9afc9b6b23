/*
 * Buys things from a running server and checks both sides of the deal: what the player gets and
 * pays, and that a refused purchase changes nothing. Buy and OffersOf send a request and wait for
 * its answer, while Count and Me read the client's copy of the inventory. OnServer prepares cases
 * that a player couldn't reach, such as a nearly full bag or an order from another day. SetDate
 * chooses the day for offers that change with the calendar.
 */
using Tamsel.Server;

namespace Tamsel.Items.Tests;

/// <summary>What the server sells, and what it refuses.</summary>
public class ShopTests : ItemsTest
{
    private const string Clothing = ShopDefDefines.CLOTHIER, Ingredients = ShopDefDefines.BASICINGREDIENTSHOP, Orders = ShopDefDefines.BLACKMARKET;
    private const string Hat = "42160", Scarf = "42159", Wool = "50000", FirstOrder = "50020", Berries = "42158", Cushion = "52660";

    /// <summary>
    /// Reads the client's inventory, so it shows a purchase only after the server has told of it.
    /// </summary>
    private static int Count(string defID) => Me.Inventory.GetItemCount(defID);
    private string[] OffersOf(string shop) => Await(ShopXtHandler.RequestShopList(shop))!.ShopItemIds;
    /// <summary>
    /// Waits for the server's verdict; a refusal comes back as a Result and not as an exception.
    /// </summary>
    private BuyItemResponse Buy(string thing, string shop, int quantity = 1) => Await(ShopXtHandler.RequestBuyItem(thing, shop, quantity))!;

    [Fact]
    public void A_new_player_makes_a_scarf_and_runs_out_of_money()
    {
        Enter(SeedAccounts.New);
        Assert.Equal((0, 0), (Count(Scarf), Count(Wool)));
        Assert.Equal(PurchaseResult.CantAfford, Buy(Scarf, Clothing).Result);

        // The player has the things before the answer comes.
        var wool = Buy(Wool, Ingredients, 10);
        // Ten wool cost 80 likes, 8 apiece, which takes the player from 150 to 70.
        Assert.Equal((10, 70, 10), (wool.PurchaseCount, Me.Likes, Count(Wool)));
        // All ten go into one stack, so the answer names a single id.
        Assert.Equal(Me.Inventory.GetItemByDefId(Wool)!.Id, Assert.Single(wool.ItemIds));
        var scarf = Me.Inventory.GetById(Assert.Single(Buy(Scarf, Clothing).ItemIds))!;
        Assert.Equal((Scarf, 2), (scarf.defID, scarf.GetComponent<ColorableItemComponent>()!.AvailableChannels));
        // The scarf costs 20 likes and all ten wool: 70 - 20 = 50.
        Assert.Equal((50, 0), (Me.Likes, Count(Wool)));

        Assert.Equal(PurchaseResult.CantAfford, Buy(Hat, Clothing).Result);
        // Seven wool would cost 56, more than the 50 that are left. Six cost 48 and leave 2.
        Assert.Equal((PurchaseResult.CantAfford, 50), (Buy(Wool, Ingredients, 7).Result, Me.Likes));
        Buy(Wool, Ingredients, 6);
        Assert.Equal((2, PurchaseResult.CantAfford), (Me.Likes, Buy(Wool, Ingredients).Result));
    }

    /// <summary>The badge of the star shop asks at any time.</summary>
    [Fact]
    public void Two_shops_that_are_asked_together_answer_for_themselves()
    {
        Enter();
        // Both requests are on their way before either is awaited, and the second is awaited
        // first. An answer that went to the wrong request would show the wrong offers.
        var (stars, clothes) = (ShopXtHandler.RequestShopList(ShopDefDefines.ASTRALSHOP_V2), ShopXtHandler.RequestShopList(Clothing));
        Assert.Contains(Hat, Await(clothes)!.ShopItemIds);
        Assert.DoesNotContain(Hat, Await(stars)!.ShopItemIds);
    }

    [Fact]
    public void Developers_can_buy_furniture_without_naming_a_shop()
    {
        string settings = Path.Combine(DataFolder, "server", "settings.json");
        // Written before Enter, so that the setting is in place when the player comes. Replace
        // changes nothing unless the file holds exactly this text.
        File.WriteAllText(settings, File.ReadAllText(settings).Replace("\"Developers\": []", $"\"Developers\": [\"{SeedAccounts.Ready}\"]"));
        Enter();
        (int before, int likes) = (Count(Cushion), Me.Likes);
        ShopManager.Instance.BuyItem_DEBUG(Cushion, "");
        // This call gives no answer to await, so the test watches the result: one more cushion and
        // 60 likes fewer.
        Until(() => (Count(Cushion), Me.Likes) == (before + 1, likes - 60));
    }

    /// <summary>One pair has a body part for each species.</summary>
    [Fact]
    public void Wings_are_sold_once_and_nobody_has_them_before()
    {
        const string Gale = "28745", LeafWings = "58270", ForFoxes = "58260", ForCats = "58261";
        Enter();
        Assert.Equal((0, 0), (Count(ForFoxes), Count(ForCats)));
        Assert.Equal(PurchaseResult.CantAfford, Buy(LeafWings, Gale).Result);
        // A changed client may try to wear them without paying.
        var look = Me.ActiveAvatarLookItem!;
        // Picks the wings that go with the actor class of the player's look.
        string own = look.info.actorClassDefID == "2757" ? ForCats : ForFoxes;
        Assert.False(IsWornAfterSaving());
        // Nobody has given the player the first wings yet.
        OnServer((player, items) => items.Remove(items.FindByDef(player.Uuid, ItemType.Unlock, CraftableItemDefDefines.UNLOCK_WINGS)!));
        // Added to the 500 of the start, this makes 4500 on the server. The client isn't told,
        // since the server decides by its own records.
        OnServer(() => Part<Goods>().Give(Me.UUID, Goods.Likes, 4000));
        Assert.True(Buy(LeafWings, Gale).Success);
        // One purchase gives the parts for both species, whichever the player wears.
        Assert.Equal((1, 1), (Count(ForFoxes), Count(ForCats)));
        // The unlock was removed above, so the sale itself must have given it back.
        OnServer((player, items) => Assert.NotNull(items.FindByDef(player.Uuid, ItemType.Unlock, CraftableItemDefDefines.UNLOCK_WINGS)));
        Assert.DoesNotContain(LeafWings, OffersOf(Gale));
        Assert.Equal(PurchaseResult.NotAvailable, Buy(LeafWings, Gale).Result);

        // As if the pair had got its second part after that.
        OnServer((player, items) =>
        {
            // Notes the wings before one part is taken away, so that the repaired set can be
            // compared with it.
            string[] bought = WingsOf();
            items.Remove(items.FindByDef(player.Uuid, ItemType.BodyPart, ForCats)!);
            // Must find that the pack was bought but one part is missing, and add just that part.
            Part<Shops>().CompletePacks(player.Uuid);
            Assert.Equal(bought, WingsOf());

            // Leaves out body parts that are not wings and sorts the rest, so that neither can
            // disturb the comparison.
            string[] WingsOf() => [.. items.Of(player.Uuid, ItemType.BodyPart).Select(static part => part.DefId)
                .Intersect(Part<WorldFacts>().Wings).Order()];
        });
        Assert.True(IsWornAfterSaving());

        // Puts the part on the client's look, saves it and searches the server's record for the
        // part's id. Saving reports success in both cases; a part that the player doesn't own is
        // simply not kept. That is why the record is read and not just the answer.
        bool IsWornAfterSaving()
        {
            look.info.SetBodyPart(BaseDef.GetDefComponent<ActorBodyPartDefComponent>(own)!);
            Assert.True(Await(AvatarXtHandler.RequestAvatarLookCustomize(look))!.Success);
            bool isWorn = false;
            OnServer((player, items) => isWorn = items.Find(player.Uuid, look.item.Id)!.Components["AvatarLook"]!.ToJsonString().Contains(own));
            return isWorn;
        }
    }

    /// <summary>
    /// Amounts of 0, -1, 100 and int.MaxValue are refused as such, before any price matters. The
    /// other cases name a thing that this shop doesn't sell, an unknown shop or thing, or two of an
    /// order that is given once.
    /// </summary>
    [Theory]
    [InlineData(Hat, Clothing, 0, PurchaseResult.Unknown)]
    [InlineData(Hat, Clothing, -1, PurchaseResult.Unknown)]
    [InlineData(Hat, Clothing, 100, PurchaseResult.Unknown)]
    [InlineData(Hat, Clothing, int.MaxValue, PurchaseResult.Unknown)]
    [InlineData(Hat, Ingredients, 1, PurchaseResult.NotAvailable)]
    [InlineData(Hat, "5", 1, PurchaseResult.NotAvailable)]
    [InlineData("5", Clothing, 1, PurchaseResult.NotAvailable)]
    [InlineData("2327", Clothing, 1, PurchaseResult.NotAvailable)]
    [InlineData(FirstOrder, Orders, 2, PurchaseResult.NotAvailable)]
    [InlineData(Cushion, ShopDefDefines.DEBUGSANCTUARY, 1, PurchaseResult.NotAvailable)]
    public void Odd_purchases_are_refused_and_cost_nothing(string thing, string shop, int quantity, PurchaseResult result)
    {
        Enter();
        // The number of all items is compared afterwards too, so that a refusal which still hands
        // something out is noticed.
        int things = Me.Inventory.All.Count();
        var answer = Buy(thing, shop, quantity);
        Assert.Equal((result, 0, 0), (answer.Result, answer.ItemIds.Length, answer.PurchaseCount));
        Assert.Equal((500, things), (Me.Likes, Me.Inventory.All.Count()));
    }

    [Fact]
    public void Nothing_is_sold_at_a_price_that_the_player_has_not_seen()
    {
        Enter();
        // Sent directly, because Buy offers no way to state a price. The last argument is the
        // price that the client claims to have seen.
        NetworkManager.SendServerMessage(XtCmd.ShopBuyItem, new BuyItemRequest(Hat, Clothing, 1, "2327x90"));
        Assert.Equal(PurchaseResult.NotAvailable, Await(CoreMessageManager.AwaitMessage<BuyItemResponse>(5000))!.Result);
        Assert.Equal(500, Me.Likes);
    }

    [Fact]
    public void Nobody_can_get_more_than_a_bag_holds()
    {
        Enter();
        // Leaves room for exactly 50: 999,950 + 50 = 1,000,000 is accepted and 51 is too many. At
        // 8 likes apiece, 51 wool cost 408, so the refusal isn't for lack of money.
        OnServer((player, items) => items.Give(player.Uuid, ItemType.Ingredient, Wool, 999_950));
        Assert.Equal(PurchaseResult.InventoryFull, Buy(Wool, Ingredients, 51).Result);
        Assert.Equal(500, Me.Likes);
        Assert.True(Buy(Wool, Ingredients, 50).Success);
    }

    [Theory]
    [InlineData(Hat, true)]
    [InlineData("50332", false)]
    [InlineData("42151", true)]
    [InlineData("50002", false)]
    public void Only_things_with_a_price_can_be_traded(string thing, bool tradable)
    {
        Enter(SeedAccounts.New);
        OnServer((player, items) =>
        {
            var given = Part<Goods>().Give(player.Uuid, thing, 1).Single();
            // The server decides this when it gives the item: the component is there or missing
            // from the start.
            Assert.Equal(tradable, items.Find(player.Uuid, given.Id)!.Components.ContainsKey("Tradable"));
        });
    }

    [Fact]
    public void An_order_pays_once()
    {
        Enter();
        // An unknown shop has an empty list; it is not an error.
        Assert.Empty(OffersOf("5"));
        Assert.Contains(FirstOrder, OffersOf(Orders));
        int berries = Count(Berries);
        var answer = Buy(FirstOrder, Orders);
        // The order works the other way round: it takes 6 berries and pays 12 likes, so 500
        // becomes 512.
        Assert.Equal((12, 512, berries - 6), (answer.PurchaseCount, Me.Likes, Count(Berries)));
        Assert.DoesNotContain(FirstOrder, OffersOf(Orders));
        // Being off the list isn't enough. A client that still asks must be refused and get no
        // second payment.
        Assert.Equal((PurchaseResult.NotAvailable, 512), (Buy(FirstOrder, Orders).Result, Me.Likes));
    }

    [Fact]
    public void The_piece_of_the_day_is_a_thing_of_another_shop_for_less()
    {
        Enter();
        const string lockpick = CraftableItemDefDefines.CURRENCY_LOCKPICK;
        string[] offers = OffersOf(ShopDefDefines.CURIOUSCURIOS);
        // Two offers in all: the lock pick and the piece of the day.
        Assert.Equal((2, true), (offers.Length, offers.Contains(lockpick)));
        // Lockpicks are there every day.
        var piece = offers.Select(static offer => BaseDef.GetDefComponent<PurchaseableDefComponent>(offer)!)
            .Single(static offer => offer.Good != offer.def);
        // Good is the thing that the piece stands for, and its own definition holds the usual
        // price. Single makes sure that both prices consist of one cost.
        int price = piece.Cost.Single().count, usual = piece.Good!.GetComponent<PurchaseableDefComponent>()!.Cost.Single().count;
        // The reduced price lies between half, rounded down, and one less than usual. A usual
        // price of 25 would allow 12 to 24.
        Assert.InRange(price, usual / 2, usual - 1);
        string bought = Assert.Single(Buy(piece.defID, ShopDefDefines.CURIOUSCURIOS).ItemIds);
        // The player receives the thing itself and not the definition of the reduced offer.
        Assert.Equal((piece.Good.defID, 500 - price), (Me.Inventory.GetById(bought)!.defID, Me.Likes));
    }

    [Fact]
    public void Orders_come_again_the_next_day_but_the_first_one_does_not()
    {
        Enter();
        // The first order is set apart because it never returns, unlike the other three.
        string[] offers = OffersOf(Orders), daily = [.. offers.Where(static order => order != FirstOrder)];
        Assert.Equal((4, 3), (offers.Length, daily.Length));
        var things = Part<WorldFacts>().Things;
        OnServer((player, items) =>
        {
            // Gives twice the cost, because one of the daily orders is bought a second time below.
            foreach (var cost in offers.SelectMany(order => things[order].Cost))
                items.Give(player.Uuid, ItemType.Ingredient, cost.Item, cost.Count * 2);
        });
        Assert.All(offers, order => Assert.True(Buy(order, Orders).Success));
        Assert.Empty(OffersOf(Orders));
        // Shifts the stored days of the orders instead of the clock, which has the same effect as
        // time passing the other way.
        void MoveDays(int days) => OnServer(() => Part<Store>().Run("UPDATE orders SET day = day + ?", days));
        // As if the clock had gone back since.
        MoveDays(2);
        // Orders that seem to come from the future still count as done, so turning the clock back
        // doesn't make them available again.
        Assert.Empty(OffersOf(Orders));
        // Together with the +2 above this is -1, so the orders now date from yesterday.
        MoveDays(-3);
        Assert.Equal(daily, OffersOf(Orders));
        Assert.True(Buy(daily[0], Orders).Success);
        Assert.Equal(PurchaseResult.NotAvailable, Buy(daily[0], Orders).Result);
    }

    [Fact]
    public void Players_who_come_on_the_same_day_each_week_find_other_pieces()
    {
        Enter();
        var pieces = new HashSet<string>();
        for (int week = 0; week < 3; week++)
        {
            // Steps of seven days keep the weekday the same: 6, 13 and 20 March.
            SetDate(new DateOnly(2027, 3, 6).AddDays(7 * week));
            // The piece that changes stands last in the list.
            pieces.Add(OffersOf("18918")[^1]);
        }
        Assert.Equal(3, pieces.Count);
    }

    [Fact]
    public void Winter_things_are_there_each_winter_and_stay_with_those_who_have_bought_them()
    {
        const string BobbleHat = "72010";
        Enter();
        SetDate(new DateOnly(2027, 1, 6));
        // Enough wool for the hat with some left over, of which the check below finds 16.
        OnServer((player, items) => items.Give(player.Uuid, ItemType.Ingredient, Wool, 32));
        Assert.True(Buy(BobbleHat, Clothing).Success);
        // The shop is open while winter ends.
        SetDate(new DateOnly(2027, 1, 7));
        // The player still sees the old list, so the server has to check the date at the purchase
        // and not just when it sends the offers.
        Assert.Equal(PurchaseResult.NotAvailable, Buy(BobbleHat, Clothing).Result);
        // These are the amounts after the first purchase: the refusal has cost nothing, and the
        // hat stays with its owner.
        Assert.Equal((460, 16, 1), (Me.Likes, Count(Wool), Count(BobbleHat)));
        Assert.DoesNotContain(BobbleHat, OffersOf(Clothing));
        // Nearly four years later the hat is back, so its period belongs to the calendar and not
        // to one certain year.
        SetDate(new DateOnly(2030, 12, 1));
        Assert.Contains(BobbleHat, OffersOf(Clothing));
    }

    [Fact]
    public void In_each_month_something_comes_into_the_shops_and_something_leaves_them()
    {
        Enter();
        var facts = Part<WorldFacts>();
        // OfType drops the offers without a period, which are there all year.
        var periods = facts.Shops.Values.SelectMany(static shop => shop.Offers).Select(offer => facts.Things[offer].When).OfType<Period>().ToList();
        Assert.All(Enumerable.Range(1, 12), month =>
        {
            var days = Enumerable.Range(1, DateTime.DaysInMonth(2029, month)).Select(day => new DateTime(2029, month, day)).ToList();
            // The first day of a period is one that it contains while the day before lies outside.
            // The 1st of a month is compared with the last day of the month before, so periods
            // that begin there are found too.
            Assert.Contains(periods, period => days.Exists(day => period.Contains(day) && !period.Contains(day.AddDays(-1))));
            // The last day is found the same way, by looking at the day after.
            Assert.Contains(periods, period => days.Exists(day => period.Contains(day) && !period.Contains(day.AddDays(1))));
        });
    }

    /// <summary>A cell has room for three things.</summary>
    [Fact]
    public void The_cells_of_shops_show_whole_prices()
    {
        Enter();
        var facts = Part<WorldFacts>();
        // The things that riddles unlock are included, since their costs have to fit as well.
        var offers = facts.Shops.Values.SelectMany(static shop => shop.Offers)
            .Concat(facts.Riddles.Values.Select(static riddle => riddle.Unlocks));
        Assert.DoesNotContain(offers, offer => facts.Things[offer].Cost.Count > 3);
    }
}
