using System.Formats.Tar;
using System.IO.Compression;
using Tamsel.Engine;
using Tamsel.Protocol;

namespace Tamsel.Builder;

/// <summary>Writes two archives of many bundles, the interface and the world, for clients that download everything before they start.</summary>
internal sealed class ContentPacks(string content)
{
    private const string Folder = "packs";

    private static readonly DateTimeOffset _time = new(2000, 1, 1, 0, 0, 0, TimeSpan.Zero);

    internal IEnumerable<ListedBundle> Write(IReadOnlyList<ListedBundle> bundles)
    {
        Directory.CreateDirectory(Path.Combine(content, Folder));
        var packs = bundles.ToLookup(bundle => bundle.id.StartsWith("ui/", StringComparison.OrdinalIgnoreCase) ? 0 : 1);
        foreach (var pack in packs.OrderBy(pack => pack.Key))
        {
            string file = $"{Folder}/tgz_{pack.Key}{ManifestChartData.BundleFileExtension}";
            string path = Path.Combine(content, file);
            Write(path, pack);
            yield return new ListedBundle(content, $"Bundles/Tgz/{pack.Key}", file, ContentHash.OfFile(path));
        }
    }

    /// <summary>Writes one archive. Its entries have the names under which the client looks for the bundles on disk.</summary>
    private void Write(string path, IEnumerable<ListedBundle> bundles)
    {
        // The bundles are compressed already.
        using (var zipped = new GZipStream(new FileStream(path + ".new", FileMode.Create), CompressionLevel.NoCompression))
        using (var tar = new TarWriter(zipped))
        {
            foreach (var bundle in bundles)
            {
                string name = $"{ManifestChartData.GetFilePathFromBundleID($"/{bundle.id}/")}.{bundle.hash}{ManifestChartData.BundleFileExtension}";
                using var data = File.OpenRead(Path.Combine(content, bundle.file));
                // This format writes only what is set here. The newer one also stores the number of the writing process.
                tar.WriteEntry(new GnuTarEntry(TarEntryType.RegularFile, name)
                { ModificationTime = _time, AccessTime = _time, ChangeTime = _time, DataStream = data });
            }
        }
        File.Move(path + ".new", path, overwrite: true);
    }
}
