/// <summary>
/// Reads the cells of a chart's row by column name. A missing column gives a default: "Missing", -1, false or an empty value.
/// </summary>
public abstract class ParsableDefBase : CellReader
{
    public string parentChartName = "";

    /// <summary>The cells by column name. Null once the components are built, to save memory.</summary>
    public Dictionary<string, string>? headerNameToDataDict;

    public void Load()
    {
        LoadEntry();
        LoadComponents();
        OnLoaded();
    }

    /// <summary>Reads the columns. Classes of defs with more columns override this.</summary>
    public virtual void LoadEntry() { }

    public virtual void LoadComponents() { }

    public virtual void OnLoaded() { }

    protected override string? Cell(string column) => headerNameToDataDict?.GetValueOrDefault(column);

    public int LoadInt(string column) => Cell(column) is { } text ? ChartCell.Int(text) : -1;

    public float LoadFloat(string column, float? inDefault = null) => Cell(column) is { } text ? ChartCell.Float(text) : inDefault ?? -1;

    [NotYetUsed("No column of the content has such values yet.")]
    public DateTime LoadDateTime(string column)
    {
        if (Cell(column) is not { Length: > 0 } text)
            return default;
        if (ChartCell.Date(text) is { } date)
            return date;
        Dbg.LogError($"Invalid Date Format: {text}");
        return default;
    }

    /// <summary>A date in ticks; 0 if it is missing or unreadable.</summary>
    [NotYetUsed("No column of the content has such values yet.")]
    public long LoadDate(string column) => LoadDateTime(column).Ticks;

    [NotYetUsed("No column of the content has such values yet.")]
    public List<(string, int)> LoadTupleListInt(string column) => LoadTupleList(column, static text => int.TryParse(text, out int value) ? value : 0);

    [NotYetUsed("No column of the content has such values yet.")]
    public List<(string, string)> LoadTupleListString(string column) => LoadTupleList(column, static text => text);

    /// <summary>Reads pairs such as "12#3&amp;7#1".</summary>
    /// <param name="column">The column's name.</param>
    /// <param name="inParseFunc">Parses the second half of a pair. Gets an empty text if a pair hasn't exactly two halves.</param>
    [NotYetUsed("No column of the content has such values yet.")]
    public List<(string, T)> LoadTupleList<T>(string column, Func<string, T> inParseFunc)
    {
        if (Cell(column) is not { Length: > 0 } text || text == "-1")
            return [];
        return [.. text.Split('&').Select(part => part.Split('#')).Select(pair => (pair[0], inParseFunc(pair.Length == 2 ? pair[1] : "")))];
    }
}
