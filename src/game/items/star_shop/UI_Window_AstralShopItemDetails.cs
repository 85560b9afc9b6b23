/// <summary>Shows the details of a pack in the star shop, with a button to buy it.</summary>
public class UI_Window_AstralShopItemDetails : UI_Window
{
    [Authored] private UI_BundlePackDisplay _display;
    [Authored] private UI_TimeRemainingBadge _timeRemainingBadge;

    /// <summary>Opens the list of everything in the pack.</summary>
    [Authored] private TamselButton _detailButton;

    private string _shopDefId = "";
    private bool _displayPurchaseResult;
    private BaseDef? _def;
    private BundlePackDefComponent? _bundlePack;
    private PurchaseableDefComponent? _purchaseable;

    /// <summary>
    /// Whether a purchase waits for its answer. Players can close this window meanwhile and open it anew. They must not pay twice.
    /// </summary>
    [CoreResetTarget] private static bool _isBuying;

    protected override bool ClosesOnJourney => true;
    public override bool ClosesForTrade => true;

    /// <param name="inDef">The pack.</param>
    /// <param name="inShopDefId">The shop that sells it. Null for the star shop.</param>
    /// <param name="inDisplayPurchaseResult">Whether a popup shows what the player has bought.</param>
    public static void OpenWindow(BaseDef? inDef, string? inShopDefId, bool inDisplayPurchaseResult) =>
        CoreWindowManager.OpenWindow<UI_Window_AstralShopItemDetails>(window => window.Setup(inDef, inShopDefId, inDisplayPurchaseResult));

    /// <inheritdoc cref="OpenWindow"/>
    public static void QueueWindow(BaseDef? inDef, string? inShopDefId, bool inDisplayPurchaseResult) =>
        CoreWindowManager.QueueWindow<UI_Window_AstralShopItemDetails>(CoreWindowManager.QueuePriority.Lowest,
            window => window.Setup(inDef, inShopDefId, inDisplayPurchaseResult));

    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_AstralShopItemDetails>();

    public static ContentVisitRecord VisitRecordOf(BaseDef pack) => new(nameof(UI_Window_AstralShopItemDetails), pack.defID);

    public void Setup(BaseDef? inDef, string? inShopDefId, bool inDisplayPurchaseResult)
    {
        (_def, _displayPurchaseResult) = (inDef, inDisplayPurchaseResult);
        _shopDefId = inShopDefId ?? CoreWindowManager.GetWindow<UI_Window_AstralShop_v2>().OrNull()?.ShopDefId ?? ShopDefDefines.ASTRALSHOP;
        (_bundlePack, _purchaseable) = (inDef?.GetComponent<BundlePackDefComponent>(), inDef?.GetComponent<PurchaseableDefComponent>());
        if (_bundlePack is null || _purchaseable is null)
        {
            Close(true);
            return;
        }
        _display.Setup(inDef!);
        _timeRemainingBadge.Setup(inDef);
        _detailButton.SceneObject.SetActive(_bundlePack.GetOnlyItem() is null);
    }

    [Callable]
    public void BtnClicked_Details()
    {
        if (_bundlePack is not null)
            UI_Window_MultiItemPopup.OpenWindow(_bundlePack);
    }

    [Callable]
    public void BtnClicked_Buy()
    {
        if (_purchaseable is null || IsClosing)
            return;
        if (_isBuying)
            UI_Window_OkPopup.QueueWindow("", Text(LocalizationDefDefines.UI_LATEANSWER));
        else if (_purchaseable.UserHasCraftingRequirements())
        {
            UI_Window_AstralShopPurchaseConfirmation.OpenWindow(Text(LocalizationDefDefines.STARSHOP_CONFIRMTITLE),
                Text(LocalizationDefDefines.STARSHOP_CONFIRM), Text(LocalizationDefDefines.STARSHOP_PURCHASE), Text(LocalizationDefDefines.UI_CANCEL),
                yes =>
                {
                    if (yes && this.Exists())
                        DoPurchase().FireAndForget();
                });
        }
        else
        {
            TellShortfall(_purchaseable, () =>
            {
                UI_Window_AstralShop_v2.OpenWindow(true);
                if (this.Exists())
                    Close();
            });
        }
    }

