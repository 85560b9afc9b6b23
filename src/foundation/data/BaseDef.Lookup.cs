using System.Text.Json;

// Looks up defs by id alone, without knowing their chart.
public partial class BaseDef
{
    private static Dictionary<string, ChartDataObject>? _defIDToChart;
    private static Dictionary<string, List<string>>? _templateToDefIDs;

    /// <summary>
    /// The chart of each id. If several charts hold an id, the last one counts. Built from the ids alone, without parsing defs.
    /// </summary>
    public static Dictionary<string, ChartDataObject> DefIDToChart => _defIDToChart ?? Index().Charts;

    /// <summary>The ids of the defs made from each template, by the template's name.</summary>
    public static Dictionary<string, List<string>> TemplateToDefIDs => _templateToDefIDs ?? Index().Templates;

    private static (Dictionary<string, ChartDataObject> Charts, Dictionary<string, List<string>> Templates) Index()
    {
        var charts = new Dictionary<string, ChartDataObject>();
        var templates = new Dictionary<string, List<string>>();
        // Labels may ask for texts before the databases are loaded. Nothing is cached then.
        if (CoreChartDataManager.coreInstance.OrNull() is not { AreChartsLive: true } manager)
            return (charts, templates);
        foreach (var chart in manager.ChartDataObjects)
        {
            foreach (var (id, template) in chart.GetAllDefIDs())
            {
                charts[id] = chart;
                if (template.Length == 0)
                    continue;
                if (!templates.TryGetValue(template, out var ids))
                    templates.Add(template, ids = []);
                ids.Add(id);
            }
        }
        return (_defIDToChart = charts, _templateToDefIDs = templates);
    }

    /// <summary>Forgets which chart holds which def. The next look-up builds the index again.</summary>
    public static void ClearDefCache() => (_defIDToChart, _templateToDefIDs) = (null, null);

    public static BaseDef? GetDef(string? inDefID, bool inShowErrors = false) =>
        inDefID is not null && DefIDToChart.TryGetValue(inDefID, out var chart) && chart.Exists() ? chart.GetDef(inDefID, inShowErrors) : null;

    /// <summary>The defs in the order of their ids. Ids without a def are left out.</summary>
    public static List<BaseDef> GetDefs(List<string>? inDefIDs, bool inShowErrors = false) =>
        [.. (inDefIDs ?? []).Select(id => GetDef(id, inShowErrors)).OfType<BaseDef>()];

    public static T? GetDefComponent<T>(string? inDefID, bool inShowErrors = false) where T : class =>
        GetDef(inDefID, inShowErrors)?.GetComponent<T>();

    [NotYetUsed("The game asks definition by definition, with GetDefComponent.")]
    public static List<T> GetDefComponents<T>(List<string>? inDefIDs, bool inShowErrors = false) where T : class =>
        [.. (inDefIDs ?? []).Select(id => GetDefComponent<T>(id, inShowErrors)).OfType<T>()];

    /// <summary>The ids of all defs made from a template; null if there are none.</summary>
    [NotYetUsed("For tools that list definitions. The game asks their chart.")]
    public static List<string>? GetAllDefIDsWithTemplate<T>() => TemplateToDefIDs.GetValueOrDefault(typeof(T).Name);

    [NotYetUsed("For tools that list definitions. The game asks their chart.")]
    public static List<BaseDef>? GetAllDefsWithTemplate<T>() => GetAllDefIDsWithTemplate<T>() is { } ids ? GetDefs(ids) : null;

    public static bool isValidDefID(string? id) => !string.IsNullOrEmpty(id) && id != "-1";
    public static bool IsValidBundleID(string? id) => isValidDefID(id);

    /// <summary>Reads the short form of a def that items carry in their JSON: id and name, no components.</summary>
    [NotYetUsed("For items that carry their definition with them.")]
    public static BaseDef FromJson(JsonElement data) => new()
    {
        defID = data.GetProperty("defID").GetString() ?? "-1",
        defName = data.GetProperty("defName").GetString() ?? "-1",
    };
}
