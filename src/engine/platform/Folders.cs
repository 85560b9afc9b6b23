namespace Tamsel.Engine;

/// <summary>The folders that the program reads and writes.</summary>
public static class Folders
{
    private static string? _temporaryData;

    /// <summary>The folder for everything the program saves. If none was given, a temporary one is used and deleted at the end.</summary>
    public static string Data =>
        GameLoop.Options.DataFolder is { Length: > 0 } given ? given : _temporaryData ??= Directory.CreateTempSubdirectory("tamsel-").FullName;

    /// <summary>The user's pictures; the folder may not exist yet. Without a window, a folder inside <see cref="Data"/> is used.</summary>
    public static string Pictures => GameLoop.Options.Headless || GameLoop.Options.Offscreen
        ? Path.Combine(Data, "Pictures")
        : Environment.GetFolderPath(Environment.SpecialFolder.MyPictures, Environment.SpecialFolderOption.DoNotVerify);

    /// <summary>For files that may be deleted at any time.</summary>
    public static string Temporary => Path.GetTempPath();

    /// <summary>The folder of the program itself and the files that ship with it.</summary>
    public static string Program => AppContext.BaseDirectory;

    internal static void Stop()
    {
        if (_temporaryData is null)
            return;
        try
        {
            Directory.Delete(_temporaryData, recursive: true);
        }
        catch (IOException)
        {
            // A file is still in use. The system clears its temporary folder by itself.
        }
        _temporaryData = null;
    }
}
