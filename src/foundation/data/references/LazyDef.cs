/// <summary>
/// A def that is looked up when first needed. If it is missing, each call looks again.
/// </summary>
[NotYetUsed("For code that asks for the same definition all the time. ChartData finds one quickly enough, and content uses ChartDef.")]
public class LazyDef<T>(string inDefID, Func<string, T?> getFunc) where T : BaseDef
{
    private T? _def;

    public LazyDef(string inDefID, Type inChartType) : this(inDefID, id => CoreChartDataManager.GenericGetDefWithDefID<T>(inChartType, id)) { }

    public string DefID => inDefID;
    public T? Def => _def ??= getFunc(inDefID);

    public static implicit operator T?(LazyDef<T> lazy) => lazy.Def;
    public static implicit operator string(LazyDef<T> lazy) => lazy.DefID;
}

/// <summary>Several defs that are looked up when first needed.</summary>
[NotYetUsed("See LazyDef.")]
public class LazyDefList<T>(List<string> inDefIDs, Func<List<string>, List<T>?> getFunc) where T : BaseDef
{
    private List<T>? _defs;

    public List<string> DefIDs => inDefIDs;
    public List<T>? Defs => _defs ??= getFunc(inDefIDs);

    public static implicit operator List<T>?(LazyDefList<T> lazy) => lazy.Defs;
    public static implicit operator List<string>(LazyDefList<T> lazy) => lazy.DefIDs;
}
