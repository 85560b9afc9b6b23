/*
 * Leads the camera from one state to the next. ActivateTransition chooses the kind of transition
 * and stores the start pose, AdvanceTransition moves the ramp from 0 to 1 and places or renders
 * the cameras, and FinalizeTransition makes the next state and its camera the current ones. Until
 * then the old state remains current, because its pose may still be needed as the start.
 * SystemStatus is shared with the request queue, which waits while a crossfade runs.
 */
namespace Ardmoth;

// The transitions between states.
public partial class CameraSystem
{
    private const float NearlyOne = 0.99999f;

    /// <summary>
    /// The host lends its type and duration to the transition. It is either the next state or the
    /// one that was just removed from the history.
    /// </summary>
    private CameraStateDefinition? _currentCameraStateDefinition, _nextCameraStateDefinition, _currentTransitionHost;
    private StateTransitionTypeInternal _transitionKind;
    private float _transitionRamp;
    private bool _transitionInteruptTransition;
    private Vector3 _cachedCameraPosition;
    private Quaternion _cachedCameraRotation = Quaternion.Identity;

    public CameraStateDefinition? CurrentCameraStateDefinition => _currentCameraStateDefinition.OrNull();

    /// <summary>The state to which the current transition leads.</summary>
    public CameraStateDefinition? NextCameraStateDefinition => _nextCameraStateDefinition.OrNull();

    public float CurrentInterpolationCurveSample => CameraInterpolationCurve.Evaluate(Maths.Clamp01(_transitionRamp));

    /// <summary>Whether the picture of the next state is fading in over the current one.</summary>
    internal bool IsCrossfading => SystemStatus == CameraSystemStatus.Transitioning
        && _transitionKind is StateTransitionTypeInternal.Crossfade or StateTransitionTypeInternal.InterpolatedCrossfade;

    /// <param name="toState">The next state.</param>
    /// <param name="transitionHost">The state whose settings define the kind and the duration of the transition.</param>
    private void ActivateTransition(CameraStateDefinition toState, CameraStateDefinition transitionHost)
    {
        // Must be read before the status changes in the next line, otherwise each transition would
        // look like an interruption.
        _transitionInteruptTransition = SystemStatus == CameraSystemStatus.Transitioning && CurrentCameraStateDefinition.Exists();
        SystemStatus = CameraSystemStatus.Transitioning;
        _nextCameraStateDefinition = toState;
        _nextCamera = toState.Camera.OrNull() ?? _defaultCamera;
        _currentTransitionHost = transitionHost;
        // On the way back to an earlier state the host is the removed one. The earlier state then
        // keeps its existing object instead of starting anew.
        if (ReferenceEquals(transitionHost, toState))
            toState.InitializeState();

        // Catching a duration near 0 here also keeps the ramp from being divided by it later.
        bool isInstant = transitionHost.TransitionType == StateTransitionType.Instant || Maths.Near(transitionHost.TransitionDuration, 0);
        if (isInstant || !CurrentCameraStateDefinition.Exists() || !_currentCamera.Exists())
        {
            _transitionKind = StateTransitionTypeInternal.Instant;
            return;
        }
        // A blend within one camera needs no second picture. If the cameras differ, their pictures
        // must be faded as well, while both move along the same path.
        _transitionKind = transitionHost.TransitionType == StateTransitionType.Crossfade ? StateTransitionTypeInternal.Crossfade
            : ReferenceEquals(_currentCamera, _nextCamera) ? StateTransitionTypeInternal.Interpolation
            : StateTransitionTypeInternal.InterpolatedCrossfade;
        _cachedCameraPosition = _currentCamera.Transform.Position;
        _cachedCameraRotation = _currentCamera.Transform.Rotation;
        _transitionRamp = 0;
    }

