namespace Tamsel.Engine;

/// <summary>Where files belong.</summary>
public static class Folders
{
    private static string? _temporaryData;

    /// <summary>The program's own folder for what it keeps. A run that was given none gets one that goes with it.</summary>
    public static string Data =>
        GameLoop.Options.DataFolder is { Length: > 0 } given ? given : _temporaryData ??= Directory.CreateTempSubdirectory("tamsel-").FullName;

    /// <summary>The person's pictures; it may still have to be made. Without a window it lies among the program's own data.</summary>
    public static string Pictures => GameLoop.Options.Headless || GameLoop.Options.Offscreen
        ? Path.Combine(Data, "Pictures")
        : Environment.GetFolderPath(Environment.SpecialFolder.MyPictures, Environment.SpecialFolderOption.DoNotVerify);

    /// <summary>For files that nobody misses when they are gone.</summary>
    public static string Temporary => Path.GetTempPath();

    /// <summary>Where the program itself lies, with all that ships with it.</summary>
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
            // Somebody still reads there; the system clears temporary files by itself.
        }
        _temporaryData = null;
    }
}
