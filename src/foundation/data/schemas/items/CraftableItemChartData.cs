/// <summary>Everything that a player can own, and what is much like it.</summary>
public class CraftableItemChartData : ChartDataObject<BaseDef, CraftableItemChartData>
{
    /// <summary>The components of a class, in the order of the chart's rows.</summary>
    public static IEnumerable<T> GetDefsWithComponent<T>() where T : class => AllDefs.Select(def => def.GetComponent<T>()).OfType<T>();
}
