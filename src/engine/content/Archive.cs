using System.Collections.Concurrent;
using System.IO.Compression;
using System.Security.Cryptography;
using System.Text;

namespace Tamsel.Engine;

/// <summary>
/// A bundle or the base set: a zip file whose entries are read into memory one by one, and never unpacked to disk. The file
/// stays open as long as assets from it may still need raw data. Can be used from any thread.
/// </summary>
internal sealed class Archive
{
    private readonly Lock _gate = new();
    private readonly ZipArchive _zip;
    private readonly Dictionary<string, ArchiveFile> _files = new(StringComparer.Ordinal);

    /// <exception cref="InvalidDataException">The file is damaged or not one of our archives.</exception>
    /// <exception cref="IOException">The file can't be opened.</exception>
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

    /// <summary>The files that were loaded from this archive and are still in use.</summary>
    internal Dictionary<string, WeakReference<LoadedFile>> Loaded { get; } = new(StringComparer.Ordinal);

    /// <summary>What was unpacked before, by checksum. Only for tests: they start the game hundreds of times in one process.</summary>
    internal static ConcurrentDictionary<string, byte[]>? Unpacked { get; set; }

    internal ArchiveFile? Find(string path) => _files.GetValueOrDefault(path);

    /// <exception cref="InvalidDataException">The entry is missing or damaged.</exception>
    internal byte[] Read(string entryName)
    {
        try
        {
            lock (_gate)
            {
                var entry = _zip.GetEntry(entryName) ?? throw new InvalidDataException($"\"{entryName}\" is missing in it");
                if (Unpacked?.GetValueOrDefault(entry.Comment) is { } known)
                    return [.. known];
                using var stream = entry.Open();
                byte[] bytes = ReadAll(stream, entry.Length);
                if (entry.Comment != Check(bytes))
                    throw new InvalidDataException($"\"{entryName}\" in it is damaged");
                Unpacked?.TryAdd(entry.Comment, [.. bytes]);
                return bytes;
            }
        }
        catch (Exception exception) when (exception is IOException or NotSupportedException or ArgumentException)
        {
            throw new InvalidDataException($"\"{entryName}\" in it cannot be read: {exception.Message}");
        }
    }

    /// <param name="stream">What to read.</param>
    /// <param name="length">The length according to the zip file. It may be wrong, so everything is read up to the end of the stream.</param>
    private static byte[] ReadAll(Stream stream, long length)
    {
        byte[] bytes = new byte[Math.Min(length, 1 << 26)];
        int count = stream.ReadAtLeast(bytes, bytes.Length, throwOnEndOfStream: false);
        int next = count < bytes.Length ? -1 : stream.ReadByte();
        if (next < 0)
            return count == bytes.Length ? bytes : bytes[..count];
        using var more = new MemoryStream();
        more.Write(bytes);
        more.WriteByte((byte)next);
        stream.CopyTo(more);
        return more.ToArray();
    }

    /// <summary>A checksum, stored as the comment of each entry. .NET does not test the zip file's own checksums.</summary>
    internal static string Check(ReadOnlySpan<byte> bytes)
    {
        Span<byte> hash = stackalloc byte[32];
        SHA256.HashData(bytes, hash);
        return Convert.ToHexString(hash[..8]);
    }
}
