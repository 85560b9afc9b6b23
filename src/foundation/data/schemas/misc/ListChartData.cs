/// <summary>A list of texts, or of defs from one chart.</summary>
public class ListDef : BaseDef
{
    public string localizedNameID = "";

    /// <summary>The chart that <see cref="refs"/> belong to; "-1" if there are none.</summary>
    public string refsChart = "-1";
    public List<string> refs = [];
    public List<string> strings = [];

    public override void LoadEntry()
    {
        base.LoadEntry();
        localizedNameID = LoadString("LocalizedNameRef");
        strings = LoadStringList("Strings", '|') ?? [];
        refs = LoadStringList("Refs") ?? [];
        if (refs.Count == 0)
            return;
        refsChart = refs[0];
        refs.RemoveAt(0);
    }
}

/// <summary>A list of defs, as a component.</summary>
[ChartComponent("List")]
public class ListDefComponent : DefComponent
{
    [ChartList] public ChartDefList list = new();

    public List<string> DefIDs => list.DefIDs;
    public List<BaseDef> Defs => list.Defs;
}

[ChartColumn("LocalizedNameRef"), ChartColumn("Refs", '&', listsDefs: true), ChartColumn("Strings", '|')]
public class ListChartData : ChartDataObject<ListDef, ListChartData>
{
    [NotYetUsed("For lists of texts.")]
    public static List<string>? GetStringListWithDefID(string inDefID) => GetDefWithDefID(inDefID, true)?.strings;

    public static List<string>? GetListWithDefID(string inDefID) => GetDefWithDefID(inDefID, true)?.refs;

    [NotYetUsed("For lists of texts.")]
    public static List<string> GetLocalizedStringsFromListWithDefID(string inListDefID) =>
        [.. (GetListWithDefID(inListDefID) ?? []).Select(LocalizationChartData.GetString)];

    /// <summary>The defs of a list. Missing ones are left out with a logged error.</summary>
    /// <param name="find">Looks up a def in its chart.</param>
    /// <param name="inListDefID">The list's id.</param>
    public static List<T> GetGenericListWithDefID<T>(Func<string, T?> find, string inListDefID) where T : BaseDef
    {
        var defs = new List<T>();
        foreach (string id in GetListWithDefID(inListDefID) ?? [])
        {
            if (find(id) is { } def)
                defs.Add(def);
            else
                Dbg.LogError($"Passed in Dictionary does not contain Def with ID: {id} for generic list with ID: {inListDefID}");
        }
        return defs;
    }
}
