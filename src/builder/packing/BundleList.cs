using Tamsel.Engine;
using Tamsel.Protocol;

namespace Tamsel.Builder;

/// <summary>All bundles that were built. The content server reads this list, and the game gets it as rows of its manifest.</summary>
[Authored]
internal sealed class BundleList
{
    public List<ListedBundle> bundles = [];

    internal static BundleList Read(string content) => FieldJson.Read<BundleList>(File.ReadAllText(Path.Combine(content, Packer.ListFile)));

    internal ChartFile ToChart() => new()
    {
        chart = typeof(ManifestChartData).FullName!,
        defs = [.. bundles.Select(bundle =>
        {
            string name = ManifestChartData.GetFilePathFromBundleID($"/{bundle.id}/");
            return new ChartDefRow { id = name, name = bundle.id, chart = typeof(ManifestChartData).FullName!,
                data = ChartRow.Write([name, bundle.id, "", bundle.hash, $"{bundle.size}"]) };
        })],
    };
}

[Authored]
internal sealed class ListedBundle
{
    public string id = "";

    /// <summary>The name in the client's request, without the platform in front of it.</summary>
    public string name = "";

    /// <summary>The path relative to the list's own folder.</summary>
    public string file = "";
    public long size;
    public string hash = "";
    public List<string> scenes = [];

    public ListedBundle() { }

    internal ListedBundle(string content, string id, string file, string hash)
    {
        string path = Path.Combine(content, file), full = ManifestChartData.GetFilePathFromBundleID($"/{id}/");
        (this.id, this.file, name) = (id, file, full[(full.IndexOf('_') + 1)..]);
        (size, this.hash) = (new FileInfo(path).Length, hash);
    }
}
