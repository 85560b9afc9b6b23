/// <summary>Changes gravity and the length of the physics' steps as long as its scene is loaded.</summary>
public class PhysicsSettingsOverride : BehaviourBase
{
    [Authored]
    public class OverrideValues
    {
        public Vector3 gravity = new(0, -9.81f, 0);

        /// <summary>In seconds.</summary>
        public float timeStep = 0.02f;
    }

    [Authored] public OverrideValues physicsValueOverrides = new();

    private (Vector3 Gravity, float TimeStep)? _saved;

    protected override void OnStart()
    {
        _saved = (Physics.Gravity, Clock.FixedDeltaTime);
        (Physics.Gravity, Clock.FixedDeltaTime) = (physicsValueOverrides.gravity, physicsValueOverrides.timeStep);
    }

    protected override void OnDestroy()
    {
        if (_saved is { } saved)
            (Physics.Gravity, Clock.FixedDeltaTime) = saved;
    }
}
