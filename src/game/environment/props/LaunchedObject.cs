/// <summary>A thrown object. It disappears with an effect when it lands, and sometimes leaves something there.</summary>
public class LaunchedObject : BehaviourBase
{
    /// <summary>A land may have several floors, such as caves. Each lies at a multiple of this height, in metres.</summary>
    private const float FloorStep = 100;

    /// <summary>Below the first height over its floor, the object has landed. Below the second, what it leaves is put on the floor.</summary>
    private const float LandsBelow = 0.1f, LiesBelow = 0.7f;

    public SceneObject? destroyFX;

    /// <summary>Landings count only after this time, in seconds.</summary>
    public float collisionDelay;
    public bool destroyAfterTime;

    /// <summary>The object disappears after this time at the latest, in seconds.</summary>
    public float destroyTime;
    public SceneObject? impactSpawnObject;

    /// <summary>How often something is left behind, in percent.</summary>
    public float spawnChance;
    private float elapsedTime, localFloorLevel;
    private bool _isGone;

    protected override void OnStart() => localFloorLevel = MathF.Round(Transform.Position.Y / FloorStep) * FloorStep;

    protected override void OnUpdate()
    {
        bool counts = elapsedTime >= collisionDelay;
        elapsedTime += Clock.DeltaTime;
        if (counts && Transform.Position.Y <= localFloorLevel + LandsBelow || destroyAfterTime && elapsedTime >= destroyTime)
            DestroyThis();
    }

    protected override void OnCollisionEnter(Collision collision)
    {
        if (elapsedTime >= collisionDelay)
            DestroyThis();
    }

    [Callable]
    public void DestroyThis()
    {
        if (_isGone)
            return;
        _isGone = true;
        var (place, turn) = (Transform.Position, Transform.Rotation);
        if (destroyFX.Exists())
            destroyFX.Copy(place, turn).Transform.LocalScale = Vector3.One;
        if (impactSpawnObject.Exists() && Rng.Range(0f, 100f) < spawnChance)
        {
            var left = impactSpawnObject.Copy(place, Rotations.FromAngles(0, Rng.Range(0, 360), 0));
            if (place.Y <= localFloorLevel + LiesBelow)
                left.Transform.Position = place with { Y = localFloorLevel };
        }
        SceneObject.Destroy();
    }
}
