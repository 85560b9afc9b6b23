using Kx.Debug;

/// <summary>Loads the products of the store page, and opens that page for players who want to buy one.</summary>
public class IAPManager : SingletonManagerBase<IAPManager>
{
    private IIAPPurchaseController? _purchaseController;

    /// <summary>All products. Null until they have loaded.</summary>
    public List<IAPItem>? Items { get; private set; }

    /// <summary>The products that the player can buy now.</summary>
    public IEnumerable<IAPItem> Available => Items?.Where(static item => !item.hasBeenPurchased || item.isConsumable) ?? [];

    public override void Init()
    {
        base.Init();
        this.Listen<LoginCompleteMessage>(_ => GetIAPs().FireAndForget());
        this.Listen<GiftPushMessage>(OnGiftPush);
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

    public void PurchaseItem(IAPItem inItem) => _purchaseController?.PurchaseItem(inItem);

    /// <summary>The store page doesn't report back, but what was paid for comes as a gift. Then some products can't be bought again.</summary>
    private void OnGiftPush(GiftPushMessage message)
    {
        if (message.itemIds is [var first, ..]
            && UserManager.Me?.Inventory.GetById(first)?.GetComponent<GiftItemComponent>() is { fromType: GiftFromType.IAP })
            GetIAPs().FireAndForget();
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
