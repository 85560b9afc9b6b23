/// <summary>Something that a player owns. What is the same for all of its kind stands in its def.</summary>
public partial class Item
{
    /// <summary>An item that only this client knows.</summary>
    public Item(ItemType category, BaseDef? def) => (Id, ItemType, defID) = (Guid.NewGuid().ToString(), category, def?.defID);

    public string Id { get; private set; }
    public ItemType ItemType { get; private set; }
    public string? defID { get; private set; }
}
