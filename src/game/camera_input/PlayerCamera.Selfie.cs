using Ardmoth;

public partial class PlayerCamera
{
    /// <summary>Changes to the view that last as long as the photo mode.</summary>
    [Authored] private List<CameraStateModifierBase> _selfieCameraModifiers = [];

    /// <summary>What the camera looks at in photos. The player can move it away from the creature.</summary>
    [Authored] private Transform? _selfieTargetTransform;

    /// <summary>The camera whose picture has the shape of the viewfinder.</summary>
    [Authored] private Camera? _selfieCam;

    /// <summary>The landmarks near the player.</summary>
    private readonly List<Landmark> _landmarks = [];

    private Transform? _savedCameraTarget;

    public Camera? SelfieCam => _selfieCam.OrNull();
    public bool SelfieModeActive { get; private set; }

    private void OnLandmark(LandmarkMessage message)
    {
        if (message.Landmark.OrNull() is not { } landmark)
            return;
        _landmarks.Remove(landmark);
        if (message.LandmarkEnabled)
            _landmarks.Add(landmark);
    }

    public void EnableSelfieMode()
    {
        if (SelfieModeActive)
            return;
        SelfieModeActive = true;
        GameSettingsManager.instance.OrFail().OverrideControlMode = GameSettingsManager.ControlSetting.Standard;
        foreach (var modifier in _selfieCameraModifiers)
            modifier.Enable();
        if (!_selfieTargetTransform.Exists() || CachedCameraSystem.OrNull() is not { } system)
            return;
        ResetSeflieTargetPosition();
        _savedCameraTarget = system.CameraTarget;
        system.CameraTarget = _selfieTargetTransform;
    }

    /// <summary>Looks at the creature again.</summary>
    public void ResetSeflieTargetPosition()
    {
        if (!_selfieTargetTransform.Exists() || (_savedCameraTarget.OrNull() ?? CachedCameraSystem.OrNull()?.CameraTarget).OrNull() is not { } target)
            return;
        _selfieTargetTransform.Pose = target.Pose;
        _selfieTargetTransform.SceneObject.SetActive(true);
    }

    public void DisableSelfieMode()
    {
        if (!SelfieModeActive)
            return;
        SelfieModeActive = false;
        GameSettingsManager.instance.OrNull()?.OverrideControlMode = null;
        foreach (var modifier in _selfieCameraModifiers)
            modifier.Disable();
        if (_savedCameraTarget.Exists())
            CachedCameraSystem.OrNull()?.CameraTarget = _savedCameraTarget;
        _savedCameraTarget = null;
    }

    public void SetSelfieModeFov(float inFov)
    {
        foreach (var modifier in _selfieCameraModifiers.OfType<CameraFOVModifier>())
            modifier.FieldOfView = inFov;
    }

    /// <summary>Finds what a photo shows: landmarks, and things that a challenge of the season asks for.</summary>
    public List<string> GetLandmarksOrItemsInView()
    {
        if (CachedCamera.OrNull() is not { } camera)
            return [];
        var seen = _landmarks.Where(landmark => landmark.inViewCollider.OrNull() is { } place && camera.Sees(place.Bounds))
            .Select(static landmark => landmark.landmarkDefId).ToList();
        seen.AddRange(PhotoChallenges.ItemsInView(camera));
        return seen;
    }
}
