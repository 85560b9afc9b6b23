/// <summary>Something in the inventory that can be replaced or removed while other code still refers to it.</summary>
public interface ISoftReferable
{
    /// <summary>Whether this object has been replaced or removed.</summary>
    bool IsDirty { get; }
}

/// <summary>A reference to something in the player's inventory. If the object is replaced, the reference finds the new one.</summary>
public abstract class SoftRef<T> where T : class, ISoftReferable
{
    protected T? _ref;

    /// <summary>The current object. Null while it is not in the inventory.</summary>
    public T? Ref
    {
        get
        {
            if (_ref is null or { IsDirty: true })
                UpdateRef();
            return _ref;
        }
        protected set => _ref = value;
    }

    /// <summary>Searches the inventory for the current object.</summary>
    protected abstract void UpdateRef();
}

[NotYetUsed("For fields that name an item before it is loaded. Code so far asks the inventory.")]
public class ItemRef(string itemId, ItemType itemType) : SoftRef<Item>
{
    public readonly string ItemId = itemId;
    public readonly ItemType ItemType = itemType;

    protected override void UpdateRef() => _ref = UserManager.Me?.Inventory.GetById(ItemId);

    public static implicit operator Item?(ItemRef? reference) => reference?.Ref;
    public static implicit operator ItemRef?(Item? item) => item is null ? null : new ItemRef(item.Id, item.ItemType);
}

public class ItemComponentRef<T>(string itemId) : SoftRef<T> where T : ItemComponent
{
    public readonly string ItemId = itemId;

    protected override void UpdateRef() => _ref = UserManager.Me?.Inventory.GetById(ItemId)?.GetComponent<T>();

    public static implicit operator T?(ItemComponentRef<T>? reference) => reference?.Ref;
    public static implicit operator ItemComponentRef<T>?(T? component) => component?.item is { } item ? new ItemComponentRef<T>(item.Id) : null;
}
