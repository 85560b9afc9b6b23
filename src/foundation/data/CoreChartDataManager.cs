using System.Reflection;

/// <summary>Keeps the definition databases up to date and holds the charts that read them.</summary>
public partial class CoreChartDataManager : CoreManagerBase<CoreChartDataManager>
{
    public ManifestChartData? manifestChartData;
    public GlobalChartData? globalChartData;
    public DebugChartData? debugChartData;
    public URLChartData? urlChartData;
    public AnalyticsChartData? analyticsChartData;
    public SystemLocalizationChartData? systemLocalizationChartData;
    public LocalizationChartData? localizationChartData;
    public ListChartData? listChartData;
    public LevelOverrideChartData? levelOverrideChartData;
    public LevelChartData? levelChartData;
    public ImageChartData? imageChartData;

    /// <summary>Unscrambles the rows. Must be the keys that the databases were built with.</summary>
    [Authored] private ChartKeys _keys;

    private List<FieldInfo>? _fields;
    private Dictionary<string, DBEntry>? _dbEntries;

    /// <summary>The fields that hold charts, those of the derived class first.</summary>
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

    public IEnumerable<ChartDataObject> ChartDataObjects =>
        ChartFields.Select(slot => (ChartDataObject?)slot.GetValue(this)).Where(chart => chart.Exists())!;

    /// <summary>The database files, by database name.</summary>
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

    /// <summary>Creates the charts, one for each field.</summary>
    public override void Init()
    {
        foreach (var slot in ChartFields)
        {
            if (slot.GetValue(this) is not ChartDataObject chart || !chart.Exists())
                slot.SetValue(this, new SceneObject(slot.FieldType.Name, SceneObject).Add(slot.FieldType));
        }
    }

    /// <summary>Whether defs can be looked up.</summary>
    public bool AreChartsLive { get; private set; }

    /// <summary>
    /// Puts the charts into use. Each is replaced by a fresh copy, and the static look-ups ask that copy from then on.
    /// </summary>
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

    /// <summary>Empties the caches of all charts. If one fails, the others are still emptied.</summary>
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

    private static ChartDataObject? FindChart(Func<ChartDataObject, bool> match) =>
        coreInstance.Exists() ? coreInstance.ChartDataObjects.FirstOrDefault(match) : null;

    private static ChartDataObject? FindChart(string name, string defID)
    {
        var chart = FindChart(chart => chart.GetType().Name == name);
        if (!chart.Exists())
            Dbg.MLogError<CoreChartDataManager>($"Unable to find {defID} in chart {name}");
        return chart;
    }

    /// <summary>Finds a def whose chart is known only by name. The overloads take the chart's class.</summary>
    /// <param name="inChartName">The name of the chart's class, such as "ShopChartData".</param>
    /// <param name="inDefID">The def's id.</param>
    [NotYetUsed("For tools that know a chart only by name or class.")]
    public static T? GenericGetDefWithDefID<T>(string inChartName, string inDefID) where T : BaseDef =>
        FindChart(inChartName, inDefID).OrNull()?.GetDef(inDefID, true) as T;

    [NotYetUsed("For tools that know a chart only by name or class.")]
    public static T? GenericGetDefWithDefID<T>(Type inChartType, string inDefID) where T : BaseDef =>
        FindChart(chart => chart.GetType() == inChartType).OrNull()?.GetDef(inDefID, true) as T;

    [NotYetUsed("For tools that know a chart only by name or class.")]
    public static List<T> GenericGetDefsWithDefIDs<T>(string inChartName, List<string> inDefIDs) where T : BaseDef =>
        [.. FindChart(chart => chart.GetType().Name == inChartName).OrNull()?.GetDefs(inDefIDs, true).OfType<T>() ?? []];

    [NotYetUsed("For tools that know a chart only by name or class.")]
    public static List<T> GenericGetDefsWithDefIDs<T>(Type inChartType, List<string> inDefIDs) where T : BaseDef =>
        [.. FindChart(chart => chart.GetType() == inChartType).OrNull()?.GetDefs(inDefIDs, true).OfType<T>() ?? []];

    /// <param name="inChartName">The name of the chart's class without "ChartData", such as "Level".</param>
    /// <param name="inDefID">The def's id.</param>
    [NotYetUsed("For tools that know a chart only by name.")]
    public static BundledDef? GenericGetBundledDefWithDefID(string inChartName, string inDefID) =>
        GenericGetDefWithDefID<BundledDef>(inChartName + "ChartData", inDefID);
}
