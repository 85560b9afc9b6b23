using System.Data;
using System.Diagnostics;
using Microsoft.Data.Sqlite;
using Microsoft.Extensions.Logging;
using Microsoft.Win32.SafeHandles;

namespace Tamsel.Server;

/// <summary>
/// Keeps everything that outlives the server in one SQLite file. Only <see cref="Turns">turns</see> may read and change it: each
/// turn is one transaction.
/// </summary>
[ServerPart]
internal sealed partial class Store : IDisposable
{
    private const int ReadOnly = 8, NotWritten = 10, Corrupt = 11, Full = 13, NotOpened = 14, NotADatabase = 26;
    private const string Part = "part";
    private static readonly TimeSpan _checkpointInterval = TimeSpan.FromSeconds(10), _copyInterval = TimeSpan.FromMinutes(10);

    private readonly string _file;
    private readonly SpareCopy _spare;
    private readonly ILogger _logger;
    private readonly SqliteConnection _database;
    private readonly Dictionary<string, SqliteCommand> _commands = [];
    private readonly Lock _checkpointGate = new();
    private SqliteConnection? _checkpoints;
    private Timer? _checkpointTimer;
    private SafeFileHandle? _log;
    private SqliteTransaction? _transaction;

    /// <summary>When the spare copy was last renewed; null if this server has made none yet.</summary>
    private long? _copied;

    public Store(ServerOptions options, ILogger<Store> logger)
    {
        _logger = logger;
        _file = Path.Combine(options.DataFolder, "server.db");
        _spare = new SpareCopy(_file);
        _database = Connect();
        try
        {
            Open();
        }
        catch (SqliteException problem) when (problem.SqliteErrorCode is Corrupt or NotADatabase)
        {
            _database.Dispose();
            if (_spare.Restore() is not { } made)
                throw new DamagedDataException(_file, _spare, problem);
            logger.LogWarning("The server's data was damaged. It continues with the copy of {Made}; the damaged file is kept beside it.", made);
            _database = Connect();
            Open();
        }
        catch (SqliteException problem) when (IsUnwritable(problem))
        {
            _database.Dispose();
            throw Explain(problem);
        }
    }

    /// <summary>Whether the database can't be written, for example because the disk is full.</summary>
    internal static bool IsUnwritable(SqliteException problem) => problem.SqliteErrorCode is ReadOnly or NotWritten or Full or NotOpened;

    /// <summary>Whether nothing can be stored any more. The mistake lies in the file or the disk then, and not in what was asked for.</summary>
    internal static bool IsOutOfOrder(SqliteException problem) => IsUnwritable(problem) || problem.SqliteErrorCode is Corrupt or NotADatabase;

    /// <summary>Says what the server's owner can do.</summary>
    internal IOException Explain(SqliteException problem) =>
        new($"\"{_file}\" can't be written. Free disk space, or allow writing there. {problem.Message}", problem);

    private SqliteConnection Connect() => new(new SqliteConnectionStringBuilder { DataSource = _file, Pooling = false }.ToString());

    private void Open()
    {
        // Without its file, the game would begin anew, and soon replace the copy. To begin anew, players move the whole folder away.
        bool isLost = _spare.Exists && new FileInfo(_file) is not { Exists: true, Length: > 0 };
        _database.Open();
        if (!PrivateFiles.Protect(_file))
            _logger.LogWarning("Other users of this machine may be able to read \"{File}\": its rights can't be changed.", _file);
        if (isLost || !SpareCopy.IsSound(_database))
            throw new SqliteException("The database has lost data.", Corrupt);
        Execute(_database, "PRAGMA journal_mode = WAL");
        // Commits don't wait for the disk: Flush does that for many of them at once.
        Execute(_database, "PRAGMA synchronous = NORMAL");
        // Changes move from the log to the database every few seconds, beside the turns. Only a log of 80 MB makes a turn do it.
        Execute(_database, "PRAGMA wal_autocheckpoint = 20000");
        Execute(_database, "PRAGMA foreign_keys = ON");
        BringUpToDate();
        _checkpointTimer = new Timer(_ => Checkpoint(), null, _checkpointInterval, _checkpointInterval);
    }

    private static void Execute(SqliteConnection connection, string sql)
    {
        using var command = connection.CreateCommand();
        command.CommandText = sql;
        command.ExecuteNonQuery();
    }

