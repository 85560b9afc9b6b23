/// <summary>
/// What the owner has changed in the home, and what the server has saved of it. Changes are sent together. Newer ones wait until the server has
/// answered.
/// </summary>
public sealed class SanctuaryChanges
{
    /// <summary>Changes that are sent together.</summary>
    public sealed record Batch(UpdateItem[] Updates, RemoveItem[] Removals, List<RoomData> Rooms);

    /// <summary>A state of the whole home: the places of its objects by their ids, and the lights and names of its rooms.</summary>
    public sealed record State(Dictionary<string, UpdateItem> Places, List<RoomData> Rooms);

    private readonly State _saved = new([], []);

    /// <summary>The lights and names of the rooms: as they are now, and those to save.</summary>
    private readonly List<RoomData> _serverRoomData = [], _changedServerRoomData = [];

    private Batch? _sent;
    private State? _beforeDecorating;

    /// <summary>The new places of objects.</summary>
    public List<UpdateItem> updateItems { get; } = [];

    /// <summary>The objects that were taken out of the home.</summary>
    public List<RemoveItem> removeItems { get; } = [];

    /// <summary>Whether the server hasn't answered yet to what was sent last.</summary>
    public bool AwaitsAnswer => _sent is not null;

    /// <summary>
    /// The home to which the owner can go back: as it was when they began to decorate. That is the saved one, unless the server saves it meanwhile.
    /// Saving a look also saves the home, but the owner can still take back everything.
    /// </summary>
    public State WayBack => _beforeDecorating ?? _saved;

    /// <summary>Notes the new place of an object.</summary>
    public void Update(UpdateItem update)
    {
        int known = updateItems.FindIndex(other => other.denItemInvId == update.denItemInvId);
        if (known < 0)
            updateItems.Add(update);
        else
            updateItems[known] = update;
        removeItems.RemoveAll(removed => removed.denItemInvId == update.denItemInvId);
    }

    /// <summary>Notes that an object was taken out of the home, with everything that was put on it since the last save.</summary>
    public void Remove(string id)
    {
        // Objects on the ground have an empty parent.
        if (id.Length == 0)
            return;
        AddRemoval(id);
        foreach (var above in updateItems.FindAll(update => update.parentItemId == id))
            AddRemoval(above.denItemInvId);
        updateItems.RemoveAll(update => update.parentItemId == id || update.denItemInvId == id);
    }

    private void AddRemoval(string id)
    {
        if (!Has(removeItems, id))
            removeItems.Add(new RemoveItem(id));
    }

    /// <summary>
    /// Forgets the places of an object that the owner no longer has. What stood on it is in the owner's bag now, and doesn't go back there either.
    /// </summary>
    public void ForgetPlace(string id)
    {
        updateItems.RemoveAll(update => update.denItemInvId == id);
        RemoveFrom(_saved.Places);
        RemoveFrom(WayBack.Places);

        void RemoveFrom(Dictionary<string, UpdateItem> places)
        {
            foreach (var place in places.Values.Where(place => place.denItemInvId == id || place.parentItemId == id).ToArray())
                places.Remove(place.denItemInvId);
        }
    }

    /// <summary>Whether the owner has changed something that wasn't sent yet.</summary>
    public bool HasUnsent => updateItems.Count > 0 || removeItems.Count > 0 || _serverRoomData.Exists(IsUnsaved);

    /// <summary>Whether an object was placed or moved, and the server hasn't confirmed it yet.</summary>
    public bool IsUnsaved(string id) => Has(updateItems, id) || _sent is not null && Has(_sent.Updates, id);

    /// <summary>Whether an object was taken away, and the server hasn't confirmed it yet.</summary>
    public bool IsTakenAway(string id) => !Has(updateItems, id) && (Has(removeItems, id) || _sent is not null && Has(_sent.Removals, id));

    private static bool Has(IEnumerable<RemoveItem> changes, string id) => changes.Any(change => change.denItemInvId == id);

    /// <summary>Remembers the place of an object that the server has sent.</summary>
    public void AddSaved(UpdateItem place)
    {
        // Furniture can still be loading when the owner begins to decorate. What they have placed since then comes back from the server, too.
        if (_saved.Places.TryAdd(place.denItemInvId, place) && !IsUnsaved(place.denItemInvId))
            _beforeDecorating?.Places.TryAdd(place.denItemInvId, place);
    }

    /// <summary>The light and the name of a room. Null if nobody has asked for the room yet, and the server doesn't know it.</summary>
    public RoomData? FindRoom(int index) => _serverRoomData.Find(room => room.roomIndex == index);

    /// <summary>Adds a room as it is at first. The server doesn't need to save that.</summary>
    public void AddRoom(RoomData room)
    {
        _serverRoomData.Add(room);
        if (!_saved.Rooms.Exists(saved => saved.roomIndex == room.roomIndex))
            _saved.Rooms.Add(room.Clone());
    }

