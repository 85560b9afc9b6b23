/// <summary>
/// Base of most components of the game. The engine does not call them each frame. Instead, each one registers with a
/// manager, which calls the hooks of its behaviours in the order of registration once the core has loaded.
/// </summary>
public abstract partial class ManagedBehaviour : BehaviourBase
{
    private const string DefaultManager = "PlatformManager";
    private const Stage Updated = Stage.Awoken | Stage.Started | Stage.Enabled;

    private static readonly Dictionary<Type, ClassFacts> _classes = [];
    private ManagerBase? _manager;
    private Routine? _registerWithManagerRoutine;
    private Stage _stage;

    /// <summary>Facts about a behaviour's class, collected once for each class.</summary>
    private sealed record ClassFacts(string ManagerName, bool OverridesUpdate);

    [Flags]
    private enum Stage : byte
    {
        None = 0, Registered = 1, Awoken = 2, Started = 4, StartedAfterLocal = 8, Enabled = 16, Disabled = 32, OwnUpdate = 64,
    }

    /// <summary>True once the behaviour has asked for registration, even while it still waits for its manager.</summary>
    public bool managedRegistered => (_stage & Stage.Registered) != 0;
    public bool managedAwoken => (_stage & Stage.Awoken) != 0;
    public bool managedStarted => (_stage & Stage.Started) != 0;
    public bool managedStartedAfterLocal => (_stage & Stage.StartedAfterLocal) != 0;

    /// <summary><see cref="MOnEnable"/> has run more recently than <see cref="MOnDisable"/>.</summary>
    public bool managedEnabled => (_stage & Stage.Enabled) != 0;

    /// <summary><see cref="MOnDisable"/> has run more recently than <see cref="MOnEnable"/>.</summary>
    public bool managedDisabled => (_stage & Stage.Disabled) != 0;

    /// <summary>True if the behaviour gets its update each frame.</summary>
    internal bool IsReady => (_stage & Updated) == Updated && !IsDead;

    /// <summary>Called at creation, before any manager knows the behaviour.</summary>
    protected virtual void UAwake() { }

    protected virtual void SetInstanceInternal() { }
    protected virtual void UnsetInstanceInternal() { }

    /// <summary>Called once, in the first frame after the registration. Left out if the behaviour is disabled before that.</summary>
    protected virtual void MAwake() { }
    protected virtual void MOnEnable() { }
    protected virtual void MStart() { }

    /// <summary>Called once, as soon as the local player's avatar is built.</summary>
    protected virtual void MStartAfterLocal() { }
    protected virtual void MUpdate() { }
    protected virtual void MOnDisable() { }
    protected virtual void MOnDestroy() { }

    /// <summary>Called each frame. Override it to run code before <see cref="MUpdate"/>, or instead of it.</summary>
    public virtual void UpdateInternal() => MUpdate();

    internal void CheckForOwnUpdate() => _stage |= Facts.OverridesUpdate ? Stage.OwnUpdate : Stage.None;

    /// <summary>Calls <see cref="MUpdate"/> directly if the class does not override <see cref="UpdateInternal"/>: one call less each frame.</summary>
    internal void Update()
    {
        if ((_stage & Stage.OwnUpdate) == 0)
            MUpdate();
        else
            UpdateInternal();
    }

    public void AwakeInternal()
    {
        if (TryReach(Stage.Awoken))
            Run(static behaviour => behaviour.MAwake());
    }

    public void OnEnableInternal()
    {
        if (!TryReach(Stage.Enabled))
            return;
        _stage &= ~Stage.Disabled;
        Run(static behaviour => behaviour.MOnEnable());
    }

    public void StartInternal()
    {
        if (TryReach(Stage.Started))
            Run(static behaviour => behaviour.MStart());
    }

    public void StartAfterLocalInternal()
    {
        if (TryReach(Stage.StartedAfterLocal))
            Run(static behaviour => behaviour.MStartAfterLocal());
    }

    public void OnDisableInternal()
    {
        if (!TryReach(Stage.Disabled))
            return;
        _stage &= ~Stage.Enabled;
        Run(static behaviour => behaviour.MOnDisable());
    }

    /// <summary>Marks a stage as reached. False if it was reached before.</summary>
    private bool TryReach(Stage stage)
    {
        if ((_stage & stage) != 0)
            return false;
        _stage |= stage;
        return true;
    }

    /// <summary>Runs a hook. An exception is logged and stops only this hook.</summary>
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
}
