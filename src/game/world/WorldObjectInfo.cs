/// <summary>What the game server and the clients in a room know of an object.</summary>
public class WorldObjectInfo : BaseInfo
{
    private readonly List<WorldObject> _registeredWorldObjects = [];

    /// <summary>The objects that show this record at present.</summary>
    public List<WorldObject> RegisteredWorldObjects => _registeredWorldObjects;

    public void RegisterWorldObject(WorldObject inWorldObject) => _registeredWorldObjects.AddIfAbsent(inWorldObject);

    public void UnregisterWorldObject(WorldObject inWorldObject) => _registeredWorldObjects.Remove(inWorldObject);
}
