using EItemType = Interactable.EItemType;

/// <summary>
/// An object of a level whose state the server keeps, such as a chest, a speaker, or a value that quests read. A graph on the
/// object can define what happens in each state.
/// </summary>
public class NetworkedObjectInfo : WorldObject
{
    public enum EActorType
    {
        NONE = 0,
        npc = 1,
        volumeTrigger = 3,
        circleTrigger = 4,
        volumeBlocker = 5,
        circleBlocker = 6,
        variable = 7,
        timer = 8,
        treasure = 13,
        speaker = 16,
        startup = 18,
        harvestItem = 31,
        npcQuestItem = 32,
        dailyQuest = 33,
        playerCountVolume = 34,
    }

    /// <summary>The tag of the graph's node that has one step for each state.</summary>
    private const string StatesTag = "states";

    public EActorType actorType;
    public EItemType subType;

    /// <summary>Only the server reads this value. It gets it with the level.</summary>
    public int Local;

    /// <summary>The id by which the server knows the object.</summary>
    public string uuid = "";

    /// <summary>The list of dialogues that the object can start.</summary>
    public string dialogListDefId = "";

    /// <summary>How near players must be to report something about the object, in metres. 0 for the usual range.</summary>
    public float reportRange;

    private GraphOwner? _graphOwner;
    private SwitchNode? _switchNode;
    private int _numStates = -1;

    [Runtime] public int State;

    /// <summary>How many seconds the object was in its state already when this player heard of it.</summary>
    [Runtime] public float StateAge;
    public GraphOwner? DialogueTreeController { get; private set; }

    protected override void MStart()
    {
        base.MStart();
        QuestManager.instance.OrNull()?.CatchUp(this);
    }

    public override void OnObjectInfo(WorldObjectInfoMessage inInfoMessage)
    {
        base.OnObjectInfo(inInfoMessage);
        switch (actorType)
        {
            case EActorType.treasure or EActorType.harvestItem or EActorType.dailyQuest when inInfoMessage.Data is { } data:
                ShowUse(ThingDetails.Read(data));
                break;
            case EActorType.npc or EActorType.npcQuestItem when dialogListDefId.Length > 0:
                DialogUtils.GetDialogFromList(SceneObject, dialogListDefId, dialogue => DialogueTreeController = dialogue);
                break;
        }
    }

    /// <summary>Does nothing: the object belongs to the level.</summary>
    protected internal override void Vanish() { }

    private void ShowUse(ThingDetails details)
    {
        var (coolDown, isUsed) = details;
        if (actorType == EActorType.dailyQuest)
            Get<SocialExpanseDailyQuestObject>().OrNull()?.InitDailyQuest(coolDown);
        if (Get<Interactable>().OrNull() is not { } interactable)
            return;
        if (coolDown >= 1)
        {
            // After a lost connection, the server tells again what is used up.
            if (interactable.isSnoozing && !interactable.Enabled)
                return;
            GCR.instance.OrFail().StartRoutine(interactable.FinalizeInteractablePoint(false));
            interactable.isSnoozing = true;
        }
        else if (interactable.isSnoozing)
            interactable.Respawn();
        else if (isUsed)
            GCR.instance.OrFail().StartRoutine(interactable.FinalizeInteractablePoint(true));
        else if (actorType == EActorType.treasure)
            Get<SocialExpanseChestObject>().OrNull()?.SilentCloseChest();
    }

    public override void Unsubscribe()
    {
        base.Unsubscribe();
        DialogueTreeController = _graphOwner = null;
        _switchNode = null;
    }

    /// <summary>Finds a dialogue by its number. The one of the list comes first, then those that stand below the object in the scene.</summary>
    public GraphOwner? FindDialogue(int index) => index == 0 && DialogueTreeController.Exists() ? DialogueTreeController
        : SceneObject.GetAllInChildren<DialogueTreeController>(inactive: true).ElementAtOrDefault(index);

    public bool HasStates()
    {
        if (_switchNode is not null)
            return true;
        _graphOwner = Get<GraphOwner>();
        if (!_graphOwner.Exists())
        {
            // Variables have a state even without a graph.
            if (actorType == EActorType.variable)
                _numStates = 1;
            return actorType == EActorType.variable;
        }
        _switchNode = _graphOwner.FindNode(StatesTag) as SwitchNode;
        _numStates = _switchNode?.Steps.Count ?? -1;
        return _switchNode is not null;
    }

    public void UpdateState(int inState)
    {
        if (!HasStates() || _numStates <= 0)
            return;
        State = inState;
        if (_switchNode is null)
            return;
        _switchNode.Number.Value = inState;
        _graphOwner.OrNull()?.StartGraph();
    }
}

/// <summary>A reference to such an object, as quests keep it.</summary>
public class NetworkedObject
{
    public NetworkedObjectInfo? networkedObjectInfo;

    [NotYetUsed("Use UpdateState of NetworkedObjectInfo.")]
    public void UpdateNetworkedObjectInfoState(int inState)
    {
        if (networkedObjectInfo.Exists() && networkedObjectInfo.State != inState)
            networkedObjectInfo.UpdateState(inState);
    }
}
