/// <summary>A chart: finds its defs by id or name. The static methods ask the chart that is in use.</summary>
/// <typeparam name="T">The class of the chart's defs.</typeparam>
/// <typeparam name="U">The chart class itself.</typeparam>
public abstract partial class ChartDataObject<T, U> : ChartDataObject where T : BaseDef, new() where U : ChartDataObject<T, U>
{
    /// <summary>The id of the row that holds the column names.</summary>
    private const string HeaderID = "-100";

    [SetInstance] private static U? _instance;

    private string? _thisChartName;

    public override string ChartName => _thisChartName ??= typeof(U).Name.Replace("ChartData", "Chart");

    /// <summary>The chart in use; null before the databases are loaded.</summary>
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

    /// <summary>Does nothing if a newer manager has already put its own chart in place.</summary>
    public override void UnsetInstance()
    {
        if (ReferenceEquals(_instance, this))
            _instance = null;
    }

    /// <summary>Finds a def by id.</summary>
    /// <param name="inDefID">"-1", an empty text and null mean "no def".</param>
    /// <param name="inShowErrors">Logs a missing def, but only from the second look-up on.</param>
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

    [NotYetUsed("Use GetDefWithDefID: it is null if there is none.")]
    public static bool HasDefWithDefID(string? inDefID) => GetDefWithDefID(inDefID) is not null;

    /// <summary>The first def with exactly this name. The first call reads the whole chart.</summary>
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

    /// <summary>The first component of class <typeparamref name="V"/> of a def.</summary>
    public static V? GetDefComponentWithDefID<V>(string? inDefID, bool inShowErrors = false) where V : class =>
        GetDefWithDefID(inDefID, inShowErrors)?.GetComponent<V>();

    public static V? GetDefComponentWithDefName<V>(string inDefName) where V : class => GetDefWithDefName(inDefName, true)?.GetComponent<V>();

    /// <summary>All defs in the order of their rows. Empty before the databases are loaded.</summary>
    public static List<T> AllDefs => instance.OrNull()?.defList ?? [];

    [NotYetUsed("For draws from a whole chart. The game draws from lists of its content.")]
    public static T? GetRandomDef() => AllDefs is { Count: > 0 } defs ? defs[Rng.Range(0, defs.Count)] : null;

    public override BaseDef? GetDef(string? inDefID, bool inShowErrors = false) => GetDefWithDefID(inDefID, inShowErrors);

    /// <summary>Reads several defs with one query. They keep the order of the ids; ids without a def are left out.</summary>
    public static List<T> GetDefsWithDefIDs(List<string>? inDefIDs, bool inShowErrors = false) =>
        instance.OrNull()?.InstanceGetDefsWithDefIDs(inDefIDs, inShowErrors) ?? [];

    public override List<BaseDef> GetDefs(List<string>? inDefIDs, bool inShowErrors = false) => [.. GetDefsWithDefIDs(inDefIDs, inShowErrors)];

    /// <summary>One entry for each def found: its first component of class <typeparamref name="V"/>, or null.</summary>
    public static List<V?> GetDefComponentsWithDefIDs<V>(List<string>? inDefIDs, bool inShowErrors = false) where V : class =>
        [.. GetDefsWithDefIDs(inDefIDs, inShowErrors).Select(def => def.GetComponent<V>())];

    public static List<string> GetDefIDs() => [.. instance.OrNull()?.GetAllDefIDs().Select(entry => entry.DefID) ?? []];

    [NotYetUsed("For tools that list definitions.")]
    public static List<string> GetDefNames() => [.. AllDefs.Select(def => def.defName)];
}
