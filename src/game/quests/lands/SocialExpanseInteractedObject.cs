/// <summary>
/// Shows what has happened since the player has used something up: runs a graph if that was so when they arrived, or as soon as they have
/// opened the chest.
/// </summary>
public class SocialExpanseInteractedObject : BehaviourBase
{
    /// <summary>The server tells what is used up a moment after the start of the land.</summary>
    private const float TellSeconds = 2;

    public NetworkedObjectInfo? networkObjectInfo;
    public GraphOwner? graphOwner;

    /// <summary>The kind of thing, as a note for those who build the level. The game does not read it.</summary>
    public Interactable.EItemType itemType;

    private bool _expanseStarted;

    protected override void OnStart()
    {
        this.Listen<SocialExpanseStartupMessage>(_ => StartRoutine(LookLater()));
        this.Listen<SocialExpanseChestUnlockedMessage>(_ => Look());
    }

    private IEnumerator LookLater()
    {
        yield return Wait.Seconds(TellSeconds);
        Look();
    }

    private void Look()
    {
        if (_expanseStarted || networkObjectInfo.OrNull()?.Get<Interactable>().OrNull() is not { isSnoozing: true })
            return;
        _expanseStarted = true;
        graphOwner.OrNull()?.StartGraph();
    }
}
