namespace Prototype;

/// <summary>An animal that roams far through the land.</summary>
public class Wander : ManagedBehaviour
{
    private const float Reach = 50, CheckSeconds = 1, RestSeconds = 3;

    private WalkAgent? _agent;

    protected override void MStart()
    {
        base.MStart();
        _agent = SceneObject.Add<WalkAgent>(static agent => agent.IsAnimal = true);
        LCR.instance.OrNull()?.StartRoutine(Roam());
    }

    /// <summary>Runs in the scene, so the animal goes on while this component is switched off.</summary>
    private IEnumerator Roam()
    {
        while (_agent.Exists())
        {
            _agent.Destination = Transform.Position + Rng.InUnitSphere() * Reach;
            while (_agent.Exists() && (_agent.IsWaiting || _agent.Remaining > _agent.StoppingDistance))
                yield return Wait.Seconds(CheckSeconds);
            yield return Wait.Seconds(RestSeconds);
        }
    }
}
