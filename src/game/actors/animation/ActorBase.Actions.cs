// Actions that a creature plays besides moving, such as sitting or dancing.
public partial class ActorBase
{
    private const string ActionParameter = "Action", ActionTriggerParameter = "Action_Trigger";

    /// <summary>A value for the animators that ends the current action, so that another one can begin.</summary>
    private const int Interrupt = -2;

    /// <summary>The action to play as soon as the animators are ready. A later one replaces it.</summary>
    protected ActorActionType _nextActionType;
    private bool _nextActionBreakLoop;

    private ActorActionType _lastAction;

    /// <summary>What the creature goes on doing, such as sitting. None while it stands, walks or is in the air.</summary>
    public ActorActionType LoopedAction =>
        _lastAction.IsLoop() && (AnimationInAction || AnimationEntersAction) && !AnimationInJumping && !AnimationInFalling
            ? _lastAction : ActorActionType.None;

    public void SetAction(ActorActionType inValue) => _nextActionType = inValue;

    public void BreakLoop()
    {
        _nextActionBreakLoop = true;
        _nextActionType = ActorActionType.None;
    }

    public void AnimationIdleBreak01(bool notifyMover) => PlayAction(ActorActionType.IdleBreak01, notifyMover);

    [NotYetUsed("Idle creatures choose their moves themselves.")]
    public void AnimationIdleBreak02(bool notifyMover) => PlayAction(ActorActionType.IdleBreak02, notifyMover);

    [NotYetUsed("Idle creatures choose their moves themselves.")]
    public void AnimationIdleBreak03(bool notifyMover) => PlayAction(ActorActionType.IdleBreak03, notifyMover);

    public void AnimationDig(bool notifyMover) => PlayAction(ActorActionType.Dig_Loop, notifyMover);
    public void AnimationHarvest(bool notifyMover) => PlayAction(ActorActionType.Harvest, notifyMover);

    [NotYetUsed("For scenes in which a creature gets dizzy.")]
    public void AnimationDizzy(bool notifyMover) => PlayAction(ActorActionType.Dizzy, notifyMover);

    public void AnimationDive(bool notifyMover) => PlayAction(ActorActionType.Dive, notifyMover);

    public void AnimationStartFall(bool notifyMover)
    {
        ShowOnJumpButton(ImageDefDefines.ICON_SPREADWINGS);
        PlayAction(ActorActionType.Fall_Loop, notifyMover);
    }

    public void AnimationStartGlide(bool notifyMover)
    {
        ShowOnJumpButton(ImageDefDefines.ICON_FOLDWINGS);
        PlayAction(ActorActionType.Glide_Loop, notifyMover);
    }

    public void AnimationStartJump(bool notifyMover)
    {
        ShowOnJumpButton(ImageDefDefines.ICON_SPREADWINGS);
        Ground.IsGrounded = false;
        PlayAction(ActorActionType.Jump_Loop, notifyMover);
    }

    [NotYetUsed("For creatures that fall asleep.")]
    public void AnimationSleep(bool notifyMover)
    {
        if (BodyAnimator.OrNull()?.CurrentState() is not { } state || !state.Is("World_Enter_Sleep") && !state.Is("World_Sleep"))
            PlayAction(ActorActionType.Sleep_Loop, notifyMover);
    }

    public void AnimationFinishLoop(bool notifyMover)
    {
        NotifyMover(ActorActionType.None, notifyMover);
        BreakLoop();
    }

    /// <summary>Changes the icon on the jump button of touch screens. It shows what the button will do next.</summary>
    internal void ShowOnJumpButton(string imageDefId)
    {
        if (IsLocal)
            TamselInputTouchControllerCanvas.instance.OrNull()?.SetJumpIcon(imageDefId);
    }

    /// <param name="action">The action.</param>
    /// <param name="notifyMover">Also sends the action to other players.</param>
    internal void PlayAction(ActorActionType action, bool notifyMover)
    {
        NotifyMover(action, notifyMover);
        SetAction(action);
    }

    private void NotifyMover(ActorActionType action, bool notifyMover)
    {
        if (notifyMover)
            MoverSetNodeTypeAndDetails(WorldObjectMoverNodeType.Action, action);
    }

    public void AnimationBoolSwim(bool inValue, bool notifyMover) => SetBool("Deepable", inValue);

    /// <summary>Whether the creature stands quite still, with open eyes, so that decals can be placed on it.</summary>
    public bool HoldsStill { get; private set; }

    public void AnimationBoolDecal(bool inValue)
    {
        HoldsStill = inValue;
        SetBool("Decal", inValue);
    }

    public void AnimationTeleportDepart() => SetTrigger("Beam_Me_Up");
    public void AnimationTeleportArrival() => SetTrigger("Beam_Me_Down");
    public void AnimationBoundaryDeath() => SetTrigger("Respawn_Out");
    public void AnimationBoundaryRespawn() => SetTrigger("Respawn_In");

    /// <summary>
    /// Lets a creature stand that comes back while nobody sees it. Its animators are switched off, and would only make it vanish and appear
    /// when somebody looks at it.
    /// </summary>
    internal void StandUnseen()
    {
        foreach (var animator in Animators)
        {
            animator.ResetTrigger("Respawn_Out");
            animator.Play("World_Idle_Base");
        }
    }

    /// <summary>
    /// Interrupts the current action and starts the next one. Afterwards the animators return to moving, unless the action is a loop.
    /// There is a frame between two changes, because the animators would miss the first one otherwise.
    /// </summary>
    private IEnumerator ActionCoroutine()
    {
        while (true)
        {
            if (!BodyAnimator.Exists())
            {
                yield return null;
                if (BodyAnimator.Exists() && !CanAct)
                    yield break;
                continue;
            }
            if (_nextActionBreakLoop)
            {
                WriteAction((int)ActorActionType.None);
                _lastAction = ActorActionType.None;
                yield return null;
                _nextActionBreakLoop = false;
            }
            if (_nextActionType != ActorActionType.None && AnimationInAction)
            {
                yield return null;
                WriteAction(Interrupt);
                yield return null;
            }
            if (_nextActionType != ActorActionType.None && !AnimationInAction)
            {
                yield return null;
                var started = _lastAction = _nextActionType;
                WriteAction((int)started);
                yield return null;
                if (!started.IsLoop())
                {
                    yield return null;
                    WriteAction((int)ActorActionType.None, switchOn: false);
                }
                // Another action may have been requested meanwhile. It is next.
                if (_nextActionType == started)
                    _nextActionType = ActorActionType.None;
            }
            yield return null;
        }
    }

    private bool CanAct =>
        Animators.Exists(static animator => animator.HasParameter(ActionParameter) && animator.HasParameter(ActionTriggerParameter));

    /// <param name="value">The value of the action.</param>
    /// <param name="switchOn">
    /// Enables the animators. Those of distant creatures are disabled in most frames and would miss the change.
    /// </param>
    private void WriteAction(int value, bool switchOn = true)
    {
        foreach (var animator in Animators)
        {
            if (switchOn)
                animator.Enabled = true;
            animator.SetInt(ActionParameter, value);
            animator.SetTrigger(ActionTriggerParameter);
        }
    }
}
