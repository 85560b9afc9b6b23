// Groups for the routines that build creatures. Those of the player's own creature have priority.
public partial class ActorBase
{
    private static QRoutineGroup? _actorQRoutineMainGroup, _actorSetNewInfoQRoutineGroup, _actorAssetsQRoutineGroup;
    private QRoutineGroup? _actorBodyQRoutineGroup, _actorClothingQRoutineGroup;

    /// <summary>
    /// The groups form a tree: this one hangs under the master group, the assets group under this
    /// one, and the groups of single creatures under the assets group.
    /// </summary>
    private static QRoutineGroup ActorQRoutineMainGroup => Group(ref _actorQRoutineMainGroup, QRoutineMaster.MasterGroup, "Actor");
    private static QRoutineGroup ActorAssetsQRoutineGroup => Group(ref _actorAssetsQRoutineGroup, ActorQRoutineMainGroup, "Assets");

    /// <summary>Builds the looks of all creatures at the same time.</summary>
    protected override QRoutineGroup BuildQRoutineGroup => Group(ref _actorSetNewInfoQRoutineGroup, ActorQRoutineMainGroup, "SetNewInfo");

    public QRoutineGroup BodyQRoutineGroup => OwnGroup(ref _actorBodyQRoutineGroup, " Body", 0, 10);
    public QRoutineGroup ActorInstanceClothingQRoutineGroup => OwnGroup(ref _actorClothingQRoutineGroup, " Clothing", 1, 100);

    private static QRoutineGroup Group(ref QRoutineGroup? group, QRoutineGroup parent, string name)
    {
        // A group is kept only while it is valid and still hangs under the given parent. If the
        // main group is replaced, the groups below it are therefore replaced on their next use.
        if (!group.IsValid() || group.parentGroup is null || !ReferenceEquals(group.parentGroup, parent))
            parent.AddSubGroup(group = new QRoutineGroup(name));
        return group;
    }

    private QRoutineGroup OwnGroup(ref QRoutineGroup? group, string name, int localPriority, int priority)
    {
        if (group.IsValid())
            return group;
        // Lower numbers go first: the player's own body has 0 and its clothing 1, the bodies of
        // others have 10 and their clothing 100.
        group = new QRoutineGroup(Name + name, SceneObject, emptyTimeout: IsLocal ? -1 : 1) { Priority = IsLocal ? localPriority : priority };
        ActorAssetsQRoutineGroup.AddSubGroup(group);
        return group;
    }
}
