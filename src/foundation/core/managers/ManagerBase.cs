/// <summary>
/// Base of all managers. The app root starts them in order; from then on each one drives its managed behaviours itself,
/// frame by frame.
/// </summary>
public abstract partial class ManagerBase : BehaviourBase
{
    /// <summary>Set by the app root when it starts the manager.</summary>
    [Runtime] public bool initedByCore;

    /// <summary>It lives in a level's scene and was handed to the app root.</summary>
    [Runtime] public bool sceneManager;

    private bool _inited;
    private Type? _cachedType;
    private string? _debugVerboseName;

    public bool Inited => _inited;

    /// <summary>Its initialisation has ended, its routine included.</summary>
    public bool loaded { get; set; }

    public Type GetTypeCached() => _cachedType ??= GetType();

    // --- What managers override ---------------------------------------------------------------------------------

    public virtual void MOnDestroy() { }
    protected virtual void SetInstanceInternal() { }
    protected virtual void UnsetInstanceInternal() { }

    /// <summary>When its turn comes at the start; all managers before it are ready.</summary>
    public virtual void Init() { }

    /// <summary>The start waits for <see cref="InitRoutine"/> before it goes on to the next manager.</summary>
    public virtual bool HasInitRoutine() => false;
    public virtual IEnumerator InitRoutine() { yield break; }

    /// <summary>The start runs <see cref="FinishRoutine"/> once every manager is initialised.</summary>
    public virtual bool HasFinishRoutine() => false;
    public virtual IEnumerator FinishRoutine() { yield break; }

    public virtual int SplashProgressBarTotal() => 0;

    /// <summary>Once, after the core has loaded.</summary>
    public virtual void MStart() { }

    /// <summary>Each frame while the core is loaded, before the managed behaviours.</summary>
    public virtual void MUpdate() { }

    /// <summary>When the manager is taken out of service.</summary>
    public virtual void Deinit() { }

    // --- Life ---------------------------------------------------------------------------------------------------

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

    /// <summary>A manager placed in a level's scene hands itself to the running core, unless that has one of its class.</summary>
    private IEnumerator JoinCore()
    {
        // A root initialises what it has made before this frame ends.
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

    // --- Log ----------------------------------------------------------------------------------------------------

    public bool DebugVerbose => Dbg.MIsVerbose(GetTypeCached());

    public string DebugVerboseName => _debugVerboseName ??= $"#{Name.Replace("Manager", "")}# ";

    public void LogError(string text) => Dbg.LogError($"{DebugVerboseName} (Error) {text}", this);

    /// <summary>Writes nothing: of a manager's lines only its errors are kept.</summary>
    public void Log(string text) { }
    public void LogWarning(string text) { }
}
