/// <summary>The player has got something new, or more of it.</summary>
public class InventoryItemAddedEvent : Message
{
    public Item Item { get; private set; } = null!;
    public int Quantity { get; private set; }

    public static InventoryItemAddedEvent Create(Item item, int quantity)
    {
        var message = CoreMessageManager.MessagePool.RemoveMessageFromPool<InventoryItemAddedEvent>() ?? new InventoryItemAddedEvent();
        (message.Item, message.Quantity) = (item, quantity);
        return message;
    }

    public override void ReturnToPool() => CoreMessageManager.MessagePool.AddMessageToPool(this);
}

/// <summary>The player has less of something, or none any more. Sent with the item's id as its tag when the server takes the item.</summary>
public class InventoryItemRemovedEvent(Item item, int quantity, bool isFullyRemoved) : TaggedMessage(item.Id)
{
    public Item Item { get; } = item;
    public int Quantity { get; } = quantity;
    public bool IsFullyRemoved { get; } = isFullyRemoved;
}

/// <summary>The server has sent an item again. Its tag is the item's id.</summary>
public class InventoryItemChangedEvent(Item item, Item previousItemState) : TaggedMessage(item.Id)
{
    public Item Item { get; } = item;

    /// <summary>A copy from before.</summary>
    public Item PreviousItemState { get; } = previousItemState;
}
