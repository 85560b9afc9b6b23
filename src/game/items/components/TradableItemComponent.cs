/// <summary>It can be traded.</summary>
public class TradableItemComponent : ItemComponent
{
    /// <summary>Others see that the player would give it away.</summary>
    public bool isInTradeList;
}
