/// <summary>
/// A named group of routines and subgroups. It decides which routines run first and how many run at once. A group can be
/// bound to a scene object: its routines then end together with the object.
/// </summary>
public partial class QRoutineGroup
{
    private readonly List<QRoutine> _routineQueue = [];
    private readonly List<QRoutineGroup> _subGroups = [];
    private readonly int _emptyTimeout;
    private readonly int _creationTime;
    private List<EngineObject>? _trackedAssets;
    private SceneObject? _targetObject;
    private string? _fullPathName;
    private int _priority = 1000;

    /// <param name="targetObject">The group ends when this object is destroyed or deactivated.</param>
    /// <param name="maxRoutinesPerFrame">How many routines may run at once in the whole tree of a top-level group; -1 for any number.</param>
    /// <param name="emptyTimeout">After this many seconds without routines, <see cref="EmptyTimeoutHit"/> is true; -1 for never.</param>
    public QRoutineGroup(string name, SceneObject? targetObject = null, int maxRoutinesPerFrame = -1, int emptyTimeout = -1)
    {
        Name = name;
        TargetObject = targetObject;
        MaxRoutinesPerFrame = maxRoutinesPerFrame;
        _creationTime = (int)Clock.Time;
        _emptyTimeout = emptyTimeout;
    }

    public string Name { get; }
    public QRoutineGroup? parentGroup { get; private set; }

    /// <summary>True if the group was taken out of its parent. It runs nothing any more.</summary>
    public bool Removed { get; set; }

    public int MaxRoutinesPerFrame { get; set; }

    /// <summary>If false, the group stays until its running routines have ended, even if its scene object is gone.</summary>
    public bool CanBeCanceledBeforeFinish { get; set; } = true;
    public bool CanTrackAssets { get; set; } = true;

    public IReadOnlyList<QRoutine> RoutineQueue => _routineQueue;
    public IReadOnlyList<QRoutineGroup> SubGroups => _subGroups;
    public IReadOnlyList<EngineObject> TrackedAssets => _trackedAssets ?? [];

    /// <summary>The topmost group above this one.</summary>
    public QRoutineGroup? RootParentGroup => parentGroup?.RootParentGroup ?? parentGroup;

    /// <summary>The names of all groups from the top down, e.g. "Master/Standard/Lamp".</summary>
    public string FullPathName => _fullPathName ??= parentGroup is null ? Name : $"{parentGroup.FullPathName}/{Name}";

    public bool HasRoutines => _routineQueue.Count > 0 || _subGroups.Exists(static group => group.HasRoutines);

    public int CurrentRunningRoutineCount
    {
        get
        {
            int count = 0;
            GetGroupRunningRoutineCount(ref count);
            return count;
        }
    }

    public bool EmptyTimeoutHit => _emptyTimeout != -1 && !HasRoutines && Clock.Time - _creationTime >= _emptyTimeout;

    public SceneObject? TargetObject
    {
        get => _targetObject;
        set
        {
            _targetObject = value;
            // An object that is already destroyed counts too: the group then ends at once.
            HasTargetObject = !ReferenceEquals(value, null);
            TargetName = HasTargetObject ? value!.Name : "No target";
        }
    }

    public bool HasTargetObject { get; private set; }
    public string TargetName { get; private set; } = "";

    /// <summary>True if the bound object is destroyed or deactivated. Inactive parents of the object don't count.</summary>
    public bool TargetObjectDestroyed => HasTargetObject && !(_targetObject.Exists() && _targetObject.ActiveSelf);

    /// <summary>Destroys an asset together with this group.</summary>
    [NotYetUsed("For assets that a routine makes.")]
    public void TrackAsset(EngineObject asset)
    {
        if (CanTrackAssets)
            (_trackedAssets ??= new(1)).AddIfAbsent(asset);
    }

    public void DestroyTrackedAssets()
    {
        foreach (var asset in TrackedAssets)
        {
            if (!asset.Exists())
                continue;
            Log.Info($"#ROUTINE# Destroying tracked asset {asset.Name}");
            if (asset is SceneObject)
                asset.Destroy();
            else
                asset.DestroyNow();
        }
        _trackedAssets = null;
    }
}
