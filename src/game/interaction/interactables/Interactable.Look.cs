// Animations, effects and sounds of the interactable.
public partial class Interactable
{
    /// <summary>
    /// Seconds for growing or shrinking. The first showing takes only QuickToggle.
    /// </summary>
    private const float TOGGLE_TIME = 1;
    private const float QuickToggle = 0.25f;
    private const float CrossFade = 0.1f;
    private const float EffectLife = 3;
    private static readonly Vector3 _effectOffset = new(0, 0.5f, 0);

    /// <summary>The animation for one state of the interactable.</summary>
    [Authored]
    public record InteractableStateInfo
    {
        public AnimationClip? animationClip;
        public ClipWrap animationWrapMode = ClipWrap.Loop;
    }

    public InteractableStateInfo idleState = new();
    public InteractableStateInfo interactingState = new();
    public InteractableStateInfo interactedState = new();

    [Authored] private bool _jiggleWhileInteracting;

    /// <summary>The largest angles of the jiggling, in degrees.</summary>
    [Authored] private Vector3 _jiggleMaxRotation = new(5, 0, 5);
    [Authored] private float _jiggleRotationSpeed = 5;

    /// <summary>An effect that is shown when an interaction is finished.</summary>
    [Authored] private SceneObject? _interactedFx;

    /// <summary>Contains the effects that play during an interaction.</summary>
    public SceneObject? groupInteractedFX;
    [Authored] private SceneObject? _respawnFX;
    [Authored] private TamselAudioInfo? _audioStartInteract;
    [Authored] private TamselAudioInfo? _audioInteract;

    private List<ParticleEffect> _fxInteracting = [];
    private ClipAnimation? _kxClipPlayer;
    /// <summary>
    /// _clipPlayerInitialized is set as soon as the first showing begins, even if no clip player is
    /// found afterwards. _doJiggle keeps the jiggling alive, and clearing it ends the routine.
    /// </summary>
    private bool _clipPlayerInitialized, _doJiggle;
    private Quaternion _initialRotation;
    /// <summary>
    /// The scale to grow back to. While it is zero, ToggleVisibility uses one instead.
    /// </summary>
    private Vector3 _fullScale;
    private Routine? _toggleVisibility;

    private void ShowFromAfar(bool isVisible)
    {
        // Two routines at once would both set the scale. The new one starts from the current
        // scale, so a change of direction midway doesn't jump.
        _toggleVisibility?.Stop();
        _toggleVisibility = GCR.instance.OrNull()?.StartRoutine(ToggleVisibility(isVisible, !_clipPlayerInitialized));
        // On the first showing there is no clip player yet, so this only stops the particles.
        // InitializeClipPlayer starts the idle clip later.
        if (isVisible)
            SetInfo(idleState, false);
        _wasInVisibleRange = isVisible;
    }

    private IEnumerator ToggleVisibility(bool inVisible, bool inFast)
    {
        if (inVisible)
        {
            SetChildrenActive(true);
            if (!_clipPlayerInitialized)
            {
                _clipPlayerInitialized = true;
                yield return null;
                // The routine runs on another object and goes on when this one is destroyed, so it
                // checks after each wait.
                if (!this.Exists())
                    yield break;
                InitializeClipPlayer();
            }
        }
        var target = !inVisible ? Vector3.Zero : _fullScale == Vector3.Zero ? Vector3.One : _fullScale;
        // Something that is hidden before it was ever shown takes no time: the loop is skipped and
        // the scale becomes zero at once.
        float whole = !_clipPlayerInitialized ? 0 : inFast ? QuickToggle : TOGGLE_TIME;
        var start = Transform.LocalScale;
        for (float left = whole; left > 0; left -= Clock.DeltaTime)
        {
            // The part left shrinks from 1 to 0. Growing from 0 to 1 in a second, the scale is
            // 0.75 when 0.25 seconds are left.
            Transform.LocalScale = target + (start - target) * Maths.Clamp01(left / whole);
            yield return null;
            if (!this.Exists())
                yield break;
        }
        Transform.LocalScale = target;
        // Only now, so that the shrinking can be seen.
        if (!inVisible)
            SetChildrenActive(false);
        _toggleVisibility = null;
    }

    private void SetChildrenActive(bool active)
    {
        // Switches the children and not the object itself, so MUpdate goes on measuring the
        // distance and can show them again.
        for (int index = SceneObject.ChildCount - 1; index >= 0; index--)
            SceneObject[index].SetActive(active);
    }

