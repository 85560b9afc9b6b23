using System.Numerics;
using System.Text.Json.Nodes;
using Server;

namespace Tamsel.Server;

/// <summary>Where something stands in a home. <see cref="UpdateItem"/> explains the values.</summary>
internal sealed record Placement(string ItemId, string DefId, Spot Spot, int GridId, string Parent, int State)
{
    /// <summary>Whether it covers a whole room, such as a wallpaper. All other things stand on one of the room's surfaces.</summary>
    public bool IsCovering => GridId is >= 0 and < SanctuaryLimits.SurfacesPerRoom;

    /// <summary>The index of the room. -1 for the garden.</summary>
    public int Room => IsCovering ? GridId : SanctuaryLimits.RoomOfSurface(GridId);

    /// <summary>Reads an item of a look's inventory.</summary>
    public static Placement Read(JsonNode item)
    {
        var placed = item["components"]!["Placed"]!;
        return new Placement((string)item["id"]!, (string)item["defId"]!,
            new Spot(new Vector3(Number("xPos"), Number("yPos"), Number("zPos")),
                new Quaternion(Number("rotX"), Number("rotY"), Number("rotZ"), Number("rotW"))),
            (int)placed["gridId"]!, (string)placed["parentItemId"]!, (int)placed["state"]!);

        float Number(string name) => (float)placed[name]!;
    }

    public JsonObject ToJson() => new()
    {
        ["id"] = ItemId,
        ["type"] = (int)ItemType.Furniture,
        ["components"] = new JsonObject
        {
            ["Placed"] = new JsonObject
            {
                ["xPos"] = Spot.Position.X, ["yPos"] = Spot.Position.Y, ["zPos"] = Spot.Position.Z,
                ["rotX"] = Spot.Rotation.X, ["rotY"] = Spot.Rotation.Y, ["rotZ"] = Spot.Rotation.Z, ["rotW"] = Spot.Rotation.W,
                ["gridId"] = GridId, ["placeableInvId"] = ItemId, ["parentItemId"] = Parent, ["state"] = State,
            },
        },
        ["defId"] = DefId,
    };
}
