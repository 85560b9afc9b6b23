/// <summary>A component that has a say when an item of its def is made on this client alone.</summary>
public interface IItemDefComponent
{
    void OnClientOnlyItemCreated(Item item);
}

/// <summary>Makes a def an item.</summary>
[ChartComponent("Item")]
public class ItemDefComponent : DefComponent, IItemDefComponent
{
    [ChartEnum] public ItemType itemType;

    public void OnClientOnlyItemCreated(Item item) => item.AddComponent<TimestampItemComponent>(false).Timestamp = CoreDateUtils.Now;
}

/// <summary>Items of this def have a count.</summary>
[ChartComponent("Quantity")]
public class QuantityItemDefComponent : DefComponent, IItemDefComponent
{
    public void OnClientOnlyItemCreated(Item item) => item.AddComponent<QuantityItemComponent>(false);
}

[ChartComponent("Recyclable")]
public class RecyclableDefComponent : DefComponent;

[ChartComponent("Tradable")]
public class TradableDefComponent : DefComponent;

/// <summary>Nobody has two of it.</summary>
[ChartComponent("Unique")]
public class UniqueDefComponent : DefComponent;

[ChartComponent("Inspiration")]
public class InspirationDefComponent : DefComponent;

[ChartComponent("Enigma")]
public class EnigmaDefComponent : DefComponent
{
    /// <summary>What it unlocks.</summary>
    [ChartDef("CraftableItem")] public string itemDefID = "";

    /// <summary>The inspirations that make it.</summary>
    [ChartList, ChartDef("CraftableItem", "InspirationTemplate")] public ChartDefList recipe = new();
}

/// <summary>Only members can have it.</summary>
[ChartComponent("Member Item")]
public class MemberItemDefComponent : DefComponent;
