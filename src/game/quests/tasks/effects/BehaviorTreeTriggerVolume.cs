/// <summary>Starts a graph when the player's creature enters a volume, or leaves it.</summary>
public class BehaviorTreeTriggerVolume : ManagedBehaviour
{
    public enum ETriggerType { NONE = 0, ENTER = 1, EXIT = 2 }

    [Authored] private ETriggerType _triggerType;
    [Authored] private GraphOwner _graph;

    /// <summary>The creature can have several colliders that enter in the same frame.</summary>
    private int _lastFrame = -1;

    protected override void OnTriggerEnter(Collider other) => Take(other, ETriggerType.ENTER);
    protected override void OnTriggerExit(Collider other) => Take(other, ETriggerType.EXIT);

    private void Take(Collider other, ETriggerType type)
    {
        if (type != _triggerType || _lastFrame == Clock.FrameCount
            || Avatar_Local.instance.OrNull() is not { } player || !ReferenceEquals(other.Transform, player.Transform))
            return;
        _lastFrame = Clock.FrameCount;
        // A graph that is still loading starts as soon as it is there.
        _graph.StartGraph();
    }
}
