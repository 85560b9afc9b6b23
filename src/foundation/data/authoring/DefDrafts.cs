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

    private static string PathOf(PropertyEditor.Project project, int tool) =>
        Path.Combine(PropertyEditor.PropertyChartCacheFolderPath, $"drafts-{project.projID}-{tool}.json");

    /// <returns>False if the edits could not be written.</returns>
    public static bool Save(PropertyEditor.Project project)
    {
        HaveChanged = false;
        var drafts = project.Charts.Where(static chart => chart.commitable).SelectMany(static chart => chart.defEntries)
            .Where(static entry => entry.IsDirty).Select(static entry => new DefDraft(entry)).ToList();
        try
        {
            if (drafts.Count > 0)
                SafeFile.Write(PathOf(project, OpenTool.Number), JsonSerializer.SerializeToUtf8Bytes(drafts, _fields));
            else
                File.Delete(PathOf(project, OpenTool.Number));
            return true;
        }
        catch (Exception problem) when (problem is IOException or UnauthorizedAccessException)
        {
            Dbg.LogError($"Edits of definitions could not be kept: {problem.Message} Send them before you close the game.");
            return false;
        }
    }

    /// <summary>
    /// Makes the stored edits again, except for definitions that are being edited. Also takes over the edits of tools that have ended, but not
    /// those of other games that are running.
    /// </summary>
    public static void Restore(PropertyEditor.Project project)
    {
        int own = OpenTool.Number;
        Restore(project, own);
        for (int tool = 0; tool < OpenTool.MostTools; tool++)
        {
            if (tool == own || !File.Exists(PathOf(project, tool)) || !OpenTool.HasEnded(tool) || !Restore(project, tool) || !Save(project))
                continue;
            File.Delete(PathOf(project, tool));
        }
    }

    private static bool Restore(PropertyEditor.Project project, int tool)
    {
        string path = PathOf(project, tool);
        if (!File.Exists(path))
            return true;
        try
        {
            foreach (var draft in JsonSerializer.Deserialize<List<DefDraft>>(File.ReadAllBytes(path), _fields) ?? [])
            {
                if (project.GetChart(draft.chart) is { commitable: true } chart
                    && (tool != OpenTool.Number || chart.GetDefEntry(draft.id) is not { IsDirty: true }))
                    Apply(draft, chart);
            }
            return true;
        }
        catch (Exception problem) when (problem is IOException or JsonException)
        {
            Dbg.LogError($"The edits in \"{path}\" can't be read: {problem.Message}");
            return false;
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
        bool isEdited = draft.isDeleted || entry.DefName != entry.OriginalDefName || !JsonNode.DeepEquals(Parse(entry.DataJSON), Parse(theirs));
        if (isEdited && entry.IsWrongFormat)
            entry.KeepEdit();
        entry.Conflicts = conflicts;
    }

    private static JsonNode? Parse(string json) => json.Length > 0 ? JsonNode.Parse(json) : null;
}
