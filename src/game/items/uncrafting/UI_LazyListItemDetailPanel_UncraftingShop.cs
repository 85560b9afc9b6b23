/// <summary>Shows what the player gets back for the selected item. If the player has several, they can take them apart together.</summary>
public class UI_LazyListItemDetailPanel_UncraftingShop : UI_LazyListItemDetailPanel_Price<Item>
{
    private int? Owned => _dataSrc.OrNull()?.Data?.GetComponent<QuantityItemComponent>()?.value;

    protected override int MaxQuantity => Math.Clamp(Owned ?? 1, 1, base.MaxQuantity);

    protected override void OnStart() => this.Listen<InventoryItemChangedEvent>(changed =>
    {
        if (changed.Item == _dataSrc.OrNull()?.Data)
            RefreshMax();
    });

    protected override BaseDef? DefOf(Item data) => data.Def;

    public override void Setup(UI_LazyListItem<Item>? inDataSrc)
    {
        base.Setup(inDataSrc);
        if (inDataSrc.Exists())
            RefreshMax();
    }

    private void RefreshMax()
    {
        _quantityGroup.SetActive(Owned > 1);
        ChosenQuantity = Math.Min(ChosenQuantity, MaxQuantity);
    }
}
