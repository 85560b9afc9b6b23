/// <summary>
/// Steps all routines once a frame: the groups below "Master" by priority, each with everything below it.
/// </summary>
public class QRoutineMaster : BehaviourBase
{
    private static QRoutineMaster? _instance;
    private static QRoutineGroup? _masterGroup;
    private static QRoutineGroup? _standardGroup;

    private readonly List<QRoutineGroup> _tempSubGroups = [];

    public static QRoutineMaster Instance => _instance.Exists() ? _instance : _instance = CreateMasterObject("QRoutine Master");

    /// <summary>Holds the top-level groups; it runs no routines of its own.</summary>
    public static QRoutineGroup MasterGroup => _masterGroup is { Removed: false } ? _masterGroup : _masterGroup = new QRoutineGroup("Master");

    /// <summary>Takes everything that has no group of its own.</summary>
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

    /// <summary>The routine whose code runs at this moment.</summary>
    public static QRoutine? CurrentActiveQRoutine { get; set; }

    [AtStart(StartMoment.AfterFirstScene)]
    public static void Init() => CoreReset();

    /// <summary>Makes sure that the master and its two groups exist.</summary>
    public static void CoreReset()
    {
        _ = Instance;
        _ = StandardGroup;
    }

    /// <summary>The next use makes new groups; what the old ones held never runs.</summary>
    public static void ForgetGroups() => _masterGroup = _standardGroup = null;

    private static QRoutineMaster CreateMasterObject(string name)
    {
        var host = new SceneObject(name);
        host.KeepAcrossScenes();
        return host.Add<QRoutineMaster>();
    }

    /// <summary>Gives something that the running routine made to its group, which destroys it in the end.</summary>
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
