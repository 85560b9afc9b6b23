/// <summary>
/// Tells players with wings about updrafts when they first come to one. Belongs on a trigger below an updraft. Updrafts for several players
/// have an explanation of their own.
/// </summary>
public class UpdraftTutorialTrigger : BehaviourBase
{
    private static readonly List<UpdraftTutorialTrigger> _allTriggers = [];

    private bool _isMultiplayerUpdraft;

    /// <summary>The player may have put on wings inside the trigger.</summary>
    private bool _recheckNeeded;

    private bool HasTutorialBeenSeen => GameTutorialController.GetBool(_isMultiplayerUpdraft ? "MultiplayerUpdraftTutorial" : "UpdraftTutorial");

    protected override void OnStart()
    {
        var updraft = SceneObject.GetInParents<WindUpdraft>();
        _isMultiplayerUpdraft = updraft is MPWindUpdraft;
        if (!updraft.Exists() || HasTutorialBeenSeen)
        {
            SceneObject.SetActive(false);
            return;
        }
        _allTriggers.Add(this);
        this.Listen<WindowClosedMessage>(_ => _recheckNeeded = !HasTutorialBeenSeen, nameof(UI_Window_CreatureCustomization));
    }

    protected override void OnDestroy() => _allTriggers.Remove(this);

    protected override void OnTriggerEnter(Collider other)
    {
        if (!ReferenceEquals(other.SceneObject, Avatar_Local.instance.OrNull()?.SceneObject) || UserManager.Me?.HasWings(true) != true)
            return;
        CoreMessageManager.SendMessage(new UpdraftTutorialMessage(_isMultiplayerUpdraft));
        // One explanation in a level is enough. The other kind of updraft is explained on a later visit.
        foreach (var trigger in _allTriggers)
            trigger.SceneObject.SetActive(false);
        _allTriggers.Clear();
    }

    protected override void OnTriggerStay(Collider other)
    {
        // Other players' creatures may stand here, too.
        if (!_recheckNeeded || !ReferenceEquals(other.SceneObject, Avatar_Local.instance.OrNull()?.SceneObject))
            return;
        _recheckNeeded = false;
        OnTriggerEnter(other);
    }
}

/// <summary>The player has come to an updraft for the first time.</summary>
public class UpdraftTutorialMessage(bool isMultiplayerUpdraft) : Message
{
    public bool IsMultiplayerUpdraft { get; } = isMultiplayerUpdraft;
}
