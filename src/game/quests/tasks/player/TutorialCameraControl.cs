/// <summary>Moves the view from one camera of the scene to another, and in the end back to the player.</summary>
public sealed class TutorialCameraControl : ActionTask
{
    public enum EActionType { DisablePlayerCamera = 0, NPC_Look = 1, Return = 2 }

    public EActionType actionType;
    public Transform? virtualCamera, priorVirtualCamera;
    [Authored] private float _alignTime = 2;

    /// <summary>
    /// Both are read once in OnExecute, so the slide doesn't follow anything that moves meanwhile.
    /// </summary>
    private Pose _start, _end;
    private float _left;

    public override string Info => actionType == EActionType.DisablePlayerCamera ? "Disable Player Camera"
        : virtualCamera.OrNull() is not { } camera ? "Missing virtualCamera transform in TutorialCameraControl"
        : $"Align {camera.Name}{(actionType == EActionType.Return ? " with player camera" : "")} over {_alignTime} seconds";

    /// <summary>
    /// Only DisablePlayerCamera does without a camera; the other two actions use virtualCamera
    /// unchecked in OnExecute.
    /// </summary>
    protected override string? OnInit() => actionType == EActionType.DisablePlayerCamera || virtualCamera.Exists()
        ? null : "It needs virtualCamera=\"#…\": an object with a VirtualCamera.";

    private static void Steer(bool isOn) => PlayerCamera.instance.OrNull()?.CachedCameraSystem.OrNull()?.Enabled = isOn;

    protected override void OnExecute()
    {
        // Return leaves this until its slide has ended, where OnUpdate switches the player's
        // camera on again.
        if (actionType != EActionType.Return)
            Steer(false);
        if (actionType == EActionType.DisablePlayerCamera)
        {
            EndAction();
            return;
        }
        _left = _alignTime;
        _start = virtualCamera!.Pose;
        // If Return finds no state of the player's camera below, the view stands still for the
        // time and is then given back.
        _end = _start;
        if (actionType == EActionType.NPC_Look)
        {
            // The slide ends at the camera's own place and begins at the prior camera's. Without a
            // prior one, both are the same.
            _start = priorVirtualCamera.OrNull()?.Pose ?? _start;
            virtualCamera.Pose = _start;
            virtualCamera.SceneObject.SetActive(true);
            // Noted so that the view is given back even if the object goes away before a Return
            // step runs.
            TakenFromPlayer.View(OwnObject, virtualCamera.Get<VirtualCamera>()!, true);
            priorVirtualCamera.OrNull()?.SceneObject.SetActive(false);
        }
        else if (PlayerCamera.instance.OrNull()?.cameraStates[PlayerCamera.GetVirtualCameraIndex(PlayerCameraMode.WorldExterior)].OrNull()?.State
            is { } state)
        {
            // Brings the state up to date before its position and rotation are read as the goal.
            state.UpdateCamera(Clock.DeltaTime);
            _end = new Pose(state.Position, state.Rotation);
        }
    }

    protected override void OnUpdate()
    {
        _left -= Clock.DeltaTime;
        if (!virtualCamera.Exists())
        {
            EndAction(false);
            return;
        }
        // With 2 seconds in all and 0.5 left, the share is 0.75. Below 0 it is exactly 1, so the
        // camera doesn't overshoot.
        float share = _left < 0 ? 1 : 1 - _left / _alignTime;
        virtualCamera.Pose = new Pose(Vector3.Lerp(_start.Position, _end.Position, share), Quaternion.Lerp(_start.Rotation, _end.Rotation, share));
        if (_left >= 0)
            return;
        if (actionType == EActionType.Return)
        {
            virtualCamera.SceneObject.SetActive(false);
            TakenFromPlayer.View(OwnObject, virtualCamera.Get<VirtualCamera>()!, false);
            Steer(true);
        }
        EndAction();
    }
}