    /// <summary>Takes over the rooms from the server.</summary>
    /// <param name="rooms">The rooms as the server has saved them.</param>
    /// <param name="keepsChanges">Whether rooms stay as they are that the owner has changed since then.</param>
    public void LoadRooms(List<RoomData> rooms, bool keepsChanges)
    {
        var changed = keepsChanges ? _serverRoomData.FindAll(IsUnsaved) : [];
        Fill(_saved.Rooms, rooms);
        Fill(_serverRoomData, rooms);
        _serverRoomData.RemoveAll(room => changed.Exists(other => other.roomIndex == room.roomIndex));
        _serverRoomData.AddRange(changed);
        _changedServerRoomData.Clear();
    }

    private static void Fill(List<RoomData> list, List<RoomData> rooms)
    {
        list.Clear();
        list.AddRange(rooms.Select(static room => room.Clone()));
    }

    private bool IsUnsaved(RoomData room) => room.roomIndex != -1 && !_saved.Rooms.Exists(saved =>
        (saved.roomIndex, saved.roomName, saved.brightness, saved.color, saved.rotation)
        == (room.roomIndex, room.roomName, room.brightness, room.color, room.rotation));

    /// <summary>Collects the rooms whose light or name differs from what the server has saved.</summary>
    public void UpdateChangedServerRoomData() => Fill(_changedServerRoomData, _serverRoomData.FindAll(IsUnsaved));

    /// <summary>Takes all changes to send them. Null if there are none.</summary>
    public Batch? Send()
    {
        if (!HasUnsent)
            return null;
        _sent = Collect();
        updateItems.Clear();
        removeItems.Clear();
        _changedServerRoomData.Clear();
        return _sent;
    }

    private Batch Collect()
    {
        UpdateChangedServerRoomData();
        return new Batch([.. updateItems], [.. removeItems], [.. _changedServerRoomData]);
    }

    private static void Apply(Batch changes, State home)
    {
        foreach (var update in changes.Updates)
            home.Places[update.denItemInvId] = update;
        foreach (var removal in changes.Removals)
            home.Places.Remove(removal.denItemInvId);
        home.Rooms.RemoveAll(room => changes.Rooms.Exists(newer => newer.roomIndex == room.roomIndex));
        home.Rooms.AddRange(changes.Rooms);
    }

    /// <summary>The server has saved what was sent last.</summary>
    /// <param name="absent">The ids of objects that are no longer in the home.</param>
    /// <returns>The ids of those that the owner hasn't taken away: the server could not leave them where they were.</returns>
    public List<string> Confirm(params string[] absent)
    {
        if (_sent is not { } sent)
            return [];
        _sent = null;
        Apply(sent, _saved);
        var putBack = absent.Where(id => _saved.Places.Remove(id)).ToList();
        // The owner may have put some of them elsewhere since then.
        return putBack.FindAll(id => !Has(updateItems, id) && !Has(removeItems, id));
    }

    /// <summary>
    /// The server has not saved what was sent last. That is sent again with the next changes, except for objects that have newer ones.
    /// </summary>
    public void Refuse()
    {
        if (_sent is not { } sent)
            return;
        _sent = null;
        var newer = updateItems.Concat(removeItems).Select(static change => change.denItemInvId).ToHashSet();
        updateItems.AddRange(sent.Updates.Where(update => !newer.Contains(update.denItemInvId)));
        removeItems.AddRange(sent.Removals.Where(removal => !newer.Contains(removal.denItemInvId)));
    }

    /// <summary>Forgets what the server hasn't saved. It belongs to a home or a look that another one has replaced.</summary>
    public void Forget()
    {
        updateItems.Clear();
        removeItems.Clear();
        Fill(_saved.Rooms, _serverRoomData);
        _changedServerRoomData.Clear();
    }

    /// <summary>
    /// Call this when the owner begins to decorate. Earlier changes that the server hasn't saved yet aren't taken back with the next ones.
    /// </summary>
    public void BeginWayBack()
    {
        if (!AwaitsAnswer && !HasUnsent)
            return;
        KeepWayBack();
        if (_sent is { } sent)
            Apply(sent, WayBack);
        Apply(Collect(), WayBack);
    }

    /// <summary>Keeps the present <see cref="WayBack"/> while the home is saved.</summary>
    public void KeepWayBack() => _beforeDecorating ??= new State(new(_saved.Places), [.. _saved.Rooms]);

    /// <summary>The owner has finished decorating. From now on, <see cref="WayBack"/> is the saved home.</summary>
    public void EndWayBack() => _beforeDecorating = null;

    /// <summary>
    /// Call this when all objects are back in the places of <see cref="WayBack"/>. What the server has saved since then must change back there, too.
    /// </summary>
    public void GoBack()
    {
        var (places, rooms) = WayBack;
        Fill(_serverRoomData, rooms);
        updateItems.Clear();
        removeItems.Clear();
        updateItems.AddRange(places.Values.Where(place => !ReferenceEquals(_saved.Places.GetValueOrDefault(place.denItemInvId), place)));
        removeItems.AddRange(_saved.Places.Keys.Except(places.Keys).Select(static id => new RemoveItem(id)));
    }
}
