using System.Text;
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;
using Microsoft.Data.Sqlite;
using Tamsel.Engine;
using Tamsel.Protocol;

namespace Tamsel.Builder;

/// <summary>
/// Lets people who use the authoring tool change definitions without the sources in "assets". It reads the built databases, and writes
/// new ones with the changes, after the same checks.
/// </summary>
public sealed partial class DefinitionFiles : IDefinitionFiles
{
    private const string NoValue = "-1";

    [GeneratedRegex("(?<=[a-z])(?=[A-Z])")] private static partial Regex WordStart { get; }

    public IReadOnlyList<BuiltChart> Read(string content) => [.. ReadCharts(content).Select(chart =>
    {
        var columns = ChartClasses.ColumnsOf(chart.Type).ToDictionary(static column => column.name, static column => column.separator);
        return new BuiltChart(chart.Name, WordStart.Replace(chart.Name, " "), columns,
            [.. chart.File.defs.Select(def => Describe(chart.Name, def, columns.Keys))]);
    })];

    private static AuthoredDefinition Describe(string chart, ChartDefRow def, IEnumerable<string> columns)
    {
        var cells = CellsOf(def);
        var values = columns.Select((column, i) => KeyValuePair.Create(column, (JsonNode?)cells[i + 3]));
        return new AuthoredDefinition(chart, def.id, def.name, cells[2].Length > 0 ? DefinitionText.ToTool(cells[2]) : "", new JsonObject(values));
    }

    private static List<string> CellsOf(ChartDefRow def)
    {
        var cells = new List<string>();
        ChartRow.Read(def.data, cells);
        return cells;
    }

    /// <summary>The charts that clients read, as they are in the built databases.</summary>
    private static IEnumerable<(string Name, Type Type, ChartFile File)> ReadCharts(string content)
    {
        var tables = ChartClasses.ByName.Where(static chart => chart.Value != typeof(ManifestChartData))
            .Select(static chart => (Name: chart.Key, Type: chart.Value, Table: new ChartTable(chart.Value, [])))
            .Where(static chart => chart.Table.IsSlot);
        foreach (var database in tables.GroupBy(static chart => chart.Table.File))
        {
            string file = Path.Combine(content, ChartDatabases.PlainFolder, database.Key + ".db");
            using var connection = new SqliteConnection(
                new SqliteConnectionStringBuilder { DataSource = file, Mode = SqliteOpenMode.ReadOnly, Pooling = false }.ToString());
            connection.Open();
            foreach (var (name, type, table) in database.OrderBy(static chart => chart.Name, StringComparer.Ordinal))
                yield return (name, type, new ChartFile { chart = type.FullName!, defs = ReadRows(connection, table.Name, type.FullName!) });
        }
    }

    private static List<ChartDefRow> ReadRows(SqliteConnection connection, string table, string chart)
    {
        using var query = connection.CreateCommand();
        query.CommandText = $"SELECT defId, template, data FROM \"{table}\" WHERE defId <> '{ChartTable.HeaderId}'";
        using var reader = query.ExecuteReader();
        var rows = new List<ChartDefRow>();
        while (reader.Read())
        {
            var row = new ChartDefRow { id = reader.GetString(0), template = reader.GetString(1), data = reader.GetString(2), chart = chart };
            row.name = CellsOf(row)[1];
            rows.Add(row);
        }
        return rows;
    }

