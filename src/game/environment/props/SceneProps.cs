// Small components that show and start things on cue.

/// <summary>Shows and hides a model on cue.</summary>
public class ModelActivate : Behaviour
{
    public SceneObject? activatedModel;

    [Callable]
    public void ModelOpen() => activatedModel.OrNull()?.SetActive(true);

    [Callable]
    public void ModelClosed() => activatedModel.OrNull()?.SetActive(false);
}

/// <summary>Hides the things of a trial until it begins.</summary>
public class EmergentGameplayRunestoneSetup : BehaviourBase
{
    public SceneObject timeTrialObjects;

    /// <summary>How far the things are moved up.</summary>
    public float yOffset = -2;

    protected override void OnStart()
    {
        timeTrialObjects.Transform.Position += new Vector3(0, yOffset, 0);
        timeTrialObjects.SetActive(false);
    }
}

/// <summary>Dice that move by themselves while other players stand near.</summary>
public class FakeDiceInteract : BehaviourBase
{
    private const float CheckSeconds = 1, CooldownSeconds = 4;
    private static readonly List<Avatar_Network> _found = [];

    [Runtime] public int networkPlayersInRadius;
    public float checkRadius = 5;

    /// <summary>What the dice do.</summary>
    public GraphOwner bto;
    public float checkTimer = CheckSeconds;
    public float cooldownTimer = CooldownSeconds;

    protected override void OnUpdate()
    {
        checkTimer -= Clock.DeltaTime;
        if (checkTimer <= 0)
        {
            checkTimer = CheckSeconds;
            _found.Clear();
            Objects.All(_found);
            networkPlayersInRadius = _found.Count(player => Vector3.Distance(player.Transform.Position, Transform.Position) <= checkRadius);
        }
        if (cooldownTimer > 0)
            cooldownTimer -= Clock.DeltaTime;
        else if (networkPlayersInRadius > 0)
        {
            bto.StartGraph();
            cooldownTimer = CooldownSeconds;
        }
    }
}
