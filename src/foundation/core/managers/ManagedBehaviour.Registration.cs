// Registers a behaviour with its manager, which then calls its hooks.
public abstract partial class ManagedBehaviour
{
    /// <summary>The manager that calls this behaviour. Null, with an error, while no manager has the name that the class gives.</summary>
    public ManagerBase? Manager
    {
        get
        {
            // The lookup itself is silent and the error comes from here, so a caller that polls
            // this property logs once for each try.
            var manager = FindManager();
            if (manager.Exists())
                return manager;
            Dbg.LogError($"ManagedBehaviour {Name} has null Manager with name: {ManagerName}", this);
            return null;
        }
    }

    /// <summary>
    /// Keeps the manager once it is found, and looks it up by name again when the kept one no
    /// longer exists. Logs nothing on a miss.
    /// </summary>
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
            // The run-time class is the key, so each derived class gets its own entry and the
            // reflection below runs once for it.
            var type = GetType();
            if (!_classes.TryGetValue(type, out var facts))
            {
                var attribute = (ManagedBehaviourManagerAttribute?)Attribute.GetCustomAttribute(type, typeof(ManagedBehaviourManagerAttribute));
                // GetMethod returns the most derived version, so an override anywhere between this
                // class and the behaviour's own class counts.
                bool overridesUpdate = type.GetMethod(nameof(UpdateInternal))!.DeclaringType != typeof(ManagedBehaviour);
                _classes[type] = facts = new ClassFacts(attribute?.managerName ?? DefaultManager, overridesUpdate);
            }
            return facts;
        }
    }

    protected override void OnCreate()
    {
        SetInstanceInternal();
        UAwake();
    }

    protected override void OnEnable()
    {
        var host = GCR.instance;
        // The flag is set as soon as registration begins, so enabling again during the wait starts
        // no second routine.
        if (managedRegistered || !host.Exists())
            return;
        var routine = host.StartRoutine(RegisterWithManager());
        // The routine may end inside StartRoutine and clear the field itself. Storing the ended
        // routine would make OnDisable take the behaviour for one that still waits.
        _registerWithManagerRoutine = routine.IsRunning ? routine : null;
    }

    /// <summary>Waits until an app root and the manager are ready, then registers with the manager.</summary>
    public IEnumerator RegisterWithManager()
    {
        // Marks the behaviour before the first wait. A second run finds the mark and ends, so the
        // manager is not given the behaviour twice.
        if (!TryReach(Stage.Registered))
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
        // Cleared even while quitting. Without this, the next OnEnable would take the behaviour
        // for registered and do nothing.
        _stage &= ~Stage.Registered;
        if (!Core.Quitting)
            Manager.OrNull()?.UnregisterManagedBehaviour(this);
    }

    protected override void OnDisable()
    {
        if (Core.Quitting || Core.IsResetting)
            return;
        // The flag alone does not prove that the manager knows the behaviour; only together with a
        // cleared routine field does it mean that registration is complete.
        if (managedRegistered && _registerWithManagerRoutine is null)
        {
            UnregisterWithManager();
            return;
        }
        if (_registerWithManagerRoutine is not null)
        {
            _registerWithManagerRoutine.Stop();
            _registerWithManagerRoutine = null;
            // Otherwise the behaviour would never register again, and get no more updates.
            _stage &= ~Stage.Registered;
        }
        // The manager has not taken over yet, so the hooks run here, MStart before MOnEnable. The
        // stages keep MStart and MStartAfterLocal to one call, while MOnEnable and MOnDisable run
        // again at the next early disable.
        StartInternal();
        StartAfterLocalInternal();
        OnEnableInternal();
        OnDisableInternal();
    }

    protected override void OnDestroy()
    {
        // Uses the silent lookup, so destroying a behaviour without a manager logs no error. The
        // hooks below are then left out.
        var manager = FindManager();
        if (Core.Quitting || !manager.Exists())
            return;
        UnsetInstanceInternal();
        // Must come before MOnDestroy, so that a disable still waiting in the queue reaches the
        // behaviour first.
        if (manager.LeaveDisableQueue(this))
            OnDisableInternal();
        Run(static behaviour => behaviour.MOnDestroy());
    }
}
