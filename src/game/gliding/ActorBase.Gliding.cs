// Gliding. A creature with wings starts to glide with a jump in the air, and stops with the next one.
public partial class ActorBase
{
    /// <summary><see cref="GlideFalling"/> means that the creature has ended a glide but is still in the air.</summary>
    public enum EGlideState { None = 0, Gliding = 1, GlideFalling = 2 }

    /// <summary>Below this speed the creature counts as standing, and may spread its wings on the ground.</summary>
    private const float StandingSpeed = 0.1f;

    /// <summary>True if the creature wears wings. "No wings" is also a body part, which does not count.</summary>
    public bool HasWings => GetAttachedBodyPartOfType(ActorBodyPartNodeDefDefines.WINGS)?.bodyPartInfo.BodyPartDefComponent is { blank: false };

    private EGlideState _glideState;
    private bool _moverIsGlidePosing;

    public EGlideState GlideState
    {
        get => _glideState;
        set
        {
            if (_glideState == value)
                return;
            var before = _glideState;
            var sounds = Sounds;
            if (before == EGlideState.Gliding)
                sounds.OrNull()?.gliding.Play(SceneObject, "stop");
            else if (before == EGlideState.GlideFalling)
                sounds.OrNull()?.glideFall.Play(SceneObject, "stop");
            if (value == EGlideState.Gliding)
            {
                if (before == EGlideState.GlideFalling)
                    AnimationStartGlide(true);
                sounds.OrNull()?.gliding.Play(SceneObject, "start");
            }
            else if (value == EGlideState.GlideFalling)
                sounds.OrNull()?.glideFall.Play(SceneObject, "start");
            else if (GlidingManager.instance.Exists())
                GlidingManager.instance.passedServerValidation = false;
            _glideState = value;
            SetGlideWingTraceEnabled(value == EGlideState.Gliding);
        }
    }

    /// <summary>Starts a glide with <see cref="EGlideState.Gliding"/>, and ends it with one of the other states.</summary>
    public void ChangeGlidingState(EGlideState state)
    {
        if (_glideState == state)
            return;
        var gliding = GlidingManager.instance;
        if (state != EGlideState.Gliding || !gliding.Exists() || !gliding._isGlidingOutsideOfUpdraftAllowed && !gliding.IsInUpdraft)
        {
            SetGlidingStateToFalse();
            return;
        }
        if (IsLocal)
        {
            if (gliding.IsInUpdraft && _glideState == EGlideState.None)
            {
                gliding.passedServerValidation = false;
                WorldXtHandler.RequestGlide(gliding.LatestUpdraftId);
                Sounds.OrNull()?.glideUpdraftLaunch.Play(SceneObject);
            }
            Sounds.OrNull()?.glideInitiate.Play(SceneObject);
        }
        AnimationStartGlide(true);
        GlideState = EGlideState.Gliding;
    }

    public void SetGlidingStateToFalse()
    {
        if (_moverIsGrounded)
        {
            AnimationIdleBreak01(true);
            GlideState = EGlideState.None;
            return;
        }
        AnimationStartFall(true);
        GlideState = EGlideState.GlideFalling;
    }

    /// <summary>The server has confirmed or refused a glide in an updraft.</summary>
    protected void OnGlideResponse(WorldObjectGlideMessage message)
    {
        if (!message.validated)
            SetGlidingStateToFalse();
        else if (GlidingManager.instance.Exists())
            GlidingManager.instance.passedServerValidation = true;
    }

    public void UpdateGlideState()
    {
        if (GlidingManager.instance.OrNull() is { _glidingControlsType: not GlidingControlsType.DoubleTapJump and var other })
            throw new NotSupportedException($"Gliding control type \"{other}\" is not implemented");
        if (MoverInputJumpDown)
        {
            // Only a jump in the air counts. Ask for the last frame, because this frame's jump has just left the ground.
            if (_moverLastIsGrounded == false)
                ChangeGlidingState(_glideState == EGlideState.Gliding ? EGlideState.GlideFalling : EGlideState.Gliding);
        }
        else if (TamselInputManager.InputPlayer.WasPressed(InputMapConsts.Glide))
        {
            if (_moverIsGlidePosing)
                LeaveGlidePose();
            else if (IsStanding)
            {
                Sounds.OrNull()?.glideInitiate.Play(SceneObject);
                AnimationStartGlide(true);
                _moverIsGlidePosing = true;
            }
        }
        if (_moverIsGlidePosing && !IsStanding)
            LeaveGlidePose();
    }

    private bool IsStanding => (MoverCharController.OrNull()?.Velocity.Length() ?? 0) <= StandingSpeed;

    private void LeaveGlidePose()
    {
        AnimationIdleBreak01(true);
        _moverIsGlidePosing = false;
    }

    public void SetGlideWingTraceEnabled(bool enabled)
    {
        foreach (var joint in _wingFXAttachJoints.Values)
            joint.OrNull()?.SceneObject.SetActive(enabled);
    }
}
