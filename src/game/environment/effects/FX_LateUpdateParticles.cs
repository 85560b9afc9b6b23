/// <summary>Moves the particles of its object after everything else has moved, so that they stay exactly at what carries them.</summary>
public class FX_LateUpdateParticles : BehaviourBase
{
    private List<ParticleEffect> _systems = [];

    protected override void OnCreate()
    {
        _systems = Transform.GetAllComponentsOfType<ParticleEffect>();
        _systems.ForEach(static system => system.MovesByItself = false);
    }

    protected override void OnLateUpdate()
    {
        foreach (var system in _systems)
        {
            if (system.Exists() && !system.IsPaused)
                system.Advance(Clock.DeltaTime);
        }
    }
}
