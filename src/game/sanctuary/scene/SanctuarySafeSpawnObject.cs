/// <summary>Its children are places in the garden where nothing is in the way.</summary>
[ManagedBehaviourManager("SanctuaryManager")]
public class SanctuarySafeSpawnObject : ManagedBehaviour
{
    /// <returns>Null if there are no such places.</returns>
    public Transform? GetClosestSafeSpawn(Vector3 inPosition) =>
        SceneObject.Children.Select(static place => place.Transform).MinBy(place => Vector3.DistanceSquared(place.Position, inPosition));
}
