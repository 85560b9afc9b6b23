namespace Tamsel.Engine;

/// <summary>An open bundle file with assets and scenes. They are loaded on request.</summary>
public sealed class Bundle
{
    private static readonly List<Bundle> _open = [];

    private readonly Archive _archive;
    private readonly Dictionary<string, ArchiveFile> _byName = new(StringComparer.OrdinalIgnoreCase);
    private readonly List<string> _assetNames = [];
    private readonly List<string> _sceneNames = [];

    private Bundle(Archive archive)
    {
        _archive = archive;
        foreach (var file in archive.Index.files)
        {
            if (file.scene.Length > 0)
                _sceneNames.Add(file.scene);
            else if (file.name.Length > 0 && _byName.TryAdd(file.name, file))
                _assetNames.Add(file.name);
        }
    }

    /// <summary>Opens a bundle file. Null, with an error in the log, if it is missing or damaged.</summary>
    public static Bundle? Open(string file)
    {
        if (Read(file) is not { } bundle)
            return null;
        _open.Add(bundle);
        return bundle;
    }

    public static Loading<Bundle> OpenAsync(string file) => AssetLoader.Start(_ => Read(file), _open.Add);

    private static Bundle? Read(string file)
    {
        try
        {
            return new Bundle(new Archive(file));
        }
        catch (Exception problem) when (problem is IOException or InvalidDataException or UnauthorizedAccessException)
        {
            Log.Error($"Bundle \"{Path.GetFileName(file)}\" cannot be opened: {problem.Message}");
            return null;
        }
    }

    /// <summary>For example "UI/Windows/UI_Window_Login".</summary>
    public string Id => _archive.Index.id;

    /// <summary>Names with folder and extension. The main asset comes first.</summary>
    public IReadOnlyList<string> AssetNames => _assetNames;

    /// <summary>The scenes in this bundle. While it is open, <see cref="Scenes.Load"/> finds them by name.</summary>
    public IReadOnlyList<string> SceneNames => _sceneNames;

    public bool IsOpen => _open.Contains(this);

    /// <summary>
    /// Loads an asset. Templates can be loaded as <see cref="SceneObject"/>, or as a component of their root object. As long as
    /// the asset is in use, each call returns the same object.
    /// </summary>
    public T? Load<T>(string name) where T : class =>
        Find(name) is { } file ? AssetLoader.Load<T>(_archive, file.path, "") : null;

    public Loading<T> LoadAsync<T>(string name) where T : class =>
        Find(name) is { } file ? AssetLoader.LoadAsync<T>(_archive, file.path, "") : Loading<T>.Failed();

    private ArchiveFile? Find(string name)
    {
        if (!IsOpen)
            Log.Error($"\"{name}\" was asked from bundle \"{Id}\" after it had been unloaded.");
        else if (_byName.TryGetValue(name, out var file))
            return file;
        else
            Log.Error($"Bundle \"{Id}\" has no asset \"{name}\".");
        return null;
    }

    /// <summary>Closes the bundle. Its loaded assets stay alive, or are destroyed too if asked for.</summary>
    public void Unload(bool withAssets)
    {
        if (_open.Remove(this) && withAssets)
            AssetLoader.DestroyAll(_archive);
    }

    internal static ISceneContent? FindScene(string name)
    {
        for (int i = _open.Count - 1; i >= 0; i--)
        {
            if (StoredScene.Find(_open[i]._archive, name) is { } scene)
                return scene;
        }
        return null;
    }

    internal static void CloseAll() => _open.Clear();
}
