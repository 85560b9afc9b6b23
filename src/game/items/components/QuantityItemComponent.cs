/// <summary>How many pieces of the item the player has.</summary>
public class QuantityItemComponent : SingleIntItemComponentBase
{
    public override string JsonKey => "quantity";

    /// <summary>
    /// Replaces the count with the server's and reports only the difference: 5 to 3 announces a
    /// removal of 2, and an equal count announces nothing.
    /// </summary>
    public override ItemComponent UpdateFromServerOverride(ItemComponent fromServer)
    {
        int old = value;
        // Set before either message goes out, so handlers read the new count.
        value = ((QuantityItemComponent)fromServer).value;
        if (value > old)
            CoreMessageManager.SendMessage(InventoryItemAddedEvent.Create(item, value - old));
        else if (value < old)
            CoreMessageManager.SendMessage(new InventoryItemRemovedEvent(item, old - value, isFullyRemoved: value == 0));
        return this;
    }
}
