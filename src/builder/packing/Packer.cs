using System.Collections.Concurrent;
using System.IO.Compression;
using System.Text;
using Tamsel.Engine;
using Tamsel.Protocol;

namespace Tamsel.Builder;

/// <summary>Writes the planned archives. An archive whose files have not changed is not written again.</summary>
internal sealed class Packer(string cache, string content)
{
    internal const string ListFile = "bundles.json";

    // All entries have the same date: unchanged content must give the same file, and so the same hash in the manifest.
    private static readonly DateTimeOffset _time = new(2000, 1, 1, 0, 0, 0, TimeSpan.Zero);

    internal List<ArchiveState> Write(ArchivePlan plan, List<ArchiveState> before, out int written)
    {
        Directory.CreateDirectory(Path.Combine(content, "bundles"));
        var known = before.ToDictionary(archive => archive.file);
        int count = 0;
        // The base set is by far the largest. It goes first, so that no core has to wait for it at the end.
        PlannedArchive[] planned = [plan.BaseSet, .. plan.Bundles];
        var archives = new (ArchiveIndex Index, ArchiveState State)[planned.Length];
        Parallel.ForEach(OneByOne(Enumerable.Range(0, planned.Length)), i =>
        {
            var archive = planned[i];
            var index = MakeIndex(archive, plan);
            string stamp = ClassStamps.Hash(FieldJson.Write(index)
                + string.Join(' ', archive.Main.Concat(archive.Others).Select(file => file.stamp)));
            string path = Path.Combine(content, archive.FileName);
            if (known.GetValueOrDefault(archive.FileName) is not { } state || state.stamp != stamp || !File.Exists(path))
            {
                Write(path, index);
                Interlocked.Increment(ref count);
                state = new ArchiveState { file = archive.FileName, stamp = stamp, hash = ContentHash.OfFile(path) };
            }
            archives[i] = (index, state);
        });

        var current = archives.Select(archive => archive.State.file).ToHashSet();
        foreach (string file in Directory.EnumerateFiles(Path.Combine(content, "bundles")))
        {
            if (!current.Contains("bundles/" + Path.GetFileName(file)))
                File.Delete(file);
        }
        written = count;
        if (count > 0 || before.Count != archives.Length)
            WriteList(archives.Where(archive => archive.Index.id.Length > 0));
        return [.. archives.Select(archive => archive.State)];
    }

    /// <summary>Lets each thread of a parallel loop take the next item when it is free, in the order of the list.</summary>
    internal static Partitioner<T> OneByOne<T>(IEnumerable<T> items) => Partitioner.Create(items, EnumerablePartitionerOptions.NoBuffering);

    private static ArchiveIndex MakeIndex(PlannedArchive archive, ArchivePlan plan)
    {
        var index = new ArchiveIndex { id = archive.Id };
        foreach (var file in archive.Main.Concat(archive.Others))
        {
            bool isElsewhere = archive != plan.BaseSet && plan.IsInBaseSet(file);
            index.files.Add(new ArchiveFile
            {
                path = file.path,
                name = archive.Main.Contains(file) && file.scene.Length == 0
                    ? $"assets/bundledassets/{archive.Id}/{Path.GetFileName(file.path)}{ExtensionOf(file)}" : "",
                scene = file.scene,
                inBaseSet = isElsewhere,
                media = isElsewhere ? [] : file.media,
            });
        }
        return index;
    }

    /// <summary>The extension from which the game tells the type of an asset.</summary>
    private static string ExtensionOf(BuiltFile file) => file.exports.Count == 0 ? ".asset" : TypeRegistry.Find(file.exports[0].type)?.Name switch
    {
        nameof(SceneObject) => ".template",
        "Sprite" or "Texture" => ".png",
        "Material" => ".mat",
        "Shader" => ".shader",
        "Font" => ".ttf",
        _ => ".asset",
    };

    private void Write(string file, ArchiveIndex index)
    {
        using (var stream = new FileStream(file + ".new", FileMode.Create))
        using (var zip = new ZipArchive(stream, ZipArchiveMode.Create))
        {
            Add(zip, ArchiveIndex.EntryName, Encoding.UTF8.GetBytes(FieldJson.Write(index)));
            foreach (var entry in index.files.Where(entry => !entry.inBaseSet))
            {
                foreach (string name in entry.media.Prepend(entry.path + ".data"))
                    Add(zip, name, File.ReadAllBytes(Path.Combine(cache, "files", name)));
            }
        }
        File.Move(file + ".new", file, overwrite: true);
    }

    private static void Add(ZipArchive zip, string name, byte[] bytes)
    {
        // Pictures and sounds are compressed already.
        bool isCompressed = Path.GetExtension(name) is ".png" or ".jpg" or ".ogg" or ".mp3";
        var entry = zip.CreateEntry(name, isCompressed ? CompressionLevel.NoCompression : CompressionLevel.Optimal);
        entry.LastWriteTime = _time;
        entry.Comment = Archive.Check(bytes);
        using var stream = entry.Open();
        stream.Write(bytes);
    }

    /// <summary>The scenes that ship with the program.</summary>
    internal static IEnumerable<string> ScenesInBaseSet(string content)
    {
        using var zip = ZipFile.OpenRead(Path.Combine(content, Assets.BaseSetFile));
        using var text = new StreamReader(zip.GetEntry(ArchiveIndex.EntryName)!.Open());
        return FieldJson.Read<ArchiveIndex>(text.ReadToEnd()).files.Select(static file => file.scene).Where(static scene => scene.Length > 0);
    }

    /// <summary>Writes the list of all bundles for the content server.</summary>
    private void WriteList(IEnumerable<(ArchiveIndex Index, ArchiveState State)> bundles)
    {
        var list = new BundleList();
        foreach (var (index, state) in bundles)
            list.bundles.Add(new ListedBundle(content, index.id, state.file, state.hash)
            { scenes = [.. index.files.Where(entry => entry.scene.Length > 0).Select(entry => entry.scene)] });
        list.bundles.AddRange(new ContentPacks(content).Write(list.bundles));
        File.WriteAllText(Path.Combine(content, ListFile), FieldJson.Write(list, pretty: true));
    }
}
