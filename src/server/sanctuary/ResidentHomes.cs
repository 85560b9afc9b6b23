using System.Numerics;
using System.Text.Json;
using System.Text.Json.Nodes;
using Microsoft.Extensions.Logging;
using Server;

namespace Tamsel.Server;

/// <summary>
/// Makes the homes of residents, so that players always have somebody to visit. "homes.json" says what stands in them. The asset builder doesn't
/// know this file, so it can name things that authors have renamed or removed.
/// </summary>
[ServerPart]
internal sealed class ResidentHomes
{
    /// <param name="Home">The name of the home's definition.</param>
    /// <param name="Things">The name of each thing, its place (x, z), how it is turned in degrees, and its height if it stands on another.</param>
    /// <param name="Pictures">The name of each thing on the back wall, and its place there (x, y).</param>
    private sealed record Design(string Home, string[] Coverings, JsonArray[] Things, JsonArray[] Pictures);

    private readonly People _people;
    private readonly WorldFacts _facts;
    private readonly ILogger _log;
    private readonly Design[] _designs;
    private readonly Dictionary<string, string> _furniture;
    private readonly Dictionary<string, (Home Home, Dictionary<string, Item> Furniture)> _made = [];

    public ResidentHomes(People people, WorldFacts facts, ILogger<ResidentHomes> log)
    {
        (_people, _facts, _log) = (people, facts, log);
        using var text = typeof(ResidentHomes).Assembly.GetManifestResourceStream("homes.json")!;
        _designs = JsonSerializer.Deserialize<Design[]>(text, JsonSerializerOptions.Web)!;
        _furniture = facts.Furniture.DistinctBy(static thing => thing.Value.Name)
            .ToDictionary(static thing => thing.Value.Name, static thing => thing.Key);
    }

    /// <summary>Returns null if nobody with this id is a resident.</summary>
    public (Home Home, Dictionary<string, Item> Furniture)? Of(string uuid)
    {
        if (!_people.IsResident(uuid) || _facts.Homes.Count == 0)
            return null;
        if (!_made.TryGetValue(uuid, out var made))
            _made[uuid] = made = Make(uuid, _designs[int.Parse(uuid[^2..]) % _designs.Length]);
        return made;
    }

    private (Home Home, Dictionary<string, Item> Furniture) Make(string owner, Design design)
    {
        var (kind, facts) = _facts.Homes.FirstOrDefault(home => home.Value.Name == design.Home, _facts.Homes.First());
        var furniture = new Dictionary<string, Item>();
        var look = Make("look", ItemType.SanctuaryLook, facts.Look, new() { ["SanctuaryLook"] = new JsonObject { ["info"] = new JsonObject() } });
        var home = new Home(look, Make("house", ItemType.House, facts.House, Homes.NewHouse()),
            Make("land", ItemType.Land, facts.Land, Homes.NewLand()), Make("class", ItemType.SanctuaryClass, kind, Homes.NewClass()), facts);
        var placed = new Dictionary<string, Placement>();
        foreach (string covering in design.Coverings)
            Place(covering, Spot.Origin, 0);
        foreach (var thing in design.Things)
        {
            float height = thing.Count > 4 ? (float)thing[4]! : 0;
            var turn = Quaternion.CreateFromAxisAngle(Vector3.UnitY, float.DegreesToRadians((float)thing[3]!));
            Place((string)thing[0]!, new Spot(new Vector3((float)thing[1]!, height, (float)thing[2]!), turn), FirstRoom.Floor);
        }
        foreach (var picture in design.Pictures)
            Place((string)picture[0]!, FirstRoom.OnBackWall((float)picture[1]!, (float)picture[2]!), FirstRoom.BackWall);
        home.Placements = placed;
        return (home, furniture);

        Item Make(string name, ItemType type, string def, JsonObject components) => new($"{owner}-{name}", owner, type, def, components);

        void Place(string name, Spot spot, int surface)
        {
            if (!_furniture.TryGetValue(name, out string? defId))
            {
                _log.LogWarning("A resident's home lacks \"{Name}\", which the content doesn't have: name another thing in homes.json", name);
                return;
            }
            var item = Make($"{furniture.Count}", ItemType.Furniture, defId, []);
            furniture[item.Id] = item;
            placed[item.Id] = new Placement(item.Id, item.DefId, spot, surface, "", State: -1);
        }
    }
}
