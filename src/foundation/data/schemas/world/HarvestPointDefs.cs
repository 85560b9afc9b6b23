/// <summary>What players get at a harvest point. The lists are parallel: each position is one item.</summary>
[ChartComponent("HarvestPoint")]
public class HarvestPointDefComponent : DefComponent
{
    /// <summary>
    /// The position of an id here is the index into the three lists below. Inserting or removing an
    /// id without the same change there gives later items the wrong numbers.
    /// </summary>
    [ChartList, ChartDef("CraftableItem")] public ChartDefList craftableItemRefArray = new();
    [ChartList, ChartInt] public List<int> minimumCraftableItemsPerHarvest = [];
    [ChartList, ChartInt] public List<int> maximumCraftableItemsPerHarvest = [];
    [ChartList, ChartInt] public List<int> percentChance = [];

    /// <summary>How often the point can be harvested.</summary>
    [ChartInt] public int harvests;

    /// <summary>How many seconds it takes to grow back.</summary>
    [ChartInt] public int recoverySeconds = 60;

    /// <summary>
    /// The index is -1 when the result is false, so check the result before using it. For an item
    /// listed twice, the first position counts.
    /// </summary>
    public bool Contains(string itemDefID, out int index)
    {
        index = craftableItemRefArray.DefIDs.IndexOf(itemDefID);
        return index >= 0;
    }

    public int GetMinimum(string itemDefID) => At(minimumCraftableItemsPerHarvest, itemDefID);
    public int GetMaximum(string itemDefID) => At(maximumCraftableItemsPerHarvest, itemDefID);
    public int GetPercent(string itemDefID) => At(percentChance, itemDefID);

    [NotYetUsed("Use GetMinimum and GetMaximum.")]
    public void GetMinAndMax(string itemDefID, out int min, out int max) => (min, max) = (GetMinimum(itemDefID), GetMaximum(itemDefID));

    public void GetMinAndMaxAndPercent(string itemDefID, out int min, out int max, out int percent) =>
        (min, max, percent) = (GetMinimum(itemDefID), GetMaximum(itemDefID), GetPercent(itemDefID));

    /// <summary>
    /// Gives 0 both for an item that is not listed and for a list that is too short. With items a
    /// and b and the percentages [30], a gives 30, while b has index 1, which is not below the
    /// count of 1, and gives 0.
    /// </summary>
    private int At(List<int> values, string itemDefID) => Contains(itemDefID, out int index) && index < values.Count ? values[index] : 0;
}

public class HarvestPointChartData : ChartDataObject<BaseDef, HarvestPointChartData>
{
    /// <summary>
    /// Built by the first search and not rebuilt here, so the chart has to be loaded before that;
    /// defs added later are not found.
    /// </summary>
    private static List<HarvestPointDefComponent>? _harvestPoints;

    /// <summary>The first harvest point that has an ingredient.</summary>
    public static HarvestPointDefComponent? GetHarvestPointWithIngredient(string ingredientDefID)
    {
        // Defs without the component give null, which OfType drops.
        _harvestPoints ??= [.. GetDefIDs().Select(id => GetDefComponentWithDefID<HarvestPointDefComponent>(id)).OfType<HarvestPointDefComponent>()];
        return _harvestPoints.Find(point => point.Contains(ingredientDefID, out _));
    }
}
