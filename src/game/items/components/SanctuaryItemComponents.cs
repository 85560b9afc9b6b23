using System.Text.Json.Nodes;

// The parts of a player's home.

/// <summary>A house with its rooms.</summary>
public class HouseItemComponent : ItemComponent
{
    private const string RoomsKey = "roomData";

    public string themeDefId = "";
    public int x;
    public int y;

    /// <summary>How many times the house has been enlarged.</summary>
    public int stage;
    public List<int> enlargedAreas = [];
    public List<RoomData> roomData = [];
    public int gridId;

    /// <summary>Reads the house. In the list of rooms, each room is a string that contains JSON.</summary>
    public override ItemComponent ParseJsonOverride(JsonNode? jsonData)
    {
        var json = (JsonObject?)jsonData?.DeepClone() ?? [];
        json.Remove(RoomsKey, out var rooms);
        ReadFields(json);
        if (rooms is not null)
            roomData = [.. rooms.AsArray().Select(static room => FieldJson.Read<RoomData>((string)room!))];
        return this;
    }

    public override JsonNode ToJsonOverride()
    {
        var json = WriteFields();
        json[RoomsKey] = new JsonArray([.. roomData.Select(static room => (JsonNode)FieldJson.Write(room))]);
        return json;
    }
}

/// <summary>The light and the name of a room.</summary>
[Authored]
public class RoomData
{
    public int roomIndex;
    public float brightness;

    /// <summary>The definition of the light's colour.</summary>
    public string color = "";
    public float rotation;
    public string roomName = "";

    public RoomData Clone() => (RoomData)MemberwiseClone();
}

public class IslandItemComponent : ItemComponent
{
    public int themeDefId;
    public int gridId;
}

/// <summary>How far the player has enlarged a kind of home.</summary>
public class SanctuaryClassItemComponent : ItemComponent
{
    public List<int> enlargedAreas = [];
    public int stage;
}

/// <summary>The place of an object in the home.</summary>
public class PlacedItemComponent : ItemComponent
{
    public float xPos;
    public float yPos;
    public float zPos;
    public float rotX;
    public float rotY;
    public float rotZ;
    public float rotW;

    /// <summary>The surface on which the object stands.</summary>
    public int gridId;
    public string placeableInvId = "";

    /// <summary>The object on which this one stands.</summary>
    public string parentItemId = "";
    public int state;
}

/// <summary>All objects of one look of the home.</summary>
public class PlacementInfoItemComponent : ItemComponent
{
    private const string Key = "placedItems";

    public Inventory placedItems { get; private set; } = new();

    public override ItemComponent ParseJsonOverride(JsonNode? jsonData)
    {
        placedItems = new Inventory(jsonData?[Key]);
        return this;
    }

    public override JsonNode ToJsonOverride() => new JsonObject { [Key] = placedItems.ToJson() };
}

/// <summary>A creature that works in the player's home.</summary>
public class VazozorItemComponent : ItemComponent
{
    private const string ParamsKey = "workParams";

    /// <summary>When the work ends, in milliseconds since 1970. 0 or less if there is none.</summary>
    public long endWorkTime;
    public int workType;

    /// <summary>The details of the work, as the server sends them.</summary>
    public JsonNode? workParams { get; private set; }

    /// <summary>The id of the item that stands for the home to which the work belongs.</summary>
    public string? home { get; private set; }

    /// <summary>The last room that the house will have after the work. -1 if there is none.</summary>
    public int room { get; private set; } = -1;

    /// <summary>The room that becomes larger. -1 if a new one is built.</summary>
    public int largeRoom { get; private set; } = -1;

    public override ItemComponent ParseJsonOverride(JsonNode? jsonData)
    {
        ReadFields(jsonData);
        if (jsonData is JsonObject given && given.TryGetPropertyValue(ParamsKey, out var details))
            workParams = details?.DeepClone();
        home = (string?)workParams?["classItemInvId"];
        (room, largeRoom) = ((int?)workParams?["stage"] ?? -1, (int?)workParams?["enlargedAreaIndex"] ?? -1);
        return this;
    }

    public override JsonNode ToJsonOverride()
    {
        var json = WriteFields();
        json[ParamsKey] = workParams?.DeepClone();
        return json;
    }
}
