/*
 * Buys from the star shop and the store page, through direct requests as well as through the
 * windows, and checks fragments, bag and popups. In StarShopTests, Buy sends a purchase directly,
 * while Page and Send play the browser: one gets the address of a product's page, the other opens
 * or confirms it and has the server hand out the gifts. A purchase by window leads from the
 * details over a question to the item popup. SilentShopTests cuts the connection or holds it with
 * a SlowLink, to see what players are told when no answer comes.
 */
using Tamsel.Protocol;
using Tamsel.Server;

namespace Tamsel.Items.Tests;

/// <summary>The star shop, and the store page on which nobody pays money.</summary>
public class StarShopTests : ItemsTest
{
    private const string Fragments = CraftableItemDefDefines.CURRENCY_STARFRAGMENT, LookSlot = BundlePackDefDefines.PACK_LOOKSLOT;
    private const string Glow = "53541", GlowDye = "50002", BagOfFragments = BundlePackDefDefines.PACK_STARFRAGMENTS;
    private const string Hat = CraftableItemDefDefines.CLOTHING_THANKYOUHAT;

    /// <summary>
    /// Has no base address, so each request must bring a complete one, as the pages do.
    /// </summary>
    private static readonly HttpClient _browser = new();

    private static int Looks => Me.Inventory.GetItemCount(ItemType.AvatarLook);

    private BuyItemResponse Buy(string pack) => Await(ShopXtHandler.RequestBuyItem(pack, ShopDefDefines.ASTRALSHOP_V2, 1))!;

    /// <summary>
    /// Waits for the exact sum, so nothing else may change the player's fragments in the meantime.
    /// </summary>
    private void GiveFragments(int count)
    {
        int wanted = Me.StarFragments + count;
        OnServer((player, items) => Tamsel.Server.Items.Tell(player, items.Give(player.Uuid, ItemType.Currency, Fragments, count)));
        Until(() => Me.StarFragments == wanted);
    }

    [Fact]
    public void Nobody_is_offered_a_second_pass()
    {
        const string Pass = "54641";
        Enter(SeedAccounts.New);
        GiveFragments(50);
        Assert.Contains(Pass, Offers());
        Assert.True(Buy(Pass).Success);
        Assert.DoesNotContain(Pass, Offers());

        // Asks the server at each call, so the list after the purchase is a new one.
        string[] Offers() => Await(ShopXtHandler.RequestShopList(ShopDefDefines.ASTRALSHOP_V2))!.ShopItemIds;
    }

    [Fact]
    public void Packs_cost_fragments_and_give_what_they_hold()
    {
        Enter(SeedAccounts.New);
        Assert.Equal(Await(ShopXtHandler.RequestShopList(ShopDefDefines.ASTRALSHOP_V2))!.ShopItemIds,
            Await(ShopXtHandler.RequestShopList(ShopDefDefines.ASTRALSHOP))!.ShopItemIds);
        // A new player has 3 fragments, too few for this pack, and the refusal takes none of them.
        Assert.Equal((PurchaseResult.CantAfford, 3), (Buy(Glow).Result, Me.StarFragments));
        GiveFragments(47);
        var glow = Buy(Glow);
        // 3 + 47 = 50 fragments, less 8 for the pack, leaves 42. The three dyes form one stack,
        // hence the single id, and they can't be traded.
        Assert.Equal((3, 3, 42), (glow.PurchaseCount, Me.Inventory.GetItemCount(GlowDye), Me.StarFragments));
        Assert.Null(Me.Inventory.GetById(Assert.Single(glow.ItemIds))!.GetComponent<TradableItemComponent>());
        // The bag of fragments has no price here: only the store page gives it.
        Assert.Equal(PurchaseResult.NotAvailable, Buy(BagOfFragments).Result);

        // One more look for each creature, up to a limit.
        int looks = Looks;
        // The slot costs 15 fragments: 42 - 15 = 27. It brings two looks, one for each creature.
        Assert.Equal((2, looks + 2, 27), (Buy(LookSlot).ItemIds.Length, Looks, Me.StarFragments));
        // One slot was bought above, so one less is missing to the limit. The next purchase has to
        // be refused without taking fragments.
        OnServer((player, _) => Part<LookSlots>().Give(player.Uuid, LookSlots.Most - LookSlots.First - 1));
        Assert.Equal((PurchaseResult.InventoryFull, 27), (Buy(LookSlot).Result, Me.StarFragments));
    }

