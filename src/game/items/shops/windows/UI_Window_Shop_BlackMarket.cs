/// <summary>A shop with a bit of everything. The player's creature tries on clothing; other things stay on the shelf.</summary>
public class UI_Window_Shop_BlackMarket : UI_Window_Shop_Clothing
{
    public static new void OpenWindow(ShopContentDefComponent? inShopDef) => Open<UI_Window_Shop_BlackMarket>(inShopDef);

    protected override void OnItemSelected(BaseDef? thing)
    {
        var good = thing?.GetComponent<PurchaseableDefComponent>()?.Good ?? thing;
        base.OnItemSelected(good?.GetComponent<ItemDefComponent>() is { itemType: ItemType.Clothing } ? good : null);
    }
}
