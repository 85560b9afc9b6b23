/// <summary>The client's handle of one definition table.</summary>
public abstract partial class ChartDataObject : BehaviourBase;

/// <typeparam name="T">The class of its defs.</typeparam>
/// <typeparam name="U">The chart class itself.</typeparam>
public abstract partial class ChartDataObject<T, U> : ChartDataObject where T : BaseDef, new() where U : ChartDataObject<T, U>
{
    /// <summary>The first component of a class on the def of that id; none without such a def.</summary>
    public static V? GetDefComponentWithDefID<V>(string? inDefID, bool inShowErrors = false) where V : class => null;

    public static V? GetDefComponentWithDefName<V>(string inDefName) where V : class => null;
}
