namespace Prototype;

/// <summary>
/// Puts things into a level that players can pick up. The server gives the players what they take, so the content build tells it of each thing.
/// </summary>
public abstract class PickupSpawn : ManagedBehaviour
{
    /// <summary>The ids of the things begin with it. The content build sets it.</summary>
    public string uuid = "";

    /// <summary>Everything that it puts into the level.</summary>
    public abstract IEnumerable<Pickup> Pickups { get; }

    /// <summary>The things in the level, in the order of <see cref="Pickups"/>.</summary>
    protected List<SceneObject> Made { get; } = [];

    /// <param name="Area">Null if the thing lies exactly where the spawner stands.</param>
    public readonly record struct Pickup(PickupDetails What, GroupSpawn.SharedDetails? Area);

    public string IdOf(int index) => $"{uuid}/{index}";

    /// <summary>The things must be there when the server tells which of them the player has taken already.</summary>
    protected override void UAwake()
    {
        base.UAwake();
        foreach (var pickup in Pickups)
        {
            var made = pickup.What.Make(SceneObject);
            made.Get<NetworkedObjectInfo>()!.uuid = IdOf(Made.Count);
            Made.Add(made);
            made.SetActive(true);
        }
    }
}
