using System.Formats.Tar;
using System.IO.Compression;

/// <summary>Unpacks archives of files. Nothing is written outside the given folder, whatever names the archive contains.</summary>
public static class TarArchive
{
    public static bool ExtractTgzFile(string inPath, string inOutPath) =>
        Extract(inPath, inOutPath, static file => new GZipStream(file, CompressionMode.Decompress));

    public static bool ExtractTarFile(string inPath, string inOutPath) => Extract(inPath, inOutPath, static file => file);

    /// <returns>True if all files are in place. After a failure, none of them is.</returns>
    private static bool Extract(string path, string folder, Func<Stream, Stream> open)
    {
        if (!File.Exists(path))
            return false;
        // The files are moved to their places at the end: an incomplete file with its final name would count as good.
        string unfinished = path + ".unpacked";
        try
        {
            Directory.CreateDirectory(unfinished);
            using (var stream = open(File.OpenRead(path)))
            using (var archive = new TarReader(stream))
            {
                while (archive.GetNextEntry() is { } entry)
                {
                    if (entry.EntryType is not (TarEntryType.RegularFile or TarEntryType.V7RegularFile))
                        continue;
                    string target = Inside(unfinished, entry.Name);
                    Directory.CreateDirectory(Path.GetDirectoryName(target)!);
                    entry.ExtractToFile(target, overwrite: true);
                }
            }
            foreach (string file in Directory.GetFiles(unfinished, "*", SearchOption.AllDirectories))
            {
                string target = Path.Combine(folder, Path.GetRelativePath(unfinished, file));
                Directory.CreateDirectory(Path.GetDirectoryName(target)!);
                File.Move(file, target, overwrite: true);
            }
            return true;
        }
        catch (Exception exception)
            when (exception is IOException or InvalidDataException or UnauthorizedAccessException or ArgumentException or FormatException)
        {
            Dbg.LogError($"Caught Exception: \n{exception.Message}\n{exception.StackTrace}\n");
            return false;
        }
        finally
        {
            if (Directory.Exists(unfinished))
                Directory.Delete(unfinished, recursive: true);
        }
    }

    /// <exception cref="InvalidDataException">The name leads out of the folder.</exception>
    public static string Inside(string folder, string name)
    {
        string root = Path.GetFullPath(folder) + Path.DirectorySeparatorChar;
        string target = Path.GetFullPath(Path.Combine(root, name));
        return target.StartsWith(root, StringComparison.Ordinal)
            ? target
            : throw new InvalidDataException($"The archive names \"{name}\", which lies outside its folder.");
    }
}
