/// <summary>Marks items that players can trade.</summary>
public class TradableItemComponent : ItemComponent
{
    /// <summary>Whether other players see that the owner would trade the item.</summary>
    public bool isInTradeList;

    /// <summary>False for lock picks that are used up. They stay in the bag, with a quantity of 0.</summary>
    public bool IsLeft => item.GetComponent<QuantityItemComponent>() is not { value: 0 };
}
