/*
 * Gathers the networked objects below the scene's roots into one JSON script. GiveIds has to run
 * first, because later steps copy the uuids and look objects up by them. GetData finds the
 * NetworkedScene and hands it to GetJson, where CompileData turns the objects that have an
 * actorType into actors: Describe fills the fields by type, then the states are added. The actors
 * gather in one list, which the closing check FindIdleReports and the finished script both read.
 * Mistakes go to the report callback, and if that returns, the work goes on.
 */
using System.Globalization;
using System.Security.Cryptography;
using System.Text.Json.Nodes;
using EActorType = NetworkedObjectInfo.EActorType;

/// <summary>
/// Writes what the game server needs to know of a level's objects: where they are, and what happens in their states. Used while the
/// content is built, so no object lives. Each mistake stops the build.
/// </summary>
/// <param name="scene">The name of the scene. Ids are made from it, so that every build gives the same ones.</param>
/// <param name="roots">The objects of the scene.</param>
/// <param name="report">Takes a mistake, with the object or step that has it.</param>
public sealed partial class NetworkedObjectExporter(string scene, IReadOnlyList<SceneObject> roots, Action<object, string> report)
{
    /// <summary>Clients report that they are in a trigger a little before or after the server knows it.</summary>
    private const float TriggerSlack = 25;

    /// <summary>
    /// CompileData only appends to this list, so use a new exporter for each script: after a second
    /// GetJson on the same one, the list would hold the actors of both runs.
    /// </summary>
    private readonly List<CompileNetworkObjectInfo> _actorsList = [];
    private string _landObjectsId = "";

    /// <summary>The objects, the last one first.</summary>
    private IEnumerable<NetworkedObjectInfo> All =>
        roots.SelectMany(static root => root.GetAllInChildren<NetworkedObjectInfo>(inactive: true)).Reverse();

    /// <summary>
    /// Gives an id to objects that have none. Two objects must not share one: the server remembers by it what each player has used.
    /// </summary>
    public void GiveIds()
    {
        var known = new HashSet<string>();
        foreach (var thing in All)
        {
            if (thing.uuid.Length > 0)
            {
                if (!known.Add(thing.uuid))
                    report(thing, $"Another object of this scene has the uuid \"{thing.uuid}\", too. Give each its own.");
                continue;
            }
            // An empty uuid passes the first test, so copy 0 is hashed before anything is added to
            // the set. If a second object has the same path, its copy 0 gives the same id, Add
            // returns false, and copy 1 is tried. The order of All decides which object gets copy
            // 0, so another order would swap their ids.
            for (int copy = 0; thing.uuid.Length == 0 || !known.Add(thing.uuid); copy++)
                thing.uuid = NetworkObjectsToolsHelper.NewUUID($"{scene}/{thing.Path}/{copy}");
        }
        int number = 0;
        foreach (var group in roots.SelectMany(static root => root.GetAllInChildren<GroupInfo>(inactive: true)))
        {
            // Groups that have a uuid are counted as well. So writing an id into one group doesn't
            // shift the number, and with it the made id, of the groups after it.
            number++;
            if (group.uuid.Length == 0)
                group.uuid = NetworkObjectsToolsHelper.NewUUID($"{scene}/{group.SceneObject.Path}/group/{number}");
        }
        // Unlike the ids above, a spawn's uuid is overwritten even if it has one. The index runs
        // over the spawns of the whole scene, so a new spawn changes the ids of those behind it.
        foreach (var (index, spawn) in roots.SelectMany(static root => root.GetAllInChildren<Prototype.PickupSpawn>(inactive: true)).Index())
            spawn.uuid = NetworkObjectsToolsHelper.NewUUID($"{scene}/{spawn.SceneObject.Path}/spawn/{index}");
    }

