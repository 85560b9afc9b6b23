/// <summary>A sphere or box that invokes events when the player's creature comes in or goes out. It needs no collider.</summary>
public class ActorDependencyVolume : ManagedBehaviour
{
    /// <summary>The radius of a sphere.</summary>
    public float sphereScale = 1;

    /// <summary>The side lengths of a box.</summary>
    public Vector3 rectangleScale = Vector3.One;
    public ActorDependencyVolumeController.EShape shape = ActorDependencyVolumeController.EShape.SPHERE;
    public ActorDependencyVolumeController.Dependencies dependencies = new();
    public WiredEvent OnEnter = new();
    public WiredEvent OnExit = new();

    [Runtime] public ActorDependencyVolumeController.EState desiredState, currentState;
    [Runtime] public List<ActorBase> actorsInVolume = [];

    private float? _sphereRangeSq;
    private Bounds? _bounds;

    public float sphereRangeSq => _sphereRangeSq ??= sphereScale * sphereScale;

    /// <summary>The box in the world. It stays where it was when it was first asked for.</summary>
    public Bounds bounds => _bounds ??= Bounds.Around(Transform.Position, rectangleScale);

    protected override void MOnEnable()
    {
        base.MOnEnable();
        ActorDependencyVolumeController.instance.Add(this);
    }

    protected override void MOnDisable()
    {
        base.MOnDisable();
        ActorDependencyVolumeController.RemoveFromCurrent(this);
    }

    [Callable]
    public void VolumeEnter() => OnEnter.Invoke();

    [Callable]
    public void VolumeExit() => OnExit.Invoke();
}
