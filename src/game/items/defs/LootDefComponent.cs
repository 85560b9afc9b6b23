/// <summary>How a table of loot picks from its choices.</summary>
public enum LootOperation
{
    /// <summary>Exactly one choice. The weights say how likely each is, compared with the others.</summary>
    PickOne = 0,

    /// <summary>Each choice on its own. Its weight is the chance in percent.</summary>
    PickAny = 1,

    /// <summary>All choices.</summary>
    PickAll = 2,
}

/// <summary>Something that a table of loot can give: an item, or what another table gives.</summary>
[Authored, ShortForm(nameof(itemDefID), nameof(minCount), nameof(maxCount), nameof(weight))]
public class LootChoiceInfo
{
    [ChartInt] public int weight;
    [ChartDef("Loot", Label = "Loot Table")] public string lootTableDefID = "";
    [ChartDef("CraftableItem", Label = "Item")] public string itemDefID = "";
    [ChartInt(Label = "Min Amount")] public int minCount;
    [ChartInt(Label = "Max Amount")] public int maxCount;
}

/// <summary>A table of loot. The server picks from it.</summary>
[ChartComponent("Loot")]
public class LootDefComponent : DefComponent
{
    [ChartEnum] public LootOperation operationType;
    [ChartList] public List<LootChoiceInfo> choices = [];

    /// <summary>The item and its count, if the table always gives the same.</summary>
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
