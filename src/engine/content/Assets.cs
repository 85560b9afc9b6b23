namespace Tamsel.Engine;

/// <summary>The base set: the assets that come with the program. Code loads them by their path below "assets".</summary>
public static class Assets
{
    internal const string BaseSetFile = "base.pack";
    private const string ProjectPath = "project";

    /// <summary>How many milliseconds per frame are spent on finishing loaded assets. Loading screens can afford more.</summary>
    public static float FrameBudget { get; set; } = 4;

    public static bool Exists(string path) => AssetLoader.BaseSet?.Find(path) is { inBaseSet: false };

    /// <summary>
    /// Loads an asset, as in <c>Assets.Load&lt;Font&gt;("fonts/Inter-Medium")</c>. For a part of a file, use a path such as
    /// "models/tree#Trunk". Null, with an error in the log, if it is missing.
    /// </summary>
    public static T? Load<T>(string path) where T : class =>
        Find(path, out string name) is { } set ? AssetLoader.Load<T>(set, Strip(path), name) : null;

    public static Loading<T> LoadAsync<T>(string path) where T : class =>
        Find(path, out string name) is { } set ? AssetLoader.LoadAsync<T>(set, Strip(path), name) : Loading<T>.Failed();

    private static string Strip(string path) => path.IndexOf('#') is >= 0 and var at ? path[..at] : path;

    private static Archive? Find(string path, out string name)
    {
        name = path[Strip(path).Length..].TrimStart('#');
        if (AssetLoader.BaseSet is null)
            Log.Error($"\"{path}\" was asked for, but there is no built content: run the asset builder.");
        return AssetLoader.BaseSet;
    }

    /// <summary>Frees the graphics memory of assets that the garbage collector has removed.</summary>
    /// <param name="collectFirst">Runs the garbage collector first. That takes a moment.</param>
    public static void UnloadUnused(bool collectFirst = false)
    {
        if (collectFirst)
        {
            GC.Collect();
            GC.WaitForPendingFinalizers();
        }
        GpuResource.FreeDropped();
        if (collectFirst)
            FreedMemory.GiveBack();
    }

    /// <summary>Finds the built content: the folder "content" beside the program or, when run from source, the builder's output.</summary>
    public static string? FindFolder()
    {
        string shipped = Path.Combine(AppContext.BaseDirectory, "content");
        if (File.Exists(Path.Combine(shipped, BaseSetFile)))
            return shipped;
        for (var at = new DirectoryInfo(AppContext.BaseDirectory); at is not null; at = at.Parent)
        {
            string built = Path.Combine(at.FullName, "build", "content");
            if (File.Exists(Path.Combine(built, BaseSetFile)))
                return built;
        }
        return null;
    }

    internal static void Open(string folder)
    {
        string file = Path.Combine(folder, BaseSetFile);
        try
        {
            AssetLoader.BaseSet = new Archive(file);
        }
        catch (Exception problem) when (problem is IOException or InvalidDataException or UnauthorizedAccessException)
        {
            Log.Error($"The base set \"{file}\" cannot be opened: {problem.Message}");
            return;
        }
        if (Exists(ProjectPath))
            Load<Project>(ProjectPath)?.Apply();
    }

    internal static ISceneContent? FindScene(string name) => AssetLoader.BaseSet is { } set ? StoredScene.Find(set, name) : null;
}
