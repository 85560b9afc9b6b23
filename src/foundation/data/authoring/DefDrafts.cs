using System.Text.Json;
using System.Text.Json.Nodes;

/// <summary>An edit that was not sent yet, with the state from which it began.</summary>
public sealed class DefDraft
{
    public string chart = "", id = "", name = "", originalName = "", data = "", originalData = "";
    public bool isDeleted;

    public DefDraft() { }

    internal DefDraft(PropertyEditor.DefEntry entry)
    {
        (chart, id, isDeleted) = (entry.parentChart.name, entry.defID, entry.MarkForDelete);
        (name, originalName, data, originalData) = (entry.DefName, entry.OriginalDefName, entry.DataJSON, entry.OriginalDataJSON);
    }
}

/// <summary>
/// Keeps edits on the disk until they are sent, so that they survive the end of the program. When they come back, they are joined with what
/// others have changed meanwhile.
/// </summary>
public static class DefDrafts
{
    private static readonly JsonSerializerOptions _fields = new() { IncludeFields = true };

    /// <summary>Something was edited since the last <see cref="Save"/>.</summary>
    public static bool HaveChanged { get; set; }

    private static string PathOf(PropertyEditor.Project project) =>
        Path.Combine(PropertyEditor.PropertyChartCacheFolderPath, $"drafts-{project.projID}.json");

    public static void Save(PropertyEditor.Project project)
    {
        HaveChanged = false;
        var drafts = project.Charts.Where(static chart => chart.commitable).SelectMany(static chart => chart.defEntries)
            .Where(static entry => entry.IsDirty).Select(static entry => new DefDraft(entry)).ToList();
        try
        {
            if (drafts.Count > 0)
                SafeFile.Write(PathOf(project), JsonSerializer.SerializeToUtf8Bytes(drafts, _fields));
            else
                File.Delete(PathOf(project));
        }
        catch (Exception problem) when (problem is IOException or UnauthorizedAccessException)
        {
            Dbg.LogError($"Edits of definitions could not be kept: {problem.Message} Send them before you close the game.");
        }
    }

    /// <summary>Makes the stored edits again, except for definitions that are being edited.</summary>
    public static void Restore(PropertyEditor.Project project)
    {
        if (!File.Exists(PathOf(project)))
            return;
        try
        {
            foreach (var draft in JsonSerializer.Deserialize<List<DefDraft>>(File.ReadAllBytes(PathOf(project)), _fields) ?? [])
            {
                if (project.GetChart(draft.chart) is { commitable: true } chart && chart.GetDefEntry(draft.id) is not { IsDirty: true })
                    Apply(draft, chart);
            }
        }
        catch (Exception problem) when (problem is IOException or JsonException)
        {
            Dbg.LogError($"The edits in \"{PathOf(project)}\" can't be read: {problem.Message}");
        }
    }

    internal static void Apply(DefDraft draft, PropertyEditor.Chart chart)
    {
        var conflicts = new List<string>();
        if (chart.GetDefEntry(draft.id) is not { } entry)
        {
            // The developer decides whether to write it anew.
            entry = new PropertyEditor.DefEntry(chart, new DataJSONGAXResponseReplyDefRecord
            {
                _id = uint.Parse(draft.id), DefName = draft.originalName, DataJSON = draft.originalData,
            });
            entry.RebuildFromDataJSON();
            chart.Add(entry);
            conflicts.Add("Somebody has deleted this definition.");
        }
        string theirs = entry.DataJSON;
        if (draft.data != draft.originalData && JsonMerge.Merge(Parse(draft.originalData), Parse(draft.data), Parse(theirs), conflicts) is { } merged)
        {
            entry.DataJSON = merged.ToJsonString();
            if (!entry.RebuildFromDataJSON())
            {
                entry.DataJSON = theirs;
                entry.RebuildFromDataJSON();
            }
            entry.MapComponentsToTemplate();
        }
        if (draft.name != draft.originalName)
        {
            if (entry.DefName != draft.originalName && entry.DefName != draft.name)
                conflicts.Add($"Name: {entry.DefName}");
            entry.DefName = draft.name;
        }
        entry.IsDirty = true;
        if (draft.isDeleted)
            entry.MarkForDelete = true;
        entry.Conflicts = conflicts;
    }

    private static JsonNode? Parse(string json) => json.Length > 0 ? JsonNode.Parse(json) : null;
}
