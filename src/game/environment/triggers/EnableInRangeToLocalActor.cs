/// <summary>
/// Shows an object only while it is near the player's camera and in front of it. The component must not be on that object or below
/// it, since a hidden object cannot show itself again.
/// </summary>
public class EnableInRangeToLocalActor : ManagedBehaviour
{
    public enum ERangeState { NONE = 0, OUTOFRANGE = 1, INRANGE = 2 }
    public enum EScreenState { NONE = 0, OFFSCREEN = 1, ONSCREEN = 2 }

    public float range = 50;
    public SceneObject? gameObjectReference;

    /// <summary>If true, the object is also hidden while it is behind the camera.</summary>
    public bool disableOffScreen = true;

    private float? _rangeSq;
    private EnableInRangeToLocalActorController? enableInRangeToLocalActorControllerInstance;

    public ERangeState currentRangeState { get; private set; }
    public EScreenState currentScreenState { get; private set; }

    public static EnableInRangeToLocalActor Setup(SceneObject inParent, SceneObject inReference, float inRange, bool inDisableOffScreen)
    {
        var made = inParent.Add<EnableInRangeToLocalActor>();
        made.Setup(inReference, inRange, inDisableOffScreen);
        return made;
    }

    public void Setup(SceneObject inReference, float inRange, bool inDisableOffScreen) =>
        (gameObjectReference, range, disableOffScreen) = (inReference, inRange, inDisableOffScreen);

    protected override void MOnEnable()
    {
        base.MOnEnable();
        enableInRangeToLocalActorControllerInstance = EnableInRangeToLocalActorController.instance;
        enableInRangeToLocalActorControllerInstance.Add(this);
    }

    protected override void MOnDisable()
    {
        base.MOnDisable();
        enableInRangeToLocalActorControllerInstance.OrNull()?.Remove(this);
        enableInRangeToLocalActorControllerInstance = null;
    }

    internal void Check(Vector3 eye, Vector3 ahead)
    {
        var away = Transform.Position - eye;
        _rangeSq ??= range * range;
        var rangeState = away.LengthSquared() <= _rangeSq ? ERangeState.INRANGE : ERangeState.OUTOFRANGE;
        var screenState = !disableOffScreen ? currentScreenState : Vector3.Dot(ahead, away) > 0 ? EScreenState.ONSCREEN : EScreenState.OFFSCREEN;
        if (rangeState == currentRangeState && screenState == currentScreenState)
            return;
        (currentRangeState, currentScreenState) = (rangeState, screenState);
        CoreSharedUtils.SetActive(gameObjectReference,
            rangeState == ERangeState.INRANGE && (!disableOffScreen || screenState == EScreenState.ONSCREEN));
    }
}

public class EnableInRangeToLocalActorController : ControllerBase
{
    /// <summary>A camera that is farther from the player's creature shows the stage of a window.</summary>
    private const float FarthestCamera = 500;

    private static EnableInRangeToLocalActorController? _instance;
    private readonly List<EnableInRangeToLocalActor> _enableInRangeToLocalActorList = [];

    public static EnableInRangeToLocalActorController instance => _instance.Exists()
        ? _instance
        : _instance = new SceneObject(nameof(EnableInRangeToLocalActorController))
            .Add<EnableInRangeToLocalActorController>(made => made.updateInterval = 30);

    public void Add(EnableInRangeToLocalActor item)
    {
        if (!_enableInRangeToLocalActorList.Contains(item))
            _enableInRangeToLocalActorList.Add(item);
    }

    public void Remove(EnableInRangeToLocalActor item) => _enableInRangeToLocalActorList.Remove(item);

    protected override void OnUpdate()
    {
        if (!IsTurn || cachedLocalActorTransform.OrNull() is not { } player)
            return;
        var camera = cachedPlayerCameraTransform;
        var (eye, ahead) = (camera.Position, camera.Forward);
        // The land stays as it is, so that it is complete when the window closes.
        if (Vector3.Distance(eye, player.Position) > FarthestCamera)
            return;
        for (int i = 0; i < _enableInRangeToLocalActorList.Count; i++)
            _enableInRangeToLocalActorList[i].Check(eye, ahead);
    }
}
