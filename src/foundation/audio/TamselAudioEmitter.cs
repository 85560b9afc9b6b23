/// <summary>The events of an object that can start or stop a sound.</summary>
public enum TamselEmitterGameEvent
{
    /// <summary>
    /// The default of both event fields. The emitter's own callbacks never raise it, so a field
    /// left at None reacts to none of them.
    /// </summary>
    None = 0,
    Start = 1,
    ObjectDestroy = 2,
    TriggerEnter = 3,
    TriggerExit = 4,
    TriggerEnter2D = 5,
    TriggerExit2D = 6,
    CollisionEnter = 7,
    CollisionExit = 8,
    CollisionEnter2D = 9,
    CollisionExit2D = 10,
    ObjectEnable = 11,
    ObjectDisable = 12,
    StartFx = 13,
    EndFx = 14,
    CollideFx = 15,
}

/// <summary>Starts and stops a sound at events that the content chooses.</summary>
[ManagedBehaviourManager("TamselAudioManager")]
public class TamselAudioEmitter : ManagedBehaviour
{
    public TamselEmitterGameEvent playEvent;
    public TamselEmitterGameEvent stopEvent;
    public TamselAudioInfo audioInfo = new();

    /// <summary>If set, only colliders with this tag start or stop the sound.</summary>
    public string collisionTag = "";

    /// <summary>
    /// Set by OnQuit and read by MOnDestroy, so it has to be set before the object is destroyed.
    /// </summary>
    protected bool _isQuitting;

    /// <summary>Counts the stops. A play that waits for its bank is dropped if the count has changed meanwhile.</summary>
    private int _stops;

    [Callable]
    public void HandleGameEvent(TamselEmitterGameEvent inEvent) => HandleGameEvent(inEvent, null);

    /// <param name="inParent">The object that the sound is heard from. Null for this object.</param>
    public void HandleGameEvent(TamselEmitterGameEvent inEvent, SceneObject? inParent)
    {
        // Both fields are tested, play first. If they hold the same event, the stop follows at
        // once and ends the sound, or drops it if it still waits for its bank.
        if (inEvent == playEvent)
            Play(inParent);
        if (inEvent == stopEvent)
            Stop(inParent);
    }

    [Callable]
    public void Play() => Play(null);

    public void Play(SceneObject? inParent)
    {
        // The count is copied now and compared when the bank is there. If it is 3 here and a Stop
        // makes it 4 during the wait, the numbers differ and the sound never starts.
        int stops = _stops;
        WhenLoaded(() =>
        {
            // The manager runs the loading routine, so this callback can come after the emitter is
            // gone. The parent is also checked only now: if it was destroyed during the wait, the
            // sound plays on this object.
            if (stops == _stops && this.Exists())
                audioInfo.Play(inParent.OrNull() ?? SceneObject);
        });
    }

    [Callable]
    public void Stop() => Stop(null);

    public void Stop(SceneObject? inParent)
    {
        // Must change on every stop, even if nothing is heard yet: audioInfo.Stop ends only what
        // has begun, while the count cancels each play that still waits.
        _stops++;
        audioInfo.Stop(inParent.OrNull() ?? SceneObject);
    }

    /// <summary>Changes a playing sound. A silent one begins to play with these values, unless this emitter is off.</summary>
    public void SetParameters(ParamRef[] inParameters)
    {
        // A sound that plays has its bank, so the values can be set at once. Otherwise the bank
        // must come first, because setting a parameter goes through the manager's DoPlay, which
        // also starts the sound.
        if (IsPlaying)
            audioInfo.SetParameters(SceneObject, inParameters);
        else if (IsOn)
            SetParametersWhenLoaded(inParameters);
    }

    /// <summary>
    /// True only if the manager exists, has a behaviour for this very object, and that behaviour
    /// holds a valid instance of audioInfo. A missing link at any step counts as silent.
    /// </summary>
    private bool IsPlaying => TamselAudioManager.instance.OrNull() is { } manager
        && manager.tamselAudioBehaviours.TryGetValue(SceneObject, out var behaviour) && behaviour.GetInfo(audioInfo) is { Instance.IsValid: true };

    private void SetParametersWhenLoaded(ParamRef[] inParameters) => WhenLoaded(() =>
    {
        // Checked again because the emitter may have been destroyed or turned off while the bank
        // was loading.
        if (this.Exists() && IsOn)
            audioInfo.SetParameters(SceneObject, inParameters);
    });

    /// <summary>
    /// If the manager is ready and the bank is loaded, the action runs before this method returns;
    /// otherwise it runs in a later frame. Callers must work with both.
    /// </summary>
    private void WhenLoaded(Action then)
    {
        // Without a manager, a request from an inactive object is dropped and not kept for later.
        if (TamselAudioManager.instance.Exists())
            Load(then);
        else if (SceneObject.Active)
            StartRoutine(WaitForManager(then));
    }

    private IEnumerator WaitForManager(Action then)
    {
        // Looks once per frame. The manager sets its instance at the end of a successful
        // InitRoutine, so this goes on waiting if the start fails.
        while (!TamselAudioManager.instance.Exists())
            yield return null;
        Load(then);
    }

    /// <summary>
    /// Both callers have just seen that the manager exists. If loading fails, the action is simply
    /// not run. This object is the owner even when the sound will play on another parent.
    /// </summary>
    private void Load(Action then) => TamselAudioManager.instance!.LoadBank(audioInfo, SceneObject, isLoaded =>
    {
        if (isLoaded)
            then();
    });

    protected override void MStart()
    {
        base.MStart();
        HandleGameEvent(TamselEmitterGameEvent.Start, SceneObject);
    }

    protected override void MOnEnable()
    {
        base.MOnEnable();
        HandleGameEvent(TamselEmitterGameEvent.ObjectEnable, SceneObject);
    }

    protected override void MOnDisable()
    {
        base.MOnDisable();
        HandleGameEvent(TamselEmitterGameEvent.ObjectDisable, SceneObject);
    }

    protected override void MOnDestroy()
    {
        base.MOnDestroy();
        // While the game quits, its objects are destroyed too, and that must not start or stop
        // sounds.
        if (!_isQuitting)
            HandleGameEvent(TamselEmitterGameEvent.ObjectDestroy, SceneObject);
    }

    protected override void OnQuit() => _isQuitting = true;

    protected override void OnTriggerEnter(Collider other) => Touch(TamselEmitterGameEvent.TriggerEnter, other);

    protected override void OnTriggerExit(Collider other) => Touch(TamselEmitterGameEvent.TriggerExit, other);

    private void Touch(TamselEmitterGameEvent moment, Collider other)
    {
        // The comparison is exact: "Player" does not match "player". An empty collisionTag lets
        // every collider through.
        if (collisionTag.Length == 0 || other.SceneObject.Tag == collisionTag)
            HandleGameEvent(moment, SceneObject);
    }

    protected override void OnCollisionEnter(Collision collision) => HandleGameEvent(TamselEmitterGameEvent.CollisionEnter, SceneObject);

    protected override void OnCollisionExit(Collision collision) => HandleGameEvent(TamselEmitterGameEvent.CollisionExit, SceneObject);
}
