using System.Text.Json.Nodes;

// What the player's home is made of.

/// <summary>A house and its rooms.</summary>
public class HouseItemComponent : ItemComponent
{
    private const string RoomsKey = "roomData";

    public string themeDefId = "";
    public int x;
    public int y;

    /// <summary>How far it has been extended.</summary>
    public int stage;
    public List<int> enlargedAreas = [];
    public List<RoomData> roomData = [];
    public int gridId;

    /// <summary>Each room is a text that holds JSON.</summary>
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

/// <summary>How a player lit and named a room.</summary>
[Authored]
public class RoomData
{
    public int roomIndex;
    public float brightness;

    /// <summary>The def of its light.</summary>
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

/// <summary>What a kind of home has been extended to.</summary>
public class SanctuaryClassItemComponent : ItemComponent
{
    public List<int> enlargedAreas = [];
    public int stage;
}

/// <summary>Where something stands.</summary>
public class PlacedItemComponent : ItemComponent
{
    public float xPos;
    public float yPos;
    public float zPos;
    public float rotX;
    public float rotY;
    public float rotZ;
    public float rotW;

    /// <summary>The surface that it stands on.</summary>
    public int gridId;
    public string placeableInvId = "";

    /// <summary>The thing that it stands on.</summary>
    public string parentItemId = "";
    public int state;
}

/// <summary>The things that belong to a look of the home.</summary>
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

/// <summary>A creature that works on the player's home.</summary>
public class VazozorItemComponent : ItemComponent
{
    private const string ParamsKey = "workParams";

    /// <summary>Milliseconds since 1970; 0 or less without a job.</summary>
    public long endWorkTime;
    public int workType;

    /// <summary>What the job is about.</summary>
    public JsonNode? workParams { get; private set; }

    public override ItemComponent ParseJsonOverride(JsonNode? jsonData)
    {
        ReadFields(jsonData);
        if (jsonData?[ParamsKey] is { } given)
            workParams = given.DeepClone();
        return this;
    }

    public override JsonNode ToJsonOverride()
    {
        var json = WriteFields();
        json[ParamsKey] = workParams?.DeepClone();
        return json;
    }
}