    /// <summary>
    /// A page is good for one payment. Opening it gives nothing, confirming it gives the product,
    /// and repeating that is answered kindly but gives nothing more.
    /// </summary>
    [Fact]
    public void A_payment_gives_its_product_once()
    {
        Enter(SeedAccounts.New, core => core.giftManager = Template<GiftManager>("social/gifts/GiftManager"));
        var products = Await(StoreSrvHandler.RequestIAPs())!.items;
        Assert.True(Find(BagOfFragments) is { isConsumable: true, hasBeenPurchased: false, IsBundlePack: true });
        string first = Page(BagOfFragments);
        Assert.Contains("Money is no use", Send(HttpMethod.Get, first));
        Assert.Equal(3, Me.StarFragments);
        for (int i = 0; i < 3; i++)
            Assert.Contains("welcome", Send(HttpMethod.Post, first));
        // Three confirmations of one page bring 20 fragments once: 3 + 20. A new page for the same
        // product brings 20 more.
        Until(() => Me.StarFragments == 23);
        Send(HttpMethod.Post, Page(BagOfFragments));
        Until(() => Me.StarFragments == 43);

        // Two pages for something that everybody gets only once.
        string hat = Page(Hat), second = Page(Hat);
        Send(HttpMethod.Post, hat);
        Assert.Contains("has ended", Send(HttpMethod.Post, second));
        Until(() => Me.Inventory.GetItemCount(Hat) == 1);
        Assert.Equal("", Page(Hat));
        // Swaps the last character, "0" for "1" and anything else for "0", so the address surely
        // differs from the real one. It is answered like a page that has ended.
        Assert.Contains("has ended", Send(HttpMethod.Post, hat[..^1] + (hat[^1] == '0' ? '1' : '0')));
        products = Await(StoreSrvHandler.RequestIAPs())!.items;
        Assert.True(Find(Hat).hasBeenPurchased);
        // Leaves time for a gift that comes twice by mistake to show up in these numbers.
        Run(1);
        Assert.Equal((1, 43), (Me.Inventory.GetItemCount(Hat), Me.StarFragments));

        // With a token that belongs to nobody, the request gives null. This stands at the end
        // because later requests would carry the token too.
        NetworkManager.autoLoginAuthToken = "somebody";
        Assert.Null(Await(StoreSrvHandler.RequestIAPs()));

        // Reads the variable, not a copy, so after the list is fetched again it searches the new
        // one.
        IAPItem Find(string gives) => products.Single(product => product.defId == gives);
    }

    /// <summary>
    /// Fetches the products anew to find the id of the one that gives this thing, and fails unless
    /// exactly one does. The address is empty if the player can't get the product again.
    /// </summary>
    private string Page(string gives) => Await(PaymentsSrvHandler.RequestStorePageURL(
        Await(StoreSrvHandler.RequestIAPs())!.items.Single(product => product.defId == gives).uuid)).value.payment_url;

    /// <summary>
    /// GET opens the page, POST confirms the payment. The answer's text is returned after the gifts
    /// are handed out, so callers just wait for the client to hear of them.
    /// </summary>
    private string Send(HttpMethod method, string page)
    {
        string answer = Await(Await(_browser.SendAsync(new HttpRequestMessage(method, page))).Content.ReadAsStringAsync());
        // In the world, the room's clock gives players what is in their gifts. Here, nobody is in a room.
        OnServer((player, _) => Part<StoredGifts>().EmptyNew(player));
        return answer;
    }

    [Fact]
    public void Two_products_whose_pages_were_opened_together_are_both_shown_in_the_shop()
    {
        EnterMain();
        UI_Window_AstralShop_v2.OpenWindow(true);
        Until(static () => CoreWindowManager.GetWindow<UI_Window_AstralShop_v2>().OrNull() is { IsOpen: true });
        int before = Me.StarFragments;
        string[] pages = [Page(BagOfFragments), Page(Hat)];
        foreach (string page in pages)
            Send(HttpMethod.Post, page);
        foreach (string name in new[] { "Star fragment", "Thank-you hat" })
        {
            // The popups come one after the other. Each has to be closed before the next can show
            // its name.
            Until(() => CoreWindowManager.GetWindow<UI_Window_ItemPopup>().OrNull() is { IsOpen: true } popup && popup.GetAllInChildren<KxTextLabel>()
                .Exists(label => label.Text.Contains(name, StringComparison.Ordinal)), what: name);
            Assert.True(CoreWindowManager.GetWindow<UI_Window_ItemPopup>()!.ShinyEffect!.Active);
            // Both are in the bag already.
            Assert.Equal((before + 20, 1), (Me.StarFragments, Me.Inventory.GetItemCount(Hat)));
            Press("UI_Window_ItemPopup/ButtonA");
        }
    }

