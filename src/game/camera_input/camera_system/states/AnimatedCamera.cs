/*
 * Plays a clip on the current camera's own object and turns each sampled pose into the state's
 * Position and Rotation. UpdateCamera advances the time until the clip's length is reached, then
 * Finish raises OnFinished. Cleanup ends a clip that is still running and reports false. Once
 * _animationComplete is set, updates do nothing, so an instance plays its clip only once.
 */
namespace Ardmoth;

/// <summary>Moves the camera along an animation clip, once.</summary>
public class AnimatedCamera : CameraState<AnimatedCameraStateSettings>, IValidates
{
    /// <param name="animationFinished">True if the clip has ended or was stopped. False if another state became active before.</param>
    public class OnFinishedEventArgs(bool animationFinished) : EventArgs
    {
        public bool AnimationFinished { get; } = animationFinished;
    }

    /// <summary>
    /// Read once in the constructor. It stays 0 if the state was invalid then, so the first valid
    /// update finishes at once.
    /// </summary>
    private readonly float _clipDuration;
    private float _currentClipTime;
    private bool _animationComplete;

    public event EventHandler<OnFinishedEventArgs>? OnFinished;

    public AnimatedCamera(ICameraStateSettings settings) : base(settings)
    {
        if (IsValid())
            _clipDuration = _stateSettings!.AnimationClip!.Length;
        else
            ReportInvalid();
    }

    public override CameraSystem.CameraStateEnum StateType => CameraSystem.CameraStateEnum.Animated;

    /// <summary>
    /// Checked again in each update, because the system, the camera or the clip can disappear while
    /// the state runs. A clip with an empty name is invalid too.
    /// </summary>
    public bool IsValid() => CameraSystem.Instance.OrNull() is { } system && system.CurrentCamera.Exists()
        && (_stateSettings?.AnimationClip).OrNull() is { Name.Length: > 0 };

    private static void ReportInvalid() => Log.Exception(new FailedValidationException(nameof(AnimatedCamera)));

    public override void UpdateCamera(float deltaTime)
    {
        if (_animationComplete)
            return;
        // The time is tested before it advances, so the last pose is shown for one update. At 0.9
        // of a 1 second clip, a step of 0.2 samples 1.0, and the next update finishes. A state
        // that becomes invalid also finishes here, with true.
        if (!IsValid() || _currentClipTime >= _clipDuration)
        {
            Finish(true);
            return;
        }
        _currentClipTime = MathF.Min(_clipDuration, _currentClipTime + deltaTime);
        var camera = CameraSystem.Instance!.CurrentCamera!.Transform;
        _stateSettings!.AnimationClip!.Sample(camera.SceneObject, _currentClipTime);
        // Sampling must come first, because the pose is read back from the camera. With a parent,
        // the sampled values count as local to it.
        var pose = _stateSettings.ParentOverride.OrNull() is { } parent
            ? new Pose(parent.Pose.Apply(camera.Position), parent.Rotation * camera.Rotation)
            : camera.Pose;
        Position = pose.Position;
        Rotation = pose.Rotation * Rotations.FromAngles(0, _stateSettings.YRotationFix, 0);
    }

    public override void Cleanup()
    {
        if (!IsValid())
            ReportInvalid();
        else if (!_animationComplete)
            Finish(false);
        _animationComplete = true;
    }

    [NotYetUsed("The camera's animations so far all run to their end.")]
    public void StopCurrentAnimation()
    {
        if (IsValid())
            Finish(true);
    }

    private void Finish(bool toTheEnd)
    {
        // Set before the event, so a handler that causes Cleanup doesn't raise it a second time.
        _animationComplete = true;
        OnFinished?.Invoke(this, new OnFinishedEventArgs(toTheEnd));
    }
}

[Authored]
public class AnimatedCameraStateSettings : ICameraStateSettings
{
    [Authored] private AnimationClip? _animationClip;

    /// <summary>If set, the clip moves relative to this object.</summary>
    [Authored] private Transform? _parentOverride;

    /// <summary>A rotation in degrees, for clips whose camera looks along another axis.</summary>
    [Authored] private float _yRotationFix;

    public AnimatedCameraStateSettings() { }

    public AnimatedCameraStateSettings(AnimationClip clipToPlay, Transform? parentOverride, float yRotationFix) =>
        (_animationClip, _parentOverride, _yRotationFix) = (clipToPlay, parentOverride, yRotationFix);

    public AnimationClip? AnimationClip => _animationClip.OrNull();
    public Transform? ParentOverride => _parentOverride.OrNull();
    public float YRotationFix => _yRotationFix;
    public bool UseCameraCollision => false;
    public CameraSystem.CameraStateEnum StateType => CameraSystem.CameraStateEnum.Animated;
}