    private static string Text(string id) => LocalizationChartData.GetString(id);

    /// <summary>Tells players how many star fragments they lack for something.</summary>
    /// <param name="goods">What they can't buy yet.</param>
    /// <param name="getSome">Called if they want to get some in the shop.</param>
    public static void TellShortfall(PurchaseableDefComponent goods, Action getSome)
    {
        if (goods.Cost.Find(static cost => cost.itemDefID == CraftableItemDefDefines.CURRENCY_STARFRAGMENT) is not { } price)
            return;
        int missing = Math.Max(0, price.count - (UserManager.Me?.StarFragments ?? 0));
        string title = Text(LocalizationDefDefines.STARSHOP_UHOH);
        string message = LocalizationChartData.Format(LocalizationDefDefines.STARSHOP_SHORT, missing);
        if (!GlobalChartData.GetBoolWithDefID(GlobalDefDefines.INAPPPURCHASES))
        {
            UI_Window_OkPopup.QueueWindow(title, message, Text(LocalizationDefDefines.UI_OK));
            return;
        }
        UI_Window_YesNoPopup.QueueWindow(title, message, Text(LocalizationDefDefines.STARSHOP_BUYSOME), Text(LocalizationDefDefines.UI_OK), yes =>
        {
            if (yes)
                getSome();
        });
    }

    private async Task DoPurchase()
    {
        if (_isBuying || _def is not { } pack || _shopDefId is "" or "-1")
            return;
        _isBuying = true;
        try
        {
            bool isTold = false;
            Task<BuyItemResponse?> Buy() => ShopXtHandler.RequestBuyItem(pack.defID, _shopDefId, 1);
            var response = UI_LoadingBlocker.instance.OrNull() is { } blocker ? await blocker.BlockInputFor(Buy, () => isTold = true) : await Buy();
            if (response is { Success: true })
                TellSuccess(pack, response);
            else if (response is not null || !isTold)
                TellFailure(response?.Result);
            if (this.Exists())
                Close();
        }
        finally
        {
            _isBuying = false;
        }
    }

    private void TellSuccess(BaseDef pack, BuyItemResponse response)
    {
        if (!_displayPurchaseResult)
            return;
        var only = _bundlePack?.GetOnlyItem() is not null && response.ItemIds is [var id] ? UserManager.Me?.Inventory.GetById(id)?.Def : null;
        UI_Window_ItemPopup.QueueWindow(Text(LocalizationDefDefines.STARSHOP_SUCCESS), Text(LocalizationDefDefines.UI_OK), only ?? pack,
            only is null ? 1 : response.PurchaseCount);
        CoreMessageManager.SendMessage(new AstralShopPurchaseMessage(pack.defID));
    }

    /// <param name="result">Null if no answer has come.</param>
    private static void TellFailure(PurchaseResult? result)
    {
        if (result == PurchaseResult.InventoryFull)
        {
            UI_Window_OkPopup.OpenWindow(Text(LocalizationDefDefines.STARSHOP_FULLTITLE), Text(LocalizationDefDefines.STARSHOP_FULL));
            return;
        }
        UI_Window_OkErrorPopup.OpenWindow(Text(LocalizationDefDefines.CHAT_FAILED), Text(result switch
        {
            null => LocalizationDefDefines.SHOP_NOANSWER,
            PurchaseResult.NotAvailable => LocalizationDefDefines.SHOP_NOTAVAILABLE,
            PurchaseResult.CantAfford => LocalizationDefDefines.SHOP_CANTAFFORD,
            _ => LocalizationDefDefines.SHOP_REFUSED,
        }));
    }

    public override void OnClose(bool inAnimate)
    {
        base.OnClose(inAnimate);
        // A trade can close this window while the player is asked. The question would stay in front of it, and "yes" would buy nothing.
        CoreWindowManager.CloseWindow<UI_Window_AstralShopPurchaseConfirmation>();
        if (_def is not null)
            VisitRecordOf(_def).RecordVisit();
    }
}

/// <summary>Sent when the player has bought a pack in the star shop.</summary>
public class AstralShopPurchaseMessage(string defId) : Message
{
    public string defId { get; } = defId;
}