    [Fact]
    public void Each_purchase_ends_with_a_description_of_what_it_brought()
    {
        EnterMain();
        GiveFragments(1000);
        // The list is fetched once, before the first purchase, because packs that can be bought
        // once drop out of later lists.
        foreach (string pack in Await(ShopXtHandler.RequestShopList(ShopDefDefines.ASTRALSHOP_V2))!.ShopItemIds)
        {
            UI_Window_AstralShopItemDetails.OpenWindow(BundlePackChartData.GetDefWithDefID(pack), null, true);
            Until(() => CoreWindowManager.GetWindow<UI_Window_AstralShopItemDetails>().OrNull() is { IsOpen: true });
            Press("BuyButton");
            Until(() => CoreWindowManager.GetWindow<UI_Window_AstralShopPurchaseConfirmation>().OrNull() is { IsOpen: true });
            CoreWindowManager.GetWindow<UI_Window_AstralShopPurchaseConfirmation>()!.BtnClicked_Response(true);
            Until(() => CoreWindowManager.GetWindow<UI_Window_ItemPopup>().OrNull() is { IsOpen: true });
            Assert.DoesNotContain(CoreWindowManager.GetWindow<UI_Window_ItemPopup>()!.GetAllInChildren<KxTextLabel>(),
                static label => label.Text.StartsWith("Error", StringComparison.Ordinal));
            Press("UI_Window_ItemPopup/ButtonA");
            // Both windows must be gone before the next round, or its waits would be met by the
            // old ones.
            Until(() => !CoreWindowManager.GetWindow<UI_Window_ItemPopup>().Exists()
                && !CoreWindowManager.GetWindow<UI_Window_AstralShopItemDetails>().Exists());
        }
    }

    [Fact]
    public void Keys_stay_at_the_pack_that_was_bought()
    {
        EnterMain();
        GiveFragments(1000);
        UI_Window_AstralShop_v2.OpenWindow(false);
        Until(static () => CoreWindowManager.GetWindow<UI_Window_AstralShop_v2>().OrNull() is { IsOpen: true });
        Run(2);
        var rows = CoreWindowManager.GetWindow<UI_Window_AstralShop_v2>()!.SceneObject.GetAllInChildren<UI_LazyListItem_AstralShop_v2>();
        Focus.SelectByKeys(rows[1].SceneObject);
        Run(0.5f);
        // Remembers the pack as well as the focused object, because a row could keep the focus and
        // show another pack after the purchase.
        var chosen = (Focus.Selected, rows[1].Data);
        foreach (string opened in new[] { nameof(UI_Window_AstralShopItemDetails), nameof(UI_Window_AstralShopPurchaseConfirmation),
            nameof(UI_Window_ItemPopup), nameof(UI_Window_AstralShop_v2) })
        {
            // If the question starts at its NoButton, the arrow leads to the other answer first.
            // Each Enter must then open the next window in the list, and the last one returns to
            // the shop.
            if (Focus.Selected!.Name == "NoButton")
                Press(Key.RightArrow);
            Press(Key.Enter);
            Until(() => CoreWindowManager.GetFocusedWindow().OrNull()?.Name == opened, 5, opened);
            Run(1);
        }
        Assert.Equal(chosen, (Focus.Selected, rows[1].Data));
    }

    [Fact]
    public void Nothing_is_lost_when_the_shop_closes_while_it_is_asked()
    {
        EnterMain();
        GiveFragments(20);
        int before = Me.StarFragments;
        UI_Window_AstralShopItemDetails.OpenWindow(BundlePackChartData.GetDefWithDefID(Glow), null, true);
        Until(() => CoreWindowManager.GetWindow<UI_Window_AstralShopItemDetails>().OrNull() is { IsOpen: true });
        Press("BuyButton");
        Until(() => CoreWindowManager.GetWindow<UI_Window_AstralShopPurchaseConfirmation>().OrNull() is { IsOpen: true });
        // The question belongs to the details. When they close it has to close too, without buying
        // anything.
        UI_Window_AstralShopItemDetails.CloseWindow();
        Until(() => !CoreWindowManager.GetWindow<UI_Window_AstralShopItemDetails>().Exists());
        Until(() => !CoreWindowManager.GetWindow<UI_Window_AstralShopPurchaseConfirmation>().Exists(), what: "the question to close");
        Assert.Equal(before, Me.StarFragments);
    }

    [Fact]
    public void The_store_page_names_things_as_the_game_does()
    {
        EnterMain();
        foreach (var language in new[] { Language.English, Language.French, Language.German, Language.Spanish, Language.Portuguese })
        {
            // The titles come from the server and the names from the game's own data, so both have
            // to follow the language set here.
            CoreGlobalSettingsManager.coreInstance!.language = language;
            foreach (var product in Await(StoreSrvHandler.RequestIAPs())!.items)
                Assert.Equal(BaseDef.GetDef(product.defId)!.GetComponent<LocalizedNameDefComponent>()!.LocalizedNameUnstyled, product.title);
        }
    }
}

