/// <summary>Gliding. A creature with wings starts to glide with a jump in the air, and stops with the next one.</summary>
internal sealed class ActorGlide(ActorBase actor)
{
    private ActorBase.EGlideState _state;

    /// <summary>Forgets the glide of a creature that was built anew, and stops its wind.</summary>
    internal void Reset()
    {
        if (_state != ActorBase.EGlideState.None && actor.Sounds.OrNull() is { } sounds)
        {
            sounds.gliding.Stop(actor.SceneObject);
            sounds.glideFall.Stop(actor.SceneObject);
        }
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
        // While gliding is off, the player's creature is told to end its glide in each frame. Its fall must not start again each time.
        bool isFallingAlready = _state == ActorBase.EGlideState.GlideFalling && !actor.Ground.IsGrounded;
        if (_state == state || state == ActorBase.EGlideState.None && isFallingAlready)
            return;
        var gliding = GlidingManager.instance;
        if (state != ActorBase.EGlideState.Gliding || !gliding.Exists() || !gliding._isGlidingOutsideOfUpdraftAllowed && !gliding.IsInUpdraft)
        {
            End();
            return;
        }
        if (actor.IsLocal)
        {
            // Whoever has ended a glide in the air is still falling, and may not have been let into this updraft yet.
            if (gliding.IsInUpdraft && (_state == ActorBase.EGlideState.None || !gliding.passedServerValidation))
            {
                gliding.passedServerValidation = false;
                WorldXtHandler.RequestGlide(gliding.LatestUpdraftId);
                actor.Sounds.OrNull()?.glideUpdraftLaunch.Play(actor.SceneObject);
            }
            actor.Sounds.OrNull()?.glideInitiate.Play(actor.SceneObject);
            GlidingManager.EndHelp();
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
        if (message.validated)
            GlidingManager.instance.OrNull()?.passedServerValidation = true;
        else if (_state == ActorBase.EGlideState.Gliding)
            End();
    }

    internal void ShowTraces(bool enabled)
    {
        foreach (var joint in actor.WingTraces.Values)
        {
            if (!joint.Exists())
                continue;
            if (enabled && joint.SceneObject.ChildCount == 0)
                (GlidingManager.instance.OrNull()?.wingTrail).OrNull()?.Copy(joint.SceneObject, active: true);
            joint.SceneObject.SetActive(enabled);
        }
    }
}
