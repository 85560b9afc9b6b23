using FilePath = System.IO.Path;

public partial class CoreChartDataManager
{
    /// <summary>A row of any table.</summary>
    public class DBSqlTableEntry
    {
        public string defId { get; set; } = "";
        public string template { get; set; } = "";
        public string data { get; set; } = "";
    }

    /// <summary>One database file: its names, and the open file itself.</summary>
    /// <param name="manager">Has the keys of scrambled rows.</param>
    /// <param name="parentChartDataObject">The first chart that lies in it, which gives it its name.</param>
    public partial class DBEntry(CoreChartDataManager manager, ChartDataObject parentChartDataObject)
    {
        /// <summary>The version in use.</summary>
        public string currentHash = "";

        /// <summary>The one before the last question to the content server.</summary>
        public string previousHash = "";

        public ChartDataObject parentChartDataObject { get; } = parentChartDataObject;

        private string Name => parentChartDataObject.DatabaseName;
        private string Stem => parentChartDataObject.DatabaseFilenameNoExtension;

        // --- Versions -------------------------------------------------------------------------------------------

        public bool HashIsValid => !string.IsNullOrEmpty(currentHash);
        public bool HashChanged => currentHash != previousHash;
        public bool HashIsReset => currentHash?.StartsWith("RESET", StringComparison.Ordinal) == true;

        private string CachedHashKey => "Hash_" + Name;

        /// <summary>The version of the cached file, also after a restart; "-1" without one.</summary>
        public string CachedHash
        {
            get => Preferences.GetText(CachedHashKey, "-1");
            set => Preferences.Set(CachedHashKey, value);
        }

        // --- Names ----------------------------------------------------------------------------------------------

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

        // --- The cached file ------------------------------------------------------------------------------------

        public bool IsDBFileCached => File.Exists(DBFileCachedPath);

        public void ClearCachedDBFile()
        {
            if (DBFileCachedPath is { } path)
                File.Delete(path);
        }
    }
}
