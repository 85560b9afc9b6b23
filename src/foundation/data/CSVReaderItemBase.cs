/// <summary>
/// Base of records read from a line of a CSV sheet by column name.
/// </summary>
[NotYetUsed("For authoring tools that read CSV sheets. The game reads databases.")]
public class CSVReaderItemBase : CellReader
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

    protected override string? Cell(string column) => columnNameIndex.TryGetValue(column, out int index) ? dataArray[index] : null;

    /// <summary>-1 for a missing column and for the text "manual".</summary>
    public int LoadInt(string column) => Cell(column) is { } text and not "manual" ? ChartCell.Int(text) : -1;

    public float LoadFloat(string column) => Cell(column) is { } text ? ChartCell.Float(text) : -1;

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
[NotYetUsed("For authoring tools that read CSV sheets. The game reads databases.")]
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
