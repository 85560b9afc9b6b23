/// <summary>Marks items that players can trade.</summary>
public class TradableItemComponent : ItemComponent
{
    /// <summary>Whether other players see that the owner would trade the item.</summary>
    public bool isInTradeList;
}
