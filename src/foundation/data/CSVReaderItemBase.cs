/// <summary>
/// Base of records read from a line of a CSV sheet by column name. Only authoring tools read such sheets; the game reads
/// databases.
/// </summary>
public class CSVReaderItemBase
{
    public Dictionary<string, int> columnNameIndex = [];
    public string[] dataArray = [];

    /// <summary>The sheet's name in <see cref="CSVUniques"/>.</summary>
    public string sheetKey = "";

    public void Init(Dictionary<string, int> inColumnNameIndex, string[] inDataArray)
    {
        columnNameIndex = inColumnNameIndex;
        dataArray = inDataArray;
    }

    public virtual void LoadEntry() { }

    private string? Cell(string column) => columnNameIndex.TryGetValue(column, out int index) ? dataArray[index] : null;

    public string LoadString(string column, string inDefault = "Missing") => Cell(column) ?? inDefault;

    /// <summary>-1 for a missing column and for the text "manual".</summary>
    public int LoadInt(string column) => Cell(column) is { } text and not "manual" ? ChartCell.Int(text) : -1;

    public float LoadFloat(string column) => Cell(column) is { } text ? ChartCell.Float(text) : -1;
    public long LoadLong(string column) => Cell(column) is { } text ? NumUtil.FromHex(text) : -1;
    public bool LoadBool(string column, bool inDefault = false) => Cell(column) is { } text ? ChartCell.Bool(text) : inDefault;

    /// <summary>A date in ticks; 0 if it is missing or unreadable.</summary>
    public long LoadDate(string column)
    {
        if (Cell(column) is not { Length: > 0 } text)
            return 0;
        if (DateTime.TryParse(text, out var date))
            return date.Ticks;
        Dbg.LogError($"Invalid Date Format: {text}");
        return 0;
    }

    public Color LoadColor(string column) => Cell(column) is { } text ? LoadColorAsString(text) : new Color(1, 0, 1);
    public static Color LoadColorAsString(string text) => ChartCell.ColorOf(text);
    public Vector2 LoadVector2(string column) => Cell(column) is { } text ? new Vector2(ChartCell.Numbers(column, text, 2)) : default;
    public Vector3 LoadVector3(string column) => Cell(column) is { } text ? new Vector3(ChartCell.Numbers(column, text, 3)) : default;

    public List<string>? LoadStringList(string column, bool isDynamic = false) => LoadStringList(column, '&', isDynamic);

    public List<string>? LoadStringList(string column, char separator, bool isDynamic = false) =>
        Cell(column) is { } text ? ChartCell.Texts(text, separator, isDynamic) : null;

    public List<List<string>> LoadColorRefList(string column) => Cell(column) is { } text ? ChartCell.ColorRefs(text) : [];

    /// <param name="inChartName">The name of the chart's class, such as "ShopChartData".</param>
    /// <param name="inCategory">The column with the ids.</param>
    public List<T?> LoadGenericDefList<T>(string inChartName, string inCategory) where T : BaseDef =>
        GameLoop.IsRunning
            ? [.. (LoadStringList(inCategory) ?? []).Select(id => CoreChartDataManager.GenericGetDefWithDefID<T>(inChartName, id))]
            : [];

    /// <summary>Reads a list whose first value is the name of the chart's class. The others are ids.</summary>
    public List<T?>? LoadGenericDynamicDefList<T>(string inCategory) where T : BaseDef
    {
        if (!GameLoop.IsRunning)
            return [];
        return LoadStringList(inCategory) is [var chart, .. var ids]
            ? [.. ids.Select(id => CoreChartDataManager.GenericGetDefWithDefID<T>(chart, id))]
            : null;
    }
}

/// <summary>A CSV sheet as text: its column names, and its lines by def id.</summary>
public class CSVReaderOutput
{
    public readonly List<string> headerNames;
    public readonly Dictionary<string, string> defLines = [];

    public CSVReaderOutput(List<string> inHeaderNames, List<string> inKeys, List<string> inValues)
    {
        headerNames = inHeaderNames;
        for (int i = 0; i < inKeys.Count; i++)
            defLines.Add(inKeys[i], inValues[i]);
    }
}
