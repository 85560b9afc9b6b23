/// <summary>Base of messages about one item. They are reused, so listeners must not keep them.</summary>
public abstract class ItemMessage : Message
{
    public Item? item { get; private set; }

    protected static T Create<T>(Item inItem) where T : ItemMessage, new()
    {
        var message = CoreMessageManager.MessagePool.RemoveMessageFromPool<T>() ?? new T();
        message.item = inItem;
        return message;
    }

    public override void ReturnToPool() => item = null;
}

/// <summary>Sent when the player has looked at an item, or has lost it.</summary>
public class ItemReadMessage : ItemMessage
{
    public static ItemReadMessage Create(Item inItem) => Create<ItemReadMessage>(inItem);

    public override void ReturnToPool()
    {
        base.ReturnToPool();
        CoreMessageManager.MessagePool.AddMessageToPool(this);
    }
}

/// <summary>Sent when the player has an item at which they have not looked yet.</summary>
public class ItemUnreadMessage : ItemMessage
{
    public static ItemUnreadMessage Create(Item inItem) => Create<ItemUnreadMessage>(inItem);

    public override void ReturnToPool()
    {
        base.ReturnToPool();
        CoreMessageManager.MessagePool.AddMessageToPool(this);
    }
}

/// <summary>Sent when the player's creature may have wings from now on.</summary>
public class WingsUnlockedMessage : Message;

public class WingsUnlockUnreadMessage(bool isUnread) : Message
{
    public readonly bool IsUnread = isUnread;
}
