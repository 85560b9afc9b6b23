using EInteractableMessage = Interactable.EInteractableMessage;

// Handles the server's messages about the objects of the room.
public partial class WorldObjectManager
{
    /// <summary>Functions that create an object, by the class of its data. Definitions name these classes.</summary>
    private static readonly Dictionary<string, Func<WorldObjectInfoMessage, SceneObject?>> _createByInfoClass = new()
    {
        [nameof(ActorInfo)] = CreateFor<ActorInfo>,
        [nameof(SanctuaryObjectBaseInfo)] = CreateFor<SanctuaryObjectBaseInfo>,
    };

    private readonly List<WorldObjectInfoMessage> _worldObjectMessagesToInitialize = [];
    private bool _initializerNeedsSorting;
    private Routine? _onWorldObjectInfoMessageInitializer;

    private static SceneObject? CreateFor<T>(WorldObjectInfoMessage message) where T : WorldObjectInfo =>
        CreateWithID<T>(message.Id, message.DefId, null, message.LastMove.position, message.LastMove.rotation);

    /// <summary>Creates or updates an object. Creatures of players appear at once, and everything else one by one.</summary>
    private void OnWorldObjectInfoMessage(WorldObjectInfoMessage message)
    {
        FormerRoom.Mention(XtCmd.WorldObjectInfo, message.Id);
        if (message.OwnerId.Length > 0)
        {
            WorldObjectInitialize(message);
            return;
        }
        // Sorting can swap two messages about the same thing, and only the newer one is still true.
        _worldObjectMessagesToInitialize.RemoveAll(older => older.Id == message.Id);
        _worldObjectMessagesToInitialize.Add(message);
        _initializerNeedsSorting = true;
        if (_onWorldObjectInfoMessageInitializer is not { IsRunning: true })
            _onWorldObjectInfoMessageInitializer = GCR.instance.OrFail().StartRoutine(InitializeWaiting());
    }

    private void ClearWaiting()
    {
        _onWorldObjectInfoMessageInitializer?.Stop();
        _onWorldObjectInfoMessageInitializer = null;
        _worldObjectMessagesToInitialize.Clear();
    }

    /// <summary>Sorts the waiting objects again after a teleport, since the distances have changed.</summary>
    public static void ResetInitializerIfNeeded()
    {
        if (instance.OrFail() is { _onWorldObjectInfoMessageInitializer.IsRunning: true } manager)
            manager._initializerNeedsSorting = true;
    }

    /// <summary>Creates one waiting object per frame, in the order of <see cref="SortByDistanceTo"/>.</summary>
    private IEnumerator InitializeWaiting()
    {
        yield return null;
        while (_worldObjectMessagesToInitialize.Count > 0)
        {
            if (_initializerNeedsSorting)
            {
                _initializerNeedsSorting = false;
                do
                    yield return null;
                while (!Avatar_Local.instance.Exists());
                SortByDistanceTo(Avatar_Local.instance.Transform.Position);
                // Somebody may have used the last one meanwhile, so that it is there already.
                continue;
            }
            var message = _worldObjectMessagesToInitialize[0];
            _worldObjectMessagesToInitialize.RemoveAt(0);
            WorldObjectInitialize(message);
            yield return null;
        }
        _onWorldObjectInfoMessageInitializer = null;
    }

    /// <summary>Sorts by the distance along the x axis and in height. The distance along the z axis doesn't count.</summary>
    private void SortByDistanceTo(Vector3 place)
    {
        _worldObjectMessagesToInitialize.Sort((a, b) => Distance(a).CompareTo(Distance(b)));

        float Distance(WorldObjectInfoMessage message)
        {
            var way = message.LastMove.position - place;
            return way.X * way.X + way.Y * way.Y;
        }
    }

