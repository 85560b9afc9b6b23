// What a creature does beside moving: looking around, sitting, dancing.
public partial class ActorBase
{
    private const string Action = "Action", ActionTrigger = "Action_Trigger";

    /// <summary>Ends whatever a creature is doing, so that something else can begin.</summary>
    private const int Interrupt = -2;

    private static readonly Dictionary<ActorActionType, bool> _loops = [];

    /// <summary>Waits until the animators can take it; a later wish replaces it.</summary>
    protected ActorActionType _nextActionType;
    private bool _nextActionBreakLoop;

    public void SetAction(ActorActionType inValue) => _nextActionType = inValue;

    public void BreakLoop()
    {
        _nextActionBreakLoop = true;
        _nextActionType = ActorActionType.None;
    }

    /// <summary>It goes on until something ends it; its name says so.</summary>
    private static bool IsLoop(ActorActionType action)
    {
        if (!_loops.TryGetValue(action, out bool loops))
            _loops[action] = loops = action.ToString().Contains("Loop");
        return loops;
    }

    // --- By name; the mover tells the others about it if asked --------------------------------------------------

    public void AnimationIdleBreak01(bool notifyMover) => Act(ActorActionType.IdleBreak01, notifyMover);
    public void AnimationIdleBreak02(bool notifyMover) => Act(ActorActionType.IdleBreak02, notifyMover);
    public void AnimationIdleBreak03(bool notifyMover) => Act(ActorActionType.IdleBreak03, notifyMover);
    public void AnimationDig(bool notifyMover) => Act(ActorActionType.Dig_Loop, notifyMover);
    public void AnimationHarvest(bool notifyMover) => Act(ActorActionType.Harvest, notifyMover);
    public void AnimationDizzy(bool notifyMover) => Act(ActorActionType.Dizzy, notifyMover);
    public void AnimationDive(bool notifyMover) => Act(ActorActionType.Dive, notifyMover);

    public void AnimationStartFall(bool notifyMover)
    {
        ShowOnJumpButton(ImageDefDefines.ICON_SPREADWINGS);
        Act(ActorActionType.Fall_Loop, notifyMover);
    }

    public void AnimationStartGlide(bool notifyMover)
    {
        ShowOnJumpButton(ImageDefDefines.ICON_FOLDWINGS);
        Act(ActorActionType.Glide_Loop, notifyMover);
    }

    public void AnimationStartJump(bool notifyMover)
    {
        ShowOnJumpButton(ImageDefDefines.ICON_SPREADWINGS);
        _moverIsGrounded = false;
        Act(ActorActionType.Jump_Loop, notifyMover);
    }

    public void AnimationSleep(bool notifyMover)
    {
        if (BodyAnimator.OrNull()?.CurrentState() is not { } state || !state.Is("World_Enter_Sleep") && !state.Is("World_Sleep"))
            Act(ActorActionType.Sleep_Loop, notifyMover);
    }

    public void AnimationFinishLoop(bool notifyMover)
    {
        Report(ActorActionType.None, notifyMover);
        BreakLoop();
    }

    /// <summary>What the jump button of a touch screen would do next.</summary>

    private void ShowOnJumpButton(string imageDefId)
    {
        if (IsLocal)
            TamselInputTouchControllerCanvas.instance.OrNull()?.SetJumpIcon(imageDefId);
    }

    private void Act(ActorActionType action, bool notifyMover)
    {
        Report(action, notifyMover);
        SetAction(action);
    }

    private void Report(ActorActionType action, bool notifyMover)
    {
        if (notifyMover)
            MoverSetNodeTypeAndDetails(WorldObjectMoverNodeType.Action, action);
    }

    public void AnimationBoolSwim(bool inValue, bool notifyMover) => SetBool("Deepable", inValue);
    public void AnimationBoolDecal(bool inValue) => SetBool("Decal", inValue);
    public void AnimationTeleportDepart() => SetTrigger("Beam_Me_Up");
    public void AnimationTeleportArrival() => SetTrigger("Beam_Me_Down");
    public void AnimationBoundaryDeath() => SetTrigger("Respawn_Out");
    public void AnimationBoundaryRespawn() => SetTrigger("Respawn_In");

    // --- Carrying it out ----------------------------------------------------------------------------------------

    /// <summary>
    /// Interrupts what plays, starts what is wished, and lets it return to the movement unless it is a loop. Each write
    /// stands for a frame, so that the animators see it.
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
                WriteAction((int)_nextActionType);
                yield return null;
                if (!IsLoop(_nextActionType))
                {
                    yield return null;
                    WriteAction((int)ActorActionType.None, switchOn: false);
                }
                _nextActionType = ActorActionType.None;
            }
            yield return null;
        }
    }

    private bool CanAct => Animators.Exists(static animator => animator.HasParameter(Action) && animator.HasParameter(ActionTrigger));

    /// <param name="switchOn">Creatures that are animated by turns must not miss it.</param>
    private void WriteAction(int value, bool switchOn = true)
    {
        foreach (var animator in Animators)
        {
            if (switchOn)
                animator.Enabled = true;
            animator.SetInt(Action, value);
            animator.SetTrigger(ActionTrigger);
        }
    }
}