    /// <summary>The script of the level as JSON. Null if the level has no <see cref="NetworkedScene"/>, or after a mistake.</summary>
    /// <param name="objectsId">The definition to which the script belongs.</param>
    public string? GetData(out string objectsId)
    {
        // The first NetworkedScene in the order of the roots counts, and further ones are passed
        // over.
        var found = roots.Select(root => root.GetInChildren<NetworkedScene>(inactive: true)).FirstOrDefault(known => known.Exists());
        objectsId = _landObjectsId = found.OrNull()?.networkedObjectsChartID ?? "";
        if (!found.Exists())
            return null;
        if (objectsId.Length > 0)
            return GetJson(found);
        // Without the chart's id no script is built. Mistakes that GetJson finds don't lead to
        // null: they only go to report.
        report(found, "A NetworkedScene needs networkedObjectsChartID=\"…\": a definition of the chart \"NetworkedObjects\".");
        return null;
    }

    public string GetJson(NetworkedScene inNetworkedScene)
    {
        CompileData();
        var script = new QuestExportObject { actors = _actorsList };
        foreach (var item in inNetworkedScene.questTrackableItems)
        {
            if (item.NetworkedVar.Exists())
                item.questTrackableItemDetails.networkedVarUUID = item.NetworkedVar.uuid;
            else
                report(inNetworkedScene, "A QuestTrackableItem needs networkedVar=\"#…\": the object that counts it.");
            // The details are written as text and parsed again, so that they stand in the script
            // as a JSON object and not as a quoted string. The uuid has to be in them before this.
            script.questTrackableItemDetails.Add(JsonNode.Parse(FieldJson.Write(item.questTrackableItemDetails)));
        }
        // Each call overwrites the number of its type. Going backwards lets the first component
        // win if two have the same groupType.
        foreach (var group in inNetworkedScene.SceneObject.Components.OfType<NetworkedSceneGroupListObjects>().Reverse())
            SyncGroupLinearObjects(script, group.groupType, group.numberAvailable);
        return script.ToJson();
    }

    /// <summary>
    /// Only these item types have a number in the script. A group of another type changes nothing.
    /// </summary>
    private static void SyncGroupLinearObjects(QuestExportObject script, Interactable.EItemType inItemType, int inNumberAvailable)
    {
        switch (inItemType)
        {
            case Interactable.EItemType.SocialExpanseLockpick: script.numLockpicksAvailable = inNumberAvailable; break;
            case Interactable.EItemType.RockFlip: script.numRockFlipsAvailable = inNumberAvailable; break;
            case Interactable.EItemType.DigSpot: script.numDigSpotsAvailable = inNumberAvailable; break;
            case Interactable.EItemType.SocialExpanseBronzeChest: script.numBronzeChestsAvailable = inNumberAvailable; break;
            case Interactable.EItemType.SocialExpanseSilverChest: script.numSilverChestsAvailable = inNumberAvailable; break;
            case Interactable.EItemType.SocialExpanseGoldChest: script.numGoldChestsAvailable = inNumberAvailable; break;
        }
    }

    private void CompileData()
    {
        foreach (var thing in All)
        {
            if (thing.actorType == EActorType.NONE)
            {
                report(thing, "A NetworkedObjectInfo needs an actorType.");
                continue;
            }
            var actor = Describe(thing);
            // These two types are exported without states.
            if (thing.actorType is not (EActorType.playerCountVolume or EActorType.harvestItem))
                actor.states = StatesOf(thing);
            if (thing.actorType == EActorType.npcQuestItem)
                AddQuestItemCommand(thing, actor);
            _actorsList.Add(actor);
        }
        // This has to follow the loop, because it looks up the finished actors by uuid.
        FindIdleReports();
    }

