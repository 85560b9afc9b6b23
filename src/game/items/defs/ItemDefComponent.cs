/// <summary>A component of a definition that adds something to new items. Only for items that the server doesn't know.</summary>
public interface IItemDefComponent
{
    void OnClientOnlyItemCreated(Item item);
}

/// <summary>Marks definitions of items.</summary>
[ChartComponent("Item")]
public class ItemDefComponent : DefComponent, IItemDefComponent
{
    [ChartEnum] public ItemType itemType;

    public void OnClientOnlyItemCreated(Item item) => item.AddComponent<TimestampItemComponent>(false).Timestamp = CoreDateUtils.Now;
}

/// <summary>Marks items of which a player can have several in one stack.</summary>
[ChartComponent("Quantity")]
public class QuantityItemDefComponent : DefComponent, IItemDefComponent
{
    public void OnClientOnlyItemCreated(Item item) => item.AddComponent<QuantityItemComponent>(false);
}

[ChartComponent("Recyclable")]
public class RecyclableDefComponent : DefComponent;

[ChartComponent("Tradable")]
public class TradableDefComponent : DefComponent;

/// <summary>Marks items of which a player can have only one.</summary>
[ChartComponent("Unique")]
public class UniqueDefComponent : DefComponent;

[ChartComponent("Inspiration")]
public class InspirationDefComponent : DefComponent;

[ChartComponent("Enigma")]
public class EnigmaDefComponent : DefComponent
{
    /// <summary>The item that the enigma unlocks.</summary>
    [ChartDef("CraftableItem")] public string itemDefID = "";

    /// <summary>The sketches that must be combined.</summary>
    [ChartList, ChartDef("CraftableItem", "InspirationTemplate")] public ChartDefList recipe = new();
}

/// <summary>Marks items that only members can get. Members are the players with the season's pass.</summary>
[ChartComponent("Member Item")]
public class MemberItemDefComponent : DefComponent;
