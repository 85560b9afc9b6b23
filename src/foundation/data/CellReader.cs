/// <summary>
/// Reads values from the cells of a row by column name. A missing column gives a default: "Missing", -1, false or an empty value.
/// </summary>
public abstract class CellReader
{
    /// <summary>The text of a cell. Null if the column is missing.</summary>
    protected abstract string? Cell(string column);

    public string LoadString(string column, string inDefault = "Missing") => Cell(column) ?? inDefault;

    /// <summary>A hexadecimal number.</summary>
    [NotYetUsed("No column of the content has such values yet.")]
    public long LoadLong(string column) => Cell(column) is { } text ? NumUtil.FromHex(text) : -1;

    public bool LoadBool(string column, bool inDefault = false) => Cell(column) is { } text ? ChartCell.Bool(text) : inDefault;

    /// <summary>A missing colour is magenta, so that the mistake is seen.</summary>
    [NotYetUsed("No column of the content has such values yet.")]
    public Color LoadColor(string column) => Cell(column) is { } text ? LoadColorAsString(text) : new Color(1, 0, 1);

    public static Color LoadColorAsString(string text) => ChartCell.ColorOf(text);

    [NotYetUsed("No column of the content has such values yet.")]
    public Vector2 LoadVector2(string column) => Cell(column) is { } text ? new Vector2(ChartCell.Numbers(column, text, 2)) : default;

    [NotYetUsed("No column of the content has such values yet.")]
    public Vector3 LoadVector3(string column) => Cell(column) is { } text ? new Vector3(ChartCell.Numbers(column, text, 3)) : default;

    public List<string>? LoadStringList(string column, bool isDynamic = false) => LoadStringList(column, '&', isDynamic);

    public List<string>? LoadStringList(string column, char separator, bool isDynamic = false) =>
        Cell(column) is { } text ? ChartCell.Texts(text, separator, isDynamic) : null;

    [NotYetUsed("No column of the content has such values yet.")]
    public List<List<string>> LoadColorRefList(string column) => Cell(column) is { } text ? ChartCell.ColorRefs(text) : [];
}
