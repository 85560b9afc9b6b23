using System.Reflection;

/// <summary>Keeps the definition databases current and answers for their charts.</summary>
public partial class CoreChartDataManager : CoreManagerBase<CoreChartDataManager>
{
    public ManifestChartData manifestChartData;
    public GlobalChartData globalChartData;
    public DebugChartData debugChartData;
    public URLChartData urlChartData;
    public AnalyticsChartData analyticsChartData;
    public SystemLocalizationChartData systemLocalizationChartData;
    public LocalizationChartData localizationChartData;
    public ListChartData listChartData;
    public LevelOverrideChartData levelOverrideChartData;
    public LevelChartData levelChartData;
    public ImageChartData imageChartData;

    /// <summary>The same that the databases were written with.</summary>
    [Authored] private ChartKeys _keys;

    private List<FieldInfo>? _fields;
    private Dictionary<string, DBEntry>? _dbEntries;

    /// <summary>The fields that hold charts, those of the game's own class first.</summary>
    private List<FieldInfo> ChartFields
    {
        get
        {
            if (_fields is not null)
                return _fields;
            _fields = [];
            for (var type = GetType(); type != typeof(ManagerBase); type = type!.BaseType)
            {
                _fields.AddRange(type!.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.DeclaredOnly)
                    .Where(slot => slot.FieldType.IsAssignableTo(typeof(ChartDataObject))).OrderBy(slot => slot.MetadataToken));
            }
            return _fields;
        }
    }

    public IEnumerable<ChartDataObject> ChartDataObjects => ChartFields.Select(slot => (ChartDataObject?)slot.GetValue(this)).Where(chart => chart.Exists())!;

    /// <summary>One for each file, by the name of the database.</summary>
    public Dictionary<string, DBEntry> DBEntries
    {
        get
        {
            if (_dbEntries is not null)
                return _dbEntries;
            _dbEntries = [];
            foreach (var chart in ChartDataObjects)
                _dbEntries.TryAdd(chart.DatabaseName, new DBEntry(this, chart));
            return _dbEntries;
        }
    }

    // --- Life ---------------------------------------------------------------------------------------------------

    /// <summary>Defs can be looked up.</summary>
    public bool AreChartsLive { get; private set; }

    /// <summary>Replaces every chart by a fresh copy, which its class's static look-ups use from then on.</summary>
    public void SetChartObjectInstances()
    {
        foreach (var slot in ChartFields)
        {
            if (slot.GetValue(this) is not ChartDataObject chart || !chart.Exists())
                continue;
            var live = chart.Copy(SceneObject);
            live.Name = chart.GetType().FullName!;
            chart.SceneObject.Destroy();
            slot.SetValue(this, live);
            live.DBEntry = DBEntries[live.DatabaseName];
            live.SetInstance();
        }
        AreChartsLive = true;
        BaseDef.ClearDefCache();
        Label.RefreshTexts();
    }

    /// <summary>Forgets all defs; one chart that fails does not keep the others from it.</summary>
    public void ClearAllCharts()
    {
        foreach (var chart in ChartDataObjects)
        {
            try
            {
                chart.ClearParsedDefs();
            }
            catch (Exception exception)
            {
                Dbg.LogException(exception);
            }
        }
    }

    public override void Deinit()
    {
        AreChartsLive = false;
        BaseDef.ClearDefCache();
        foreach (var chart in ChartDataObjects)
            chart.UnsetInstance();
    }

    public override void MOnDestroy()
    {
        Deinit();
        foreach (var chart in ChartDataObjects)
            chart.isReloaded = false;
        foreach (var entry in _dbEntries?.Values.ToArray() ?? [])
            entry.CloseConnection();
    }

    // --- Defs of charts that are known by name or class only ----------------------------------------------------

    private static ChartDataObject? FindChart(Func<ChartDataObject, bool> match) => coreInstance.Exists() ? coreInstance.ChartDataObjects.FirstOrDefault(match) : null;

    private static ChartDataObject? FindChart(string name, string defID)
    {
        var chart = FindChart(chart => chart.GetType().Name == name);
        if (!chart.Exists())
            Dbg.MLogError<CoreChartDataManager>($"Unable to find {defID} in chart {name}");
        return chart;
    }

    /// <param name="inChartName">The chart's class: "ShopChartData".</param>
    public static T? GenericGetDefWithDefID<T>(string inChartName, string inDefID) where T : BaseDef => FindChart(inChartName, inDefID).OrNull()?.GetDef(inDefID, true) as T;

    public static T? GenericGetDefWithDefID<T>(Type inChartType, string inDefID) where T : BaseDef =>
        FindChart(chart => chart.GetType() == inChartType).OrNull()?.GetDef(inDefID, true) as T;

    public static List<T> GenericGetDefsWithDefIDs<T>(string inChartName, List<string> inDefIDs) where T : BaseDef =>
        [.. FindChart(chart => chart.GetType().Name == inChartName).OrNull()?.GetDefs(inDefIDs, true).OfType<T>() ?? []];

    public static List<T> GenericGetDefsWithDefIDs<T>(Type inChartType, List<string> inDefIDs) where T : BaseDef =>
        [.. FindChart(chart => chart.GetType() == inChartType).OrNull()?.GetDefs(inDefIDs, true).OfType<T>() ?? []];

    /// <param name="inChartName">The chart's class without "ChartData": "Level".</param>
    public static BundledDef? GenericGetBundledDefWithDefID(string inChartName, string inDefID) => GenericGetDefWithDefID<BundledDef>(inChartName + "ChartData", inDefID);
}
