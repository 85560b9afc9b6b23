/// <summary>
/// Base of most components of the game. It gets no call from the engine each frame: it registers with one manager,
/// which runs its hooks in the order of registration once the core has loaded.
/// </summary>
public abstract partial class ManagedBehaviour : BehaviourBase
{
    private const string DefaultManager = "PlatformManager";
    private const Stage Updated = Stage.Awoken | Stage.Started | Stage.Enabled;

    private static readonly Dictionary<Type, ClassFacts> _classes = [];
    private ManagerBase? _manager;
    private Routine? _registerWithManagerRoutine;
    private Stage _stage;

    /// <summary>What is the same for all behaviours of a class; found out once.</summary>
    private sealed record ClassFacts(string ManagerName, bool OverridesUpdate);

    [Flags]
    private enum Stage : byte { None = 0, Registered = 1, Awoken = 2, Started = 4, StartedAfterLocal = 8, Enabled = 16, Disabled = 32, OwnUpdate = 64 }

    /// <summary>It has asked to be registered.</summary>
    public bool managedRegistered => (_stage & Stage.Registered) != 0;
    public bool managedAwoken => (_stage & Stage.Awoken) != 0;
    public bool managedStarted => (_stage & Stage.Started) != 0;
    public bool managedStartedAfterLocal => (_stage & Stage.StartedAfterLocal) != 0;

    /// <summary><see cref="MOnEnable"/> has run more recently than <see cref="MOnDisable"/>.</summary>
    public bool managedEnabled => (_stage & Stage.Enabled) != 0;

    /// <summary><see cref="MOnDisable"/> has run more recently than <see cref="MOnEnable"/>.</summary>
    public bool managedDisabled => (_stage & Stage.Disabled) != 0;

    /// <summary>It gets its update each frame.</summary>
    internal bool IsReady => (_stage & Updated) == Updated && !IsDead;

    // --- Hooks, in the order of their first call ----------------------------------------------------------------

    /// <summary>At creation, before any manager is asked.</summary>
    protected virtual void UAwake() { }

    protected virtual void SetInstanceInternal() { }
    protected virtual void UnsetInstanceInternal() { }

    /// <summary>Once, in the first frame of its manager. If it is switched off before that, the start hooks come without this one.</summary>
    protected virtual void MAwake() { }
    protected virtual void MOnEnable() { }
    protected virtual void MStart() { }

    /// <summary>Once, as soon as the local player's avatar is built.</summary>
    protected virtual void MStartAfterLocal() { }
    protected virtual void MUpdate() { }
    protected virtual void MOnDisable() { }
    protected virtual void MOnDestroy() { }

    /// <summary>Each frame; classes that must do something before <see cref="MUpdate"/>, or instead, override it.</summary>
    public virtual void UpdateInternal() => MUpdate();

    internal void LearnClass() => _stage |= Facts.OverridesUpdate ? Stage.OwnUpdate : Stage.None;

    /// <summary>Spares the many classes that do not override <see cref="UpdateInternal"/> a call.</summary>
    internal void Update()
    {
        if ((_stage & Stage.OwnUpdate) == 0)
            MUpdate();
        else
            UpdateInternal();
    }

    public void AwakeInternal()
    {
        if (Pass(Stage.Awoken))
            Run(static behaviour => behaviour.MAwake());
    }

    public void OnEnableInternal()
    {
        if (!Pass(Stage.Enabled))
            return;
        _stage &= ~Stage.Disabled;
        Run(static behaviour => behaviour.MOnEnable());
    }

    public void StartInternal()
    {
        if (Pass(Stage.Started))
            Run(static behaviour => behaviour.MStart());
    }

    public void StartAfterLocalInternal()
    {
        if (Pass(Stage.StartedAfterLocal))
            Run(static behaviour => behaviour.MStartAfterLocal());
    }

    public void OnDisableInternal()
    {
        if (!Pass(Stage.Disabled))
            return;
        _stage &= ~Stage.Enabled;
        Run(static behaviour => behaviour.MOnDisable());
    }

    private bool Pass(Stage stage)
    {
        if ((_stage & stage) != 0)
            return false;
        _stage |= stage;
        return true;
    }

    /// <summary>A hook that throws is told of and stops nothing but itself.</summary>
    private void Run(Action<ManagedBehaviour> hook)
    {
        try
        {
            hook(this);
        }
        catch (Exception exception)
        {
            ManagerBase.ReportException(exception, this);
        }
    }

    // --- Its manager --------------------------------------------------------------------------------------------

    /// <summary>The manager that drives it; none, with an error, while there is none of the name that its class gives.</summary>
    public ManagerBase? Manager
    {
        get
        {
            var manager = FindManager();
            if (manager.Exists())
                return manager;
            Dbg.LogError($"ManagedBehaviour {Name} has null Manager with name: {ManagerName}", this);
            return null;
        }
    }

    private ManagerBase? FindManager()
    {
        if (!_manager.Exists())
            _manager = ManagerBase.GetInstanceForManagerName(ManagerName).OrNull();
        return _manager;
    }

    private string ManagerName => Facts.ManagerName;

    private ClassFacts Facts
    {
        get
        {
            var type = GetType();
            if (!_classes.TryGetValue(type, out var facts))
            {
                var attribute = (ManagedBehaviourManagerAttribute?)Attribute.GetCustomAttribute(type, typeof(ManagedBehaviourManagerAttribute));
                bool overridesUpdate = type.GetMethod(nameof(UpdateInternal))!.DeclaringType != typeof(ManagedBehaviour);
                _classes[type] = facts = new ClassFacts(attribute?.managerName ?? DefaultManager, overridesUpdate);
            }
            return facts;
        }
    }

    // --- Engine callbacks ---------------------------------------------------------------------------------------

    protected override void OnCreate()
    {
        SetInstanceInternal();
        UAwake();
    }

    protected override void OnEnable()
    {
        var host = GCR.instance;
        if (managedRegistered || !host.Exists())
            return;
        var routine = host.StartRoutine(RegisterWithManager());
        _registerWithManagerRoutine = routine.IsRunning ? routine : null;
    }

    /// <summary>Waits for an app root and for the manager, then joins it.</summary>
    public IEnumerator RegisterWithManager()
    {
        if (!Pass(Stage.Registered))
            yield break;
        while (!Core.Loaded && !SplashCore.Loaded)
            yield return null;
        ManagerBase? manager;
        while (!(manager = Manager).Exists())
            yield return null;
        manager.RegisterManagedBehaviour(this);
        _registerWithManagerRoutine = null;
    }

    public void UnregisterWithManager()
    {
        _stage &= ~Stage.Registered;
        if (!Core.Quitting)
            Manager.OrNull()?.UnregisterManagedBehaviour(this);
    }

    protected override void OnDisable()
    {
        if (Core.Quitting || Core.IsResetting)
            return;
        if (managedRegistered && _registerWithManagerRoutine is null)
        {
            UnregisterWithManager();
            return;
        }
        if (_registerWithManagerRoutine is not null)
        {
            _registerWithManagerRoutine.Stop();
            _registerWithManagerRoutine = null;
            // Else it would never ask again, and stay without updates for good.
            _stage &= ~Stage.Registered;
        }
        StartInternal();
        StartAfterLocalInternal();
        OnEnableInternal();
        OnDisableInternal();
    }

    protected override void OnDestroy()
    {
        var manager = FindManager();
        if (Core.Quitting || !manager.Exists())
            return;
        UnsetInstanceInternal();
        if (manager.LeaveDisableQueue(this))
            OnDisableInternal();
        Run(static behaviour => behaviour.MOnDestroy());
    }
}
