/*
 * Tests the download of packs and the unpacking of their archives. The first test lets a
 * downloader fill the cache and then loads a button without any further download. The others build
 * small archives with Write and hand them to TarArchive.ExtractTgzFile, to see that hostile or cut
 * archives put no file outside the target folder and that a failed extraction leaves none inside
 * it.
 */
using System.Formats.Tar;
using System.IO.Compression;
using Tamsel.Server;

namespace Tamsel.Content.Tests;

/// <summary>Packs, which hold many bundles in one download.</summary>
public class PackTests : GameTest
{
    private static string Cache => ManifestChartData.BundleTarCacheFolderPath;

    [Fact]
    public void Packs_are_unpacked_where_bundles_are_looked_for()
    {
        Scenes.Load("Splash");
        Until(() => Core.Loaded);
        // Inactive, because the game already has its own managers.
        var packs = new SceneObject("packs");
        packs.SetActive(false);
        var manager = packs.Add<CoreTarDownloaderManager>();
        bool? result = null;
        // The routine runs on the GCR instance, as the manager's own object is inactive.
        GCR.instance!.StartRoutine(manager.DownloadTars(true, 2, succeeded => result = succeeded));
        Until(() => result is not null);
        Assert.True(result);
        Assert.Equal(2, Directory.GetFiles(Cache, "*_tgz_*").Length);

        // Subscribed after the packs have arrived, so their own download does not fail the test.
        // From here on, any served file does.
        Part<ContentServer>().Served += name => Assert.Fail($"{name} was downloaded although a pack had it.");
        SceneObject? button = null;
        new SceneObject("user").LoadBundledAsset<SceneObject>("ui/PrimaryButton", loaded => button = loaded);
        Until(() => button.Exists());
    }

    /// <summary>
    /// One path climbs out of the folder, the other is absolute. The first would land in "inside",
    /// which is why the search below starts there and not in "deep".
    /// </summary>
    [Theory]
    [InlineData("../intruder")]
    [InlineData("/tmp/intruder-tamsel")]
    public void An_archive_writes_nothing_outside_its_folder(string intruder)
    {
        string archive = Path.Combine(DataFolder, "pack"), folder = Path.Combine(DataFolder, "inside", "deep");
        Directory.CreateDirectory(folder);
        // The harmless entry comes first, so it may already be on the disk when the second is
        // refused, and must then be removed again.
        Write(archive, new PaxTarEntry(TarEntryType.RegularFile, "good") { DataStream = new MemoryStream([1]) },
            new PaxTarEntry(TarEntryType.RegularFile, intruder) { DataStream = new MemoryStream([1]) });
        Assert.False(TarArchive.ExtractTgzFile(archive, folder));
        ExpectError("lies outside its folder");
        // No file may be left: the game would take an incomplete pack for a complete one.
        Assert.Empty(Directory.GetFiles(Path.Combine(DataFolder, "inside"), "*", SearchOption.AllDirectories));
        Assert.False(File.Exists(Path.Combine(DataFolder, "intruder")) || File.Exists("/tmp/intruder-tamsel"));
    }

    [Fact]
    public void Links_are_not_followed_and_cut_archives_leave_nothing()
    {
        string archive = Path.Combine(DataFolder, "pack"), folder = Path.Combine(DataFolder, "inside");
        Directory.CreateDirectory(folder);
        // If the link were followed, "door/intruder" would end up in DataFolder. The extraction
        // still succeeds, so a link does not spoil the archive.
        Write(archive, new PaxTarEntry(TarEntryType.SymbolicLink, "door") { LinkName = DataFolder },
            new PaxTarEntry(TarEntryType.RegularFile, "door/intruder") { DataStream = new MemoryStream([1]) });
        Assert.True(TarArchive.ExtractTgzFile(archive, folder));
        Assert.False(File.Exists(Path.Combine(DataFolder, "intruder")));
        // Empties the folder, so that the last check sees nothing but the cut archive's files.
        Directory.Delete(folder, recursive: true);
        Directory.CreateDirectory(folder);

        // Noise hardly compresses, so half of the archive ends inside "two", after "one" is
        // complete. The fixed seed gives the same bytes in every run.
        byte[] noise = new byte[100_000];
        new Random(1).NextBytes(noise);
        Write(archive, new PaxTarEntry(TarEntryType.RegularFile, "one") { DataStream = new MemoryStream([1]) },
            new PaxTarEntry(TarEntryType.RegularFile, "two") { DataStream = new MemoryStream(noise) });
        byte[] whole = File.ReadAllBytes(archive);
        File.WriteAllBytes(archive, whole[..(whole.Length / 2)]);
        Assert.False(TarArchive.ExtractTgzFile(archive, folder));
        ExpectError("Caught Exception");
        Assert.Empty(Directory.GetFiles(folder));
    }

    private static void Write(string path, params TarEntry[] entries)
    {
        // Disposing the writer also closes the compressed stream and the file, so the archive is
        // complete when the method returns.
        using var tar = new TarWriter(new GZipStream(File.Create(path), CompressionLevel.Fastest));
        foreach (var entry in entries)
            tar.WriteEntry(entry);
    }
}
