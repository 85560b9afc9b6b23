/// <summary>
/// Base of the small scenes in which windows show an item or a creature. While such a stage exists, the player's camera shows it
/// instead of the world, without the world's fog.
/// </summary>
public abstract class UI_Stage : BehaviourBase
{
    /// <summary>One of the stage's cameras, and the limits of its zoom.</summary>
    [Authored]
    public class StageCameraSetting
    {
        [Authored] private VirtualCamera _virtualCamera;
        [Authored] private float _minFOV = 20;
        [Authored] private float _maxFOV = 40;

        public VirtualCamera VirtualCamera => _virtualCamera;

        /// <param name="inNormalizedZoom">0 for the closest view, 1 for the widest.</param>
        public void UpdatZoomLevel(float inNormalizedZoom) =>
            _virtualCamera.FieldOfView = Maths.Lerp(_minFOV, _maxFOV, Maths.Clamp01(inNormalizedZoom));
    }

    private const string NoLevel = "-1";

    /// <summary>How many seconds a window waits for its stage.</summary>
    private const float Timeout = 5;

    /// <summary>
    /// Angles between the direction in which a creature looks and the one from which players see it. From further behind than the first one, they
    /// see its tail.
    /// </summary>
    private const float SideAngle = 110, FrontAngle = 25, TailAngle = 140;
    private const float TurnSeconds = 0.25f;

    /// <summary>An object that stays when scenes change. It is destroyed together with the stage.</summary>
    [Authored] private SceneObject? _doNotDestroyRoot;
    [Authored] protected PlayerCameraMode _cameraMode = PlayerCameraMode.Shop;
    [Authored] private List<SceneObject> _disableOnMobile = [];

    /// <summary>Where the speech bubble of a shop's keeper ends. Null if nobody speaks on this stage.</summary>
    [Authored] private Transform? _speechPlace;

    /// <summary>All stages that exist. The last one has the player's camera: its window covers those of the others.</summary>
    private static readonly List<UI_Stage> _stages = [];

    /// <summary>The camera's mode without any stage.</summary>
    private static PlayerCameraMode _worldCameraMode;

    private Scene? _scene;
    private bool _hidesFog;

    /// <summary>Whether the player sees a stage instead of the world.</summary>
    public static bool IsAnyOpen => _stages.Count > 0;

    /// <summary>The object that rotates when the player drags. Null if nothing does.</summary>
    public abstract Transform? SpinTarget { get; }

    public abstract StageCameraSetting ActiveCameraSetting { get; }

    public Transform? SpeechPlace => _speechPlace.OrNull();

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
        if (_stages.Count == 0)
            _worldCameraMode = PlayerCamera.instance.Mode;
        _stages.Add(this);
        PlayerCamera.instance.Mode = _cameraMode;
        ShowNextViewAtOnce();
    }

    /// <summary>Restarts the camera. Otherwise it would fly for a second, since stages are far from the world and from each other.</summary>
    private static void ShowNextViewAtOnce()
    {
        var camera = PlayerCamera.instance.OrNull()?.CachedBrain.OrNull()?.SceneObject;
        camera.OrNull()?.SetActive(false);
        camera.OrNull()?.SetActive(true);
    }

    /// <summary>Keeps the stage's camera. If other code sets another mode meanwhile, it takes effect when the stage closes.</summary>
    protected override void OnUpdate()
    {
        if (!PlayerCamera.instance.Exists() || PlayerCamera.instance.Mode == _cameraMode || !ReferenceEquals(_stages.LastOrDefault(), this))
            return;
        _worldCameraMode = PlayerCamera.instance.Mode;
        PlayerCamera.instance.Mode = _cameraMode;
    }

    protected override void OnDestroy()
    {
        if (!_hidesFog)
            return;
        CoreMessageManager.SendMessage(new HideFogCommand(false));
        if (!_stages.Remove(this))
            return;
        // Owners who decorate have a camera of their own.
        ShowNextViewAtOnce();
        PlayerCamera.instance.OrNull()?.Mode = _stages.LastOrDefault().OrNull()?._cameraMode ?? _worldCameraMode;
    }

    /// <summary>Turns a creature that tries something on, unless players can see that part of it already.</summary>
    /// <param name="toTail">Whether it is on the creature's tail. All other places can be seen from the front.</param>
    public void TurnCreature(bool toTail)
    {
        if (SpinTarget.OrNull() is not { } creature)
            return;
        Tweens.Kill(creature);
        var eye = ActiveCameraSetting.VirtualCamera.Transform.Position - creature.Position;
        float seenFrom = Maths.DeltaAngle(creature.Angles.Y, Rotations.ToAngles(Rotations.Look(eye with { Y = 0 })).Y);
        if (MathF.Abs(seenFrom) > SideAngle == toTail)
            return;
        float turn = seenFrom - MathF.CopySign(toTail ? TailAngle : FrontAngle, seenFrom);
        creature.TweenLocalRotation(creature.LocalAngles + new Vector3(0, turn, 0), TurnSeconds);
    }

    /// <summary>Blocks the input while a window waits for its stage. After some seconds, the window has to do without one.</summary>
    /// <param name="isLoaded">Whether the stage is there, or will never come.</param>
    public static IEnumerator WaitFor(Func<bool> isLoaded)
    {
        UI_LoadingBlocker.instance.OrNull()?.Show();
        try
        {
            double begin = Clock.RealTime;
            while (!isLoaded() && Clock.RealTime - begin < Timeout)
                yield return null;
        }
        finally
        {
            UI_LoadingBlocker.instance.OrNull()?.Hide();
        }
    }

    /// <summary>Removes a stage that is still loading, as soon as it has loaded.</summary>
    /// <param name="level">The stage's level.</param>
    /// <param name="load">What loads it.</param>
    /// <param name="isWanted">Whether the stage is needed again meanwhile.</param>
    public static void RemoveOnceLoaded(string level, Routine? load, Func<bool> isWanted)
    {
        GCR.instance.OrNull()?.StartRoutine(Steps());

        IEnumerator Steps()
        {
            while (load is { IsRunning: true })
                yield return null;
            if (!isWanted())
                RoomManager.instance.OrNull()?.RemoveLevel(level);
        }
    }

    /// <param name="inLevelDefId">The level of the stage; "-1" if it was loaded as a plain scene.</param>
    public virtual void RemoveScene(string inLevelDefId)
    {
        // The window behind this one may have another copy of the same level. Removing by the level's name could remove that one.
        bool isOnlyCopy = Scenes.Loaded.Count(scene => scene.Name == _scene?.Name) < 2;
        if (inLevelDefId != NoLevel && isOnlyCopy)
            RoomManager.instance.OrNull()?.RemoveLevel(inLevelDefId);
        else if (_scene is { IsLoaded: true })
            Scenes.Unload(_scene);
        _doNotDestroyRoot.OrNull()?.Destroy();
        // The stage of the window behind this one may be visible again already.
        ShowNextViewAtOnce();
    }
}
