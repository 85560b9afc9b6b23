/// <summary>A shop with a bit of everything. The player's creature tries on clothing; other things stay on the shelf.</summary>
public class UI_Window_Shop_BlackMarket : UI_Window_Shop_Clothing
{
    public static new void OpenWindow(ShopContentDefComponent? inShopDef) => Open<UI_Window_Shop_BlackMarket>(inShopDef);
    public static new void QueueWindow(ShopContentDefComponent? inShopDef) => Queue<UI_Window_Shop_BlackMarket>(inShopDef);
    public static new void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_Shop_BlackMarket>();

    protected override void OnItemSelected(BaseDef? thing)
    {
        var good = GoodOf(thing);
        base.OnItemSelected(good?.GetComponent<ItemDefComponent>() is { itemType: ItemType.Clothing } ? good : null);
    }
}
