using Ardmoth;

// The camera of a cutscene.
public partial class Cutscene
{
    private const float ShortestStep = 1f / 70, LongestStep = 0.05f;

    private readonly Dictionary<Camera, float> _originalFieldsOfViewLookup = [];

    /// <summary>The lengths of the last frames in real time, the newest first.</summary>
    private readonly List<float> _mostRecentDeltaTimes = [];
    private double? _lastTimeSinceStartup;

    /// <summary>Shows the last picture, which stays until the player presses a key.</summary>
    private Camera? _finalCamera;
    private bool _showsFinalShot;

    /// <summary>Where the camera was when the cutscene began.</summary>
    public Vector3 OriginalMainCameraPosition { get; private set; }
    public Quaternion OriginalMainCameraRotation { get; private set; } = Quaternion.Identity;
    public float OriginalMainCameraFieldOfView { get; private set; }

    private static Camera? PlayersCamera => CameraSystem.Instance.OrNull()?.CurrentCamera;

    private bool HasOwnCamera => _camera.Exists() && !ReferenceEquals(_camera, PlayersCamera);

    private void TakeView()
    {
        if (Camera.OrNull() is not { } camera)
            return;
        OriginalMainCameraPosition = camera.Transform.Position;
        OriginalMainCameraRotation = camera.Transform.Rotation;
        OriginalMainCameraFieldOfView = camera.FieldOfView;
        _originalFieldsOfViewLookup.Clear();
        foreach (var one in camera.SceneObject.GetAllInChildren<Camera>(inactive: true))
            _originalFieldsOfViewLookup[one] = one.FieldOfView;
        if (!HasOwnCamera)
            return;
        camera.SceneObject.SetActive(true);
        CoreMessageManager.SendMessage(new DisableGameCameraMessage(false));
    }

    private void GiveViewBack()
    {
        foreach (var (camera, fieldOfView) in _originalFieldsOfViewLookup)
            camera.OrNull()?.FieldOfView = fieldOfView;
        _originalFieldsOfViewLookup.Clear();
        if (!HasOwnCamera)
            return;
        _camera!.SceneObject.SetActive(false);
        CoreMessageManager.SendMessage(new DisableGameCameraMessage(true));
    }

    /// <summary>Changes the field of view of the cutscene's cameras, until the cutscene ends.</summary>
    /// <exception cref="InvalidOperationException">The cutscene isn't playing.</exception>
    public void SetFieldOfView(float fieldOfView)
    {
        if (!_hasTakenOver)
            throw new InvalidOperationException("Cannot call SetFieldOfView because SaveOriginalFieldsOfView was never called in PrePlay");
        foreach (var camera in _originalFieldsOfViewLookup.Keys)
            camera.OrNull()?.FieldOfView = Math.Clamp(fieldOfView, 1, 180);
    }

    /// <summary>Moves the camera from the player's view to the place where the flight begins.</summary>
    private IEnumerator InterpolateCameraToStartAnimationOffset()
    {
        float offset = _cameraStartInterpolationAnimationOffset;
        if (!_hasAnimationFile || offset <= 0 || Camera.OrNull() is not { } camera)
            yield break;
        var flight = Animator.OrNull()?.Clips.FirstOrDefault(clip => clip.Name == _mainAnimationName);
        if (!flight.Exists())
            yield break;
        var rest = camera.Transform.Pose;
        var from = (HasOwnCamera ? PlayersCamera : camera).OrNull()?.Transform.Pose ?? rest;
        flight.Sample(camera.SceneObject, offset);
        var to = camera.Transform.Pose;
        for (float elapsed = 0; !IsFinishCutsceneRequested && elapsed < offset; elapsed += Clock.DeltaTime)
        {
            float share = Maths.Clamp01(elapsed / offset);
            camera.Transform.Pose = new Pose(Vector3.Lerp(from.Position, to.Position, share), Rotations.Slerp(from.Rotation, to.Rotation, share));
            yield return null;
        }
        // The clip is relative to the camera's own place.
        camera.Transform.Pose = HasOwnCamera ? rest : to;
    }

    private void EnableAnimation()
    {
        if (!_hasAnimationFile || Animator.OrNull() is not { } animator)
            return;
        float start = TotalTime > 0 ? _cameraStartInterpolationAnimationOffset / TotalTime : 0;
        animator.Enabled = true;
        animator.SetFloat("Speed", 1);
        animator.SetTrigger(_startTriggerName);
        animator.ResetTrigger(_endTriggerName);
        PlayFlight(start);
        TrySetNormalizedPlaybackTime(start);
        animator.Advance(0);
    }

    private void PlayFlight(float time)
    {
        if (Animator.OrNull() is not { } animator)
            return;
        for (int layer = 0; layer < animator.LayerCount && !animator.Play(_mainAnimationName, layer, time);)
            layer++;
    }

    private void DisableAnimation()
    {
        if (!_hasAnimationFile || Animator.OrNull() is not { } animator)
            return;
        animator.ResetTrigger(_startTriggerName);
        animator.SetTrigger(_endTriggerName);
        animator.Rebind();
        animator.Enabled = false;
    }

    /// <summary>Lets the game's time advance evenly, in steps of the average frame.</summary>
    protected virtual void UpdateCutscene()
    {
        while (_mostRecentDeltaTimes.Count >= Math.Max(_frameRateRollingAverageCount, 1))
            _mostRecentDeltaTimes.RemoveAt(_mostRecentDeltaTimes.Count - 1);
        double now = Clock.RealTime;
        if (_lastTimeSinceStartup is { } last)
        {
            _mostRecentDeltaTimes.Insert(0, (float)(now - last));
            float average = _mostRecentDeltaTimes.Average();
            Clock.CaptureStep = average is >= ShortestStep and <= LongestStep ? average : 0;
        }
        _lastTimeSinceStartup = now;
    }

    /// <summary>Shows a last picture until the player presses a key, then goes back to the player's view.</summary>
    private IEnumerator FinalShot()
    {
        if (!_isUsingFinalShot || Camera.OrNull() is not { } camera)
            yield break;
        var shown = _finalCamera = new SceneObject("FinalShot").Add<Camera>(made =>
            (made.FieldOfView, made.Near, made.Far, made.Layers) = (camera.FieldOfView, camera.Near, camera.Far, camera.Layers));
        CoreMessageManager.SendMessage(new DisableGameCameraMessage(false));
        _showsFinalShot = true;
        shown.Transform.Pose = new Pose(_finalShotPosition, Rotations.FromAngles(_finalShotRotation));
        while (!IsFinishCutsceneRequested && !Devices.AnyHeld)
            yield return null;
        for (float elapsed = 0; !IsFinishCutsceneRequested && elapsed < _finalShotReturnInterpolationTime; elapsed += Clock.DeltaTime)
        {
            if (PlayersCamera.OrNull() is { } to)
            {
                float share = Maths.Clamp01(elapsed / _finalShotReturnInterpolationTime);
                var from = shown.Transform.Pose;
                shown.Transform.Pose = new Pose(Vector3.Lerp(from.Position, to.Transform.Position, share),
                    Rotations.Slerp(from.Rotation, to.Transform.Rotation, share));
            }
            yield return null;
        }
        EndFinalShot();
    }

    private void EndFinalShot()
    {
        if (!_showsFinalShot)
            return;
        _showsFinalShot = false;
        _finalCamera.OrNull()?.SceneObject.Destroy();
        _finalCamera = null;
        CoreMessageManager.SendMessage(new DisableGameCameraMessage(true));
    }
}
