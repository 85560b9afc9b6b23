/// <summary>Marks items that players can trade.</summary>
public class TradableItemComponent : ItemComponent
{
    /// <summary>Whether other players see that the owner would trade the item.</summary>
    public bool isInTradeList;

    /// <summary>
    /// Whether the owner can offer the item now. An author may have removed its price. Lockpicks that are used up stay in the bag, with a
    /// quantity of 0.
    /// </summary>
    public bool CanBeOffered => item.GetComponent<QuantityItemComponent>() is not { value: 0 }
        && TradeRules.CanBeTraded(item.ItemType, item.defID, item.GetDefComponent<PurchaseableDefComponent>() is { Cost.Count: > 0 });
}
