using FilePath = System.IO.Path;

public partial class CoreChartDataManager
{
    /// <summary>A row of a chart's table.</summary>
    public class DBSqlTableEntry
    {
        public string defId { get; set; } = "";
        public string template { get; set; } = "";
        public string data { get; set; } = "";
    }

    /// <summary>A definition database: its version, its address on the content server and its cached file.</summary>
    /// <param name="manager">Has the keys to unscramble rows.</param>
    /// <param name="parentChartDataObject">One of the charts in the database. It tells the database's name.</param>
    public partial class DBEntry(CoreChartDataManager manager, ChartDataObject parentChartDataObject)
    {
        /// <summary>The hash of the version in use.</summary>
        public string currentHash = "";

        /// <summary>The hash before the content server was last asked.</summary>
        public string previousHash = "";

        public ChartDataObject parentChartDataObject { get; } = parentChartDataObject;

        private string Name => parentChartDataObject.DatabaseName;
        private string Stem => parentChartDataObject.DatabaseFilenameNoExtension;

        public bool HashIsValid => !string.IsNullOrEmpty(currentHash);
        public bool HashChanged => currentHash != previousHash;
        public bool HashIsReset => currentHash?.StartsWith("RESET", StringComparison.Ordinal) == true;

        private string CachedHashKey => "Hash_" + Name;

        /// <summary>The hash of the cached file, kept across restarts; "-1" if there is none.</summary>
        public string CachedHash
        {
            get => Preferences.GetText(CachedHashKey, "-1");
            set => Preferences.Set(CachedHashKey, value);
        }

        public string HashFileURL => ChartBaseURL + parentChartDataObject.DatabaseHashFilename;

        public string DBFileURL => CoreGlobalSettingsManager.coreInstance.Exists() && CoreGlobalSettingsManager.coreInstance.ChartsAndBundlesHashed
            ? $"{ChartBaseURL}{Stem}.{currentHash}.db"
            : ChartBaseURL + parentChartDataObject.DatabaseFilename;

        public string? DBFileCachedFilename => CachedName(".db");
        public string? DBFileCachedTempFilename => CachedName(".tempdb");
        public string? DBFileCachedPath => PathOf(DBFileCachedFilename);
        public string? DBFileCachedTempPath => PathOf(DBFileCachedTempFilename);

        private string? CachedName(string extension)
        {
            if (HashIsValid)
                return $"{Stem}.{currentHash}{extension}";
            manager.LogError($"Attempted to get hashed filename for db with null hash: {HashFileURL}");
            return null;
        }

        private static string? PathOf(string? file) => file is null ? null : FilePath.Combine(ChartCacheFolderPath, file);

        public bool IsDBFileCached => File.Exists(DBFileCachedPath);

        public void ClearCachedDBFile()
        {
            if (DBFileCachedPath is { } path)
                File.Delete(path);
        }
    }
}
