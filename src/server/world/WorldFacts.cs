using System.Numerics;
using System.Text.Json;
using System.Text.Json.Nodes;
using Microsoft.Extensions.Logging;

namespace Tamsel.Server;

/// <summary>A place and a direction in a level.</summary>
internal readonly record struct Spot(Vector3 Position, Quaternion Rotation)
{
    public static readonly Spot Origin = new(Vector3.Zero, Quaternion.Identity);

    public bool IsFinite => float.IsFinite(Position.Length()) && float.IsFinite(Rotation.Length());
}

/// <summary>What the server knows of a level.</summary>
internal sealed record LevelFacts
{
    /// <summary>Where players arrive who come from nowhere in particular.</summary>
    public List<Spot> Spawns { get; init; } = [];

    /// <summary>Arrival points by their map id.</summary>
    public Dictionary<string, Spot> Places { get; init; } = [];

    public List<ResidentFacts> Residents { get; init; } = [];
    public List<ThingFacts> Things { get; init; } = [];
}

/// <summary>Something that stands in a level and whose state the server keeps.</summary>
/// <param name="Type">Its kind, as the client's scenes number them.</param>
/// <param name="Finds">What a player may get there.</param>
internal sealed record ThingFacts(string Id, int Type, Vector3 Position, List<FindFacts>? Finds);

/// <summary>Something that a player may find.</summary>
/// <param name="Chance">In percent.</param>
internal sealed record FindFacts(string Item, ItemType Type, int Least, int Most, int Chance);

/// <summary>A scripted player, and the round that they walk.</summary>
internal sealed record ResidentFacts
{
    public string Name { get; init; } = "";

    /// <summary>See <see cref="WorldFacts.Look"/>.</summary>
    public string Look { get; init; } = "";
    public List<Vector3> Round { get; init; } = [];
}

/// <summary>What the content says that the server must know too; the asset builder writes it into "world.json".</summary>
[ServerPart]
internal sealed class WorldFacts
{
    private sealed record Content
    {
        /// <summary>What new things are coloured like that players may dye, by their definitions.</summary>
        public Dictionary<string, JsonObject> Colors { get; init; } = [];

        /// <summary>The colours of dyes.</summary>
        public Dictionary<string, JsonObject> Dyes { get; init; } = [];

        public Dictionary<string, LevelFacts> Levels { get; init; } = [];

        /// <summary>The look that a creature is born with, by its class; and other complete looks by their ids.</summary>
        public Dictionary<string, JsonObject> Looks { get; init; } = [];

        /// <summary>What a creature does, by the definition of the gesture.</summary>
        public Dictionary<string, int> Gestures { get; init; } = [];

        /// <summary>Heads, tails and whatever else creatures are made of.</summary>
        public List<string> BodyParts { get; init; } = [];
    }

    private static readonly JsonSerializerOptions _withFields = new() { IncludeFields = true, PropertyNameCaseInsensitive = true };

    private readonly Content _content = new();

    public WorldFacts(ServerOptions options, ILogger<WorldFacts> log)
    {
        string file = Path.Combine(options.ContentFolder, "world.json");
        if (options.ContentFolder.Length > 0 && File.Exists(file))
            _content = JsonSerializer.Deserialize<Content>(File.ReadAllText(file), _withFields) ?? _content;
        else
            log.LogInformation("There is no \"{File}\": every level is let in, and players arrive at its origin.", file);
    }

    /// <summary>By definition.</summary>
    internal Dictionary<string, LevelFacts> Levels => _content.Levels;

    /// <summary>None for a level that no scene belongs to.</summary>
    public LevelFacts? Level(string defId) => Levels.TryGetValue(defId, out var level) ? level
        : Levels.Count == 0 ? new LevelFacts()
        : null;

    public IReadOnlyDictionary<string, int> Gestures => _content.Gestures;
    public IReadOnlyList<string> BodyParts => _content.BodyParts;

    /// <summary>None for what cannot be dyed.</summary>
    public JsonObject? Colors(string item) => (JsonObject?)_content.Colors.GetValueOrDefault(item)?.DeepClone();

    /// <summary>None for what is no dye.</summary>
    public JsonObject? Dye(string item) => (JsonObject?)_content.Dyes.GetValueOrDefault(item)?.DeepClone();

    public JsonObject Look(string creature) =>
        _content.Looks.TryGetValue(creature, out var look) ? (JsonObject)look.DeepClone() : new JsonObject { ["actorClassDefID"] = creature };
}
