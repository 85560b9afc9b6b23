/*
 * Groups the rows of all charts into SQLite databases, and writes each one plain and, if there are
 * keys, scrambled too. The outer Write gathers the tables that share a file, the inner one decides
 * by a stamp whether that database is still good, and WriteFile fills a new one. The returned
 * states are meant to come back as "before" in the next run, since the comparison of stamps
 * depends on them.
 */
using Microsoft.Data.Sqlite;
using Tamsel.Engine;
using Tamsel.Protocol;

namespace Tamsel.Builder;

/// <summary>
/// Writes the definition databases, each with a file beside it that holds its hash. Every database exists twice: readable, for
/// developers, and scrambled, for players. The names of scrambled files contain the hash.
/// </summary>
internal sealed class ChartDatabases(string content, ChartKeys? keys)
{
    /// <summary>
    /// Part of each stamp, so another value here makes all databases be written again, even with
    /// unchanged rows.
    /// </summary>
    private const string Format = "1";

    internal const string PlainFolder = "charts/plain/";
    internal const string ScrambledFolder = "charts/scrambled/";

    /// <param name="except">A chart whose database isn't written.</param>
    /// <returns>All files that exist now, whether they were written or still good.</returns>
    internal List<ArchiveState> Write(ChartSet charts, List<ArchiveState> before, Type? except = null)
    {
        // A chart without definitions gets an empty group from the lookup, not an exception.
        var rows = charts.Files.SelectMany(file => file.defs).ToLookup(def => def.chart);
        var states = new List<ArchiveState>();
        foreach (var database in ChartClasses.ByName.Values.Where(type => type != except)
            .Select(type => new ChartTable(type, [.. rows[type.FullName!]]))
            .Where(table => table.IsSlot).GroupBy(table => table.File))
            states.AddRange(Write(database.Key, [.. database.OrderBy(table => table.Name, StringComparer.Ordinal)], before));
        return states;
    }

    /// <summary>Writes one database in both forms, unless nothing has changed.</summary>
    internal IEnumerable<ArchiveState> Write(string stem, IReadOnlyList<ChartTable> tables, List<ArchiveState> before)
    {
        // The hidden forms of the stem bring the keys into the stamp, so other keys also lead to
        // new files.
        string stamp = ClassStamps.Hash(Format + keys.OrNull()?.Hide(stem) + keys.OrNull()?.HideRow(stem, "")
            + string.Join('\n', tables.Select(table => table.Stamp)));
        // The dot keeps similar stems apart: "item" finds "item.db" and "item_hash.txt", but not
        // "items.db".
        var known = before.Where(state => Path.GetFileName(state.file).StartsWith(stem + ".", StringComparison.Ordinal)
            || state.file.EndsWith($"/{stem}_hash.txt", StringComparison.Ordinal)).ToList();
        // One missing or outdated file is enough to write all forms again. The count matters
        // because TrueForAll is true for an empty list.
        if (known.Count > 0 && known.TrueForAll(state => state.stamp == stamp && File.Exists(Path.Combine(content, state.file))))
            return known;

        var files = new List<string>();
        foreach (bool scrambled in keys.Exists() ? new[] { false, true } : [false])
        {
            string folder = Path.Combine(content, scrambled ? ScrambledFolder : PlainFolder);
            Directory.CreateDirectory(folder);
            // The final name may need the hash of the finished file, so it is written under
            // another name first. The ending ".new" also keeps it out of the deletion of "*.db"
            // below.
            string made = Path.Combine(folder, stem + ".new");
            WriteFile(made, tables, scrambled ? keys : null);
            string hash = ContentHash.OfFile(made);
            string name = scrambled ? $"{stem}.{hash}.db" : stem + ".db";
            // Scrambled files get a new name with each new hash, so the move would not replace the
            // old ones. This must come before the move, or the new file would be deleted too.
            foreach (string old in scrambled ? Directory.GetFiles(folder, stem + ".*.db") : [])
                File.Delete(old);
            File.Move(made, Path.Combine(folder, name), overwrite: true);
            // No line break at the end: the game makes the text part of a file name.
            File.WriteAllText(Path.Combine(folder, stem + "_hash.txt"), hash);
            string place = scrambled ? ScrambledFolder : PlainFolder;
            files.AddRange([place + name, $"{place}{stem}_hash.txt"]);
        }
        return files.Select(file => new ArchiveState { file = file, stamp = stamp });
    }

    private static void WriteFile(string path, IReadOnlyList<ChartTable> tables, ChartKeys? keys)
    {
        // A file left by a run that broke off would already have these tables, and CREATE TABLE
        // would fail.
        File.Delete(path);
        // Without pooling the file is released on dispose, so the caller can hash and move it.
        using var connection = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = path, Pooling = false }.ToString());
        connection.Open();
        Run("PRAGMA journal_mode = OFF; PRAGMA synchronous = OFF; BEGIN");
        // Stays readable in both forms, so a reader can tell without keys which one it has.
        Fill("DBSettings", [("encrypted", "", keys.Exists() ? "true" : "false")]);
        foreach (var table in tables)
        {
            Fill(table.Name, table.Rows.Select(row => keys.Exists()
                ? (keys.Hide(row.Id), keys.Hide(row.Template), keys.HideRow(row.Data, row.Id))
                : row));
        }
        Run("COMMIT");

        void Run(string statement)
        {
            using var command = connection.CreateCommand();
            command.CommandText = statement;
            command.ExecuteNonQuery();
        }

        void Fill(string table, IEnumerable<(string Id, string Template, string Data)> rows)
        {
            // An id that occurs twice in a table makes the insert throw, before the caller has
            // replaced the earlier database.
            Run($"CREATE TABLE \"{table}\" (defId TEXT PRIMARY KEY NOT NULL, template TEXT NOT NULL, data TEXT NOT NULL)");
            using var insert = connection.CreateCommand();
            insert.CommandText = $"INSERT INTO \"{table}\" VALUES ($id, $template, $data)";
            var id = insert.Parameters.Add("$id", SqliteType.Text);
            var template = insert.Parameters.Add("$template", SqliteType.Text);
            var data = insert.Parameters.Add("$data", SqliteType.Text);
            foreach (var row in rows)
            {
                (id.Value, template.Value, data.Value) = row;
                insert.ExecuteNonQuery();
            }
        }
    }
}