    /// <summary>Changes rows. Values stand in the order of the question marks.</summary>
    /// <returns>How many rows changed.</returns>
    public int Run(string sql, params ReadOnlySpan<object?> values)
    {
        HasChanges = true;
        return Prepare(sql, values).ExecuteNonQuery();
    }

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
        // Most turns, such as moves, never need the database.
        _transaction ??= _database.BeginTransaction(deferred: true);
        if (!_commands.TryGetValue(sql, out var command))
        {
            _commands[sql] = command = _database.CreateCommand();
            // The library only knows parameters with names.
            int count = 0;
            command.CommandText = string.Concat(sql.Split('?').Select((part, i) => i == 0 ? part : $"$p{++count}{part}"));
            for (int i = 1; i <= count; i++)
                command.Parameters.Add(new SqliteParameter { ParameterName = $"$p{i}" });
        }
        if (values.Length != command.Parameters.Count)
            throw new ArgumentException($"This statement needs {command.Parameters.Count} values: {sql}");
        command.Transaction = _transaction;
        for (int i = 0; i < values.Length; i++)
            command.Parameters[i].Value = values[i] ?? DBNull.Value;
        return command;
    }

    /// <summary>The current turn has read or changed something.</summary>
    internal bool IsInUse => _transaction is not null;

    /// <summary>The current turn has changed something.</summary>
    internal bool HasChanges { get; private set; }

    /// <summary>Ends the current turn's transaction.</summary>
    /// <param name="keep">False takes all its changes back.</param>
    internal void End(bool keep)
    {
        using var transaction = _transaction;
        (_transaction, HasChanges) = (null, false);
        if (keep)
            transaction?.Commit();
    }

    /// <summary>Begins a part of the current turn that can be taken back alone.</summary>
    /// <returns>False if the turn hasn't used the database before. Taking back the part then takes back all.</returns>
    internal bool BeginPart()
    {
        _transaction?.Save(Part);
        return _transaction is not null;
    }

    /// <param name="isMarked">What <see cref="BeginPart"/> has returned.</param>
    /// <param name="keep">False takes back the changes of the part.</param>
    internal void EndPart(bool isMarked, bool keep)
    {
        if (!isMarked)
        {
            if (!keep)
                End(keep: false);
            return;
        }
        if (!keep)
            _transaction!.Rollback(Part);
        _transaction!.Release(Part);
    }

    /// <summary>Returns once everything that was committed before the call is on the disk. Turns go on meanwhile.</summary>
    internal void Flush()
    {
        _log ??= File.OpenHandle(_file + "-wal", FileMode.Open, FileAccess.ReadWrite, FileShare.ReadWrite | FileShare.Delete);
        RandomAccess.FlushToDisk(_log);
    }

    /// <summary>Called every few seconds. Moves changes from the log to the database, and renews the spare copy now and then.</summary>
    internal void Checkpoint()
    {
        // The last one may still wait for a busy disk.
        if (!_checkpointGate.TryEnter())
            return;
        try
        {
            if (_checkpointTimer is null)
                return;
            _checkpoints ??= Connect();
            // The last attempt to open it may have failed.
            if (_checkpoints.State != ConnectionState.Open)
                _checkpoints.Open();
            Execute(_checkpoints, "PRAGMA wal_checkpoint(PASSIVE)");
            if (_copied is { } last && Stopwatch.GetElapsedTime(last) < _copyInterval)
                return;
            _copied = Stopwatch.GetTimestamp();
            _spare.Renew(_checkpoints);
        }
        catch (Exception problem) when (problem is SqliteException or IOException or UnauthorizedAccessException)
        {
            // Nothing is lost: the changes stay in the log until the next attempt.
            _logger.LogWarning("The server's data could not be tidied up or copied: {Problem}", problem.Message);
        }
        finally
        {
            _checkpointGate.Exit();
        }
    }

    public void Dispose()
    {
        lock (_checkpointGate)
        {
            _checkpointTimer?.Dispose();
            _checkpointTimer = null;
            _checkpoints?.Dispose();
        }
        foreach (var command in _commands.Values)
            command.Dispose();
        _log?.Dispose();
        _database.Dispose();
    }
}
