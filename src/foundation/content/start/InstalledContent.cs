using System.Text.Json;

/// <summary>Content that is on this machine already. A game without any server takes its definitions and bundles from there.</summary>
public static class InstalledContent
{
    /// <summary>What the asset builder has made. Null if a content server delivers everything.</summary>
    public static string? Folder { get; set; }

    private static string DatabaseFolder(string content) => Path.Combine(content, "charts", "plain");

    /// <summary>The names of all definition databases, without extension.</summary>
    public static List<string> Databases => Folder is { } folder
        ? [.. Directory.GetFiles(DatabaseFolder(folder), "*.db").Select(static file => Path.GetFileNameWithoutExtension(file))] : [];

    /// <summary>Copies a database, unless the copy is up to date.</summary>
    public static void CopyDatabase(string name, string destination)
    {
        string source = Path.Combine(DatabaseFolder(Folder!), name + ".db");
        if (!File.Exists(destination) || File.GetLastWriteTimeUtc(destination) != File.GetLastWriteTimeUtc(source))
            File.Copy(source, destination, overwrite: true);
    }

    /// <summary>All bundles by the names that <see cref="ManifestDef.HashedFileName"/> gives them, with their paths.</summary>
    public static IEnumerable<KeyValuePair<string, string>> Bundles(string platform)
    {
        if (Folder is not { } folder)
            yield break;
        using var list = JsonDocument.Parse(File.ReadAllText(Path.Combine(folder, "bundles.json")));
        foreach (var bundle in list.RootElement.GetProperty("bundles").EnumerateArray())
        {
            string name = $"{platform}_{bundle.GetProperty("name")}.{bundle.GetProperty("hash")}{ManifestChartData.BundleFileExtension}";
            yield return new(name, Path.Combine(folder, bundle.GetProperty("file").GetString()!));
        }
    }
}
