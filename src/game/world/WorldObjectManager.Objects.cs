public partial class WorldObjectManager
{
    /// <summary>All objects of the room. They can be found by their ids, and creatures also by their players.</summary>
    public class ObjectCollection
    {
        private readonly Dictionary<string, WorldObject> _objectsById = [];
        private readonly Dictionary<string, WorldObject> _objectsByUserUUID = [];

        public IReadOnlyCollection<string> Ids => _objectsById.Keys;

        public WorldObject? ById(string objectId) => _objectsById.GetValueOrDefault(objectId).OrNull();

        public WorldObject? ByUser(string uuid) => _objectsByUserUUID.GetValueOrDefault(uuid).OrNull();

        public void Add(string objectId, WorldObject inObject)
        {
            _objectsById[objectId] = inObject;
            // Furniture belongs to a player, too.
            if (inObject is ActorBase { User: { } user })
                TrackUser(user, inObject);
        }

        /// <summary>Remembers the object as that of a player, unless the player already has one.</summary>
        public void TrackUser(UserInfo inUser, WorldObject inObject)
        {
            if (!ByUser(inUser.UUID).Exists())
                _objectsByUserUUID[inUser.UUID] = inObject;
        }

        public void Remove(string? objectId)
        {
            if (objectId is not null && _objectsById.Remove(objectId, out var removed) && removed.User is { } user
                && ReferenceEquals(_objectsByUserUUID.GetValueOrDefault(user.UUID), removed))
                _objectsByUserUUID.Remove(user.UUID);
        }

        /// <summary>
        /// Forgets all objects. An object that was never active gets no call when it is destroyed, so its listeners are removed here.
        /// </summary>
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
