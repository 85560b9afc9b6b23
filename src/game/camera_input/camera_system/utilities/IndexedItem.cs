namespace Ardmoth;

/// <summary>A value with an id. Scenes can store lists of these and turn them into dictionaries.</summary>
[NotYetUsed("For lists in content that become dictionaries.")]
[Authored]
public class IndexedItem<TKey, TValue> : IValidates
{
    [Authored] private TKey? _ID;
    [Authored] private TValue? _Value;

    public IndexedItem() { }
    public IndexedItem(TKey id, TValue value) => (_ID, _Value) = (id, value);

    public TKey? ID => _ID;
    public TValue? Value => _Value;

    /// <summary>Whether the item has an id.</summary>
    public virtual bool IsValid() => _ID is not null;
}

[NotYetUsed("Belongs to IndexedItem.")]
public static class IndexedItemExtensions
{
    /// <summary>Creates a dictionary. If an id occurs twice, logs an error and returns an empty one.</summary>
    public static Dictionary<TKey, TValue?> ToDictionary<TKey, TValue>(this List<IndexedItem<TKey, TValue>?> toInflate) where TKey : notnull
    {
        var found = new Dictionary<TKey, TValue?>(toInflate.Count);
        foreach (var item in toInflate)
        {
            if (item is null)
                Log.Exception(new ArgumentNullException(nameof(toInflate), "An element in toInflate was null."));
            else if (!item.IsValid())
                Log.Exception(new FailedValidationException("An element in toInflate was not valid!"));
            else if (!found.TryAdd(item.ID!, item.Value))
            {
                Log.Exception(new ArgumentException("Found a duplicate key when trying to inflate a List of IndexedItems!"));
                return [];
            }
        }
        return found;
    }
}
