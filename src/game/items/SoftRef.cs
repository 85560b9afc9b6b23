/// <summary>Something that the inventory can replace or drop while others still refer to it.</summary>
public interface ISoftReferable
{
    /// <summary>It is no longer the one to use.</summary>
    bool IsDirty { get; }
}

/// <summary>Refers to something of the player's inventory for a long time: what was replaced is looked up again.</summary>
public abstract class SoftRef<T> where T : class, ISoftReferable
{
    protected T? _ref;

    /// <summary>None while the inventory does not hold it.</summary>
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

    /// <summary>Looks it up anew.</summary>
    protected abstract void UpdateRef();
}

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
