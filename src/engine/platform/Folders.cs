using SDL;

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

    /// <summary>Shows a folder in the system's file manager. Without a window, nothing opens.</summary>
    /// <returns>False if the folder doesn't exist or couldn't be shown; the log says why.</returns>
    public static bool Show(string folder)
    {
        if (!Directory.Exists(folder))
        {
            Log.Warning($"\"{folder}\" can't be shown: there is no such folder.");
            return false;
        }
        if (GameLoop.Options.Headless || GameLoop.Options.Offscreen || SDL3.SDL_OpenURL(new Uri(Path.GetFullPath(folder)).AbsoluteUri))
            return true;
        Log.Warning($"\"{folder}\" could not be shown: {SDL3.SDL_GetError()}");
        return false;
    }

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
