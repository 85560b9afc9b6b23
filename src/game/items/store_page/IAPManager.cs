using Kx.Debug;

/// <summary>Loads the products of the store page, and opens that page for players who want to buy one.</summary>
public class IAPManager : SingletonManagerBase<IAPManager>
{
    private IIAPPurchaseController? _purchaseController;

    /// <summary>The product for which the store page was opened. The page doesn't report back: the game notices when the item arrives.</summary>
    private IAPItem? _expected;

    /// <summary>All products. Null until they have loaded.</summary>
    public List<IAPItem>? Items { get; private set; }

    /// <summary>The products that the player can buy now.</summary>
    public IEnumerable<IAPItem> Available => Items?.Where(static item => !item.hasBeenPurchased || item.isConsumable) ?? [];

    public override void Init()
    {
        base.Init();
        this.Listen<LoginCompleteMessage>(_ => GetIAPs().FireAndForget());
        this.Listen<InventoryItemAddedEvent>(added => OnItemAdded(added.Item.defID, added.Quantity));
        DebugConsole.AddDebugButtons(this);
    }

    public override void Deinit()
    {
        base.Deinit();
        DebugConsole.RemoveDebugButtons(this);
    }

    [DebugButton("Get IAPs", "Store Service")]
    private void RequestProducts() => GetIAPs().FireAndForget();

    /// <returns>False if the service has not sent the products.</returns>
    public async Task<bool> GetIAPs()
    {
        if (await StoreSrvHandler.RequestIAPs() is not { } answer || !this.Exists())
            return false;
        Items = answer.items;
        _purchaseController = new DesktopIAPPurchaseController();
        _purchaseController.Setup(Items);
        CoreMessageManager.SendMessage(new IAPsLoadedMessage());
        return true;
    }

    public void PurchaseItem(IAPItem inItem)
    {
        _expected = inItem;
        _purchaseController?.PurchaseItem(inItem);
    }

    /// <summary>Tells the player that the product has come. Another number of the same thing comes from elsewhere.</summary>
    private void OnItemAdded(string? defId, int count)
    {
        if (_expected is not { Def: { } def } || defId is null
            || def.defID != defId && _expected.BundlePack?.CraftableItems.Exists(entry => entry.itemDefID == defId && entry.count == count) != true)
        {
            return;
        }
        TellOnceItIsPaid(_expected, def).FireAndForget();
        _expected = null;
    }

    /// <summary>The same thing may have come from elsewhere, and nobody has paid. The list of products knows.</summary>
    private async Task TellOnceItIsPaid(IAPItem product, BaseDef def)
    {
        if (await GetIAPs() && Items!.Find(item => item.uuid == product.uuid) is { hasBeenPurchased: false })
        {
            _expected ??= product;
            return;
        }
        UI_Window_ItemPopup.QueueWindow(LocalizationChartData.GetString(LocalizationDefDefines.STARSHOP_SUCCESS),
            LocalizationChartData.GetString(LocalizationDefDefines.UI_OK), def);
    }
}

/// <summary>Sent when the products of the store page have loaded, or have loaded again.</summary>
public class IAPsLoadedMessage : Message;

/// <summary>The way in which players pay on a platform.</summary>
public interface IIAPPurchaseController
{
    void Setup(List<IAPItem> items);
    void PurchaseItem(IAPItem inItem);
}

/// <summary>On computers, players pay on a web page.</summary>
public class DesktopIAPPurchaseController : IIAPPurchaseController
{
    public void Setup(List<IAPItem> items) { }
    public void PurchaseItem(IAPItem inItem) => UI_Window_IAPLoadingWebApp.OpenWindow(inItem);
}
