using System.Numerics;
using System.Text.Json.Nodes;
using Server;

namespace Tamsel.Server;

/// <summary>A player's home: the items that it consists of.</summary>
/// <param name="Look">The item that names all others and holds the places of the furniture.</param>
/// <param name="Class">Knows which rooms the player has bought. The house knows which of them are in use.</param>
internal sealed record Home(Item Look, Item House, Item Land, Item Class, HomeFacts Facts)
{
    /// <summary>In the house and in the class: a list with one number for each room.</summary>
    internal const string LargeRoomsKey = "enlargedAreas";

    private const string Placed = "placementInfo", Resting = "restingCoverings";

    private JsonObject HouseData => (JsonObject)House.Components["House"]!;
    private JsonObject ClassData => (JsonObject)Class.Components["SanctuaryClass"]!;
    private JsonObject Info => InfoOf(Look);

    public string Owner => Look.Owner;

    /// <summary>The last room in use.</summary>
    public int Stage
    {
        get => (int)HouseData["stage"]!;
        set => HouseData["stage"] = value;
    }

    /// <summary>The last room that the player has bought.</summary>
    public int BoughtStage
    {
        get => (int)ClassData["stage"]!;
        set => ClassData["stage"] = value;
    }

    /// <summary>For each room 1 if it is large now, else 0.</summary>
    public int[] LargeRooms
    {
        get => ReadFlags(HouseData);
        set => HouseData[LargeRoomsKey] = new JsonArray([.. value.Select(static flag => (JsonNode)flag)]);
    }

    /// <summary>For each room 1 if the player has paid for its enlargement, else 0.</summary>
    public int[] BoughtLargeRooms
    {
        get => ReadFlags(ClassData);
        set => ClassData[LargeRoomsKey] = new JsonArray([.. value.Select(static flag => (JsonNode)flag)]);
    }

    private static int[] ReadFlags(JsonObject data) => [.. data[LargeRoomsKey]!.AsArray().Select(static flag => (int)flag!)];

    /// <summary>How many rooms the player can still buy.</summary>
    public int RoomsLeft => Math.Max(0, Facts.Rooms.Count - 1 - BoughtStage);

    /// <summary>How many rooms the player can still enlarge.</summary>
    public int EnlargementsLeft => BoughtLargeRooms.Take(Facts.Enlargements.Count).Count(static flag => flag == 0);

    /// <summary>Whether a place lies within its room or the garden, and that room is in use.</summary>
    public bool Has(int gridId, Vector3 place)
    {
        int room = SanctuaryLimits.RoomOfSurface(gridId);
        var (reach, height) = room < 0 ? (SanctuaryLimits.GardenReach, SanctuaryLimits.GardenHeight)
            : (LargeRooms.ElementAtOrDefault(room) > 0 ? SanctuaryLimits.LargeRoomReach : SanctuaryLimits.RoomReach, SanctuaryLimits.RoomHeight);
        return room <= Stage && MathF.Abs(place.X) <= reach && MathF.Abs(place.Z) <= reach && place.Y > -1 && place.Y <= height;
    }

    /// <summary>Changes the light and the name of rooms.</summary>
    public void SetRooms(IEnumerable<JsonObject> rooms)
    {
        var stored = (JsonArray)HouseData["roomData"]!;
        foreach (var room in rooms)
        {
            stored.RemoveAll(other => (int)JsonNode.Parse((string)other!)!["roomIndex"]! == (int)room["roomIndex"]!);
            stored.Add((JsonNode)room.ToJsonString());
        }
    }

    /// <summary>All things in the home by their ids.</summary>
    public Dictionary<string, Placement> Placements
    {
        get => PlacementsOf(Look);
        set => SetPlacements(Look, value);
    }

    /// <summary>The coverings of rooms that are out of use. They are in the owner's chest, and come back with their rooms.</summary>
    public Dictionary<string, Placement> RestingCoverings
    {
        get => RestingCoveringsOf(Look);
        set => Write(Look, Resting, value);
    }

    internal static Dictionary<string, Placement> PlacementsOf(Item look) => Read(look, Placed);
    internal static Dictionary<string, Placement> RestingCoveringsOf(Item look) => Read(look, Resting);
    internal static void SetPlacements(Item look, Dictionary<string, Placement> placements) => Write(look, Placed, placements);

    private static Dictionary<string, Placement> Read(Item look, string list) => (InfoOf(look)[list]?["items"]?.AsArray() ?? [])
        .Select(static item => Placement.Read(item!)).ToDictionary(static placement => placement.ItemId);

    private static void Write(Item look, string list, Dictionary<string, Placement> placements) => InfoOf(look)[list] =
        new JsonObject { ["items"] = new JsonArray([.. placements.Values.Select(static thing => (JsonNode)thing.ToJson())]) };

    internal static JsonObject InfoOf(Item look) => (JsonObject)look.Components["SanctuaryLook"]!["info"]!;
}
