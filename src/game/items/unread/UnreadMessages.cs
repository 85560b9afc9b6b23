/// <summary>Tells of one item. Its item is gone once it has been delivered.</summary>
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

/// <summary>The player has looked at it, or does not have it any more.</summary>
public class ItemReadMessage : ItemMessage
{
    public static ItemReadMessage Create(Item inItem) => Create<ItemReadMessage>(inItem);

    public override void ReturnToPool()
    {
        base.ReturnToPool();
        CoreMessageManager.MessagePool.AddMessageToPool(this);
    }
}

/// <summary>The player has something new to look at.</summary>
public class ItemUnreadMessage : ItemMessage
{
    public static ItemUnreadMessage Create(Item inItem) => Create<ItemUnreadMessage>(inItem);

    public override void ReturnToPool()
    {
        base.ReturnToPool();
        CoreMessageManager.MessagePool.AddMessageToPool(this);
    }
}

/// <summary>The player's creature may have wings from now on.</summary>
public class WingsUnlockedMessage : Message;

public class WingsUnlockUnreadMessage(bool isUnread) : Message
{
    public readonly bool IsUnread = isUnread;
}
