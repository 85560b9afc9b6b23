/// <summary>
/// An ember that flies after its target. The target is the object that follows this one in the tree. The first three children are the
/// trail, the burst and the ember.
/// </summary>
public class FX_P_MoveParticleToPoint_Script : Behaviour
{
    private const float Arrived = 0.5f, Renewed = 3, Collected = 6;
    private const float FirstSpeed = 5, StartSpeed = 0.3f, Growth = 1.3f, GrowthsPerSecond = 60;

    /// <summary>The speed of the ember in metres a second. It grows all the time during the flight.</summary>
    [Runtime] public float speed;
    [Runtime] public bool onSwitch;
    public bool includeChildren = true;
    private Transform target = null!;
    private ParticleEffect burstEffect = null!;
    private SceneObject collectible = null!, trailSystem = null!;

    protected override void OnStart()
    {
        speed = FirstSpeed;
        target = SceneObject.Parent!.Children[SceneObject.SiblingIndex + 1].Transform;
        Dbg.Log($"{Name} flies to {target.Name}");
        (trailSystem, collectible) = (SceneObject.Children[0], SceneObject.Children[2]);
        burstEffect = SceneObject.Children[1].Get<ParticleEffect>()!;
        burstEffect.Stop(includeChildren, clear: true);
        collectible.SetActive(true);
        trailSystem.SetActive(false);
    }

    protected override void OnUpdate()
    {
        float away = Vector3.Distance(Transform.Position, target.Position);
        if (onSwitch && away > Arrived)
        {
            Transform.Position = Maths.MoveTowards(Transform.Position, target.Position, speed * Clock.DeltaTime);
            speed *= MathF.Pow(Growth, GrowthsPerSecond * Clock.DeltaTime);
        }
        else if (onSwitch)
        {
            burstEffect.Play(includeChildren);
            onSwitch = false;
            trailSystem.SetActive(false);
        }
        away = Vector3.Distance(Transform.Position, target.Position);
        if (away > Renewed && !onSwitch)
        {
            collectible.SetActive(true);
            collectible.Get<FX_P_Ember_Script>().OrNull()?.EmberSize = 1;
            trailSystem.SetActive(false);
        }
        if (away > Collected && !onSwitch)
        {
            burstEffect.Play(includeChildren);
            (speed, onSwitch) = (StartSpeed, true);
            collectible.SetActive(false);
            trailSystem.SetActive(true);
        }
    }
}