    /// <summary>What players report counts either in a state of the object, or for the daily quest that has the object's name.</summary>
    private void FindIdleReports()
    {
        var quests = All.Where(static thing => thing.actorType == EActorType.dailyQuest).Select(static thing => thing.uuid).ToHashSet();
        foreach (var quest in All.Where(static thing => thing.actorType == EActorType.dailyQuest))
        {
            // An object counts for the quest if its name equals the quest's uuid. With Local 3 and
            // two such objects, 2 < 3 and the quest is reported.
            int reports = All.Count(thing => thing != quest && thing.Name == quest.uuid);
            if (reports < quest.Local)
            {
                report(quest, $"Players can't end this daily quest: it needs {quest.Local} objects called \"{quest.uuid}\", "
                    + $"but the level has {reports}.");
            }
            // The quest's state counts what the player has done, so there must be a state for each number up to the one that it asks for.
            if (quest.Get<GraphOwner>().OrNull() is { } owner && RootOf(owner)?.Find(StatesTag) is SwitchNode states
                && quest.Local >= states.Steps.Count)
            {
                // The first step stands for 0, so Local 3 needs four steps, 0 to 3. With three
                // steps, 3 >= 3 holds and the message says that it can count up to 2. A quest
                // without a graph, or without a SwitchNode under that tag, skips this check.
                report(quest, $"Players would never hear that they have done this daily quest: it can count up to {states.Steps.Count - 1}, "
                    + $"and asks for {quest.Local}.");
            }
        }
        foreach (var thing in All.Where(thing => thing.actorType == EActorType.npc && !quests.Contains(thing.Name)))
        {
            // The pattern matches states that are null as well as an empty list. An Interactable
            // is enough to pass, even without states.
            if (_actorsList.Find(actor => actor.uuid == thing.uuid) is { states: not { Count: > 0 } } && !thing.Get<Interactable>().Exists())
                report(thing, "What players report here counts for nothing. Give it states, or the uuid of a daily quest of this level as its name.");
        }
    }

    /// <summary>
    /// Sets the values that all types share first. The switch comes last because its branches
    /// replace some of them: position and radius by those of a collider, subType by that of an
    /// area.
    /// </summary>
    private CompileNetworkObjectInfo Describe(NetworkedObjectInfo thing)
    {
        var actor = new CompileNetworkObjectInfo
        {
            name = thing.Name,
            type = $"{(int)thing.actorType}",
            subType = $"{(int)thing.subType}",
            local = $"{thing.Local}",
            uuid = thing.uuid,
            position = thing.Transform.Position,
            rotation = thing.Transform.Rotation,
        };
        if (thing.Get<Interactable>() is { InteractableDefId.Length: > 0 } use)
        {
            actor.defId = use.InteractableDefId;
            if (thing.actorType == EActorType.npc)
                actor.subDefId = CharacterOf(use) is { Length: > 0 } character ? character : "0";
        }
        if (thing.actorType == EActorType.npc && thing.reportRange > 0)
            actor.radius = thing.reportRange.ToString(CultureInfo.InvariantCulture);
        switch (thing.actorType)
        {
            case EActorType.circleTrigger:
                MeasureSphere(thing, actor, TriggerSlack);
                break;
            case EActorType.circleBlocker:
                MeasureSphere(thing, actor, 0);
                if (thing.Get<ExclusiveAreaInfo>().OrNull() is { } area)
                    actor.subType = $"{(int)area.BlockType}";
                else
                    report(thing, "A circleBlocker needs an ExclusiveAreaInfo: whom does it keep out?");
                break;
            case EActorType.volumeTrigger or EActorType.playerCountVolume:
                MeasureBox(thing, actor);
                break;
            // Only types without a case of their own join a group. A trigger or blocker below a
            // GroupInfo gets no groupUuid.
            default:
                JoinGroup(thing, actor);
                break;
        }
        return actor;
    }

    private void JoinGroup(NetworkedObjectInfo thing, CompileNetworkObjectInfo actor)
    {
        // Objects outside a group are normal and keep both fields unset. With a groupCount of 0 or
        // less the group is still written, and reported as well.
        if (thing.SceneObject.GetInParents<GroupInfo>(inactive: true).OrNull() is not { } group)
            return;
        (actor.groupUuid, actor.groupCount) = (group.uuid, $"{group.groupCount}");
        if (group.groupCount <= 0)
            report(group, "A GroupInfo needs groupCount=\"…\": how many of its things are there at the same time?");
    }

