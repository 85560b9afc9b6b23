using System.IO.Compression;
using System.Security.Cryptography;
using System.Text;

namespace Tamsel.Engine;

/// <summary>What an archive holds, in order. Stored as JSON in its first entry.</summary>
[Authored]
internal sealed class ArchiveIndex
{
    internal const string EntryName = "index.json";

    /// <summary>The id of a bundle; empty for the base set.</summary>
    public string id = "";
    public List<ArchiveFile> files = [];
}

/// <summary>One source file in an archive.</summary>
[Authored]
internal sealed class ArchiveFile
{
    /// <summary>Its path below "assets": what others refer to.</summary>
    public string path = "";

    /// <summary>The name by which the archive's user asks for it; empty for files that only others in the archive need.</summary>
    public string name = "";

    /// <summary>The name of the scene that it holds, if it holds one.</summary>
    public string scene = "";

    /// <summary>The base set has the file; this archive only lists it.</summary>
    public bool inBaseSet;

    public List<string> media = [];
}

/// <summary>
/// A file of our own format: a zip whose entries are read into memory one by one, never unpacked to disk. It stays open while
/// something that was loaded from it may still read raw data. Any thread.
/// </summary>
internal sealed class Archive
{
    private readonly Lock _gate = new();
    private readonly ZipArchive _zip;
    private readonly Dictionary<string, ArchiveFile> _files = new(StringComparer.Ordinal);

    /// <exception cref="InvalidDataException">It is damaged or no archive of ours.</exception>
    /// <exception cref="IOException">It cannot be opened.</exception>
    internal Archive(string file)
    {
        FileName = file;
        var stream = new FileStream(file, FileMode.Open, FileAccess.Read, FileShare.ReadWrite | FileShare.Delete, 1 << 16);
        try
        {
            _zip = new ZipArchive(stream, ZipArchiveMode.Read);
            Index = FieldJson.Read<ArchiveIndex>(Encoding.UTF8.GetString(Read(ArchiveIndex.EntryName)));
        }
        catch (System.Text.Json.JsonException)
        {
            stream.Dispose();
            throw new InvalidDataException("its list of contents cannot be read");
        }
        catch
        {
            stream.Dispose();
            throw;
        }
        foreach (var entry in Index.files)
            _files[entry.path] = entry;
    }

    internal string FileName { get; }
    internal ArchiveIndex Index { get; }

    /// <summary>What has been loaded from it and is still referred to.</summary>
    internal Dictionary<string, WeakReference<LoadedFile>> Loaded { get; } = new(StringComparer.Ordinal);

    internal ArchiveFile? Find(string path) => _files.GetValueOrDefault(path);

    /// <exception cref="InvalidDataException">The entry is missing or damaged.</exception>
    internal byte[] Read(string entryName)
    {
        try
        {
            lock (_gate)
            {
                var entry = _zip.GetEntry(entryName) ?? throw new InvalidDataException($"\"{entryName}\" is missing in it");
                // The length is only a claim: memory grows with what is really there.
                using var stream = entry.Open();
                using var buffer = new MemoryStream((int)Math.Min(entry.Length, 1 << 26));
                stream.CopyTo(buffer);
                var bytes = buffer.Length == buffer.Capacity ? buffer.GetBuffer() : buffer.ToArray();
                if (entry.Comment != Check(bytes))
                    throw new InvalidDataException($"\"{entryName}\" in it is damaged");
                return bytes;
            }
        }
        catch (Exception exception) when (exception is IOException or NotSupportedException or ArgumentException)
        {
            throw new InvalidDataException($"\"{entryName}\" in it cannot be read: {exception.Message}");
        }
    }

    /// <summary>Stands as the comment of each entry: a zip's own sum is not tested when it is read.</summary>
    internal static string Check(ReadOnlySpan<byte> bytes)
    {
        Span<byte> hash = stackalloc byte[32];
        SHA256.HashData(bytes, hash);
        return Convert.ToHexString(hash[..8]);
    }
}