/// <summary>Shops that get no answer from the server.</summary>
public class SilentShopTests : WorldTest
{
    [Fact]
    public void A_shop_without_an_answer_closes_instead_of_looking_sold_out()
    {
        Arrive();
        UI_Window_AstralShop.OpenWindow();
        Until(() => CoreWindowManager.GetWindow<UI_Window_AstralShop>().OrNull() is { IsOpen: true });
        // What is sent without a connection gets no answer.
        LoseConnection();
        // Asks for the goods again, now without a connection. The window was opened before, so
        // what follows comes from this request alone.
        CoreWindowManager.GetWindow<UI_Window_AstralShop>()!.Setup();
        UntilReturned();
        Press("UI_Window_OkErrorPopup/OkButton");
        Until(() => !CoreWindowManager.GetWindow<UI_Window_AstralShop>().Exists());
    }

    /// <summary>Players with enough star fragments, over a line that can stand still.</summary>
    private SlowLink ArriveWithFragments()
    {
        var line = new SlowLink(Server.Address.Game, TimeSpan.Zero, ServerTime);
        // Has to be set before Arrive, so that the player connects through the line and not
        // directly. The caller owns the line and disposes of it.
        ServerAddress.Current = Server.Address with { Game = line.Port };
        Arrive();
        OnServer(player =>
            Tamsel.Server.Items.Tell(player, [.. Part<Goods>().Give(player.Uuid, CraftableItemDefDefines.CURRENCY_STARFRAGMENT, 100)]));
        Until(static () => UserManager.Me!.StarFragments >= 100, what: "the star fragments");
        return line;
    }

    /// <summary>
    /// Doesn't wait for the question, because while an earlier purchase is unanswered a message
    /// comes in its place.
    /// </summary>
    private void OfferGlow()
    {
        UI_Window_AstralShopItemDetails.OpenWindow(BundlePackChartData.GetDefWithDefID("53541"), null, true);
        Press("UI_Window_AstralShopItemDetails/BuyButton");
    }

    private void BuyGlow(SlowLink line)
    {
        OfferGlow();
        // The line is held after the question has been asked and before it is answered, so that
        // the purchase is what gets stuck.
        line.IsHeld = true;
        Press("UI_Window_AstralShopPurchaseConfirmation/YesButton");
    }

    private void ReadThatTheAnswerIsLate()
    {
        // The message comes after the client has waited a while for the answer, hence the long
        // limit.
        Until(static () => CoreWindowManager.GetWindow<UI_Window_OkPopup>().OrNull() is { IsOpen: true }, 30, "the message");
        Press("UI_Window_OkPopup/OkButton");
    }

    [Fact]
    public void Players_read_only_once_that_a_purchase_gets_no_answer()
    {
        using var line = ArriveWithFragments();
        BuyGlow(line);
        ReadThatTheAnswerIsLate();
        Until(static () => !NetworkManager.IsLoggedIn, 60, "the loss");
        // The line has to move again before the player can return. The purchase then ends without
        // a second message, which the last check gives a second to appear.
        line.IsHeld = false;
        UntilReturned();
        Until(static () => !CoreWindowManager.GetWindow<UI_Window_AstralShopItemDetails>().Exists(), what: "the end of the purchase");
        Run(1);
        Assert.False(CoreWindowManager.IsPopupInFront);
    }

    [Fact]
    public void Nobody_pays_twice_who_tries_again_while_the_line_stands_still()
    {
        using var line = ArriveWithFragments();
        int wealth = UserManager.Me!.StarFragments;
        BuyGlow(line);
        ReadThatTheAnswerIsLate();
        UI_Window_AstralShopItemDetails.CloseWindow();
        Until(static () => !CoreWindowManager.GetWindow<UI_Window_AstralShopItemDetails>().Exists());
        OfferGlow();
        // The second try brings the message and not the question, so no second purchase can be
        // confirmed while the first one is open.
        ReadThatTheAnswerIsLate();
        line.IsHeld = false;
        Until(() => UserManager.Me!.StarFragments < wealth, what: "the purchase");
        Press("UI_Window_ItemPopup/ButtonA");
        // Once the first purchase has been answered, the same pack can be bought again in the
        // usual way.
        OfferGlow();
        Until(static () => CoreWindowManager.GetWindow<UI_Window_AstralShopPurchaseConfirmation>().OrNull() is { IsOpen: true },
            what: "the question");
    }
}
