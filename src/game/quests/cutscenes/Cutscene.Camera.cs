/*
 * Takes the view for a cutscene, flies the camera and hands the view back. PrePlay calls TakeView,
 * which stores the pose and the fields of view before anything moves them. Play then glides to the
 * start of the clip, lets the animator fly the camera and calls UpdateCutscene each frame to even
 * out the time steps. FinalShot can hold a last picture after that, and PostPlay ends with
 * GiveViewBack. Much depends on HasOwnCamera: a cutscene without its own camera moves the
 * player's, so the stored values are the way back.
 */
using Ardmoth;

// The camera of a cutscene.
public partial class Cutscene
{
    /// <summary>
    /// In seconds, about 70 and exactly 20 frames per second. An average of 0.0167 (60 frames per
    /// second) is used as the step; 0.007 or 0.1 lies outside and leaves the step at 0.
    /// </summary>
    private const float ShortestStep = 1f / 70, LongestStep = 0.05f;

    /// <summary>
    /// Filled by TakeView and emptied by GiveViewBack. Its keys are also the cameras that
    /// SetFieldOfView changes.
    /// </summary>
    private readonly Dictionary<Camera, float> _originalFieldsOfViewLookup = [];

    /// <summary>The lengths of the last frames in real time, the newest first.</summary>
    private readonly List<float> _mostRecentDeltaTimes = [];
    /// <summary>
    /// Null until a first frame has been timed. EndPlayback clears it, or the pause between two
    /// plays would count as one very long frame.
    /// </summary>
    private double? _lastTimeSinceStartup;

    /// <summary>Where the camera was when the cutscene began.</summary>
    public Vector3 OriginalMainCameraPosition { get; private set; }
    public Quaternion OriginalMainCameraRotation { get; private set; } = Quaternion.Identity;
    public float OriginalMainCameraFieldOfView { get; private set; }

    private static Camera? PlayersCamera => CameraSystem.Instance.OrNull()?.CurrentCamera;

    /// <summary>The clip of the camera's flight. Several cutscenes can share an animator with all their flights.</summary>
    private AnimationClip? Flight => Animator.OrNull()?.Clips.FirstOrDefault(clip => clip.Name == _mainAnimationName);

    /// <summary>
    /// False also after Initialize has put the player's camera into an empty _camera. Such a camera
    /// must not be switched off at the end.
    /// </summary>
    private bool HasOwnCamera => _camera.Exists() && !ReferenceEquals(_camera, PlayersCamera);

    private void TakeView()
    {
        if (Camera.OrNull() is not { } camera)
            return;
        OriginalMainCameraPosition = camera.Transform.Position;
        OriginalMainCameraRotation = camera.Transform.Rotation;
        OriginalMainCameraFieldOfView = camera.FieldOfView;
        _originalFieldsOfViewLookup.Clear();
        // Cameras below the main one are stored too, even inactive ones, because a clip or
        // SetFieldOfView may change them.
        foreach (var one in camera.SceneObject.GetAllInChildren<Camera>(inactive: true))
            _originalFieldsOfViewLookup[one] = one.FieldOfView;
        if (!HasOwnCamera)
            return;
        camera.SceneObject.SetActive(true);
        // GiveViewBack sends the same message with true, so the two calls must stay paired.
        CoreMessageManager.SendMessage(new DisableGameCameraMessage(false));
    }

    private void GiveViewBack()
    {
        // A camera destroyed during the cutscene is passed over. The pose isn't restored here,
        // just the fields of view.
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
        // IsShown stays true during the last picture, so the field of view can still be changed
        // then.
        if (!IsShown)
            throw new InvalidOperationException("Cannot call SetFieldOfView because SaveOriginalFieldsOfView was never called in PrePlay");
        foreach (var camera in _originalFieldsOfViewLookup.Keys)
            camera.OrNull()?.FieldOfView = Math.Clamp(fieldOfView, 1, 180);
    }

    /// <summary>Moves the camera from the player's view to the place where the flight begins.</summary>
    private IEnumerator InterpolateCameraToStartAnimationOffset()
    {
        // Serves as a time in the clip and as a duration: with 1.5, the camera takes 1.5 seconds
        // to reach the place it has 1.5 seconds into the flight.
        float offset = _cameraStartInterpolationAnimationOffset;
        if (!_hasAnimationFile || offset <= 0 || Camera.OrNull() is not { } camera || Flight.OrNull() is not { } flight)
            yield break;
        var rest = camera.Transform.Pose;
        // Must be read before Sample, which moves the camera. Without an own camera, both are the
        // same object and the player's view would be lost.
        var from = ViewOf((HasOwnCamera ? PlayersCamera : camera).OrNull() ?? camera);
        // Puts the camera at its destination just to read the view there. Glide sets it back to
        // the beginning before the next frame.
        flight.Sample(camera.SceneObject, offset);
        var to = ViewOf(camera);
        yield return Glide(camera, from, to, offset);
        // Glide stops before its share reaches 1, and earlier still on a request to end, so the
        // exact target is set here.
        camera.FieldOfView = to.Angle;
        // The clip is relative to the camera's own place.
        camera.Transform.Pose = HasOwnCamera ? rest : to.Pose;
    }

