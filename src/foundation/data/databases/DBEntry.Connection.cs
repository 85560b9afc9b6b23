using Microsoft.Data.Sqlite;

public partial class CoreChartDataManager
{
    // The open file. One that cannot be read is deleted and the game starts over, which downloads it again.
    public partial class DBEntry
    {
        private const string EncryptedQuery = "SELECT data FROM DBSettings WHERE defId = 'encrypted'";

        private SqliteConnection? _connection;
        private bool? _isDBFileEncrypted;

        /// <summary>Opened for reading when it is first needed; none while it cannot be.</summary>
        public SqliteConnection? Connection
        {
            get
            {
                if (_connection is not null)
                    return _connection;
                if (Core.IsResetting)
                    return null;
                string? path = DBFileCachedPath;
                if (!File.Exists(path))
                {
                    manager.LogError($"Failed to load uncached DB: {path}");
                    CoreSharedUtils.CoreReset();
                    return null;
                }
                try
                {
                    _connection = Open(path);
                    using var probe = _connection.CreateCommand();
                    probe.CommandText = "SELECT * FROM DBSettings LIMIT 1";
                    probe.ExecuteScalar();
                }
                catch (SqliteException exception)
                {
                    Dbg.LogException(exception);
                    manager.LogError($"Failed to load cached DB, possibly corrupted?: {path}");
                    CloseConnection();
                    File.Delete(path);
                    CoreSharedUtils.CoreReset();
                }
                return _connection;
            }
        }

        private static SqliteConnection Open(string path)
        {
            var connection = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = path, Mode = SqliteOpenMode.ReadOnly, Pooling = false }.ToString());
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
            (_connection, _isDBFileEncrypted) = (null, null);
        }

        /// <summary>The file does not open as a definition database.</summary>
        public bool IsDBFileCorrupt
        {
            get
            {
                try
                {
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

        // --- Scrambled rows -------------------------------------------------------------------------------------

        /// <summary>A file that does not say counts as scrambled.</summary>
        public bool IsDBFileEncrypted => _isDBFileEncrypted ??= ReadEncrypted();

        private bool ReadEncrypted()
        {
            if (Connection is { } connection)
            {
                using var query = connection.CreateCommand();
                query.CommandText = EncryptedQuery;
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
