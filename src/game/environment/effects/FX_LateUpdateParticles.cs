/// <summary>Moves the particles of its object after everything else has moved, so that they stay exactly at what carries them.</summary>
public class FX_LateUpdateParticles : BehaviourBase
{
    private List<ParticleEffect> _systems = [];

    protected override void OnCreate() => _systems = Transform.GetAllComponentsOfType<ParticleEffect>();

    protected override void OnLateUpdate()
    {
        foreach (var system in _systems)
        {
            if (!system.Exists())
                continue;
            // Otherwise the particles would also move at their usual time, and so twice as fast. A pause ends when the object is hidden.
            system.Pause(withBelow: false);
            system.Advance(Clock.DeltaTime);
        }
    }
}
