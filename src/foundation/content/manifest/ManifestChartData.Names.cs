// Converts between bundle ids and file names, and knows the quality variants of a folder.
public partial class ManifestChartData
{
    public const string BundleFileExtension = ".bundle";
    private const string ContentFolder = "/BundledAssets/";

    private static readonly string[] _none = ["", "_LQ", "_MQ", "_HQ"];
    private static readonly string[] _low = ["_LQ", "", "_MQ", "_HQ"];
    private static readonly string[] _medium = ["_MQ", "", "_LQ", "_HQ"];
    private static readonly string[] _high = ["_HQ", "", "_MQ", "_LQ"];

    private static readonly Dictionary<string, string> _fileNames = [];

    /// <summary>The endings of a folder's variants. The one that suits the quality best comes first.</summary>
    public static string[] GetPostFixesInOrder(AssetQualityLevel inAssetQualityLevel) => inAssetQualityLevel switch
    {
        AssetQualityLevel.None => _none,
        AssetQualityLevel.Low => _low,
        AssetQualityLevel.High => _high,
        _ => _medium,
    };

    /// <summary>
    /// The file name of a bundle: "/UI/Windows/Login/" becomes "win32_ui_windows_login". A path without a slash at its end gets a
    /// name with an extension.
    /// </summary>
    public static string GetFilePathFromBundleID(string inBundleID, bool inEditorMode = false)
    {
        if (!inEditorMode && _fileNames.TryGetValue(inBundleID, out string? known))
            return known;
        string path = inBundleID.Replace('\\', '/').Replace("//", "/");
        int content = path.IndexOf(ContentFolder, StringComparison.Ordinal);
        if (content >= 0)
            path = path[(content + ContentFolder.Length)..];
        string name = $"{CorePlatformManager.GetSimplePlatformFromRunTime()}_{path.Replace('/', '_')}{BundleFileExtension}"
            .Replace("__", "_")
            .Replace("_" + BundleFileExtension, inEditorMode ? BundleFileExtension : "")
            .ToLowerInvariant();
        if (!inEditorMode)
            _fileNames[inBundleID] = name;
        return name;
    }

    /// <summary>The bundle id for a file name: "win32_ui_windows_login" becomes "/ui/windows/login/".</summary>
    public static string GetBundleIDFromFilePath(string inBundleFilePath)
    {
        string name = inBundleFilePath.ToLowerInvariant();
        foreach (string platform in CorePlatformManager.SimplePlatformNames)
        {
            if (!name.StartsWith(platform + "_", StringComparison.Ordinal))
                continue;
            name = name[(platform.Length + 1)..];
            break;
        }
        return RepairBundleID(name.Replace(BundleFileExtension, ""));
    }

    /// <summary>The normal form of a bundle id, e.g. "/ui/windows/login/". Different spellings of one id become equal.</summary>
    public static string RepairBundleID(string inBundleID)
    {
        if (string.IsNullOrEmpty(inBundleID) || inBundleID == "-1")
            return inBundleID;
        string id = inBundleID.ToLowerInvariant().Replace("//", "/").Replace('_', '/');
        return $"{(id.StartsWith('/') ? "" : "/")}{id}{(id.EndsWith('/') ? "" : "/")}";
    }
}
