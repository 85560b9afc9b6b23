/// <summary>A list of texts, or of defs of one chart.</summary>
public class ListDef : BaseDef
{
    public string localizedNameID = "";

    /// <summary>The chart of the refs.</summary>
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

/// <summary>Defs that belong together, as a component.</summary>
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
    public static List<string>? GetStringListWithDefID(string inDefID) => GetDefWithDefID(inDefID, true)?.strings;

    public static List<string>? GetListWithDefID(string inDefID) => GetDefWithDefID(inDefID, true)?.refs;

    public static List<string> GetLocalizedStringsFromListWithDefID(string inListDefID) => [.. (GetListWithDefID(inListDefID) ?? []).Select(LocalizationChartData.GetString)];

    /// <summary>The defs of a list, found by the look-up of their own chart.</summary>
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
