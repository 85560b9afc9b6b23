/// <summary>Lets a scene react to messages of the bus without code: confetti falls when a new room is ready.</summary>
[ManagedBehaviourManager("MessageManager")]
public class MessageResponder : ManagedBehaviour
{
    [Authored] private List<MessageTrigger> _triggers = [];
    [Authored] private bool _respondOnMobile = true;
    /// <summary>
    /// True between registration and removal, so that a repeated SetupTriggers knows it must first
    /// take out the old listeners.
    /// </summary>
    private bool _triggersSetup;

    [Authored]
    public class MessageTriggerEvent : WiredEvent<Message>;

    [Authored]
    public class MessageTrigger
    {
        /// <summary>
        /// The value of the event id, not the name of its constant. An empty tag below hears
        /// messages with any tag.
        /// </summary>
        public string eventID = "";
        public string tag = "";
        public MessageTriggerEvent callback = new();
        /// <summary>
        /// Kept because removal needs the very delegate that was registered; an equal lambda made
        /// later would have another target.
        /// </summary>
        [Runtime] public Action<Message>? invokeAction;
    }

    private bool Responds => _respondOnMobile || !CorePlatformManager.IsMobilePlatform();

    protected override void MStart()
    {
        SetupTriggers();
        base.MStart();
    }

    protected override void MOnDestroy()
    {
        DeRegisterTriggers();
        base.MOnDestroy();
    }

    public void SetupTriggers()
    {
        if (!Responds)
            return;
        // The loop below overwrites each invokeAction. Listeners registered earlier must go first,
        // or nothing would be left to remove them with.
        if (_triggersSetup)
            DeRegisterTriggers();
        foreach (var trigger in _triggers)
        {
            // Each pass captures its own trigger, so the delegates have different targets and the
            // bus does not take two triggers with the same id and tag for duplicates.
            trigger.invokeAction = message => trigger.callback.Invoke(message);
            CoreMessageManager.AddListener(trigger.eventID, trigger.invokeAction, trigger.tag);
        }
        _triggersSetup = true;
    }

    public void DeRegisterTriggers()
    {
        if (!Responds)
            return;
        _triggersSetup = false;
        foreach (var trigger in _triggers)
        {
            // Still null if the object is destroyed before its triggers were set up.
            if (trigger.invokeAction is not null)
                CoreMessageManager.RemoveListener(trigger.eventID, trigger.invokeAction, trigger.tag);
        }
    }
}
