using Microsoft.Data.Sqlite;

namespace Tamsel.Server;

/// <summary>
/// Everything that outlives the server, in one SQLite file. Used only within a <see cref="Turns">turn</see>, which is one
/// transaction.
/// </summary>
[ServerPart]
internal sealed partial class Store : IDisposable
{
    private readonly SqliteConnection _database;
    private readonly Dictionary<string, SqliteCommand> _commands = [];
    private SqliteTransaction? _transaction;

    public Store(ServerOptions options)
    {
        string file = Path.Combine(options.DataFolder, "server.db");
        _database = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = file, Pooling = false }.ToString());
        _database.Open();
        PrivateFiles.Protect(file);
        // What was committed stays, also if the machine loses its power.
        Run("PRAGMA journal_mode = WAL");
        Run("PRAGMA synchronous = FULL");
        Run("PRAGMA foreign_keys = ON");
        BringUpToDate();
    }

    // --- Statements: values travel beside the text, in the order of their question marks ------------------------

    /// <returns>How many rows changed.</returns>
    public int Run(string sql, params ReadOnlySpan<object?> values) => Prepare(sql, values).ExecuteNonQuery();

    public List<T> List<T>(string sql, Func<SqliteDataReader, T> read, params ReadOnlySpan<object?> values)
    {
        var rows = new List<T>();
        using var reader = Prepare(sql, values).ExecuteReader();
        while (reader.Read())
            rows.Add(read(reader));
        return rows;
    }

    public T? First<T>(string sql, Func<SqliteDataReader, T> read, params ReadOnlySpan<object?> values)
    {
        using var reader = Prepare(sql, values).ExecuteReader();
        return reader.Read() ? read(reader) : default;
    }

    private SqliteCommand Prepare(string sql, ReadOnlySpan<object?> values)
    {
        if (!_commands.TryGetValue(sql, out var command))
        {
            _commands[sql] = command = _database.CreateCommand();
            // SQLite's own numbered places: the library knows only names.
            int places = 0;
            command.CommandText = string.Concat(sql.Split('?').Select((part, i) => i == 0 ? part : $"$p{++places}{part}"));
            for (int i = 1; i <= places; i++)
                command.Parameters.Add(new SqliteParameter { ParameterName = $"$p{i}" });
        }
        if (values.Length != command.Parameters.Count)
            throw new ArgumentException($"{command.Parameters.Count} values belong to: {sql}");
        command.Transaction = _transaction;
        for (int i = 0; i < values.Length; i++)
            command.Parameters[i].Value = values[i] ?? DBNull.Value;
        return command;
    }

    // --- Transactions -------------------------------------------------------------------------------------------

    internal void Begin() => _transaction = _database.BeginTransaction(deferred: true);

    internal void End(bool keep)
    {
        using var transaction = _transaction;
        _transaction = null;
        if (keep)
            transaction?.Commit();
    }

    public void Dispose()
    {
        foreach (var command in _commands.Values)
            command.Dispose();
        _database.Dispose();
    }
}
