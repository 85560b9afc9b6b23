/// <summary>A pack of several items, for example a reward or an offer in a shop.</summary>
[ChartComponent("BundlePack")]
public class BundlePackDefComponent : DefComponent
{
    [Authored, ShortForm(nameof(itemDefID), nameof(count))]
    public class CraftableItemsEntry
    {
        [ChartDef("CraftableItem", Label = "", Needs = typeof(ItemDefComponent))] public string itemDefID = "";
        [ChartInt(Label = "")] public int count = 1;
    }

    [Authored, ChartList(true)] private List<CraftableItemsEntry> _craftableItems = [];

    public List<CraftableItemsEntry> CraftableItems => _craftableItems;

    /// <summary>The pack's entry, if it has only one. Otherwise null.</summary>
    public CraftableItemsEntry? GetOnlyItem() => _craftableItems is [var only] ? only : null;

    /// <summary>Creates the pack's items for display, the rarest first. The player doesn't get them.</summary>
    public List<Item> GenerateItemList()
    {
        var items = new List<Item>();
        foreach (var entry in _craftableItems)
        {
            if (BaseDef.GetDef(entry.itemDefID)?.GetComponent<ItemDefComponent>() is not { } kind)
                continue;
            var item = new Item(kind.itemType, kind.def);
            if (entry.count > 1)
                item.AddComponent<QuantityItemComponent>(isClientOnly: true).value = entry.count;
            items.Add(item);
        }
        return [.. items.OrderByDescending(item => item.GetDefComponent<RarityDefComponent>()?.rarity)];
    }
}
