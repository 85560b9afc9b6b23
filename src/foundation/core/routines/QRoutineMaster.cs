/// <summary>Updates all routines once a frame: the top-level groups by priority, each with all groups below it.</summary>
public class QRoutineMaster : BehaviourBase
{
    private static QRoutineMaster? _instance;
    private static QRoutineGroup? _masterGroup;
    private static QRoutineGroup? _standardGroup;

    private readonly List<QRoutineGroup> _tempSubGroups = [];

    public static QRoutineMaster Instance => _instance.Exists() ? _instance : _instance = CreateMasterObject("QRoutine Master");

    /// <summary>Holds the top-level groups. It runs no routines of its own.</summary>
    public static QRoutineGroup MasterGroup =>
        _masterGroup is { Removed: false } ? _masterGroup : _masterGroup = new QRoutineGroup("Master");

    /// <summary>The group for routines that have no group of their own.</summary>
    public static QRoutineGroup StandardGroup
    {
        get
        {
            if (_standardGroup is { Removed: false })
                return _standardGroup;
            _standardGroup = new QRoutineGroup("Standard");
            MasterGroup.AddSubGroup(_standardGroup);
            return _standardGroup;
        }
    }

    /// <summary>The routine whose code is running at this moment.</summary>
    public static QRoutine? CurrentActiveQRoutine { get; set; }

    [AtStart(StartMoment.AfterFirstScene)]
    public static void Init() => CoreReset();

    /// <summary>Creates the master and its two groups if they are missing.</summary>
    public static void CoreReset()
    {
        _ = Instance;
        _ = StandardGroup;
    }

    /// <summary>Drops both groups with all their routines. The next use creates new groups.</summary>
    public static void ForgetGroups() => _masterGroup = _standardGroup = null;

    private static QRoutineMaster CreateMasterObject(string name)
    {
        var host = new SceneObject(name);
        host.KeepAcrossScenes();
        return host.Add<QRoutineMaster>();
    }

    /// <summary>Binds an asset to the group of the running routine. The asset is destroyed when the group is removed.</summary>
    [NotYetUsed("For assets that a routine makes.")]
    public static void TrackAsset(EngineObject asset) => CurrentActiveQRoutine?.parentGroup.TrackAsset(asset);

    /// <returns>False when the enumerator has ended or failed.</returns>
    public static bool TryMoveNextQRoutine(IEnumerator enumerator, QRoutine routine)
    {
        CurrentActiveQRoutine = routine;
        try
        {
            return enumerator.MoveNext();
        }
        catch (Exception exception)
        {
            Dbg.LogException(exception, routine.parentGroup.TargetObject);
            return false;
        }
        finally
        {
            CurrentActiveQRoutine = null;
        }
    }

    protected override void OnUpdate()
    {
        _tempSubGroups.AddRange(MasterGroup.SubGroups);
        foreach (var group in _tempSubGroups)
            group.Update();
        _tempSubGroups.Clear();
    }
}
