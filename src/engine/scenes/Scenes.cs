namespace Tamsel.Engine;

/// <summary>The loaded scenes. Loading and unloading happen at the end of a frame, in the order of the requests.</summary>
public static class Scenes
{
    private static readonly List<Scene> _loaded = [];
    private static readonly List<Func<string, ISceneContent?>> _sources = [];
    private static readonly List<SceneOperation> _pending = [];
    private static readonly Dictionary<string, ISceneContent> _prepared = [];
    private static bool _firstLoaded;

    public static IReadOnlyList<Scene> Loaded => _loaded;

    /// <summary>New objects go to this scene, and its fog and light settings apply.</summary>
    public static Scene Active { get; private set; } = new("");

    /// <summary>Holds the objects that stay when scenes change.</summary>
    public static Scene Kept { get; private set; } = new("Kept");

    internal static IEnumerable<Scene> WithKept => _loaded.Append(Kept);

    public static event Action<Scene>? SceneLoaded;
    public static event Action<Scene>? SceneUnloaded;

    /// <summary>Adds a function that finds scenes by name. The source added last is asked first.</summary>
    public static void AddSource(Func<string, ISceneContent?> source) => _sources.Insert(0, source);

    public static bool CanLoad(string name) => FindContent(name) is not null;

    /// <summary>Begins to read a scene in the background. The next <see cref="Load"/> of it then has less to wait for.</summary>
    public static void Prepare(string name)
    {
        if (_prepared.ContainsKey(name) || FindContent(name) is not { } content)
            return;
        content.Prepare();
        _prepared.Add(name, content);
    }

    /// <summary>Forgets the prepared scenes that were not loaded.</summary>
    public static void DropPrepared() => _prepared.Clear();

    /// <summary>Loads a scene at the end of this frame, or when it has been read in the background.</summary>
    /// <param name="beside">False removes all other scenes.</param>
    public static SceneOperation Load(string name, bool beside = false, bool inBackground = false)
    {
        if (!_prepared.Remove(name, out var content))
            content = FindContent(name);
        var operation = new SceneOperation(name, content, !beside) { Waits = inBackground };
        if (content is null)
        {
            Log.Error($"There is no scene named \"{name}\".");
            operation.HasFailed = operation.IsOver = true;
            return operation;
        }
        if (inBackground)
            content.Prepare();
        _pending.Add(operation);
        return operation;
    }

    public static SceneOperation Unload(Scene scene)
    {
        var operation = new SceneOperation(scene.Name, null, false) { Unloads = true, Scene = scene };
        _pending.Add(operation);
        return operation;
    }

    /// <summary>Cancels all pending loads and unloads. Routines that wait for them continue, as after a failure.</summary>
    public static void DropPending()
    {
        foreach (var operation in _pending)
            operation.HasFailed = operation.IsOver = true;
        _pending.Clear();
    }

    /// <summary>Creates an empty scene beside the others, at once.</summary>
    public static Scene Create(string name)
    {
        var scene = new Scene(name) { IsLoaded = true };
        _loaded.Add(scene);
        return scene;
    }

    public static Scene? Find(string name) => _loaded.Find(scene => scene.Name == name);

    public static bool SetActive(Scene scene)
    {
        if (!scene.IsLoaded)
            return false;
        Active = scene;
        return true;
    }

    private static ISceneContent? FindContent(string name)
    {
        foreach (var source in _sources)
        {
            if (source(name) is { } content)
                return content;
        }
        return null;
    }

    internal static void Open()
    {
        Kept = new Scene("Kept") { IsLoaded = true };
        Active = Create("");
        _firstLoaded = false;
    }

    internal static void Step()
    {
        while (_pending.Count > 0 && (!_pending[0].Waits || _pending[0].Content!.IsReady))
        {
            var operation = _pending[0];
            _pending.RemoveAt(0);
            if (operation.Unloads)
                Remove(operation.Scene!);
            else
                Add(operation);
            operation.IsOver = true;
        }
    }

    private static void Add(SceneOperation operation)
    {
        List<SceneObject> roots;
        try
        {
            roots = operation.Content!.Build();
        }
        catch (Exception exception)
        {
            Log.Error($"Scene \"{operation.SceneName}\" cannot be built.");
            Log.Exception(exception);
            operation.HasFailed = true;
            return;
        }
        var old = operation.ReplacesAll ? _loaded.ToArray() : [];
        var scene = Create(operation.SceneName);
        if (operation.ReplacesAll)
            Active = scene;
        foreach (var oldScene in old)
            Remove(oldScene);
        operation.Scene = scene;
        foreach (var root in roots)
            root.Enter(scene, null);
        Awaken(roots);
        Notify(SceneLoaded, scene);
        if (!_firstLoaded)
        {
            _firstLoaded = true;
            StartHooks.Run(StartMoment.AfterFirstScene);
        }
    }

    /// <summary>Runs all creation callbacks of a new scene, and only then its enable callbacks.</summary>
    private static void Awaken(List<SceneObject> roots)
    {
        using var lease = ListPool<Component>.Take(out var components);
        foreach (var root in roots)
            root.GetAllInChildren(components, inactive: true);
        foreach (var component in components)
            component.Create();
        foreach (var component in components)
            component.Refresh();
    }

    private static void Remove(Scene scene)
    {
        if (!_loaded.Remove(scene))
            return;
        scene.DestroyAll();
        if (Active == scene)
            Active = _loaded.Count > 0 ? _loaded[^1] : Create("");
        Notify(SceneUnloaded, scene);
    }

    private static void Notify(Action<Scene>? listeners, Scene scene)
    {
        foreach (var listener in listeners?.GetInvocationList() ?? [])
        {
            try
            {
                ((Action<Scene>)listener)(scene);
            }
            catch (Exception exception)
            {
                Log.Exception(exception);
            }
        }
    }

    internal static void Close()
    {
        _pending.Clear();
        _prepared.Clear();
        foreach (var scene in _loaded.ToArray())
            scene.DestroyAll();
        Kept.DestroyAll();
        _loaded.Clear();
        _sources.Clear();
        SceneLoaded = SceneUnloaded = null;
    }
}
