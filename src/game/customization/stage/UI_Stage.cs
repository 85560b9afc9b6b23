/// <summary>
/// Base of the small scenes that windows show things in, beside the world. While it lives, the player's camera looks at it and
/// the world's fog is hidden.
/// </summary>
public abstract class UI_Stage : BehaviourBase
{
    /// <summary>One of its cameras, and how far that zooms.</summary>
    [Authored]
    public class StageCameraSetting
    {
        [Authored] private VirtualCamera _virtualCamera;
        [Authored] private float _minFOV = 20;
        [Authored] private float _maxFOV = 40;

        public VirtualCamera VirtualCamera => _virtualCamera;

        /// <param name="inNormalizedZoom">0 is nearest.</param>
        public void UpdatZoomLevel(float inNormalizedZoom) => _virtualCamera.FieldOfView = Maths.Lerp(_minFOV, _maxFOV, Maths.Clamp01(inNormalizedZoom));
    }

    private const string NoLevel = "-1";

    /// <summary>Stays when scenes are replaced, until the stage is removed.</summary>
    [Authored] private SceneObject? _doNotDestroyRoot;
    [Authored] protected PlayerCameraMode _cameraMode = PlayerCameraMode.Shop;
    [Authored] private List<SceneObject> _disableOnMobile = [];

    private PlayerCameraMode _previousPlayerCameraMode;
    private Scene? _scene;
    private bool _hidesFog;

    /// <summary>What turns when the player drags.</summary>
    public abstract Transform SpinTarget { get; }

    public abstract StageCameraSetting ActiveCameraSetting { get; }

    protected override void OnCreate()
    {
        _scene = SceneObject.Scene;
        _doNotDestroyRoot.OrNull()?.Add<CoreDoNotDestroyOnLoad>();
        if (!CorePlatformManager.IsMobilePlatform())
            return;
        foreach (var heavy in _disableOnMobile)
            heavy.OrNull()?.SetActive(false);
    }

    protected override void OnStart()
    {
        _hidesFog = true;
        CoreMessageManager.SendMessage(new HideFogCommand(true));
        if (!PlayerCamera.instance.Exists())
            return;
        _previousPlayerCameraMode = PlayerCamera.instance.Mode;
        PlayerCamera.instance.Mode = _cameraMode;
        // A new start begins with a cut.
        PlayerCamera.instance.CachedBrain.OrNull()?.SceneObject.SetActive(false);
        PlayerCamera.instance.CachedBrain.OrNull()?.SceneObject.SetActive(true);
    }

    /// <summary>What others want the camera to do meanwhile waits until the stage is gone.</summary>
    protected override void OnUpdate()
    {
        if (!PlayerCamera.instance.Exists() || PlayerCamera.instance.Mode == _cameraMode)
            return;
        _previousPlayerCameraMode = PlayerCamera.instance.Mode;
        PlayerCamera.instance.Mode = _cameraMode;
    }

    protected override void OnDestroy()
    {
        if (!_hidesFog)
            return;
        CoreMessageManager.SendMessage(new HideFogCommand(false));
        PlayerCamera.instance.OrNull()?.Mode = _previousPlayerCameraMode;
    }

    /// <param name="inLevelDefId">"-1" for a stage that was loaded as a plain scene.</param>
    public virtual void RemoveScene(string inLevelDefId)
    {
        if (inLevelDefId != NoLevel)
            RoomManager.instance.OrNull()?.RemoveLevel(inLevelDefId);
        else if (_scene is { IsLoaded: true })
            Scenes.Unload(_scene);
        _doNotDestroyRoot.OrNull()?.Destroy();
    }
}
