namespace Tamsel.Engine;

/// <summary>Writes a file completely or not at all: if the program is killed while writing, the old file remains.</summary>
public static class SafeFile
{
    /// <exception cref="IOException">Writing failed; the old file is unchanged.</exception>
    /// <exception cref="UnauthorizedAccessException">Writing is not allowed; the old file is unchanged.</exception>
    public static void Write(string path, ReadOnlySpan<byte> content)
    {
        if (Path.GetDirectoryName(path) is { Length: > 0 } folder)
            Directory.CreateDirectory(folder);
        string unfinished = path + ".new";
        using (var file = new FileStream(unfinished, FileMode.Create, FileAccess.Write, FileShare.None, bufferSize: 0))
        {
            file.Write(content);
            // The content must be on disk before the file gets its final name: a power cut could leave an empty file otherwise.
            file.Flush(flushToDisk: true);
        }
        File.Move(unfinished, path, overwrite: true);
    }
}
