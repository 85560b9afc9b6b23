using System.Text.Json.Nodes;
using Server;

namespace Tamsel.Server;

/// <summary>Brings players into homes, and shows them what is there.</summary>
[ServerPart]
internal sealed class HomeVisits
{
    /// <summary>Clients make the objects of a home by themselves when they hear of something with this definition.</summary>
    private const string ObjectDefId = WorldObjectDefDefines.SANCTUARYOBJECTBASE;

    /// <summary>The variable that says who may enter a player's home; see <see cref="Audience"/>.</summary>
    internal const string Privacy = CraftableItemDefDefines.PRIVACY_SANCTUARY;

    /// <summary>Tells guests kindly why they are no longer in the home.</summary>
    internal const string Goodbye = LocalizationDefDefines.SANCTUARY_GOODBYE;

    private readonly Homes _homes;
    private readonly ResidentHomes _residents;
    private readonly Items _items;
    private readonly Rooms _rooms;
    private readonly Relations _relations;
    private readonly UserVars _userVars;
    private readonly WorldFacts _facts;

    public HomeVisits(Homes homes, ResidentHomes residents, Items items, Rooms rooms, Relations relations, UserVars userVars, WorldFacts facts)
    {
        (_homes, _residents, _items) = (homes, residents, items);
        (_rooms, _relations, _userVars, _facts) = (rooms, relations, userVars, facts);
        rooms.Entered += Show;
        relations.BlockChanged += (owner, _) => SendAway(owner);
        userVars.ValueChanged += (owner, variable) =>
        {
            if (variable == Privacy)
                SendAway(owner);
        };
    }

    /// <summary>Guests who are no longer welcome go back to where they came from.</summary>
    private void SendAway(string owner)
    {
        foreach (var guest in _rooms.FindHome(owner)?.Players.Where(player => !MayEnter(player.Uuid, owner)).ToArray() ?? [])
        {
            _rooms.JoinPrevious(guest);
            guest.Send(XtCmd.SystemPopup, new SystemPopupMessage(Goodbye));
        }
    }

    [Command(XtCmd.SanctuaryJoin, Weight = Rooms.WeightOfJoining)]
    public void Join(Player player, SanctuaryJoinRequest request)
    {
        string owner = request.OwnerUUID;
        if (!MayEnter(player.Uuid, owner) || HomeOf(owner) is null)
            player.Send(XtCmd.RoomJoin, new RoomJoinMessage(RoomJoinError.DenBlocked));
        else if (_rooms.FindHome(owner) is { IsFull: true } full && player.Room != full && player.Uuid != owner)
            player.Send(XtCmd.RoomJoin, new RoomJoinMessage(RoomJoinError.RoomFull));
        else
            _rooms.JoinHome(player, owner);
    }

    public bool MayEnter(string visitor, string owner) => visitor == owner || !_relations.HasBlocked(owner, visitor)
        && (Audience)_userVars.Get(owner, Privacy) switch
        {
            Audience.Everyone => true,
            Audience.FollowsOnly => _relations.IsFollowing(owner, visitor),
            _ => false,
        };

    private void Show(Player player, Room room)
    {
        if (room.HomeOwner is not { } owner || HomeOf(owner) is not { } home)
            return;
        bool isVisitor = player.Uuid != owner;
        player.Send(XtCmd.WorldObjectInfo, DescribeHouse(home.House, isVisitor));
        player.Send(XtCmd.WorldObjectInfo, Describe(home.Land, Spot.Origin,
            new SanctuaryObjectDetails(SanctuaryType.Land, isVisitor ? home.Land.ToJson() : null)));
        var owned = FurnitureOf(owner);
        // The content may have lost some of the furniture.
        foreach (var placement in Decorating.Stack(home.Placements.Values.Where(thing => owned.ContainsKey(thing.ItemId))).Values)
            player.Send(XtCmd.WorldObjectInfo, Describe(placement, owned[placement.ItemId], isVisitor));
    }

    private static WorldObjectInfoMessage DescribeHouse(Item house, bool forVisitor) => Describe(house, Spot.Origin,
        new SanctuaryObjectDetails(SanctuaryType.House, forVisitor ? house.ToJson() : house.Components["House"]));

    /// <summary>Tells guests of the lights and names that the rooms have now.</summary>
    public void TellGuests(Player owner, Item house) =>
        _rooms.FindHome(owner.Uuid)?.Tell(XtCmd.WorldObjectInfo, DescribeHouse(house, forVisitor: true), except: owner);

    private Home? HomeOf(string owner) => _residents.Of(owner)?.Home ?? _homes.Of(owner);

    /// <summary>The definitions of all furniture in a room; none if it isn't a home.</summary>
    public IEnumerable<string> FurnitureIn(Room room) =>
        room.HomeOwner is { } owner && HomeOf(owner) is { } home ? home.Placements.Values.Select(static thing => thing.DefId) : [];

    public Dictionary<string, Item> FurnitureOf(string owner) => _residents.Of(owner)?.Furniture ?? _items.Of(owner, ItemType.Furniture)
        .Where(item => _facts.Furniture.ContainsKey(item.DefId)).ToDictionary(static item => item.Id);

    internal static WorldObjectInfoMessage Describe(Placement placement, Item item, bool forVisitor) => Describe(item, placement.Spot,
        new SanctuaryObjectDetails(SanctuaryType.Placed, forVisitor ? item.ToJson() : null, placement.GridId, placement.Parent, placement.State));

    private static WorldObjectInfoMessage Describe(Item item, Spot spot, SanctuaryObjectDetails details) =>
        new(item.Id, ObjectDefId, item.Owner, new Move(WorldObjectMoverNodeType.InitPosition, spot).At(0), details);

    /// <summary>Lets everybody in the home enter it anew: clients build a house only when they load its level.</summary>
    public void Rebuild(string owner)
    {
        SendAway(owner);
        if (_rooms.FindHome(owner) is { } home)
            _rooms.Renew(home);
    }

    /// <summary>Shows guests a thing that looks different now. Its owner's client knows that already.</summary>
    public void TellChanged(Player owner, Item item)
    {
        if (_rooms.FindHome(owner.Uuid) is { } room && HomeOf(owner.Uuid)?.Placements.GetValueOrDefault(item.Id) is { } placement)
            room.Tell(XtCmd.WorldObjectInfo, Describe(placement, item, forVisitor: true), except: owner);
    }

    /// <summary>Tells everybody in the home about things that are no longer there.</summary>
    public void TellRemoved(string owner, IEnumerable<string> ids)
    {
        foreach (string id in ids)
            _rooms.FindHome(owner)?.Tell(XtCmd.WorldObjectDelete, new WorldObjectDeleteMessage(id));
    }
}
