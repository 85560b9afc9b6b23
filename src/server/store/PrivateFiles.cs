using System.Text;

namespace Tamsel.Server;

/// <summary>Files and folders that only their owner may read.</summary>
internal static class PrivateFiles
{
    /// <summary>Makes a folder that is closed to others. One that exists keeps its rights.</summary>
    public static void MakeFolder(string folder)
    {
        if (OperatingSystem.IsWindows())
            Directory.CreateDirectory(folder);
        else
            Directory.CreateDirectory(folder, UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute);
    }

    /// <summary>Closes a file to others.</summary>
    /// <returns>False if its rights can't be changed, for example on a stick with FAT.</returns>
    public static bool Protect(string file)
    {
        try
        {
            if (!OperatingSystem.IsWindows())
                File.SetUnixFileMode(file, UnixFileMode.UserRead | UnixFileMode.UserWrite);
            return true;
        }
        catch (Exception problem) when (problem is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }

    /// <summary>Writes a file. If the program ends meanwhile, the old content stays.</summary>
    public static void Write(string file, ReadOnlySpan<byte> data)
    {
        MakeFolder(Path.GetDirectoryName(file)!);
        var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows())
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        string unfinished = file + ".new";
        using (var stream = new FileStream(unfinished, options))
        {
            stream.Write(data);
            // A power cut could leave an empty file otherwise.
            stream.Flush(flushToDisk: true);
        }
        File.Move(unfinished, file, overwrite: true);
    }

    public static void Write(string file, string text) => Write(file, Encoding.UTF8.GetBytes(text));
}