    /// <summary>Creates or updates an object. An error in one object must not prevent the others from appearing.</summary>
    private void WorldObjectInitialize(WorldObjectInfoMessage message)
    {
        var known = _objects.ById(message.Id);
        bool isMadeHere = false;
        try
        {
            if (!known.Exists())
            {
                isMadeHere = message.DefId is WorldObjectDefDefines.ACTOR_NETWORK or WorldObjectDefDefines.SANCTUARYOBJECTBASE;
                known = isMadeHere ? CreateObject(message) : QuestManager.GetWorldObject(message.Id);
                if (!known.Exists())
                    return;
                _objects.Add(message.Id, known);
            }
            known.OnObjectInfo(message);
        }
        catch (Exception exception)
        {
            LogError($"Object {message.Id} of the kind {message.DefId} can't be shown as the server tells");
            Dbg.LogException(exception, known);
            if (isMadeHere)
                known.OrNull()?.Delete();
        }
    }

    private WorldObject? CreateObject(WorldObjectInfoMessage message)
    {
        string infoClass = WorldObjectChartData.GetDefComponentWithDefID<WorldObjectDefComponent>(message.DefId)?.infoClassName ?? "";
        var made = _createByInfoClass.TryGetValue(infoClass, out var create) ? create(message).OrNull()?.Get<WorldObject>() : null;
        if (!made.Exists())
            LogError($"Object {message.Id} can't be made: there is no template {message.DefId} for \"{infoClass}\"");
        return made;
    }

    private void OnWorldObjectInfoAvatarLocalMessage(WorldObjectInfoAvatarLocalMessage message)
    {
        // After a lost connection, the creature stays where it is, and the server hears of its place.
        if (_keepsPlayer && Avatar_Local.instance.OrNull() is { } player)
            player.SendPlace();
        // There are no creatures in games.
        else if (!_keepsPlayer || RoomManager.instance.OrFail().IsWorld)
        {
            var (position, rotation) = (message.SpawnPosition, message.SpawnRotation);
            // One infinite number would spoil everything that is computed from the creature's place.
            if (!float.IsFinite(position.Length() + rotation.Length()) && RoomManager.PlaceToArrive("").OrNull() is { } place)
                (position, rotation) = (place.Position, place.Rotation);
            Avatar_Local.CreateLocal(position, rotation);
        }
        _keepsPlayer = false;
        DelayedRequests.Send();
    }

    private bool _keepsPlayer;

    /// <summary>Keeps all objects when the connection was lost and another server has taken over.</summary>
    public static void MoveToNewRoom()
    {
        // Hidden ones, too. Otherwise they would remove themselves as soon as they are shown again.
        foreach (var known in Objects.All<WorldObject>(inactive: true))
            known.StayInNewRoom();
        var manager = instance.OrFail();
        manager._keepsPlayer = true;
        foreach (string id in manager._objects.Ids)
            FormerRoom.Add(XtCmd.WorldObjectInfo, id, () => GetByObjectId(id).OrNull()?.Vanish());
    }

    /// <summary>Keeps the objects of the scene when the player goes on into another level with the same scene.</summary>
    internal static void StayInEveryRoom()
    {
        foreach (var known in Objects.All<WorldObject>(inactive: true))
            known.StayInEveryRoom();
    }

    private void OnWorldObjectActionStartMessage(WorldObjectActionStartMessage message) =>
        TellOfInteraction(message, EInteractableMessage.Start, userUUID: message.userUUID);

    private void OnWorldObjectActionCancelMessage(WorldObjectActionCancelMessage message) => TellOfInteraction(message, EInteractableMessage.Cancel);

    private void OnWorldObjectActionFinishMessage(WorldObjectActionFinishMessage message) =>
        TellOfInteraction(message, EInteractableMessage.Finish, message.interactableState);

    private void TellOfInteraction(WorldObjectMessage message, EInteractableMessage kind,
        InteractableState state = InteractableState.Active, string? userUUID = null)
    {
        // Somebody may use a thing that this player doesn't see yet.
        int waiting = _worldObjectMessagesToInitialize.FindIndex(other => other.Id == message.ObjectId);
        if (waiting >= 0)
        {
            WorldObjectInitialize(_worldObjectMessagesToInitialize[waiting]);
            _worldObjectMessagesToInitialize.RemoveAt(waiting);
        }
        if (_objects.ById(message.ObjectId).OrNull() is { } known)
            InteractionManager.instance.OrFail().OnInteracted(known.Get<Interactable>(), kind, state, userUUID);
    }
}
