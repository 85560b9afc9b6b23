/// <summary>
/// The window of a shop. It lists the shop's things at the left, and shows the selected one on a stage, with its price below. Shops that
/// sell things and shops that make them work alike: the server takes the price and gives the thing.
/// </summary>
public class UI_Window_Shop_CraftableItem : FullScreenWindow
{
    private const float GreetingSeconds = 6, KeeperTimeout = 5;

    [Authored, ChartDef("Shop", Needs = typeof(ShopContentDefComponent))] private string _shopDefId = "";
    [Authored] protected UI_LazyItemList_CraftableItemShop _itemList;
    [Authored] private UI_LazyListItemDetailPanel_CraftableItem_Shop _detailPanel;
    [Authored] private UI_TabGroup? _tabGroup;
    [Authored] private UI_ShopDialoguePanel _dialoguePanel;
    [Authored] private KxTextLabel _titleText;
    [Authored] protected UI_StageSubjectPositioner _stagePositioner;

    protected UI_Stage? _uiStage;
    private ShopContentDefComponent? _shopDef;
    private Routine? _stageLoad, _greeting, _reveal;
    private bool _stageError;

    /// <summary>The thing that the player has tried to buy last.</summary>
    private BaseDef? _wanted;

    // Shops without a kind of their own use the window for ingredients, which shows all things as they are.
    public static void OpenWindow(ShopContentDefComponent? inShopDef) => Open<UI_Window_Shop_Ingredient>(inShopDef);
    public static void QueueWindow(ShopContentDefComponent? inShopDef) => Queue<UI_Window_Shop_Ingredient>(inShopDef);
    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_Shop_Ingredient>();

    protected static void Open<T>(ShopContentDefComponent? inShopDef) where T : UI_Window_Shop_CraftableItem =>
        CoreWindowManager.OpenWindow<T>(window => window.Setup(inShopDef));

    protected static void Queue<T>(ShopContentDefComponent? inShopDef) where T : UI_Window_Shop_CraftableItem =>
        CoreWindowManager.QueueWindow<T>(CoreWindowManager.QueuePriority.Lowest, window => window.Setup(inShopDef));

    /// <param name="inShopDef">Null for the shop that the window's template names.</param>
    public virtual void Setup(ShopContentDefComponent? inShopDef)
    {
        _shopDef = inShopDef ?? ShopChartData.GetDefComponentWithDefID<ShopContentDefComponent>(_shopDefId);
        _shopDefId = _shopDef?.defID ?? _shopDefId;
        _titleText.Text = _shopDef?.def.GetComponent<LocalizedNameDefComponent>()?.LocalizedName ?? "";
        if (LevelChartData.GetDefWithDefID(_shopDef?.backgroundEnvironmentLevelDefId ?? "", true) is { } level)
            _stageLoad = RoomManager.instance.OrFail().AddLevel(level.defID);
        else
        {
            _stageError = true;
            ShowError(LocalizationDefDefines.SHOP_NOBACKGROUND);
        }
        // Most shops can't make anything that riddles are about.
        _tabGroup.OrNull()?.Tabs[UI_LazyItemList_CraftableItemShop.FromRiddles].button.SceneObject
            .SetActive(_shopDef?.enigmaUnlockListDefID is { Length: > 0 });
        ShowFirstOffers().FireAndForget();
    }

    private async Task ShowFirstOffers()
    {
        if (await ShopOffers.LoadFor(this, _shopDefId) is not { } offers)
            return;
        _itemList.Setup(offers);
        if (_itemList.HasDates || SceneObject.FindBelow("Order").OrNull()?.Get<UI_Panel_Dropdown>().OrNull() is not { } order)
            return;
        // Nothing here is newer than anything else.
        order.HideValueAtIndex(UI_LazyItemList_CraftableItemShop.NewToOld);
        order.SetupItems(true, UI_LazyItemList_CraftableItemShop.AToZ);
        SetOrder(UI_LazyItemList_CraftableItemShop.AToZ);
    }

    /// <summary>Shows the current offers. If no answer comes, the old ones stay.</summary>
    private async Task RefreshOffers()
    {
        if (await ShopXtHandler.RequestShopList(_shopDefId) is { } offers && this.Exists())
            _itemList.Setup(offers.ShopItemIds);
    }

    protected override void MAwake()
    {
        base.MAwake();
        // An answer that comes after Buy has stopped waiting is shown, too: the thing is bought.
        this.Listen<BuyItemResponse>(response =>
        {
            if (IsOpenOrOpening)
                OnItemCrafted(response);
        });
    }

