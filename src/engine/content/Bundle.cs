namespace Tamsel.Engine;

/// <summary>An open bundle file: assets in order and scenes, loaded when asked for.</summary>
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

    /// <summary>None when the file is missing or damaged; the log says why.</summary>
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

    /// <summary>Such as "UI/Windows/UI_Window_Login".</summary>
    public string Id => _archive.Index.id;

    /// <summary>With folder and extension, the main asset first.</summary>
    public IReadOnlyList<string> AssetNames => _assetNames;

    /// <summary>Scenes that <see cref="Scenes.Load"/> finds by name while the bundle is open.</summary>
    public IReadOnlyList<string> SceneNames => _sceneNames;

    public bool IsOpen => _open.Contains(this);

    /// <summary>
    /// An asset by its name, as a type that it can be: a template as <see cref="SceneObject"/> or as a component of its root.
    /// The same object each time while something refers to it.
    /// </summary>
    public T? Load<T>(string name) where T : class => Find(name) is { } file ? AssetLoader.Load<T>(_archive, file.path, "") : null;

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

    /// <summary>Closes the bundle. What was loaded from it lives on, or ends with it at once.</summary>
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
