using System.Text;
using Kx.Debug;

// The objects of a level whose state the server keeps.
public partial class QuestManager
{
    /// <summary>The objects that the server has named, by their ids.</summary>
    private static readonly Dictionary<string, NetworkedObject> _networkedObjectDictionary = [];

    /// <summary>The objects of the loaded scenes, by the same ids.</summary>
    private static readonly Dictionary<string, NetworkedObjectInfo> _worldObjectDictionary = [];

    /// <summary>Finds an object of the loaded levels by the id that the server uses for it.</summary>
    public static NetworkedObjectInfo? GetWorldObject(string uuid)
    {
        if (_worldObjectDictionary.GetValueOrDefault(uuid).OrNull() is { } known)
            return known;
        // It may stand in a scene that was loaded later.
        UpdateSceneNetworkedObjectInfos();
        return _worldObjectDictionary.GetValueOrDefault(uuid).OrNull();
    }

    [NotYetUsed("For quests that know a thing only by its id. Scenes refer to the thing itself.")]
    public static NetworkedObject? GetNetworkedObjectFromDictionary(string key)
    {
        if (_networkedObjectDictionary.TryGetValue(key, out var found))
            return found;
        Dbg.LogWarning("Missing requested key in _questActorDictionary: " + key);
        return null;
    }

    /// <summary>Called when the server has named the objects of a level. The level itself may still be loading.</summary>
    public void HandleQuestStart(RecievedQuestStartMessage message)
    {
        if (message.Count < 0)
            return;
        _laterStates.Clear();
        AddActorDictionary(message.Objects
            .Where(static one => one.Type != (int)NetworkedObjectInfo.EActorType.harvestItem)
            .ToDictionary(static one => one.ObjectId, static _ => new NetworkedObject()));
    }

    public void AddActorDictionary(Dictionary<string, NetworkedObject> actors)
    {
        ClearDictionaries();
        foreach (var (id, actor) in actors)
            _networkedObjectDictionary[id] = actor;
        UpdateSceneNetworkedObjectInfos();
    }

    public static void ClearDictionaries()
    {
        _networkedObjectDictionary.Clear();
        _worldObjectDictionary.Clear();
    }

    /// <returns>How many such objects the loaded scenes have.</returns>
    public static int UpdateSceneNetworkedObjectInfos()
    {
        var all = Objects.All<NetworkedObjectInfo>(inactive: true);
        _worldObjectDictionary.Clear();
        foreach (var thing in all.Where(static thing => thing.uuid.Length > 0))
        {
            _worldObjectDictionary.TryAdd(thing.uuid, thing);
            if (_networkedObjectDictionary.TryGetValue(thing.uuid, out var actor))
                actor.networkedObjectInfo = _worldObjectDictionary[thing.uuid];
        }
        return all.Count;
    }

    [ConsoleCommand("qs", "Lists the objects of the level whose state the server keeps")]
    public static string DescribeActors()
    {
        UpdateSceneNetworkedObjectInfos();
        var text = new StringBuilder($"{_networkedObjectDictionary.Count} objects");
        foreach (var (id, actor) in _networkedObjectDictionary)
        {
            text.Append('\n').Append(actor.networkedObjectInfo.OrNull() is { } found
                ? $"{found.actorType} {found.Path}: state {found.State} ({id})" : $"not in a loaded scene ({id})");
        }
        return text.ToString();
    }
}
