using System.Numerics;
using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>What the server must know of a scene: where players arrive, where residents walk, and which things have a state.</summary>
[Authored]
internal sealed class LevelPlaces
{
    public List<ArrivalPlace> spawns = [];
    public List<ArrivalPlace> places = [];
    public List<ResidentWalk> walks = [];
    public List<LevelThing> things = [];
    public List<LevelLandmark> landmarks = [];

    internal static LevelPlaces Of(IEnumerable<SceneObject> roots)
    {
        var found = new LevelPlaces();
        foreach (var root in roots)
        {
            foreach (var level in root.GetAllInChildren<CoreLevelBaseWorld>(inactive: true))
                found.spawns.AddRange(level.spawnPoints.Where(spawn => spawn.Exists()).Select(spawn => new ArrivalPlace("", spawn)));
            foreach (var location in root.GetAllInChildren<WorldMapLocation>(inactive: true))
                found.places.Add(new ArrivalPlace(location.uniqueMapId, location.Get<LevelGate>()?.returnSpawnPoint.OrNull() ?? location.Transform));
            foreach (var round in root.GetAllInChildren<ResidentRound>(inactive: true))
            {
                var points = round.points.Select(point => Vector3.Transform(point, round.Transform.LocalToWorld));
                found.walks.Add(new ResidentWalk
                {
                    number = round.number, name = round.residentName, look = round.lookDefID, points = [.. points],
                    goods = round.goods, party = round.party, destination = round.destination,
                });
            }
            foreach (var thing in root.GetAllInChildren<NetworkedObjectInfo>(inactive: true).Where(thing => thing.uuid.Length > 0))
                found.things.Add(new LevelThing(thing, thing.Get<Interactable>()));
            foreach (var spawn in root.GetAllInChildren<Prototype.PickupSpawn>(inactive: true))
            {
                found.things.AddRange(spawn.Pickups.Select((pickup, index) => new LevelThing
                {
                    id = spawn.IdOf(index), type = (int)pickup.What.ActorType, position = spawn.Transform.Position, use = pickup.What.Use,
                    item = pickup.What.defId, reach = pickup.Area?.Reach ?? 0,
                }));
            }
            foreach (var landmark in root.GetAllInChildren<Landmark>(inactive: true))
            {
                found.landmarks.Add(new LevelLandmark
                {
                    id = landmark.landmarkDefId, position = landmark.Transform.Position, range = landmark.arrivalRange,
                });
            }
        }
        return found;
    }

    /// <summary>Refuses gates into which players come back. They would leave again at once.</summary>
    internal static void CheckGates(ImportFile file)
    {
        foreach (var gate in file.Exports.Select(static export => export.Object).OfType<SceneObject>()
            .SelectMany(static root => root.GetAllInChildren<LevelGate>(inactive: true)))
        {
            if (gate.returnSpawnPoint.OrNull() is { } point && gate.Get<BoxCollider>().OrNull() is { } box
                && CoreSharedUtils.IsInside(point.Position, box))
                file.Report($"The returnSpawnPoint [{point.Name}] is within the LevelGate volume [{gate.Name}]. "
                    + "This must be outside the LevelGate volume.");
        }
    }
}

[Authored]
internal sealed class ArrivalPlace
{
    /// <summary>The id of the place on the world map. Empty for a general spawn point.</summary>
    public string id = "";
    public Vector3 position;
    public Quaternion rotation = Quaternion.Identity;

    public ArrivalPlace() { }

    internal ArrivalPlace(string id, Transform where)
    {
        this.id = id;
        (position, rotation) = (where.Position, where.Rotation);
    }
}

[Authored]
internal sealed class ResidentWalk
{
    public int number;
    public string name = "";

    /// <summary>Definition of a complete look.</summary>
    public string look = "";
    public List<Vector3> points = [];

    /// <summary>Definitions of what the resident trades.</summary>
    public List<string> goods = [];

    /// <summary>The quest for which the resident leads a party, and the level to which it goes.</summary>
    public string party = "", destination = "";
}

[Authored]
internal sealed class LevelLandmark
{
    /// <summary>Its definition.</summary>
    public string id = "";
    public Vector3 position;

    /// <summary>How near players must come to find it, in metres along the ground.</summary>
    public float range;
}

/// <summary>Something in the level whose state the server keeps.</summary>
[Authored]
internal sealed class LevelThing
{
    public string id = "";
    public int type;

    /// <summary>What is inside, for example the kind of chest.</summary>
    public int kind;
    public Vector3 position;

    /// <summary>Definition of what players can do there; empty for nothing.</summary>
    public string use = "";

    /// <summary>Range within which players can use the thing, if it differs from the definition's; else -1.</summary>
    public float range = -1;

    /// <summary>How far the thing may lie from its position, in metres.</summary>
    public float reach;

    /// <summary>Players take the thing by flying through it.</summary>
    public bool takenInFlight;

    /// <summary>The item that the thing is. Empty for things in which players find something by chance, or nothing.</summary>
    public string item = "";

    public LevelThing() { }

    internal LevelThing(NetworkedObjectInfo thing, Interactable? interactable)
    {
        (id, type, kind, position) = (thing.uuid, (int)thing.actorType, (int)thing.subType, thing.Transform.Position);
        if (interactable.Exists())
            (use, range, takenInFlight) = (interactable.interactableDefId, interactable.interactRangeOverride, interactable.isGlideCollectable);
    }
}