    public override void OnOpen()
    {
        base.OnOpen();
        _itemList.OnItemCraftInitiated += OnItemCraftInitiated;
        _itemList.OnItemSelected += OnItemSelected;
        _tabGroup.OrNull()?.Setup(0, OnTabSelected);
    }

    protected override void DoDelayedOpenAnimation() => StartRoutine(OpenOnceStageIsThere());

    private IEnumerator OpenOnceStageIsThere()
    {
        yield return UI_Stage.WaitFor(() => _uiStage.Exists() || _stageError);
        if (_stageError)
            Close();
        else
            PlayOpenAnimation();
    }

    public override void OnOpenComplete()
    {
        CoreMessageManager.SendMessage(new ShopOpenedMessage(_shopDef is not { identity: EIdentity.NONE }));
        base.OnOpenComplete();
        if (_shopDef?.def.GetComponent<ListDefComponent>()?.DefIDs is { Count: > 0 } lines)
            _greeting = StartRoutine(Greet(lines[Rng.Range(0, lines.Count)]));
    }

    private IEnumerator Greet(string line)
    {
        // The keeper appears a moment after the shop. Until then, the bubble would hang over an empty place.
        double latest = Clock.RealTime + KeeperTimeout;
        while (_uiStage.OrNull()?.SceneObject.GetInChildren<ActorNPCSpawner>().OrNull() is { } keeper
               && keeper.ActorBase.OrNull() is not { BuildState: ActorBuildState.Built } && Clock.RealTime < latest)
            yield return null;
        Say(line);
        yield return Wait.Seconds(GreetingSeconds);
        _dialoguePanel.CloseDialogText();
    }

    /// <summary>Shows a text in the speech bubble of the shop's keeper.</summary>
    private void Say(string textId)
    {
        _dialoguePanel.SetStage(_uiStage);
        _dialoguePanel.ShowDialogTextById(textId);
    }

    public override void OnClose(bool inAnimate)
    {
        base.OnClose(inAnimate);
        // The greeting may still wait for the keeper.
        _greeting?.Stop();
        RemoveStage();
        UI_Window_Dialog.CloseWindow();
        _itemList.OnItemCraftInitiated -= OnItemCraftInitiated;
        _itemList.OnItemSelected -= OnItemSelected;
    }

    /// <summary>Removes the stage. If it is still loading, it is removed as soon as it has loaded.</summary>
    private void RemoveStage()
    {
        if (_shopDef?.backgroundEnvironmentLevelDefId is not { } level)
            return;
        if (_uiStage.Exists())
            _uiStage.RemoveScene(level);
        else
        {
            string window = GetType().Name;
            UI_Stage.RemoveOnceLoaded(level, _stageLoad, () => CoreWindowManager.GetWindow(window).OrNull() is { IsOpenOrOpening: true });
        }
        (_uiStage, _stageLoad) = (null, null);
    }

    private void OnTabSelected(int index) => _itemList.ShowCategory(index);

    /// <summary>Shows the chosen thing on the stage.</summary>
    /// <param name="thing">Null if nothing is chosen.</param>
    protected virtual void OnItemSelected(BaseDef? thing) { }

    /// <summary>What a customer gets for an offer. An offer can be a thing under another name.</summary>
    protected static BaseDef? GoodOf(BaseDef? offer) => offer?.GetComponent<PurchaseableDefComponent>()?.Good ?? offer;

    [Callable]
    public void SetSearch(string text) => _itemList.CurrentSearchString = text;

    [Callable]
    public void SetOrder(int method) => _itemList.CurrentSortMethod = method;

    public virtual void OnItemCraftInitiated(BaseDef inDef, int inQuantity) => Buy(inDef, inQuantity).FireAndForget();

    private async Task Buy(BaseDef inDef, int inQuantity)
    {
        if (_detailPanel.IsWaiting)
            return;
        _detailPanel.IsWaiting = true;
        _wanted = inDef;
        bool isAnswered = await ShopManager.Instance.BuyItem(inDef, _shopDefId, inQuantity) is not null;
        // A hasty second press must not buy more before the player sees what the first one has brought.
        await Pause.Until(() => _reveal is not { IsRunning: true } && !CoreWindowManager.IsQueued(nameof(UI_Window_ItemPopup))
            && !CoreWindowManager.IsQueued(nameof(UI_Window_SecretCraftingItemPopup)));
        if (!this.Exists())
            return;
        _detailPanel.IsWaiting = false;
        if (!isAnswered)
            ShowError(LocalizationDefDefines.SHOP_NOANSWER);
    }

