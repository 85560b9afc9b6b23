/*
 * Finds the manifest row of a bundle for a path and a quality. A request is reduced to a clean
 * path, and each quality postfix in turn makes a file name that is looked up in a table. The first
 * lookup builds that table from bundles.json in the included folder. The same pass fills
 * CoreBundleManager.streamingAssetsFileList, from which a ManifestDef tells whether and where its
 * file is included.
 */
using FilePath = System.IO.Path;
using System.Text.Json;

/// <summary>All bundles that the content server holds for this platform.</summary>
[ChartColumn("Timestamp"), ChartColumn("Size")]
public partial class ManifestChartData : ChartDataObject<ManifestDef, ManifestChartData>
{
    public override string DatabaseName => "charts_bundles";
    public override bool PlatformSpecific => true;

    /// <summary>
    /// Rows by defID; null until the first lookup, then kept, so later changes to bundles.json go
    /// unseen.
    /// </summary>
    private static Dictionary<string, ManifestDef>? _built;

    /// <summary>The row of a bundle in the best quality there is for what is asked; without a wish, the device decides.</summary>
    public static ManifestDef? GetDefWithPathAndQualityLevel(string inPath, AssetQualityLevel inQualityLevel, bool inShowErrors = true)
    {
        if (inQualityLevel == AssetQualityLevel.None)
            inQualityLevel = QualityOfDevice;
        // The closing slash goes because one is added after the postfix: "a//b/" becomes "a/b",
        // then "a/b" + postfix + "/".
        string path = inPath.Replace("//", "/");
        if (path.EndsWith('/'))
            path = path[..^1];
        // The first postfix with a row wins, so their order decides which quality is preferred.
        foreach (string postfix in GetPostFixesInOrder(inQualityLevel))
        {
            if (FindRow(GetFilePathFromBundleID($"{path}{postfix}/")) is { } def)
                return def;
        }
        if (inShowErrors)
            Dbg.LogError($"Unable to find manifest def with path: {inPath}");
        return null;
    }

    public static AssetQualityLevel QualityOfDevice =>
        CorePlatformManager.DeviceQuality is DeviceQualityLevel.Default or DeviceQualityLevel.High or DeviceQualityLevel.Highest
            ? AssetQualityLevel.High
            : AssetQualityLevel.Low;

    /// <summary>What the builder has made on this machine.</summary>
    private static ManifestDef? FindRow(string fileName)
    {
        if (_built is null)
        {
            _built = [];
            string list = FilePath.Combine(BundleIncludedFolderPath, "bundles.json");
            using var json = JsonDocument.Parse(File.Exists(list) ? File.ReadAllText(list) : "{\"bundles\":[]}");
            foreach (var bundle in json.RootElement.GetProperty("bundles").EnumerateArray())
            {
                // The ID passes through the same conversion as in the lookup, or the keys would
                // not match.
                var def = new ManifestDef
                {
                    defID = GetFilePathFromBundleID($"/{bundle.GetProperty("id").GetString()}/"),
                    hash = bundle.GetProperty("hash").GetString()!,
                    size = bundle.GetProperty("size").GetInt32(),
                };
                def.defName = GetBundleIDFromFilePath(def.defID);
                _built[def.defID] = def;
                // HashedFileName is composed of defID and hash, so both must be set by now.
                CoreBundleManager.streamingAssetsFileList[def.HashedFileName] = bundle.GetProperty("file").GetString()!;
            }
        }
        return _built.GetValueOrDefault(fileName);
    }
}
