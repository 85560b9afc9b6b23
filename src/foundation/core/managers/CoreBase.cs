/// <summary>Base of all app roots, for code that accepts any of them.</summary>
public abstract class CoreBase : BehaviourBase;

/// <summary>
/// An app root: the component of a start scene that starts its managers one after another, in the order of its manager
/// fields, and then sends "CoreLoaded". Each root class has its own static state.
/// </summary>
public abstract partial class CoreBase<T> : CoreBase where T : CoreBase<T>
{
    private static readonly List<SceneObject> _doNotDestroyOnLoadList = [];
    private static T? _instance;
    private static bool _loaded;

    /// <summary>The live root. Null while the program is quitting.</summary>
    public static T? instance => Quitting ? null : _instance.OrNull();

    /// <summary>True when all managers are ready. False again while a level's manager starts.</summary>
    public static bool Loaded => _loaded && instance.Exists();

    /// <summary>True while a core reset takes this root down. Start nothing then that the reset would have to stop.</summary>
    public static bool IsResetting { get; set; }

    /// <summary>True while the program is quitting.</summary>
    public static bool Quitting => GameLoop.IsQuitting;

    /// <summary>If true, the root is destroyed together with its scene.</summary>
    protected virtual bool DestroyOnLoad => false;

    /// <summary>Called before the first manager is created.</summary>
    protected virtual void MAwake() { }

    /// <summary>Called once, when all managers are ready for the first time.</summary>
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

    public static bool DebugVerbose => true;

    public static string DebugVerboseName => _instance.Exists() ? $"#{_instance.Name}# " : "#Core# ";

    public static void LogError(string text) => Dbg.LogError($"{DebugVerboseName}(Error) {text}");

    /// <summary>Registered objects survive scene changes, but a core reset destroys them.</summary>
    public static void RegisterDoNotDestroyOnLoadObject(SceneObject kept) => _doNotDestroyOnLoadList.AddIfAbsent(kept);

    public static void UnregisterDoNotDestroyOnLoadObject(SceneObject kept) => _doNotDestroyOnLoadList.Remove(kept);

    public static void DestroyDoNotDestroyOnLoadList()
    {
        foreach (var kept in _doNotDestroyOnLoadList)
            kept.SafeDestroy();
        _doNotDestroyOnLoadList.Clear();
    }
}
