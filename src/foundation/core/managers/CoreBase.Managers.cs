using System.Reflection;

// The fields that hold the managers of an app root, and the managers that come and go with a level.
public abstract partial class CoreBase<T>
{
    private static List<FieldInfo> _managerFields = [];
    private static Type? _managerFieldsOwner;

    /// <summary>For a progress display at the start: the name of the manager that is starting, and its number, counted from 1.</summary>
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

    /// <summary>All managers that the fields hold. Before the start these are templates.</summary>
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

    /// <summary>The field declared with exactly the manager's class, not with a base class. Null, with an error, if there is none.</summary>
    public FieldInfo? GetManagerField(ManagerBase manager)
    {
        var type = manager.GetTypeCached();
        var field = ManagerFields.Find(field => field.FieldType == type);
        if (field is null)
            LogError($"Couldn't find field with type {type.FullName} in Core {Name}");
        return field;
    }

    /// <summary>The live manager of exactly this class, or null.</summary>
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

    [NotYetUsed("Use the static field of the manager itself: instance.")]
    public static ManagerBase? GetManagerInstance(ManagerBase? manager)
    {
        if (manager.Exists())
            return GetManagerInstance(manager.GetTypeCached());
        LogError("ManagedBehaviour has null Manager");
        return null;
    }

    /// <summary>Adds and starts a manager that belongs to a level's scene. <see cref="Loaded"/> is false until it is ready.</summary>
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
