/*
 * Times the first search by component through 10,000 definitions in a newly written SQLite file.
 * Measure creates the manager and its chart, writes the file to the path that the manager's shared
 * entry gives, and only then lets the manager set up its chart objects. The timed part is the
 * search alone; afterwards the connection is closed and the cached file cleared.
 */
using System.Diagnostics;
using Microsoft.Data.Sqlite;

namespace Tamsel.Benchmarks;

/// <summary>Reads all definitions of a database with all their components, as the first search through all items does.</summary>
internal sealed class Definitions : Row
{
    private const int Defs = 10_000;

    internal override string What => "10,000 definitions, first read";
    internal override string Against => "a second";
    internal override double Aim => 1;

    internal override (double Result, string Details) Measure()
    {
        var manager = new SceneObject("ChartDataManager").Add<ChartDataManager>();
        manager.craftableItemChartData = new SceneObject("Items", manager.SceneObject).Add<CraftableItemChartData>();
        CoreChartDataManager.coreInstance = manager;
        var entry = manager.DBEntries["charts_shared"];
        entry.currentHash = "benchmark";
        WriteDatabase(entry.DBFileCachedPath!);
        manager.SetChartObjectInstances();

        long start = Stopwatch.GetTimestamp();
        // Count goes through the whole result, so no reading is put off until after the clock has
        // stopped.
        int count = CraftableItemChartData.GetDefsWithComponent<RarityDefComponent>().Count();
        double seconds = Stopwatch.GetElapsedTime(start).TotalSeconds;
        entry.CloseConnection();
        entry.ClearCachedDBFile();
        // A search that finds too few would look fast. The exception makes the row count as
        // missed, since its result stays NaN.
        return count == Defs ? (seconds, $"{seconds / Defs * 1e6:0.0} µs each")
            : throw new InvalidOperationException($"Only {count} definitions were read.");
    }

    private static void WriteDatabase(string path)
    {
        // A file left by an earlier run would make CREATE TABLE fail.
        File.Delete(path);
        // Without pooling, disposing the connection really closes the file instead of keeping it
        // open for reuse.
        using var connection = new SqliteConnection($"Data Source={path};Pooling=False");
        connection.Open();
        using var command = connection.CreateCommand();
        // BEGIN puts all the inserts into one transaction; otherwise SQLite would commit each row
        // separately, which is far slower.
        command.CommandText = """
            CREATE TABLE DBSettings (defId TEXT PRIMARY KEY, template TEXT, data TEXT);
            INSERT INTO DBSettings VALUES ('encrypted', '', 'false');
            CREATE TABLE CraftableItemChart (defId TEXT PRIMARY KEY, template TEXT, data TEXT);
            INSERT INTO CraftableItemChart VALUES ('-100', '', 'DefID,DefName,DataJSON');
            BEGIN
            """;
        command.ExecuteNonQuery();
        command.CommandText = "INSERT INTO CraftableItemChart VALUES ($id, 'ActorClothingTemplate', $data)";
        var (id, data) = (command.Parameters.Add("$id", SqliteType.Text), command.Parameters.Add("$data", SqliteType.Text));
        for (int i = 0; i < Defs; i++)
        {
            DefComponent[] components =
            [
                new ItemDefComponent { itemType = ItemType.Clothing }, new LocalizedNameDefComponent { localizedDefID = $"{i}" },
                new BundleIDDefComponent(),
                new PurchaseableDefComponent(), new RarityDefComponent(), new ColorableDefComponent(),
                new FilterDefComponent { localizedFilterDefIds = ["1", "2"] },
            ];
            // Numbers start at 1, so i = 0 writes definition 1 with the name Hat_0.
            id.Value = $"{i + 1}";
            data.Value = ChartRow.Write([$"{i + 1}", $"Hat_{i}", DefJson.Write("ActorClothingTemplate", components)]);
            command.ExecuteNonQuery();
        }
        // Without this, closing the connection would roll back all the rows.
        command.CommandText = "COMMIT";
        command.ExecuteNonQuery();
    }
}
