/// <summary>How the server picks from the choices of a loot table.</summary>
public enum LootOperation
{
    /// <summary>The player gets exactly one choice. Choices with a higher weight are more likely.</summary>
    PickOne = 0,

    /// <summary>The player can get any number of choices. The weight of each is its chance in percent.</summary>
    PickAny = 1,

    /// <summary>The player gets all choices.</summary>
    PickAll = 2,
}

/// <summary>A choice in a loot table: either an item, or another table to pick from.</summary>
[Authored, ShortForm(nameof(itemDefID), nameof(minCount), nameof(maxCount), nameof(weight))]
public class LootChoiceInfo
{
    [ChartInt] public int weight;
    [ChartDef("Loot", Label = "Loot Table")] public string lootTableDefID = "";
    [ChartDef("CraftableItem", Label = "Item", Needs = typeof(ItemDefComponent))] public string itemDefID = "";
    [ChartInt(Label = "Min Amount")] public int minCount;
    [ChartInt(Label = "Max Amount")] public int maxCount;
}

/// <summary>A loot table: a list of rewards from which the server picks.</summary>
[ChartComponent("Loot")]
public class LootDefComponent : DefComponent
{
    [ChartEnum] public LootOperation operationType;
    [ChartList] public List<LootChoiceInfo> choices = [];

    /// <summary>Gets the item and its count from a table that always gives the same. Logs an error for other tables.</summary>
    public (BaseDef? Def, int Count) GetOnlyLootChoice()
    {
        if (choices is not [{ minCount: > 0 } only] || !BaseDef.isValidDefID(only.itemDefID) || only.minCount != only.maxCount)
        {
            Dbg.LogError($"Loot Def Component appears to have more than just one choice! {defID} {defName}");
            return (null, 0);
        }
        if (BaseDef.GetDef(only.itemDefID) is { } item)
            return (item, only.minCount);
        Dbg.LogError($"Loot choice apears to have an invalid defId! {defID} {defName} badId = {only.itemDefID}");
        return (null, 0);
    }
}
