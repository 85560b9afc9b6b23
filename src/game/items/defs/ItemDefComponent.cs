/// <summary>A component that has a say when an item of its def is made on this client alone.</summary>
public interface IItemDefComponent
{
    void OnClientOnlyItemCreated(Item item);
}

/// <summary>Makes a def an item.</summary>
[ChartComponent("Item")]
public partial class ItemDefComponent : DefComponent, IItemDefComponent
{
    [ChartEnum] public ItemType itemType;

    public void OnClientOnlyItemCreated(Item item) => item.AddComponent<TimestampItemComponent>(false).Timestamp = CoreDateUtils.Now;
}

/// <summary>Items of this def have a count.</summary>
[ChartComponent("Quantity")]
public partial class QuantityItemDefComponent : DefComponent, IItemDefComponent
{
    public void OnClientOnlyItemCreated(Item item) => item.AddComponent<QuantityItemComponent>(false);
}

[ChartComponent("Recyclable")]
public partial class RecyclableDefComponent : DefComponent;

[ChartComponent("Tradable")]
public partial class TradableDefComponent : DefComponent;

/// <summary>Nobody has two of it.</summary>
[ChartComponent("Unique")]
public partial class UniqueDefComponent : DefComponent;

[ChartComponent("Inspiration")]
public partial class InspirationDefComponent : DefComponent;

[ChartComponent("Enigma")]
public partial class EnigmaDefComponent : DefComponent
{
    /// <summary>What it unlocks.</summary>
    [ChartDef("CraftableItem")] public string itemDefID = "";

    /// <summary>The inspirations that make it.</summary>
    [ChartList, ChartDef("CraftableItem", "InspirationTemplate")] public ChartDefList recipe = new();
}

/// <summary>Only members can have it.</summary>
[ChartComponent("Member Item")]
public partial class MemberItemDefComponent : DefComponent;
