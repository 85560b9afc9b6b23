using Microsoft.Data.Sqlite;

/// <summary>All bundles that the content server has for this platform.</summary>
[ChartColumn("Timestamp"), ChartColumn("Size")]
public partial class ManifestChartData : ChartDataObject<ManifestDef, ManifestChartData>
{
    private bool? _useNewDownloadUrl;

    public override string DatabaseName => "charts_bundles";
    public override bool PlatformSpecific => true;

    /// <summary>Finds a bundle in the quality that comes closest to the wanted one. Without a wanted quality, the device decides.</summary>
    public static ManifestDef? GetDefWithPathAndQualityLevel(string inPath, AssetQualityLevel inQualityLevel, bool inShowErrors = true) =>
        Find(inPath, inQualityLevel == AssetQualityLevel.None ? QualityOfDevice : inQualityLevel, inShowErrors);

    /// <summary>Finds the first existing variant of a bundle, in the order of preference for a quality.</summary>
    internal static ManifestDef? Find(string inPath, AssetQualityLevel inQualityLevel, bool inShowErrors)
    {
        string path = inPath.Replace("//", "/");
        if (path.EndsWith('/'))
            path = path[..^1];
        foreach (string postfix in GetPostFixesInOrder(inQualityLevel))
        {
            if (GetDefWithDefID(GetFilePathFromBundleID($"{path}{postfix}/")) is { } def)
                return def;
        }
        if (inShowErrors)
            Dbg.LogError($"Unable to find manifest def with path: {inPath}");
        return null;
    }

    private static AssetQualityLevel QualityOfDevice =>
        CorePlatformManager.DeviceQuality is DeviceQualityLevel.Default or DeviceQualityLevel.High or DeviceQualityLevel.Highest
            ? AssetQualityLevel.High
            : AssetQualityLevel.Low;

    /// <summary>True if the server keeps all versions of all bundles in one place, for all builds.</summary>
    public bool UseNewDownloadUrl => _useNewDownloadUrl ??= ReadUseNewDownloadUrl();

    private bool ReadUseNewDownloadUrl()
    {
        try
        {
            if (CoreChartDataManager.coreInstance.OrNull()?.DBEntries[DatabaseName].Connection is not { } connection)
                return false;
            using var query = connection.CreateCommand();
            query.CommandText = "SELECT data FROM DBSettings WHERE defId = 'useNewDb'";
            return query.ExecuteScalar() is "true";
        }
        catch (SqliteException exception)
        {
            Dbg.LogException(exception);
            CoreChartDataManager.coreInstance.OrNull()?.LogError("No encrypted DBSettings value found in the bundle DB, defaulting to false");
            return false;
        }
    }
}
