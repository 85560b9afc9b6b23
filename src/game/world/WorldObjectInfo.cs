/// <summary>The data of an object that the game server and all clients in a room share. Creatures have an <see cref="ActorInfo"/>.</summary>
public class WorldObjectInfo : BaseInfo
{
    private readonly List<WorldObject> _registeredWorldObjects = [];

    /// <summary>The objects that currently show this data.</summary>
    public List<WorldObject> RegisteredWorldObjects => _registeredWorldObjects;

    public void RegisterWorldObject(WorldObject inWorldObject) => _registeredWorldObjects.AddIfAbsent(inWorldObject);

    public void UnregisterWorldObject(WorldObject inWorldObject) => _registeredWorldObjects.Remove(inWorldObject);
}
