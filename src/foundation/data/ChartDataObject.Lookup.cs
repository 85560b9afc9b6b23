/// <typeparam name="T">The class of its defs.</typeparam>
/// <typeparam name="U">The chart class itself.</typeparam>
public abstract partial class ChartDataObject<T, U> : ChartDataObject where T : BaseDef, new() where U : ChartDataObject<T, U>
{
    /// <summary>The row that names the columns; no def.</summary>
    private const string HeaderID = "-100";

    [SetInstance] private static U? _instance;

    private string? _thisChartName;

    public override string ChartName => _thisChartName ??= typeof(U).Name.Replace("ChartData", "Chart");

    // --- The live chart -----------------------------------------------------------------------------------------

    public static U? instance
    {
        get
        {
            if (!_instance.Exists())
                return null;
            _instance.LazyReload();
            return _instance;
        }
    }

    public override void SetInstance() => _instance = (U)this;

    /// <summary>Leaves the chart of a newer manager alone.</summary>
    public override void UnsetInstance()
    {
        if (ReferenceEquals(_instance, this))
            _instance = null;
    }

    // --- One def ------------------------------------------------------------------------------------------------

    /// <summary>The def of an id. The first look-up of a missing one is silent.</summary>
    public static T? GetDefWithDefID(string? inDefID, bool inShowErrors = false)
    {
        if (!BaseDef.isValidDefID(inDefID))
        {
            if (inShowErrors)
                Dbg.LogError($"GetDefWithDefID: Undefined DefID {(inDefID == "-1" ? "(-1)" : "NULL")}");
            return null;
        }
        var chart = instance;
        if (chart.Exists())
            return chart.Find(inDefID!, inShowErrors);
        Dbg.LogError($"instance is NULL: {inDefID}");
        return null;
    }

    public static bool HasDefWithDefID(string? inDefID) => GetDefWithDefID(inDefID) is not null;

    /// <summary>The first def of exactly that name. Reads the whole chart once.</summary>
    public static T? GetDefWithDefName(string inDefName, bool inShowErrors = false)
    {
        var chart = instance;
        if (!chart.Exists())
            return null;
        if (chart.defList.Find(def => def.defName == inDefName) is { } found)
            return found;
        if (inShowErrors)
            chart.LogError($"Unable to find DefName: {inDefName} on {chart.ChartName}");
        return null;
    }

    /// <summary>The first component of a class on the def of that id; none without such a def.</summary>
    public static V? GetDefComponentWithDefID<V>(string? inDefID, bool inShowErrors = false) where V : class =>
        GetDefWithDefID(inDefID, inShowErrors)?.GetComponent<V>();

    public static V? GetDefComponentWithDefName<V>(string inDefName) where V : class => GetDefWithDefName(inDefName, true)?.GetComponent<V>();

    /// <summary>In the order of their rows; none while the chart is not there.</summary>
    public static List<T> AllDefs => instance.OrNull()?.defList ?? [];

    public static T? GetRandomDef() => AllDefs is { Count: > 0 } defs ? defs[Rng.Range(0, defs.Count)] : null;

    public override BaseDef? GetDef(string? inDefID, bool inShowErrors = false) => GetDefWithDefID(inDefID, inShowErrors);

    // --- Several defs -------------------------------------------------------------------------------------------

    /// <summary>In the order of the ids, read with one query; ids without a def are left out.</summary>
    public static List<T> GetDefsWithDefIDs(List<string>? inDefIDs, bool inShowErrors = false) => instance.OrNull()?.InstanceGetDefsWithDefIDs(inDefIDs, inShowErrors) ?? [];

    public override List<BaseDef> GetDefs(List<string>? inDefIDs, bool inShowErrors = false) => [.. GetDefsWithDefIDs(inDefIDs, inShowErrors)];

    /// <summary>One entry for each def found; none for a def without such a component.</summary>
    public static List<V?> GetDefComponentsWithDefIDs<V>(List<string>? inDefIDs, bool inShowErrors = false) where V : class =>
        [.. GetDefsWithDefIDs(inDefIDs, inShowErrors).Select(def => def.GetComponent<V>())];

    public static List<string> GetDefIDs() => [.. instance.OrNull()?.GetAllDefIDs().Select(entry => entry.DefID) ?? []];

    public static List<string> GetDefNames() => [.. AllDefs.Select(def => def.defName)];
}
