/*
 * Reads the built SQLite databases into chart rows, describes them for the authoring tool, and
 * writes new databases that include the changes. ReadCharts feeds both directions: Read turns its
 * rows into AuthoredDefinition objects, while Check and Write pass the content to a
 * DefinitionDraft, which calls ReadCharts itself and merges the changes. The data of a row holds
 * id, name and component JSON in cells 0 to 2, and the chart's own columns from cell 3 on.
 */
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
    /// <summary>
    /// Matches the empty spot between a lowercase and an uppercase letter, so replacing it inserts
    /// a space: "ShopItems" becomes "Shop Items", but "NPCShop" stays whole.
    /// </summary>
    [GeneratedRegex("(?<=[a-z])(?=[A-Z])")] private static partial Regex WordStart { get; }

    public string Version => ClassStamps.OfCode;

    public IReadOnlyList<BuiltChart> Read(string content) => [.. ReadCharts(content).Select(chart =>
    {
        var columns = ChartClasses.ColumnsOf(chart.Type).ToDictionary(static column => column.name, static column => column.separator);
        return new BuiltChart(chart.Name, WordStart.Replace(chart.Name, " "), columns,
            [.. chart.File.defs.Select(def => Describe(chart.Name, def, columns.Keys))]);
    })];

    private static AuthoredDefinition Describe(string chart, ChartDefRow def, IEnumerable<string> columns)
    {
        var cells = CellsOf(def);
        // Column i is in cell i + 3, so the names must keep the order of ChartClasses.ColumnsOf. A
        // row with too few cells throws.
        var values = columns.Select((column, i) => KeyValuePair.Create(column, (JsonNode?)cells[i + 3]));
        return new AuthoredDefinition(chart, def.id, def.name, cells[2].Length > 0 ? DefinitionText.ToTool(cells[2]) : "", new JsonObject(values));
    }

    internal static List<string> CellsOf(ChartDefRow def)
    {
        var cells = new List<string>();
        ChartRow.Read(def.data, cells);
        return cells;
    }

    /// <summary>The charts that clients read, as they are in the built databases.</summary>
    internal static IEnumerable<(string Name, Type Type, ChartFile File)> ReadCharts(string content)
    {
        // The tables without rows only tell the file, name and slot of each chart.
        var tables = ChartClasses.ByName.Where(static chart => chart.Value != typeof(ManifestChartData))
            .Select(static chart => (Name: chart.Key, Type: chart.Value, Table: new ChartTable(chart.Value, [])))
            .Where(static chart => chart.Table.IsSlot);
        foreach (var database in tables.GroupBy(static chart => chart.Table.File))
        {
            string file = Path.Combine(content, ChartDatabases.PlainFolder, database.Key + ".db");
            // Read-only mode makes a missing file fail instead of creating an empty one. Without
            // pooling, disposing the connection really closes the file.
            using var connection = new SqliteConnection(
                new SqliteConnectionStringBuilder { DataSource = file, Mode = SqliteOpenMode.ReadOnly, Pooling = false }.ToString());
            connection.Open();
            // Runs only as the caller enumerates, with the connection open in between. ReadRows
            // returns a full list, so the rows outlive it.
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
            (row.name, row.source) = (CellsOf(row)[1], row.id);
            rows.Add(row);
        }
        return rows;
    }

    public IReadOnlyList<DefinitionProblem> Check(string content, IReadOnlyList<AuthoredDefinition> changes) =>
        new DefinitionDraft(content, changes).Problems;

    public IReadOnlyList<DefinitionProblem> Write(string content, string folder, IReadOnlyList<AuthoredDefinition> changes)
    {
        // The constructor has already dropped unusable changes, so the rest is written even if
        // problems are returned.
        var draft = new DefinitionDraft(content, changes);
        WorldFile.Write(folder, draft.Facts);
        // The list of bundles belongs to the built bundles.
        new ChartDatabases(folder, null).Write(draft.Definitions, [], except: typeof(ManifestChartData));
        return draft.Problems;
    }
}
