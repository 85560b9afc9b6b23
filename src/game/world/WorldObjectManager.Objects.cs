public partial class WorldObjectManager
{
    /// <summary>Finds the room's objects by the server's ids and by their owners.</summary>
    public class ObjectCollection
    {
        private readonly Dictionary<string, WorldObject> _objectsById = [];
        private readonly Dictionary<string, WorldObject> _objectsByUserUUID = [];

        public WorldObject? ById(string objectId) => _objectsById.GetValueOrDefault(objectId).OrNull();

        public WorldObject? ByUser(string uuid) => _objectsByUserUUID.GetValueOrDefault(uuid).OrNull();

        public void Add(string objectId, WorldObject inObject)
        {
            _objectsById[objectId] = inObject;
            if (inObject.User is { } user)
                TrackUser(user, inObject);
        }

        /// <summary>The first object of a player counts, as long as it lives.</summary>
        public void TrackUser(UserInfo inUser, WorldObject inObject)
        {
            if (!ByUser(inUser.UUID).Exists())
                _objectsByUserUUID[inUser.UUID] = inObject;
        }

        public void Remove(string? objectId)
        {
            if (objectId is not null && _objectsById.Remove(objectId, out var removed) && removed.User is { } user)
                _objectsByUserUUID.Remove(user.UUID);
        }

        /// <summary>Those that have not started yet would go on listening: nobody would tell them of their end.</summary>
        public void Clear()
        {
            foreach (var known in _objectsById.Values)
            {
                if (!known.HasBeenActive)
                    known.Unsubscribe();
            }
            _objectsById.Clear();
            _objectsByUserUUID.Clear();
        }
    }
}