    private void AdvanceTransition()
    {
        // Also ends the transition early if the next state or one of the cameras has been
        // destroyed meanwhile.
        if (_transitionKind == StateTransitionTypeInternal.Instant || NextCameraStateDefinition.OrNull()?.State is not { } next
            || !_currentCamera.Exists() || !_nextCamera.Exists())
        {
            FinalizeTransition();
            return;
        }
        // Transitions use the unscaled time, so that they also run while the game is paused.
        _transitionRamp = Maths.Clamp01(_transitionRamp + Clock.UnscaledDeltaTime / (_currentTransitionHost.OrNull()?.TransitionDuration ?? 0));
        // With a duration of 1 and frames of 0.25 seconds, the ramp ends in the fourth frame. If
        // the host is gone, the duration counts as 0 and the ramp jumps to its end. The negated
        // comparison also ends the transition if the ramp is not a number.
        bool ends = !(_transitionRamp < NearlyOne);
        switch (_transitionKind)
        {
            case StateTransitionTypeInternal.Interpolation:
                if (ends)
                {
                    FinalizeTransition();
                    // FinalizeTransition doesn't place the camera after an interruption, so this
                    // makes sure that it reaches the final pose.
                    Place(_currentCamera, next);
                }
                else
                    Blend(_currentCamera, next);
                AvoidCollision(_currentCamera, next);
                break;
            case StateTransitionTypeInternal.Crossfade:
                Place(_nextCamera, next);
                AvoidCollision(_nextCamera, next);
                if (ends)
                {
                    FinalizeTransition();
                    return;
                }
                RenderNext(_nextCamera);
                // Both states may share one camera. The next picture must therefore be rendered
                // before the camera goes back to the start pose for the current one.
                _currentCamera.Transform.Pose = StartPose;
                AvoidCollision(_currentCamera, CurrentCameraStateDefinition.OrNull()?.State);
                break;
            case StateTransitionTypeInternal.InterpolatedCrossfade:
                if (ends)
                {
                    FinalizeTransition();
                    return;
                }
                Blend(_currentCamera, next);
                AvoidCollision(_currentCamera, CurrentCameraStateDefinition.OrNull()?.State);
                // Both cameras take the same blended pose, so the two pictures match while one
                // fades into the other.
                _nextCamera.Transform.Pose = _currentCamera.Transform.Pose;
                RenderNext(_nextCamera);
                break;
        }
    }

    /// <summary>
    /// The pose at the start of the transition. If it interrupts another one, it starts at the camera's current pose, otherwise at the
    /// pose of the current state.
    /// </summary>
    private Pose StartPose => _transitionInteruptTransition || CurrentCameraStateDefinition.OrNull()?.State is not { } state
        ? new Pose(_cachedCameraPosition, _cachedCameraRotation)
        : new Pose(state.Position, state.Rotation);

    /// <summary>
    /// Reads the next state's pose anew in each frame, so the end of the path follows a state that
    /// is itself moving. With a share of 0.25, a way from x = 0 to x = 8 gives x = 2.
    /// </summary>
    private void Blend(Camera camera, ICameraState next)
    {
        float share = CurrentInterpolationCurveSample;
        var start = StartPose;
        camera.Transform.Pose = new Pose(Vector3.Lerp(start.Position, next.Position, share), Rotations.Slerp(start.Rotation, next.Rotation, share));
    }

    /// <summary>
    /// Switches the fade off while rendering, because the camera may be the one that carries the
    /// effect, and the fade must not end up in its own source picture. Afterwards it stays on until
    /// the transition is finalized.
    /// </summary>
    private void RenderNext(Camera camera)
    {
        _crossfadePostProcess.OrNull()?.Enabled = false;
        camera.Render(CameraRenderTexture);
        _crossfadePostProcess.OrNull()?.Enabled = true;
    }

    private void FinalizeTransition()
    {
        if (SystemStatus != CameraSystemStatus.Transitioning)
            return;
        // Has to come before the next line, which makes the new state the current one.
        CurrentCameraStateDefinition.OrNull()?.State?.Cleanup();
        _currentCameraStateDefinition = NextCameraStateDefinition;
        _nextCameraStateDefinition = null;
        // Must happen before a change of camera, which replaces this reference with the effect of
        // the new camera.
        _crossfadePostProcess.OrNull()?.Enabled = false;
        if (_nextCamera.Exists() && !ReferenceEquals(_nextCamera, _currentCamera))
        {
            _currentCamera.OrNull()?.Enabled = false;
            _currentCamera = _nextCamera;
            _currentCamera.Enabled = true;
            _crossfadePostProcess = AddEffect(_currentCamera);
            _nextCamera = null;
        }
        if (!_transitionInteruptTransition && _currentCamera.Exists() && CurrentCameraStateDefinition.OrNull()?.State is { } state)
            Place(_currentCamera, state);
        _transitionRamp = 0;
        _currentTransitionHost = null;
        _transitionInteruptTransition = false;
        // From here on, requests that waited for the end of a crossfade are handled again.
        SystemStatus = CameraSystemStatus.Active;
    }
}
