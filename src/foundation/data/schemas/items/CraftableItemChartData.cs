/// <summary>Everything that a player can own, such as clothing, furniture, dyes and ingredients.</summary>
public class CraftableItemChartData : ChartDataObject<BaseDef, CraftableItemChartData>
{
    /// <summary>All components of class <typeparamref name="T"/>, in the order of the chart's rows.</summary>
    public static IEnumerable<T> GetDefsWithComponent<T>() where T : class => AllDefs.Select(def => def.GetComponent<T>()).OfType<T>();
}
