/// <summary>Shows an effect when a creature runs into its object, such as leaves that fall from a tree.</summary>
public class CollideFX : BehaviourBase
{
    /// <summary>The effect. It must end by itself.</summary>
    public SceneObject FX;

    /// <summary>How far in front of the creature the effect appears.</summary>
    public float distanceFromPlayer;
    public float timeBetweenFX;
    private float _timeSinceLastFX;

    protected override void OnUpdate()
    {
        if (_timeSinceLastFX < timeBetweenFX)
            _timeSinceLastFX += Clock.DeltaTime;
    }

    public void Collide(Transform other)
    {
        if (_timeSinceLastFX < timeBetweenFX)
            return;
        FX.Copy(other.ToWorld(Vector3.UnitZ * distanceFromPlayer), other.Rotation, active: true);
        _timeSinceLastFX = 0;
    }
}
