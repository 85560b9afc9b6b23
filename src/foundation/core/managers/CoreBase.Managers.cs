using System.Reflection;

// The managers of a root: its slots, how they are started, and those that come and go with a level.
public abstract partial class CoreBase<T>
{
    private static List<FieldInfo> _managerFields = [];
    private static Type? _managerFieldsOwner;

    /// <summary>For a display of the start: the name of the manager that is being started, and its place from 1.</summary>
    [Runtime] public string currentSplashProgressName = "";
    [Runtime] public int currentSplashProgressNumber;

    /// <summary>The public fields of the live root that hold managers, in the order of their declaration: the order of the start.</summary>
    private static List<FieldInfo> ManagerFields
    {
        get
        {
            var owner = _instance.Exists() ? _instance.GetType() : typeof(T);
            if (_managerFieldsOwner != owner)
            {
                _managerFieldsOwner = owner;
                _managerFields = [.. owner
                    .GetFields(BindingFlags.Instance | BindingFlags.Public)
                    .Where(slot => typeof(ManagerBase).IsAssignableFrom(slot.FieldType))
                    .OrderBy(slot => slot.MetadataToken)];
            }
            return _managerFields;
        }
    }

    /// <summary>The managers, or templates of managers, that the slots hold now.</summary>
    public List<ManagerBase> GetManagerList()
    {
        var managers = new List<ManagerBase>();
        foreach (var field in ManagerFields)
        {
            if (field.GetValue(this) is ManagerBase manager && manager.Exists())
                managers.Add(manager);
        }
        return managers;
    }

    /// <summary>The slot of just the manager's class.</summary>
    public FieldInfo? GetManagerField(ManagerBase manager)
    {
        var type = manager.GetTypeCached();
        var field = ManagerFields.Find(field => field.FieldType == type);
        if (field is null)
            LogError($"Couldn't find field with type {type.FullName} in Core {Name}");
        return field;
    }

    /// <summary>The manager of just this class; none if no slot holds one.</summary>
    public static ManagerBase? GetManagerInstance(Type type)
    {
        if (!instance.Exists())
            return null;
        foreach (var field in ManagerFields)
        {
            if (field.GetValue(instance) is ManagerBase manager && manager.Exists() && manager.GetTypeCached() == type)
                return manager;
        }
        return null;
    }

    public static ManagerBase? GetManagerInstance(ManagerBase? manager)
    {
        if (manager.Exists())
            return GetManagerInstance(manager.GetTypeCached());
        LogError("ManagedBehaviour has null Manager");
        return null;
    }

    // --- Start --------------------------------------------------------------------------------------------------

    /// <summary>Starts every manager that has not been started yet, each after the one before it is ready.</summary>
    public IEnumerator InitializeManagers()
    {
        bool wasLoaded = _loaded;
        _loaded = false;
        currentSplashProgressNumber = 0;
        currentSplashProgressName = "";
        var initedManagers = new List<ManagerBase>();

        foreach (var slot in ManagerFields)
        {
            if (slot.GetValue(this) is not ManagerBase manager || !manager.Exists())
                continue;
            currentSplashProgressName = manager.Name;
            currentSplashProgressNumber++;
            if (manager.initedByCore || !TryBegin(slot, ref manager))
                continue;
            if (manager.HasInitRoutine())
            {
                var routine = StartRoutine(Steps(manager, manager.InitRoutine));
                yield return routine;
                if (Failed(manager, routine))
                    continue;
            }
            manager.loaded = true;
            initedManagers.Add(manager);
        }

        foreach (var manager in initedManagers)
        {
            if (!manager.Exists() || !manager.HasFinishRoutine())
                continue;
            CoreMessageManager.SendMessage(CoreEventID.OnCoreFinishManager, new CoreFinishManagerMessage { Name = manager.Name });
            var routine = StartRoutine(Steps(manager, manager.FinishRoutine));
            yield return routine;
            Failed(manager, routine);
        }

        _loaded = true;
        if (wasLoaded)
            yield break;
        CoreMessageManager.SendMessage(CoreEventID.CoreLoaded);
        OnManagersInitialized();
    }

    /// <summary>
    /// Makes the slot's manager from its template and initialises it. One that fails stays out, without its frame passes:
    /// the managers after it must not go missing because of it.
    /// </summary>
    private bool TryBegin(FieldInfo slot, ref ManagerBase manager)
    {
        try
        {
            if (!manager.sceneManager)
            {
                manager = manager.Copy(SceneObject, active: true);
                manager.Name = manager.GetTypeCached().FullName!;
                slot.SetValue(this, manager);
            }
            manager.initedByCore = true;
            manager.InitInternal();
            manager.Init();
            return true;
        }
        catch (Exception exception)
        {
            ReportFailure(manager, exception);
            return false;
        }
    }

    /// <summary>Asks for a manager's routine inside the routine that runs it, where a failure is told by its name.</summary>
    private static IEnumerator Steps(ManagerBase manager, Func<IEnumerator> routine)
    {
        yield return routine();
    }

    private static bool Failed(ManagerBase manager, Routine routine)
    {
        if (routine.Failure is null)
            return false;
        ReportFailure(manager, null);
        return true;
    }

    private static void ReportFailure(ManagerBase manager, Exception? exception)
    {
        LogError($"{manager.GetType().Name} failed to initialise and stays out");
        if (exception is not null)
            Dbg.LogException(exception, manager);
    }

    /// <summary>Takes all managers out of service, in order.</summary>
    public void DeinitManagers()
    {
        foreach (var manager in GetManagerList())
        {
            try
            {
                manager.DeinitInternal();
            }
            catch (Exception exception)
            {
                LogError($"{manager.GetType().Name} failed to end");
                Dbg.LogException(exception, manager);
            }
        }
    }

    // --- Managers of levels -------------------------------------------------------------------------------------

    /// <summary>Takes in a manager that lives in a level's scene. The root counts as loading until it is ready.</summary>
    public void AddSceneManagerAndInit(ManagerBase manager)
    {
        if (GetManagerField(manager) is not { } field)
            return;
        field.SetValue(this, manager);
        manager.sceneManager = true;
        StartRoutine(InitializeManagers());
    }

    public void RemoveSceneManagerAndDeinit(ManagerBase? manager)
    {
        if (!manager.Exists() || GetManagerField(manager) is not { } field)
            return;
        if (field.GetValue(this) is not ManagerBase current || !current.Exists())
            return;
        current.initedByCore = false;
        current.DeinitInternal();
        field.SetValue(this, null);
        current.SceneObject.Destroy();
    }
}
