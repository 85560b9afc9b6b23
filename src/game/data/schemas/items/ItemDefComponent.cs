/// <summary>A component that has a say when an item of its def is made on this client alone.</summary>
public interface IItemDefComponent
{
    void OnClientOnlyItemCreated(Item item);
}

/// <summary>Makes a def an item.</summary>
[ChartComponent("Item")]
public partial class ItemDefComponent : DefComponent
{
    [ChartEnum] public ItemType itemType;
}

/// <summary>Items of this def have a count.</summary>
[ChartComponent("Quantity")]
public partial class QuantityItemDefComponent : DefComponent;

[ChartComponent("Recyclable")]
public partial class RecyclableDefComponent : DefComponent;

[ChartComponent("Tradable")]
public partial class TradableDefComponent : DefComponent;

/// <summary>Nobody has two of it.</summary>
[ChartComponent("Unique")]
public partial class UniqueDefComponent : DefComponent;

[ChartComponent("Inspiration")]
public partial class InspirationDefComponent : DefComponent;

/// <summary>Only members can have it.</summary>
[ChartComponent("Member Item")]
public partial class MemberItemDefComponent : DefComponent;
