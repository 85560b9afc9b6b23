namespace Tamsel.Engine;

/// <summary>Writes a file completely or not at all: if the program is killed while writing, the old file remains.</summary>
public static class SafeFile
{
    /// <param name="isPrivate">Only the user who runs the program may read the file.</param>
    /// <exception cref="IOException">Writing failed; the old file is unchanged.</exception>
    /// <exception cref="UnauthorizedAccessException">Writing is not allowed; the old file is unchanged.</exception>
    public static void Write(string path, ReadOnlySpan<byte> content, bool isPrivate = false)
    {
        if (Path.GetDirectoryName(path) is { Length: > 0 } folder)
            Directory.CreateDirectory(folder);
        string unfinished = path + ".new";
        var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write, BufferSize = 0 };
        if (isPrivate && !OperatingSystem.IsWindows())
        {
            // A file that is already there would keep its rights.
            File.Delete(unfinished);
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        }
        using (var file = new FileStream(unfinished, options))
        {
            file.Write(content);
            // The content must be on disk before the file gets its final name: a power cut could leave an empty file otherwise.
            file.Flush(flushToDisk: true);
        }
        File.Move(unfinished, path, overwrite: true);
    }
}
