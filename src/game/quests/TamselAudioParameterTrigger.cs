/// <summary>Sets parameters of a sound emitter when a chosen event happens, such as a creature entering a trigger.</summary>
public class TamselAudioParameterTrigger : ManagedBehaviour
{
    public TamselEmitterGameEvent triggerEvent;
    /// <summary>
    /// An empty tag lets any collider count. It is compared in Touch, so it matters for entering
    /// and leaving a trigger.
    /// </summary>
    public string collisionTag = "";
    public TamselAudioEmitter? emitter;
    public ParamRef[] Parameters = [];

    /// <summary>After this quest, the two fields below are used instead of the ones above.</summary>
    public string questId = "";
    public TamselAudioEmitter? questCompletionEmitter;
    public ParamRef[] questCompletionParameters = [];

    [Callable]
    public void HandleGameEvent(TamselEmitterGameEvent inEvent)
    {
        if (inEvent == triggerEvent)
            Fire();
    }

    private void Fire()
    {
        // The completion emitter goes first, but needs both its reference and a finished quest. If
        // the quest is finished and that emitter is missing, the ordinary emitter still gets the
        // ordinary parameters. If the completion emitter is the sole one set and the quest isn't
        // finished, nothing happens and nothing is logged.
        if (!emitter.Exists() && !questCompletionEmitter.Exists())
            Dbg.LogError("@AUDIO - Missing reference to an emitter", this);
        else if (questCompletionEmitter.Exists() && IsQuestDone)
            questCompletionEmitter.SetParameters(questCompletionParameters);
        else if (emitter.Exists())
            emitter.SetParameters(Parameters);
    }

    /// <summary>
    /// An empty id or a missing quest manager counts as not done: the null from the chain is
    /// compared with true, which gives false.
    /// </summary>
    private bool IsQuestDone => questId.Length > 0 && QuestManager.instance.OrNull()?.GetQuestCompleted(questId) == true;

    protected override void MOnEnable()
    {
        base.MOnEnable();
        HandleGameEvent(TamselEmitterGameEvent.ObjectEnable);
    }

    protected override void MOnDisable()
    {
        base.MOnDisable();
        HandleGameEvent(TamselEmitterGameEvent.ObjectDisable);
    }

    protected override void OnTriggerEnter(Collider other) => Touch(TamselEmitterGameEvent.TriggerEnter, other);

    protected override void OnTriggerExit(Collider other) => Touch(TamselEmitterGameEvent.TriggerExit, other);

    /// <summary>
    /// Filters by tag before the event reaches HandleGameEvent, which then compares it with
    /// triggerEvent. Both must match before a parameter is set.
    /// </summary>
    private void Touch(TamselEmitterGameEvent moment, Collider other)
    {
        if (collisionTag.Length == 0 || other.SceneObject.Tag == collisionTag)
            HandleGameEvent(moment);
    }

    protected override void OnCollisionEnter(Collision collision) => HandleGameEvent(TamselEmitterGameEvent.CollisionEnter);

    protected override void OnCollisionExit(Collision collision) => HandleGameEvent(TamselEmitterGameEvent.CollisionExit);
}
