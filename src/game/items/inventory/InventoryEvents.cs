/// <summary>Sent when the player has got a new item, or more of one.</summary>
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

/// <summary>
/// Sent when the player has less of an item, or none any more. If the server removes the item completely, the message has the item's
/// id as its tag.
/// </summary>
public class InventoryItemRemovedEvent(Item item, int quantity, bool isFullyRemoved) : TaggedMessage(item.Id)
{
    public Item Item { get; } = item;
    public int Quantity { get; } = quantity;
    public bool IsFullyRemoved { get; } = isFullyRemoved;
}

/// <summary>Sent when the server has sent an item again. The message's tag is the item's id.</summary>
public class InventoryItemChangedEvent(Item item, Item previousItemState) : TaggedMessage(item.Id)
{
    public Item Item { get; } = item;

    /// <summary>A copy of the item from before the change.</summary>
    public Item PreviousItemState { get; } = previousItemState;

    /// <summary>False if the item still has the same colours. After a lost connection, the server sends all items again.</summary>
    public bool HasNewColors => Item.GetComponent<ColorableItemComponent>() is { } colors
        && PreviousItemState.GetComponent<ColorableItemComponent>()?.HasColorsOf(colors) != true;
}
