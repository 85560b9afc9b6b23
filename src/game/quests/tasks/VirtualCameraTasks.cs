using Kx.Waiters;

/// <summary>Base of the steps that show the world through a <see cref="VirtualCamera"/>, or give the view back to the player's camera.</summary>
public abstract class VirtualCameraTask : ActionTask
{
    public GraphValue<VirtualCamera> virtualCamera = new();
    public GraphValue<bool> setActive = true;
    public GraphValue<TamselAudioEmitter> audioEmitter = new();
    public GraphValue<float> audioDelay = 0;

    protected static PlayerCamera? Player => PlayerCamera.instance.OrNull();

    protected override string? OnInit() => virtualCamera.Value.Exists() ? null : "It needs virtualCamera=\"#…\": an object with a VirtualCamera.";

    protected void PlayAudio()
    {
        if (audioEmitter.Value.OrNull() is { } emitter)
            WaitController.DoAfterWait(audioDelay.Value, () => emitter.OrNull()?.Play());
    }

    protected static void Steer(bool isOn) => Player.OrNull()?.CachedCameraSystem.OrNull()?.Enabled = isOn;
}

/// <summary>Moves the view smoothly to a camera of the scene, or back to the player.</summary>
public sealed class SetVirtualCameraActive : VirtualCameraTask
{
    public override string Info => $"{(setActive.Value ? "Enable" : "Disable")} {virtualCamera.Value.OrNull()?.Name}";

    protected override void OnExecute()
    {
        TakenFromPlayer.View(OwnObject, virtualCamera.Value!, setActive.Value);
        if (setActive.Value)
            BorrowedView.Take(virtualCamera.Value!);
        else
            BorrowedView.GiveBack(virtualCamera.Value!);
        PlayAudio();
        EndAction();
    }
}

/// <summary>Shows another camera of the scene at once, or the player's again.</summary>
public sealed class SetVirtualCameraCut : VirtualCameraTask
{
    /// <summary>How many metres the player sees meanwhile, also on weak devices. 0 keeps the usual distance.</summary>
    public float farthest;

    public override string Info => $"{(setActive.Value ? "Cut to" : "Cut from")} {virtualCamera.Value.OrNull()?.Name}";

    protected override void OnExecute()
    {
        Steer(!setActive.Value);
        TakenFromPlayer.View(OwnObject, virtualCamera.Value!, setActive.Value);
        virtualCamera.Value!.SceneObject.SetActive(setActive.Value);
        // In the land, things near the camera fade away, but this camera may stand close to what it shows. The player's own camera undoes this.
        if (setActive.Value)
            TamselCamera.KeepNearThings();
        if (setActive.Value && farthest > 0)
            Player.OrNull()?.CachedCamera.OrNull()?.Far = farthest;
        PlayAudio();
        EndAction();
    }
}

/// <summary>Sets what a camera of the scene follows and looks at.</summary>
public sealed class KxSetVirtualCameraTargets : ActionTask<VirtualCamera>
{
    public GraphValue<Transform> followTarget = new(), aimTarget = new();
    public bool clearFollowTarget, clearAimTarget;

    public override string Info => "Set camera targets";

    protected override void OnExecute()
    {
        if (Agent.OrNull() is { } agent)
        {
            agent.Follow = clearFollowTarget ? null : followTarget.Value.OrNull() ?? agent.Follow;
            agent.LookAt = clearAimTarget ? null : aimTarget.Value.OrNull() ?? agent.LookAt;
        }
        EndAction();
    }
}

/// <summary>Plays a tween from its start or from its end.</summary>
public sealed class PropertyTweenAnimatorNode : ActionTask
{
    public enum EPropertyTweenAnimatorAction { PlayForward = 0, PlayBackward = 1 }

    public EPropertyTweenAnimatorAction tweenAction;
    [Authored] private GraphValue<PropertyTweenAnimator> _tweenAnimator = new();

    public override string Info => $"Play Tween {tweenAction}: {_tweenAnimator.Value.OrNull()?.Name ?? "missing tween animator"}";

    protected override void OnExecute()
    {
        _tweenAnimator.Value.OrNull()?.PlayTween(tweenAction == EPropertyTweenAnimatorAction.PlayBackward, true);
        EndAction();
    }
}
