/// <summary>Lets the player start and end glides with the keys, and spread the wings on the ground.</summary>
internal sealed class GlideKeys(Avatar_Local avatar)
{
    /// <summary>Below this speed the creature counts as standing, and may spread its wings on the ground.</summary>
    private const float StandingSpeed = 0.1f;

    private bool _isPosing;

    internal void Update()
    {
        if (GlidingManager.instance.OrNull() is { _glidingControlsType: not GlidingControlsType.DoubleTapJump and var other })
            throw new NotSupportedException($"Gliding control type \"{other}\" is not implemented");
        // After a gesture in the air, such as one from the chat, the creature would hover with folded wings.
        if (avatar.GlideState == ActorBase.EGlideState.Gliding && avatar.AnimationInFalling && !avatar.AnimationInGliding)
            avatar.AnimationStartGlide(true);
        if (TamselInputManager.InputPlayer.WasPressed(InputMapConsts.Jump))
        {
            // Only a jump in the air counts. Ask for the last frame, because this frame's jump has just left the ground.
            if (avatar.Ground.WasGrounded == false)
            {
                avatar.ChangeGlidingState(avatar.GlideState == ActorBase.EGlideState.Gliding
                    ? ActorBase.EGlideState.GlideFalling
                    : ActorBase.EGlideState.Gliding);
            }
        }
        else if (TamselInputManager.InputPlayer.WasPressed(InputMapConsts.Glide))
        {
            if (_isPosing)
                LeaveGlidePose();
            else if (IsStanding)
            {
                avatar.Sounds.OrNull()?.glideInitiate.Play(avatar.SceneObject);
                avatar.AnimationStartGlide(true);
                _isPosing = true;
            }
        }
        if (_isPosing && !IsStanding)
            LeaveGlidePose();
    }

    private bool IsStanding => (avatar.MoverCharController.OrNull()?.Velocity.Length() ?? 0) <= StandingSpeed;

    private void LeaveGlidePose()
    {
        avatar.AnimationIdleBreak01(true);
        _isPosing = false;
    }
}
