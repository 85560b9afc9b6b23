/// <summary>Opens the window of a shop.</summary>
public sealed class OpenShopActionTask : ActionTask
{
    private const float LongestOpening = 2;

    public string shopName = "";
    [ChartDef("Shop", Needs = typeof(ShopContentDefComponent))] public string shopDefID = "";

    /// <summary>Whether the steps after this one wait until the player has left the shop.</summary>
    public bool closeShopToContinue;

    private Type _type = typeof(UI_Window_Shop_CraftableItem);
    private float _left;
    private bool _hasOpened;

    public override string Info => shopName.Length == 0 ? "Missing or bad Shop"
        : $"Open Shop: {shopName} -shopDefID: {(shopDefID.Length > 0 ? shopDefID : "Missing or bad ShopDefId")}";

    protected override void OnExecute()
    {
        if (ShopChartData.GetDefComponentWithDefID<ShopContentDefComponent>(shopDefID, true) is not { } shop)
        {
            EndAction(false);
            return;
        }
        _type = Open(shop);
        // Keepers greet players in their shop. That is a talk, too.
        if (AgentObject.GetInParents<ActorNPCSpawner>().OrNull() is { } keeper)
            QuestXtHandler.ReportTalk(keeper.actorNPCDefID);
        (_left, _hasOpened) = (LongestOpening, false);
        if (!closeShopToContinue)
            EndAction();
    }

    /// <summary>Opens a shop in the window for its goods.</summary>
    /// <returns>The class of the window.</returns>
    internal static Type Open(ShopContentDefComponent shop)
    {
        (Action<ShopContentDefComponent> open, var window) = Find(shop.identity);
        open(shop);
        return window;
    }

    private static (Action<ShopContentDefComponent> Open, Type Window) Find(EIdentity goods) => goods switch
    {
        EIdentity.ACCESSORY => (UI_Window_Shop_Clothing.OpenWindow, typeof(UI_Window_Shop_Clothing)),
        EIdentity.DYE => (UI_Window_Shop_Dye.OpenWindow, typeof(UI_Window_Shop_Dye)),
        EIdentity.SANCTUARY => (UI_Window_Shop_Furniture.OpenWindow, typeof(UI_Window_Shop_Furniture)),
        EIdentity.UNCRAFTING => (static _ => UI_Window_Shop_Uncrafting.OpenWindow(), typeof(UI_Window_Shop_Uncrafting)),
        EIdentity.BLACKMARKET => (UI_Window_Shop_BlackMarket.OpenWindow, typeof(UI_Window_Shop_BlackMarket)),
        EIdentity.SKYMERCHANT_CLOTHING => (UI_Window_Shop_SkyMerchant_Clothing.OpenWindow, typeof(UI_Window_Shop_SkyMerchant_Clothing)),
        EIdentity.SKYMERCHANT_FURNITURE => (UI_Window_Shop_SkyMerchant_Furniture.OpenWindow, typeof(UI_Window_Shop_SkyMerchant_Furniture)),
        EIdentity.SKYMERCHANT_DYE => (UI_Window_Shop_SkyMerchant_Dye.OpenWindow, typeof(UI_Window_Shop_SkyMerchant_Dye)),
        _ => (UI_Window_Shop_Ingredient.OpenWindow, typeof(UI_Window_Shop_Ingredient)),
    };

    /// <summary>Ends when the window has closed, or if it doesn't open. A window that still loads counts as open.</summary>
    protected override void OnUpdate()
    {
        bool isOpen = CoreWindowManager.IsLoading(_type.Name)
            || CoreWindowManager.GetWindow(_type.Name).OrNull() is { IsOpenOrOpening: true };
        _hasOpened |= isOpen;
        _left -= Clock.DeltaTime;
        if (!isOpen && (_hasOpened || _left <= 0))
            EndAction();
    }
}
