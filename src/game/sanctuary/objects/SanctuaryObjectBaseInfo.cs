/// <summary>The data of an object in a home: the house, the land, or something that the owner has placed.</summary>
public class SanctuaryObjectBaseInfo : WorldObjectInfo
{
    /// <summary>The number of the surface on which a placed object stands. For coverings, the number of the room.</summary>
    public int index;

    /// <summary>The position relative to the surface or room.</summary>
    public Vector3 position;

    /// <summary>The rotation in the world.</summary>
    public Quaternion rotation = Quaternion.Identity;
    public SanctuaryType type;

    /// <summary>The item that the object shows. Null in the player's own home, where the inventory has it.</summary>
    [Runtime] public Item? item;

    /// <summary>The object on which this one stands. Empty for none.</summary>
    public string parentItemId = "";
    public int stateId = -1;

    // Only for the house.
    public int expansionIndex;
    public List<int> enlargedAreas = [];
    public List<RoomData> roomData = [];

    public SanctuaryObjectBaseInfo() { }

    /// <summary>Creates the data of an object that the owner has just placed and the server doesn't know yet.</summary>
    public SanctuaryObjectBaseInfo(int inGridId, Vector3 inPosition, Quaternion inRotation, int inStateId) =>
        (index, position, rotation, stateId) = (inGridId, inPosition, inRotation, inStateId);

    public SanctuaryObjectBaseInfo(WorldObjectInfoMessage inMessage)
    {
        (position, rotation) = (inMessage.LastMove.position, inMessage.LastMove.rotation);
        // Guests who leave for their own home still get news of this one, and must not take it for their own.
        bool isOwn = inMessage.OwnerId == UserManager.Me?.UUID;
        var details = SanctuaryObjectDetails.Read(inMessage.Data!, isOwn);
        (type, index, parentItemId, stateId) = (details.Type, details.Index, details.ParentItemId, details.StateId);
        if (!isOwn && details.Json is not null)
            item = new Item(details.Json);
        if (type != SanctuaryType.House)
            return;
        var house = isOwn ? UserManager.Me?.ActiveSanctuaryLookItem?.GetHouseItem() : item?.GetComponent<HouseItemComponent>();
        if (house is null)
        {
            SanctuaryManager.instance!.LogError($"The server tells of the house {inMessage.Id}, which the player does not have.");
            return;
        }
        if (isOwn && details.Json is not null)
            house.ParseJsonOverride(details.Json);
        (index, expansionIndex, enlargedAreas, roomData) = (house.gridId, house.stage, house.enlargedAreas, house.roomData);
    }
}