    private void InitializeClipPlayer()
    {
        // Prefers a clip player that is already there and otherwise adds one beside the animator.
        // With neither, the field stays null and SetInfo changes only the particles.
        _kxClipPlayer = GetInChildren<ClipAnimation>(inactive: true) ?? GetInChildren<Animator>(inactive: true)?.SceneObject.Add<ClipAnimation>();
        if (_kxClipPlayer.Exists())
        {
            foreach (var state in new[] { idleState, interactingState, interactedState })
            {
                if (state.animationClip.Exists())
                    _kxClipPlayer.AddClip(state.animationClip);
            }
            // Makes the timer as long as the interacting clip. Without such a clip it keeps its
            // value.
            if (interactingState.animationClip.Exists())
                _destructionTimer = interactingState.animationClip.Length;
        }
        SetInfo(idleState, false);
    }

    public void SetInfo(InteractableStateInfo inInfo, bool inParticles)
    {
        SetParticles(inParticles);
        // The particles have changed by now even if there is no clip to play. A clip that is
        // already playing goes on and doesn't start afresh.
        if (!inInfo.animationClip.Exists() || !_kxClipPlayer.Exists() || _kxClipPlayer.Plays(inInfo.animationClip.Name))
            return;
        _kxClipPlayer.Wrap = inInfo.animationWrapMode;
        _kxClipPlayer.CrossFade(inInfo.animationClip.Name, CrossFade);
    }

    private void SetParticles(bool emit)
    {
        foreach (var effect in _fxInteracting)
        {
            if (effect.Exists())
                effect.Emits = emit;
        }
    }

    public void OnInteractionStart()
    {
        SetInfo(interactingState, true);
        // The flag keeps a repeated start from running a second routine that turns the same
        // object.
        if (_jiggleWhileInteracting && !_doJiggle)
        {
            _doJiggle = true;
            GCR.instance.OrNull()?.StartRoutine(Jiggle());
        }
        TellCreature(true);
        _audioStartInteract?.Play(SceneObject);
    }

    public void OnInteractionCancel()
    {
        SetInfo(idleState, false);
        // Jiggle sees this when it next goes on, and ends.
        _doJiggle = false;
        TellCreature(false);
    }

    private void TellCreature(bool doInteract) =>
        CoreMessageManager.SendMessage(new InteractablePointMessage(this, Avatar_Local.instance.OrNull(), doInteract));

    private IEnumerator Jiggle()
    {
        float timer = 0;
        var target = _initialRotation;
        while (this.Exists() && _doJiggle)
        {
            // Zero marks the start of a round, which picks a new target. The angles are added to
            // the initial rotation and not to the current one, so the object doesn't drift away
            // from it.
            if (timer == 0)
            {
                var most = _jiggleMaxRotation;
                target = Rotations.FromAngles(Rotations.ToAngles(_initialRotation)
                    + new Vector3(Rng.Range(-most.X, most.X), Rng.Range(-most.Y, most.Y), Rng.Range(-most.Z, most.Z)));
            }
            // The timer is also the largest step, so each round begins at rest and speeds up. At a
            // rotation speed of 5, a round lasts a little over 0.2 seconds.
            Transform.LocalRotation = Rotations.RotateTowards(Transform.LocalRotation, target, timer);
            timer += _jiggleRotationSpeed * Clock.DeltaTime;
            // Has to be exactly zero, because the check above compares with it.
            if (timer > 1)
                timer = 0;
            yield return null;
        }
    }

    /// <summary>Plays the sound and the effects of a finished interaction.</summary>
    public virtual void PlayAudioAndFX()
    {
        // Diving leaves out only the effect. The sound still plays.
        if (interactableType != EInteractableType.DIVE)
            ShowEffect(_interactedFx);
        _audioInteract?.Play(SceneObject);
        // Animators without this parameter are left alone.
        if (isGlideCollectable && GetInChildren<Animator>() is { } animator && animator.HasParameter("Hit"))
            animator.SetTrigger("Hit");
    }

    /// <summary>
    /// Each call makes a copy half a metre above the interactable, which is removed after
    /// EffectLife seconds. Without a template nothing happens.
    /// </summary>
    private void ShowEffect(SceneObject? template) =>
        template.OrNull()?.Copy(Transform.Position + _effectOffset, Transform.Rotation, active: true).Destroy(EffectLife);
}