    private static (Pose Pose, float Angle) ViewOf(Camera camera) => (camera.Transform.Pose, camera.FieldOfView);

    /// <summary>Moves the view. It sets off and stops gently.</summary>
    private IEnumerator Glide(Camera camera, (Pose Pose, float Angle) from, (Pose Pose, float Angle) to, float seconds)
    {
        // With zero or negative seconds the loop never runs, so nothing is divided by zero.
        // EndPlayback has cleared the request by the time FinalShot glides, so that way back also
        // runs after a skip.
        for (float elapsed = 0; !IsFinishCutsceneRequested && elapsed < seconds; elapsed += Clock.DeltaTime)
        {
            float share = Maths.SmoothStep(0, 1, elapsed / seconds);
            camera.Transform.Pose = new Pose(Vector3.Lerp(from.Pose.Position, to.Pose.Position, share),
                Rotations.Slerp(from.Pose.Rotation, to.Pose.Rotation, share));
            camera.FieldOfView = Maths.Lerp(from.Angle, to.Angle, share);
            yield return null;
        }
    }

    private void EnableAnimation()
    {
        if (!_hasAnimationFile || Animator.OrNull() is not { } animator)
            return;
        // Turns seconds into a share of the clip: an offset of 2 in a clip of 8 seconds gives
        // 0.25. A missing or empty clip starts at 0.
        float start = Flight.OrNull() is { Length: > 0 } flight ? _cameraStartInterpolationAnimationOffset / flight.Length : 0;
        animator.Enabled = true;
        animator.SetFloat("Speed", 1);
        animator.SetTrigger(_startTriggerName);
        animator.ResetTrigger(_endTriggerName);
        PlayFlight(start);
        // Goes through the virtual method, so an override learns the start too. PlaybackState must
        // already be Playing, or it returns false.
        TrySetNormalizedPlaybackTime(start);
        // Applies the new state without letting time pass, so the camera doesn't show its old pose
        // first.
        animator.Advance(0);
    }

    private void PlayFlight(float time)
    {
        if (Animator.OrNull() is not { } animator)
            return;
        // Tries the layers in turn and stops at the first that can play the flight. The time is a
        // share of the clip, not seconds.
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
        // Makes room for one new entry: with a count of 60, at most 59 stay. A count of zero or
        // less is treated as 1.
        while (_mostRecentDeltaTimes.Count >= Math.Max(_frameRateRollingAverageCount, 1))
            _mostRecentDeltaTimes.RemoveAt(_mostRecentDeltaTimes.Count - 1);
        double now = Clock.RealTime;
        if (_lastTimeSinceStartup is { } last)
        {
            // Measured in real time, since the step set below governs the game's time and would
            // otherwise feed its own average.
            _mostRecentDeltaTimes.Insert(0, (float)(now - last));
            float average = _mostRecentDeltaTimes.Average();
            Clock.CaptureStep = average is >= ShortestStep and <= LongestStep ? average : 0;
        }
        _lastTimeSinceStartup = now;
    }

    /// <summary>Shows a last picture until the player presses something, then goes back to the player's view.</summary>
    private IEnumerator FinalShot()
    {
        if (!_isUsingFinalShot || PlaybackState == CutscenePlaybackState.Cancelled || Camera.OrNull() is not { } camera)
            yield break;
        // The animator must be off first, or it would overwrite the pose set below.
        DisableAnimation();
        // Also players who have skipped the cutscene see how it ends.
        if (camera.Get<Director>().OrNull() is { IsPlaying: true } story)
            story.Time = story.Timeline!.Length - 0.01f;
        camera.Transform.Pose = new Pose(_finalShotPosition, Rotations.FromAngles(_finalShotRotation));
        _finalShotHint.OrNull()?.SetActive(true);
        // Waits a frame before the first check, so the press that skipped the cutscene doesn't
        // also dismiss the picture.
        do
            yield return null;
        while (!Devices.AnyPressed);
        _finalShotHint.OrNull()?.SetActive(false);
        // With an own camera, the player's camera still has the view to return to. Otherwise the
        // flight has moved that very camera, and the stored view is used.
        var players = HasOwnCamera && PlayersCamera.OrNull() is { } other ? ViewOf(other)
            : (new Pose(OriginalMainCameraPosition, OriginalMainCameraRotation), OriginalMainCameraFieldOfView);
        yield return Glide(camera, ViewOf(camera), players, _finalShotReturnInterpolationTime);
    }
}
