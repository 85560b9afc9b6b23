/// <summary>Shows what the player gets back for the selected item. If the player has several, they can take them apart together.</summary>
public class UI_LazyListItemDetailPanel_UncraftingShop : UI_LazyListItemDetailPanel_Price<Item>
{
    [Authored] private List<SceneObject> _yields = [];

    /// <summary>Takes the place of the yields if there are none.</summary>
    [Authored] private SceneObject _noYields;

    private int? Owned => Data?.GetComponent<QuantityItemComponent>()?.value;

    protected override int MaxQuantity => Math.Clamp(Owned ?? 1, 1, base.MaxQuantity);

    protected override void OnStart() => this.Listen<InventoryItemChangedEvent>(changed =>
    {
        if (changed.Item == Data)
            RefreshMax();
    });

    protected override BaseDef? DefOf(Item data) => data.Def;

    /// <summary>Whether the item is furniture that came with the home. The machine gives nothing back for it.</summary>
    internal static bool IsWorthless(Item item) => item.ItemType == ItemType.Furniture && !item.HasComponent<TradableItemComponent>();

    public override void Setup(Item? inData)
    {
        base.Setup(inData);
        if (Data is null)
            return;
        RefreshMax();
        bool isWorthless = IsWorthless(Data);
        _yields.ForEach(part => part.SetActive(!isWorthless));
        _noYields.SetActive(isWorthless);
    }

    private void RefreshMax()
    {
        _quantityGroup.SetActive(Owned is not null);
        ChosenQuantity = Math.Min(ChosenQuantity, MaxQuantity);
    }
}