    /// <summary>
    /// Looks for a spawner below the object first, then above it, then among everything below its
    /// parent, where the last one wins. OrNull is needed at each step, because ?? goes on only at a
    /// real null. If none is found the result is null, and Describe writes "0".
    /// </summary>
    private static string? CharacterOf(Interactable use) =>
        (use.GetInChildren<ActorNPCSpawner>(inactive: true).OrNull() ?? use.GetInParents<ActorNPCSpawner>().OrNull()
            ?? use.SceneObject.Parent.OrNull()?.GetAllInChildren<ActorNPCSpawner>(inactive: true).LastOrDefault()).OrNull()?.actorNPCDefID;

    private void MeasureSphere(NetworkedObjectInfo thing, CompileNetworkObjectInfo actor, float slack)
    {
        var found = thing.SceneObject.GetAllInChildren<SphereCollider>(inactive: true).ToList();
        // The collider may also be a sibling of the object, so the search widens to the parent,
        // but only if nothing was found below the object itself.
        if (found.Count == 0 && thing.SceneObject.Parent.Exists())
            found = [.. thing.SceneObject.Parent.GetAllInChildren<SphereCollider>(inactive: true)];
        // Two spheres are as wrong as none, since nothing tells which one is meant. The actor then
        // keeps the object's own position and gets no radius.
        if (found is not [var sphere])
        {
            report(thing, $"A {thing.actorType} needs one SphereCollider on or below it, but there are {found.Count}.");
            return;
        }
        actor.position = sphere.Transform.Position + sphere.Center;
        // With the slack of 25 a circleTrigger of radius 100 is written as "125", while a
        // circleBlocker passes 0 and stays "100". The invariant culture keeps the decimal point on
        // machines that would write a comma.
        actor.radius = (sphere.Radius + slack).ToString(CultureInfo.InvariantCulture);
    }

    private void MeasureBox(NetworkedObjectInfo thing, CompileNetworkObjectInfo actor)
    {
        var box = thing.GetInChildren<BoxCollider>(inactive: true);
        if (!box.Exists())
        {
            report(thing, $"A {thing.actorType} needs a BoxCollider on or below it.");
            return;
        }
        // The box's centre is an offset, so it has to be turned before it is added. The turn is
        // that of the object, which Describe has put into the actor, not that of the box.
        actor.position = box.Transform.Position + Vector3.Transform(box.Center, actor.rotation);
        // The script holds half widths, measured from the centre: a size of 4 becomes "2".
        var half = box.Bounds.Size / 2;
        (actor.halfWidthX, actor.halfWidthY, actor.halfWidthZ) = (Text(half.X), Text(half.Y), Text(half.Z));
        // Only a playerCountVolume has a playerCount. Without an MPWindUpdraft one player is
        // enough.
        if (thing.actorType == EActorType.playerCountVolume)
            actor.playerCount = thing.Get<MPWindUpdraft>().OrNull() is { } updraft ? $"{(int)updraft.numberOfPlayersRequired}" : "1";

        static string Text(float length) => length.ToString(CultureInfo.InvariantCulture);
    }
}

/// <summary>
/// A Guid takes 16 bytes, so only the first half of the 32-byte hash is used. Changing the hash,
/// the cut or the source strings in GiveIds would change the ids of objects that have none written
/// down.
/// </summary>
public static class NetworkObjectsToolsHelper
{
    /// <summary>An id for an object of a level. The same source always gives the same id.</summary>
    public static string NewUUID(string source) => new Guid(SHA256.HashData(Encoding.UTF8.GetBytes(source)).AsSpan(0, 16)).ToString();
}
