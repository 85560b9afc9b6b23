/// <summary>Counts the players near its object. Other components can read the numbers.</summary>
[NotYetUsed("For things that react to the number of players around them. No level has one.")]
public class PlayersInRadius : Behaviour
{
    private const float CheckInterval = 1;
    /// <summary>
    /// Shared by all instances and only valid within one check, so it is cleared before each use.
    /// </summary>
    private static readonly List<Avatar_Network> _found = [];

    [Runtime] public int playersInRadius, localPlayersInRadius, networkPlayersInRadius;
    public float checkRadius = 20;
    public float checkTimer = CheckInterval;

    protected override void OnUpdate()
    {
        // Runs before the count below, so a new network count enters the total one update later.
        playersInRadius = localPlayersInRadius + networkPlayersInRadius;
        // Counts down from 1, so the network players are counted about once per second and not in
        // each frame.
        checkTimer -= Clock.DeltaTime;
        if (checkTimer > 0)
            return;
        checkTimer = CheckInterval;
        networkPlayersInRadius = 0;
        _found.Clear();
        Objects.All(_found);
        foreach (var player in _found)
        {
            if (Vector3.Distance(player.Transform.Position, Transform.Position) <= checkRadius)
                networkPlayersInRadius++;
        }
    }

    /// <summary>
    /// The local count depends on the trigger's shape and not on checkRadius. Enter and exit must
    /// come in pairs for it to return to 0.
    /// </summary>
    protected override void OnTriggerEnter(Collider other) => localPlayersInRadius += other.SceneObject.Tag == "Player" ? 1 : 0;

    protected override void OnTriggerExit(Collider other) => localPlayersInRadius -= other.SceneObject.Tag == "Player" ? 1 : 0;
}
