/// <summary>Shows an effect when a creature runs into its object, such as leaves that fall from a tree.</summary>
public class CollideFX : BehaviourBase
{
    /// <summary>The effect. It must end by itself.</summary>
    [Authored] private SceneObject _FX;

    /// <summary>How far in front of the creature the effect appears.</summary>
    [Authored] private float _distanceFromPlayer;
    [Authored] private float _timeBetweenFX;
    private float _timeSinceLastFX;

    protected override void OnUpdate()
    {
        if (_timeSinceLastFX < _timeBetweenFX)
            _timeSinceLastFX += Clock.DeltaTime;
    }

    public void Collide(Transform other)
    {
        if (_timeSinceLastFX < _timeBetweenFX)
            return;
        _FX.Copy(other.ToWorld(Vector3.UnitZ * _distanceFromPlayer), other.Rotation, active: true);
        _timeSinceLastFX = 0;
    }
}
