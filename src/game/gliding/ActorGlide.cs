/// <summary>Gliding. A creature with wings starts to glide with a jump in the air, and stops with the next one.</summary>
internal sealed class ActorGlide(ActorBase actor)
{
    /// <summary>Below this speed the creature counts as standing, and may spread its wings on the ground.</summary>
    private const float StandingSpeed = 0.1f;

    private ActorBase.EGlideState _state;
    private bool _isPosing;

    /// <summary>Forgets the glide of a creature that was built anew. It makes no sound.</summary>
    internal void Reset()
    {
        _state = ActorBase.EGlideState.None;
        ShowTraces(false);
    }

    internal ActorBase.EGlideState State
    {
        get => _state;
        set
        {
            if (_state == value)
                return;
            var before = _state;
            var sounds = actor.Sounds;
            if (before == ActorBase.EGlideState.Gliding)
                sounds.OrNull()?.gliding.Play(actor.SceneObject, "stop");
            else if (before == ActorBase.EGlideState.GlideFalling)
                sounds.OrNull()?.glideFall.Play(actor.SceneObject, "stop");
            if (value == ActorBase.EGlideState.Gliding)
            {
                if (before == ActorBase.EGlideState.GlideFalling)
                    actor.AnimationStartGlide(true);
                sounds.OrNull()?.gliding.Play(actor.SceneObject, "start");
            }
            else if (value == ActorBase.EGlideState.GlideFalling)
                sounds.OrNull()?.glideFall.Play(actor.SceneObject, "start");
            else if (GlidingManager.instance.Exists())
                GlidingManager.instance.passedServerValidation = false;
            _state = value;
            ShowTraces(value == ActorBase.EGlideState.Gliding);
        }
    }

    /// <summary>Starts a glide with <see cref="ActorBase.EGlideState.Gliding"/>, and ends it with one of the other states.</summary>
    internal void Change(ActorBase.EGlideState state)
    {
        if (_state == state)
            return;
        var gliding = GlidingManager.instance;
        if (state != ActorBase.EGlideState.Gliding || !gliding.Exists() || !gliding._isGlidingOutsideOfUpdraftAllowed && !gliding.IsInUpdraft)
        {
            End();
            return;
        }
        if (actor.IsLocal)
        {
            if (gliding.IsInUpdraft && _state == ActorBase.EGlideState.None)
            {
                gliding.passedServerValidation = false;
                WorldXtHandler.RequestGlide(gliding.LatestUpdraftId);
                actor.Sounds.OrNull()?.glideUpdraftLaunch.Play(actor.SceneObject);
            }
            actor.Sounds.OrNull()?.glideInitiate.Play(actor.SceneObject);
        }
        actor.AnimationStartGlide(true);
        State = ActorBase.EGlideState.Gliding;
    }

    internal void End()
    {
        if (actor.Ground.IsGrounded)
        {
            actor.AnimationIdleBreak01(true);
            State = ActorBase.EGlideState.None;
            return;
        }
        actor.AnimationStartFall(true);
        State = ActorBase.EGlideState.GlideFalling;
    }

    /// <summary>The server has confirmed or refused a glide in an updraft.</summary>
    internal void OnResponse(WorldObjectGlideMessage message)
    {
        if (!message.validated)
            End();
        else if (GlidingManager.instance.Exists())
            GlidingManager.instance.passedServerValidation = true;
    }

    /// <summary>Lets the player start and end glides with the keys.</summary>
    internal void UpdateKeys()
    {
        if (GlidingManager.instance.OrNull() is { _glidingControlsType: not GlidingControlsType.DoubleTapJump and var other })
            throw new NotSupportedException($"Gliding control type \"{other}\" is not implemented");
        if (Avatar_Local.MoverInputJumpDown)
        {
            // Only a jump in the air counts. Ask for the last frame, because this frame's jump has just left the ground.
            if (actor.Ground.WasGrounded == false)
                Change(_state == ActorBase.EGlideState.Gliding ? ActorBase.EGlideState.GlideFalling : ActorBase.EGlideState.Gliding);
        }
        else if (TamselInputManager.InputPlayer.WasPressed(InputMapConsts.Glide))
        {
            if (_isPosing)
                LeaveGlidePose();
            else if (IsStanding)
            {
                actor.Sounds.OrNull()?.glideInitiate.Play(actor.SceneObject);
                actor.AnimationStartGlide(true);
                _isPosing = true;
            }
        }
        if (_isPosing && !IsStanding)
            LeaveGlidePose();
    }

    private bool IsStanding => (actor.MoverCharController.OrNull()?.Velocity.Length() ?? 0) <= StandingSpeed;

    private void LeaveGlidePose()
    {
        actor.AnimationIdleBreak01(true);
        _isPosing = false;
    }

    internal void ShowTraces(bool enabled)
    {
        foreach (var joint in actor.WingTraces.Values)
            joint.OrNull()?.SceneObject.SetActive(enabled);
    }
}