    public virtual void OnItemCrafted(BuyItemResponse inMessage)
    {
        var price = _wanted?.GetComponent<PurchaseableDefComponent>();
        bool wasOrder = price?.PaidLikes > 0;
        if (inMessage.Result == PurchaseResult.NotAvailable)
            ExplainMissingOffer(_wanted).FireAndForget();
        else if (!inMessage.Success)
        {
            ShowError(inMessage.Result switch
            {
                PurchaseResult.InventoryFull => LocalizationDefDefines.SHOP_BAGFULL,
                PurchaseResult.CantAfford => LocalizationDefDefines.SHOP_CANTAFFORD,
                _ => LocalizationDefDefines.SHOP_REFUSED,
            });
        }
        else if (inMessage is { RareItemIds.Length: > 0, RareItemCount: > 0 })
            OnSecretCraft(inMessage);
        else if (inMessage.ItemIds is [var first, ..] && UserManager.Me?.Inventory.GetById(first) is { Def: { } thing })
        {
            string header = wasOrder ? LocalizationDefDefines.SHOP_ORDERFILLED
                : price?.CostsOnlyMoney == true ? LocalizationDefDefines.SHOP_BOUGHT : LocalizationDefDefines.SHOP_ITEMCRAFTED;
            // Wings bring a part for each kind of body, and these have no description. The player has bought one pair.
            bool isPair = price?.Yields.Count > 1 && price.Yields.Exists(yield => yield.itemDefID == thing.defID);
            UI_Window_ItemPopup.QueueWindow(LocalizationChartData.GetString(header),
                LocalizationChartData.GetString(LocalizationDefDefines.UI_OK), isPair ? _wanted : thing, isPair ? 1 : inMessage.PurchaseCount);
        }
        // Filled orders and bought body parts are no longer on offer.
        if (inMessage.Success && (wasOrder || price?.Yields.Exists(static yield => IsBodyPart(yield.itemDefID)) == true))
            RefreshOffers().FireAndForget();
    }

    private static bool IsBodyPart(string defId) => BaseDef.GetDefComponent<ActorBodyPartDefComponent>(defId) is not null;

    /// <summary>Called when a purchase has also brought a rare thing. The shop's keeper says so, then a popup shows both things.</summary>
    public virtual void OnSecretCraft(BuyItemResponse inMessage)
    {
        if (inMessage.RareItemIds.Length == 0 || inMessage.RareItemCount == 0)
            Dbg.LogError("Can't do Secret Craft flow because BuyItemResponse contains no rare items");
        else if (inMessage.ItemIds.Length == 0)
            Dbg.LogError("Can't do Secret Craft flow because BuyItemResponse contains no common items");
        else
        {
            // The player may leave the shop meanwhile, and shall still see what they have got.
            _reveal = GCR.instance.OrFail().StartRoutine(Reveal(inMessage));
        }
    }

    private IEnumerator Reveal(BuyItemResponse message)
    {
        _greeting?.Stop();
        Say(LocalizationDefDefines.SHOP_LUCKYLINE);
        yield return Wait.Seconds(SecretCraftEffect.Seconds);
        if (Find(message.ItemIds[0]) is not { } common || Find(message.RareItemIds[0]) is not { } rare)
        {
            _dialoguePanel.OrNull()?.CloseDialogText();
            yield break;
        }
        CoreWindowManager.QueueWindow<UI_Window_SecretCraftingItemPopup>(CoreWindowManager.QueuePriority.Low,
            popup => popup.Setup(common, rare, message.PurchaseCount, message.RareItemCount, () => _dialoguePanel.OrNull()?.CloseDialogText()));

        static BaseDef? Find(string itemId) => UserManager.Me?.Inventory.GetById(itemId)?.Def;
    }

    /// <summary>Loads the offers again, and tells the player whether the wanted one is gone or has a new price.</summary>
    private async Task ExplainMissingOffer(BaseDef? wanted)
    {
        await RefreshOffers();
        if (this.Exists())
        {
            bool isThere = wanted is not null && _itemList.DataItems.Contains(wanted);
            ShowError(isThere ? LocalizationDefDefines.SHOP_PRICECHANGED : LocalizationDefDefines.SHOP_NOTAVAILABLE);
        }
    }

    private static void ShowError(string textId) =>
        UI_Window_OkErrorPopup.OpenWindow(LocalizationChartData.GetString(LocalizationDefDefines.CHAT_FAILED),
            LocalizationChartData.GetString(textId));
}

/// <summary>Sent when the window of a shop has opened.</summary>
public class ShopOpenedMessage(bool sellsThings) : Message
{
    /// <summary>False for a keeper who only buys from players.</summary>
    public bool SellsThings { get; } = sellsThings;
}
