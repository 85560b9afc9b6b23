/*
 * Opens a database's cached file read-only and answers questions about it. Connection opens and
 * probes the file on first use and keeps it open; a missing or unreadable file gives null and
 * resets the game. The encryption setting is read through that connection, kept, and decides
 * whether Hide, Show and ShowRow change a text or pass it on. CloseConnection forgets both, so it
 * must run before the file is deleted or replaced.
 */
using Microsoft.Data.Sqlite;

public partial class CoreChartDataManager
{
    // The connection to the cached file. If the file is damaged, it is deleted and the game restarts, which downloads it
    // again.
    public partial class DBEntry
    {
        private const string EncryptedQuery = "SELECT data FROM DBSettings WHERE defId = 'encrypted'";

        private SqliteConnection? _connection;
        private bool? _isDBFileEncrypted;

        /// <summary>The open database, read-only. Opened when first needed; null if that fails.</summary>
        public SqliteConnection? Connection
        {
            get
            {
                if (_connection is not null)
                    return _connection;
                // Nothing is opened during a reset, so callers must handle null even if the file
                // is cached.
                if (Core.IsResetting)
                    return null;
                string? path = DBFileCachedPath;
                // The path is null while there is no valid hash. File.Exists returns false for
                // null, so this covers that case too.
                if (!File.Exists(path))
                {
                    manager.LogError($"Failed to load uncached DB: {path}");
                    CoreSharedUtils.CoreReset();
                    return null;
                }
                try
                {
                    _connection = Open(path);
                    // SQLite can open a damaged file without an error, so a first query has to
                    // show the damage. A missing DBSettings table fails here as well, an empty one
                    // doesn't.
                    using var probe = _connection.CreateCommand();
                    probe.CommandText = "SELECT * FROM DBSettings LIMIT 1";
                    probe.ExecuteScalar();
                }
                catch (SqliteException exception)
                {
                    Dbg.LogException(exception);
                    manager.LogError($"Failed to load cached DB, possibly corrupted?: {path}");
                    // Must come before the deletion, which an open file can block. It also sets
                    // _connection to null, which the getter then returns.
                    CloseConnection();
                    File.Delete(path);
                    CoreSharedUtils.CoreReset();
                }
                return _connection;
            }
        }

        private static SqliteConnection Open(string path)
        {
            // Without pooling, Dispose really closes the file instead of keeping it open for
            // reuse.
            var settings = new SqliteConnectionStringBuilder { DataSource = path, Mode = SqliteOpenMode.ReadOnly, Pooling = false };
            var connection = new SqliteConnection(settings.ToString());
            try
            {
                connection.Open();
                return connection;
            }
            catch
            {
                connection.Dispose();
                throw;
            }
        }

        public void CloseConnection()
        {
            _connection?.Dispose();
            _connection = null;
            _isDBFileEncrypted = null;
        }

        /// <summary>Whether the cached file can't be opened as a definition database.</summary>
        public bool IsDBFileCorrupt
        {
            get
            {
                try
                {
                    // Uses a connection of its own and leaves _connection as it is. A file that
                    // has the table but no 'encrypted' row gives null without an exception, so it
                    // counts as intact.
                    using var connection = Open(DBFileCachedPath ?? "");
                    using var query = connection.CreateCommand();
                    query.CommandText = EncryptedQuery;
                    query.ExecuteScalar();
                    return false;
                }
                catch (SqliteException exception)
                {
                    Dbg.LogException(exception);
                    manager.LogError($"Failed to connect to DB {DBFileCachedPath}, corrupt...");
                    return true;
                }
            }
        }

        /// <summary>Whether the rows are scrambled. True if the file doesn't say.</summary>
        public bool IsDBFileEncrypted => _isDBFileEncrypted ??= ReadEncrypted();

        private bool ReadEncrypted()
        {
            if (Connection is { } connection)
            {
                using var query = connection.CreateCommand();
                query.CommandText = EncryptedQuery;
                // Only the exact text "true" means encrypted; "True" would give false. No row, a
                // value that isn't text or no connection leads to the default below.
                if (query.ExecuteScalar() is string setting)
                    return setting == "true";
            }
            manager.LogError($"No encrypted DBSettings value found in DB: {DBFileCachedFilename}, defaulting to true");
            return true;
        }

        internal string Hide(string text) => IsDBFileEncrypted ? manager._keys.Hide(text) : text;
        internal string Show(string text) => IsDBFileEncrypted ? manager._keys.Show(text) : text;
        internal string ShowRow(string text, string defID) => IsDBFileEncrypted ? manager._keys.ShowRow(text, defID) : text;
    }
}
