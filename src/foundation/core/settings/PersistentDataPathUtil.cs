/// <summary>Finds the folders in which the game may keep files. Files are written completely or not at all.</summary>
public static class PersistentDataPathUtil
{
    private const string Reason = "The game stores its files through CoreLocalSaveManager.";

    private static List<string>? _persistentDataPaths;

    /// <summary>The usable folders, found once in each run. A desktop has one: the data folder that the program was started with.</summary>
    public static IReadOnlyList<string> PersistentDataPaths =>
        _persistentDataPaths ??= GetPersistentDataPath(Folders.Data) is { } path ? [path] : [];

    public static string? PersistentDataPath => PersistentDataPaths.Count > 0 ? PersistentDataPaths[0] : null;

    [AtStart(StartMoment.Earliest)]
    private static void Begin() => _persistentDataPaths = null;

    /// <summary>Joins a path and creates its last folder if that is missing. Null if nothing can be written there.</summary>
    public static string? GetPersistentDataPath(params string[] components)
    {
        try
        {
            string path = Path.GetFullPath(Path.Combine(["/", .. components]));
            if (!Directory.Exists(Path.GetDirectoryName(path)))
                return null;
            Directory.CreateDirectory(path);
            return IsDirectoryWritable(path) ? path : null;
        }
        catch (Exception exception)
        {
            Dbg.LogException(exception);
            return null;
        }
    }

    public static bool IsDirectoryWritable(string path)
    {
        if (!Directory.Exists(path))
            return false;
        try
        {
            string probe = Path.Combine(path, Path.GetRandomFileName());
            using var file = new FileStream(probe, FileMode.CreateNew, FileAccess.Write, FileShare.None, 1, FileOptions.DeleteOnClose);
            return true;
        }
        catch (Exception)
        {
            return false;
        }
    }

    /// <summary>The full path of a file in the first folder that holds it, or null.</summary>
    [NotYetUsed(Reason)]
    public static string? GetPersistentFile(string? relativePath)
    {
        if (string.IsNullOrEmpty(relativePath))
            return null;
        foreach (string path in PersistentDataPaths)
        {
            if (FileExists(path, relativePath))
                return Path.Combine(path, relativePath);
        }
        return null;
    }

    [NotYetUsed(Reason)]
    public static bool FileExists(string path, string relativePath) => Directory.Exists(path) && File.Exists(Path.Combine(path, relativePath));

    /// <summary>Replaces the file where it already exists, otherwise writes it to the first folder that accepts it.</summary>
    /// <returns>False if no folder accepts it. An older version of the file is then still there.</returns>
    [NotYetUsed(Reason)]
    public static bool SaveData(string relativePath, byte[] data) =>
        GetPersistentFile(relativePath) is { } existing && TryReplace(existing, data) || SaveData(relativePath, data, 0);

    [NotYetUsed(Reason)]
    public static bool SaveData(string relativePath, byte[] data, int pathIndex)
    {
        for (int i = pathIndex; i < PersistentDataPaths.Count; i++)
        {
            if (TryReplace(Path.Combine(PersistentDataPaths[i], relativePath), data))
                return true;
        }
        return false;
    }

    private static bool TryReplace(string file, byte[] data)
    {
        try
        {
            SafeFile.Write(file, data);
            return true;
        }
        catch (Exception exception)
        {
            Dbg.LogException(exception);
            return false;
        }
    }
}
