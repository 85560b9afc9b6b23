/// <summary>The stars that Vesper leaves at the market: all packs of the star shop in one list, without tabs.</summary>
public class UI_Window_AstralShop : UI_Window_StarShop
{
    [Authored, ChartDef("Shop", Needs = typeof(ShopContentDefComponent))] private string _shopDefId = "-1";
    [Authored] private UI_LazyItemList_AstralShop _itemList;

    public static void OpenWindow() => CoreWindowManager.OpenWindow<UI_Window_AstralShop>(static window => window.Setup());

    public static void QueueWindow() =>
        CoreWindowManager.QueueWindow<UI_Window_AstralShop>(CoreWindowManager.QueuePriority.Lowest, static window => window.Setup());

    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_AstralShop>();

    public void Setup()
    {
        _setupCompleted = false;
        Load().FireAndForget();
    }

    /// <summary>Shows what the server offers now. An answer that comes after the next request, or after the window has closed, is ignored.</summary>
    private async Task Load()
    {
        var cancel = Restart();
        // After a purchase, the old offers stay if no answer comes.
        string[]? offers = _setupCompleted
            ? (await ShopXtHandler.RequestShopList(_shopDefId))?.ShopItemIds : await ShopOffers.LoadFor(this, _shopDefId);
        if (offers is null || cancel.IsCancellationRequested)
            return;
        _itemList.Setup(offers);
        _setupCompleted = true;
    }

    protected override void MAwake()
    {
        base.MAwake();
        this.Listen<BuyItemResponse>(response =>
        {
            if (IsOpenOrOpening && response.Success)
                Load().FireAndForget();
        });
    }
}

/// <summary>All packs, in the order in which the server lists them.</summary>
public class UI_LazyItemList_AstralShop : UI_LazyItemList_AstralShop_v2;

/// <summary>A pack in a wide row, with its description.</summary>
public class UI_LazyListItem_AstralShop : UI_LazyListItem_AstralShop_v2;
