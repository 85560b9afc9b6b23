/// <summary>Opens the window of a shop.</summary>
public sealed class OpenShopActionTask : ActionTask
{
    private const float LongestOpening = 2;

    public string shopName = "";
    [ChartDef("Shop")] public string shopDefID = "";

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
        (_left, _hasOpened) = (LongestOpening, false);
        if (!closeShopToContinue)
            EndAction();
    }

    private static Type Open(ShopContentDefComponent shop)
    {
        switch (shop.identity)
        {
            case EIdentity.ACCESSORY:
                UI_Window_Shop_Clothing.OpenWindow(shop);
                return typeof(UI_Window_Shop_Clothing);
            case EIdentity.BLACKMARKET:
                UI_Window_Shop_BlackMarket.OpenWindow(shop);
                return typeof(UI_Window_Shop_BlackMarket);
            case EIdentity.SANCTUARY:
                UI_Window_Shop_Furniture.OpenWindow(shop);
                return typeof(UI_Window_Shop_Furniture);
            case EIdentity.DYE:
                UI_Window_Shop_Dye.OpenWindow(shop);
                return typeof(UI_Window_Shop_Dye);
            case EIdentity.UNCRAFTING:
                UI_Window_Shop_Uncrafting.OpenWindow();
                return typeof(UI_Window_Shop_Uncrafting);
            default:
                UI_Window_Shop_Ingredient.OpenWindow(shop);
                return typeof(UI_Window_Shop_Ingredient);
        }
    }

    /// <summary>Ends when the window has closed, or if it doesn't open.</summary>
    protected override void OnUpdate()
    {
        bool isOpen = CoreWindowManager.GetWindow(_type.Name).OrNull() is { IsOpenOrOpening: true };
        _hasOpened |= isOpen;
        _left -= Clock.DeltaTime;
        if (!isOpen && (_hasOpened || _left <= 0))
            EndAction();
    }
}
