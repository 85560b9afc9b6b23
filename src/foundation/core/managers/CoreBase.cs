/// <summary>Any app root.</summary>
public abstract class CoreBase : BehaviourBase;

/// <summary>
/// An app root: the component of a start scene that brings its managers into being one after another, in the order of
/// its manager fields, and then reports the core as loaded. Each root class has its own static state.
/// </summary>
public abstract partial class CoreBase<T> : CoreBase where T : CoreBase<T>
{
    private static readonly List<SceneObject> _doNotDestroyOnLoadList = [];
    private static T? _instance;
    private static bool _loaded;

    /// <summary>The live root; none while the program ends.</summary>
    public static T? instance => Quitting ? null : _instance.OrNull();

    /// <summary>All managers of the last start-up run are ready.</summary>
    public static bool Loaded => _loaded && instance.Exists();

    /// <summary>A core reset is taking this root down: start nothing that it would have to stop.</summary>
    public static bool IsResetting { get; set; }

    /// <summary>The program ends.</summary>
    public static bool Quitting => GameLoop.IsQuitting;

    /// <summary>Whether the root dies with its scene.</summary>
    protected virtual bool DestroyOnLoad => false;

    /// <summary>Before the first manager is made.</summary>
    protected virtual void MAwake() { }

    /// <summary>Once, when all managers are ready for the first time.</summary>
    protected virtual void OnManagersInitialized() { }

    protected override void OnCreate()
    {
        _instance = (T)this;
        if (!DestroyOnLoad)
            SceneObject.KeepAcrossScenes();
        MAwake();
        StartRoutine(InitializeManagers());
    }

    protected override void OnDestroy()
    {
        if (!ReferenceEquals(_instance, this))
            return;
        _loaded = false;
        _instance = null;
    }

    // --- Log ----------------------------------------------------------------------------------------------------

    public static bool DebugVerbose => true;

    public static string DebugVerboseName => _instance.Exists() ? $"#{_instance.Name}# " : "#Core# ";

    public static void LogError(string text) => Dbg.LogError($"{DebugVerboseName}(Error) {text}");

    // --- Objects that outlive scenes but not a core reset -------------------------------------------------------

    public static void RegisterDoNotDestroyOnLoadObject(SceneObject kept) => _doNotDestroyOnLoadList.AddIfAbsent(kept);

    public static void UnregisterDoNotDestroyOnLoadObject(SceneObject kept) => _doNotDestroyOnLoadList.Remove(kept);

    public static void DestroyDoNotDestroyOnLoadList()
    {
        foreach (var kept in _doNotDestroyOnLoadList)
            kept.SafeDestroy();
        _doNotDestroyOnLoadList.Clear();
    }
}
