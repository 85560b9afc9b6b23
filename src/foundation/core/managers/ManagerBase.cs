/// <summary>
/// Base of all managers. The app root starts them in order. After that, each manager calls its managed behaviours itself
/// in each frame.
/// </summary>
public abstract partial class ManagerBase : BehaviourBase
{
    /// <summary>Set by the app root when it starts the manager.</summary>
    [Runtime] public bool initedByCore;

    /// <summary>True if the manager belongs to a level's scene and was added to the running core.</summary>
    [Runtime] public bool sceneManager;

    private bool _inited;
    private Type? _cachedType;
    private string? _debugVerboseName;

    public bool Inited => _inited;

    /// <summary>True when the initialisation has ended, including <see cref="InitRoutine"/>.</summary>
    public bool loaded { get; set; }

    public Type GetTypeCached() => _cachedType ??= GetType();

    public virtual void MOnDestroy() { }

    [NotYetUsed("Mark the static field with [SetInstance] instead.")]
    protected virtual void SetInstanceInternal() { }

    [NotYetUsed("Mark the static field with [SetInstance] instead.")]
    protected virtual void UnsetInstanceInternal() { }

    /// <summary>Called at the start, when all managers before this one are ready.</summary>
    public virtual void Init() { }

    /// <summary>If true, the start waits for <see cref="InitRoutine"/> before it begins with the next manager.</summary>
    public virtual bool HasInitRoutine() => false;
    public virtual IEnumerator InitRoutine() { yield break; }

    /// <summary>If true, <see cref="FinishRoutine"/> runs when all managers are initialised.</summary>
    public virtual bool HasFinishRoutine() => false;
    public virtual IEnumerator FinishRoutine() { yield break; }

    [NotYetUsed("For a loading screen that counts the steps of the managers.")]
    public virtual int SplashProgressBarTotal() => 0;

    /// <summary>Called once, after the core has loaded.</summary>
    public virtual void MStart() { }

    /// <summary>Called each frame while the core is loaded, before the managed behaviours.</summary>
    public virtual void MUpdate() { }

    /// <summary>Called when the core ends the manager.</summary>
    public virtual void Deinit() { }

    internal void InitInternal()
    {
        if (_inited)
            return;
        _inited = true;
        SetInstance();
    }

    internal void DeinitInternal()
    {
        loaded = false;
        UnsetInstance();
        Deinit();
    }

    protected override void OnEnable() => StartRoutine(JoinCore());

    /// <summary>Adds a manager of a level's scene to the running core, unless the core has one of its class.</summary>
    private IEnumerator JoinCore()
    {
        // The app root initialises its own managers before this frame ends. Only those of scenes are left after it.
        do
            yield return null;
        while (!_inited && !Core.Loaded);
        if (!_inited && !Core.GetManagerInstance(GetTypeCached()).Exists())
            Core.instance!.AddSceneManagerAndInit(this);
    }

    protected override void OnStart() => StartRoutine(Begin());

    private IEnumerator Begin()
    {
        while (!loaded || !(Core.Loaded || SplashCore.Loaded))
            yield return null;
        for (int i = 0; i < _registeredBehaviours.Count; i++)
            _registeredBehaviours[i].AwakeInternal();
        MStart();
    }

    protected override void OnDestroy()
    {
        if (sceneManager && Core.instance.Exists())
            Core.instance.RemoveSceneManagerAndDeinit(this);
        MOnDestroy();
    }

    public bool DebugVerbose => Dbg.MIsVerbose(GetTypeCached());

    public string DebugVerboseName => _debugVerboseName ??= $"#{Name.Replace("Manager", "")}# ";

    public void LogError(string text) => Dbg.LogError($"{DebugVerboseName} (Error) {text}", this);

    /// <summary>Writes nothing: managers log only their errors.</summary>
    [NotYetUsed("It writes nothing. Use Dbg.Log.")]
    public void Log(string text) { }

    public void LogWarning(string text) { }
}
