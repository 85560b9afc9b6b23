/*
 * Holds a copy of charts as plain fields that JsonSerializer can write and read. An export is
 * built either from a live project, optionally with a single chart, or from JSON that ToJSON wrote
 * earlier. ToJSON gives the texts as they were at construction, whereas ToCSV goes back to the
 * live definitions through defEntry.
 */
using System.Text.Json;

/// <summary>A chart or a whole project as text that other programs can read and change.</summary>
public class ExportProject
{
    public int ID;
    public string name = "";
    public List<ExportChartEntry> charts = [];

    /// <summary>
    /// IncludeFields is needed because the exported data are public fields, which the serializer
    /// skips by default. The encoder keeps letters such as ü readable instead of escaping them.
    /// </summary>
    private static readonly JsonSerializerOptions _compact = new()
    {
        IncludeFields = true, Encoder = System.Text.Encodings.Web.JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
    };
    /// <summary>
    /// Copies _compact, so it must stay below it: static fields are initialised in the order of the
    /// text.
    /// </summary>
    private static readonly JsonSerializerOptions _pretty = new(_compact) { WriteIndented = true };

    /// <summary>
    /// The serializer picks this constructor when it reads, then sets the fields.
    /// </summary>
    public ExportProject() { }

    public ExportProject(PropertyEditor.Project project, PropertyEditor.Chart chart) : this(project, [chart]) { }
    public ExportProject(PropertyEditor.Project project) : this(project, project.Charts) { }

    private ExportProject(PropertyEditor.Project project, IEnumerable<PropertyEditor.Chart> exported) =>
        (ID, name, charts) = (project.projID, project.name, [.. exported.Select(static chart => new ExportChartEntry(chart))]);

    /// <exception cref="JsonException">The text is no export.</exception>
    public ExportProject(string json)
    {
        var read = JsonSerializer.Deserialize<ExportProject>(json, _compact) ?? throw new JsonException("The text is empty.");
        // An explicit null in the JSON overwrites the initial values of the fields, so "defs":
        // null is refused here, before other code walks the lists.
        if (read.charts is null || read.charts.Exists(static chart => chart?.defs is null || chart.defs.Exists(static def => !IsComplete(def))))
            throw new JsonException("Something that every export has is missing.");
        (ID, name, charts) = (read.ID, read.name, read.charts);
    }

    private static bool IsComplete(ExportDefEntry? def) => def is { defID: not null, defName: not null, dataJSON: not null };

    /// <summary>
    /// Reading takes either layout, as line breaks and indents don't matter to the parser.
    /// </summary>
    public string ToJSON(bool pretty) => JsonSerializer.Serialize(this, pretty ? _pretty : _compact);

    /// <summary>A table with the fields that are meant for it, such as the languages of texts.</summary>
    public string ToCSV() =>
        ChartCsv.Write(charts.SelectMany(static chart => chart.defs).Select(static def => def.defEntry).OfType<PropertyEditor.DefEntry>());
}

public class ExportChartEntry
{
    public string name = "";
    public string label = "";
    public List<ExportDefEntry> defs = [];

    public ExportChartEntry() { }

    internal ExportChartEntry(PropertyEditor.Chart chart) =>
        (name, label, defs) = (chart.name, chart.label, [.. chart.defEntries.Select(static entry => new ExportDefEntry(entry))]);
}

public class ExportDefEntry
{
    /// <summary>
    /// Stays null after reading from JSON. ToCSV skips such definitions, so an export that was read
    /// gives a table with nothing but the line of headers.
    /// </summary>
    [System.Text.Json.Serialization.JsonIgnore] public PropertyEditor.DefEntry? defEntry;
    public string defID = "";
    public string defName = "";
    public string dataJSON = "";

    public ExportDefEntry() { }

    internal ExportDefEntry(PropertyEditor.DefEntry entry) =>
        (defEntry, defID, defName, dataJSON) = (entry, entry.defID, entry.DefName, entry.DataJSON);
}
