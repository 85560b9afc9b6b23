using FilePath = System.IO.Path;

// The bundles that are installed with the program.
public partial class CoreBundleManager
{
    /// <summary>The hashed name of each file, and its path below the folder of these bundles.</summary>
    public static readonly Dictionary<string, string> streamingAssetsFileList = [];

    private void LoadStreamingAssetsManifest()
    {
        streamingAssetsFileList.Clear();
        string platform = CorePlatformManager.GetSimplePlatformFromRunTime().ToString().ToLowerInvariant();
        foreach (var (file, path) in InstalledContent.Bundles(platform))
            streamingAssetsFileList[file] = path;
        string list = FilePath.Combine(Folders.Program, $"IncludedBundlesManifest_{platform}.txt");
        if (!File.Exists(list))
            return;
        foreach (string line in File.ReadAllText(list).Split('\n'))
        {
            if (line.Split(',') is [var file, var path])
                streamingAssetsFileList[file] = path;
            else
                LogError($"Malformed streaming manifest line: {line}");
        }
    }
}