    public IReadOnlyList<string> Write(string content, string folder, IReadOnlyList<AuthoredDefinition> changes)
    {
        var problems = new Problems();
        var charts = ReadCharts(content).ToList();
        foreach (var change in changes)
        {
            if (charts.Find(chart => chart.Name == change.Chart) is { File: { } file } chart)
                Apply(change, file, chart.Type, problems);
            else
                problems.Add(new Problem("", 0, $"There is no chart \"{change.Chart}\" any more."));
        }
        var definitions = new ChartSet(charts.Select(static chart => chart.File));
        // Nothing may still refer to what was deleted.
        AuthoredDefinition[] removals = [.. changes.Where(static change => change.IsRemoved)];
        if (removals.Length > 0)
            FindReferences(definitions);
        definitions.Check([], [], problems);
        foreach (var removal in removals)
            FindLists(removal, definitions, problems);
        if (removals.Length > 0)
            FindUses(content, removals, problems);
        // Clients would show nothing for a missing bundle.
        var missing = new Problems();
        definitions.CheckAssets([.. BundleList.Read(content).bundles.Select(static bundle => bundle.id)], null, missing);
        if (!problems.HasErrors)
            WorldFile.Check(definitions, problems);
        string[] refusals = [.. problems.Sorted.Where(static problem => !problem.IsWarning).Concat(missing.Sorted)
            .Select(static problem => problem.Message)];
        if (refusals.Length > 0)
            return refusals;

        var facts = JsonNode.Parse(File.ReadAllText(Path.Combine(content, WorldFile.Name)))!.AsObject();
        foreach (var (name, value) in WorldFile.FactsOf(definitions))
            facts[name] = value?.DeepClone();
        WorldFile.UpdateUses(facts["levels"]!.AsObject(), definitions);
        WorldFile.Write(folder, facts);
        // The list of bundles belongs to the built bundles.
        new ChartDatabases(folder, null).Write(definitions, [], except: typeof(ManifestChartData));
        return [];
    }

    private static void FindReferences(ChartSet definitions)
    {
        foreach (var def in definitions.Files.SelectMany(static file => file.defs).Where(static def => def.references.Count == 0))
        {
            if (CellsOf(def)[2] is not { Length: > 0 } json)
                continue;
            foreach (var component in DefinitionText.Read(json).Components)
                ChartReferences.Find(component, def, static _ => { });
            // Only the references were missing: the builder has checked the files.
            def.assets.Clear();
        }
    }

    /// <summary>Lists of mixed definitions, such as the shelves of shops, don't say to which chart their ids belong.</summary>
    private static void FindLists(AuthoredDefinition removal, ChartSet definitions, Problems problems)
    {
        // Rows have backticks in place of double quotes.
        string id = $"`{removal.Id}`";
        foreach (var def in definitions.Files.SelectMany(static file => file.defs)
            .Where(def => def.data.Contains(id) && !def.references.Exists(reference => reference.id == removal.Id)))
            problems.Add(new Problem("", 0, $"\"{def.name}\" still names \"{removal.Name}\" ({removal.Id}), which was deleted."));
    }

    /// <summary>Scenes, windows, layouts and the program's code name definitions, too.</summary>
    private static void FindUses(string content, AuthoredDefinition[] removals, Problems problems)
    {
        var uses = new DefinitionUses(content);
        foreach (var removal in removals)
        {
            if (uses.Of(removal.Id) is { Length: > 0 } places)
            {
                string named = string.Join(", ", places);
                problems.Add(new Problem("", 0, $"\"{removal.Name}\" ({removal.Id}) was deleted, but is still named in {named}."));
            }
        }
    }

    private static void Apply(AuthoredDefinition change, ChartFile file, Type chart, Problems problems)
    {
        int at = file.defs.FindIndex(def => def.id == change.Id);
        var built = at < 0 ? null : file.defs[at];
        if (change.IsRemoved)
        {
            if (built is not null)
                file.defs.RemoveAt(at);
            return;
        }
        var row = new ChartDefRow { id = change.Id, name = change.Name, chart = chart.FullName! };
        var cells = built is null ? null : CellsOf(built);
        string json = "";
        if (change.Data.Length > 0)
        {
            try
            {
                var (template, components) = DefinitionText.ForGame(change.Data, cells?[2] ?? "", built is null);
                row.template = template;
                json = DefJson.Write(template, components).Replace("`", @"\u0060");
                components.ForEach(component => ChartReferences.Find(component, row, static _ => { }));
                foreach (string mistake in components.OfType<LocalizationDefComponent>().SelectMany(LanguageReader.FindWrongValues))
                    problems.Add(new Problem("", 0, $"\"{change.Name}\" ({change.Id}): {mistake}"));
            }
            catch (FormatException problem)
            {
                problems.Add(new Problem("", 0, $"\"{change.Name}\" ({change.Id}): {problem.Message}"));
                return;
            }
        }
        row.data = ChartRow.Write([row.id, row.name, json, .. ChartClasses.ColumnsOf(chart)
            .Select((column, i) => change.Columns[column.name]?.ToString() ?? cells?[i + 3] ?? NoValue)]);
        if (built is null)
            file.defs.Add(row);
        else
            file.defs[at] = row;
    }
}
