using System.Numerics;

namespace Tamsel.Server;

// Parts of "world.json"; see WorldFacts.

/// <summary>A place in a level, and the direction of whoever stands there.</summary>
internal readonly record struct Spot(Vector3 Position, Quaternion Rotation)
{
    private const float WorldSize = 10_000;

    public static readonly Spot Origin = new(Vector3.Zero, Quaternion.Identity);

    /// <summary>False for places that no level has, such as those with infinite coordinates.</summary>
    public bool IsInWorld => Position.Length() < WorldSize && float.IsFinite(Rotation.Length());

    /// <summary>The same place with a rotation of length 1, which clients rely on.</summary>
    public Spot Normalized() => this with { Rotation = Rotation.Length() > 0.01f ? Quaternion.Normalize(Rotation) : Quaternion.Identity };
}

internal sealed record LevelFacts
{
    /// <summary>Places where players arrive by default.</summary>
    public List<Spot> Spawns { get; init; } = [];

    /// <summary>Arrival places by their map id.</summary>
    public Dictionary<string, Spot> Places { get; init; } = [];

    public List<ResidentFacts> Residents { get; init; } = [];
    public List<ThingFacts> Things { get; init; } = [];
    public List<LandmarkFacts> Landmarks { get; init; } = [];

    /// <summary>What happens in the states of the things, as a packed <see cref="QuestExportObject"/>. Null if nothing does.</summary>
    public string? Script { get; init; }
}

/// <summary>Something in a level whose state the server keeps.</summary>
/// <param name="Type">The kind of object, as the client's scenes number them.</param>
/// <param name="Finds">What a player may find there.</param>
/// <param name="Seconds">How long a player is busy with it.</param>
/// <param name="Range">How near the player must be.</param>
/// <param name="Recovery">After how many seconds it is back, if it gives something to gather. 0 for other things.</param>
/// <param name="Kind">What it contains, as the client's scenes number it. 0 for nothing special.</param>
/// <param name="Group">The group of things to which it belongs. Empty for most things.</param>
/// <param name="GroupCount">How many things of the group are there at the same time.</param>
internal sealed record ThingFacts(string Id, int Type, Vector3 Position, List<FindFacts>? Finds, float Seconds, float Range, float Recovery,
    int Kind = 0, string Group = "", int GroupCount = 0);

/// <summary>A landmark in a level.</summary>
/// <param name="Id">Its definition.</param>
/// <param name="Range">How near players must come to find it, in metres along the ground.</param>
internal sealed record LandmarkFacts(string Id, Vector3 Position, float Range);

/// <summary>An item that a player may find.</summary>
/// <param name="Chance">In percent.</param>
internal sealed record FindFacts(string Item, int Least, int Most, int Chance);

/// <summary>What players can get from a chest or another find.</summary>
/// <param name="OperationType">0: yields one of the choices. 1: draws for each choice. 2: yields all choices.</param>
internal sealed record LootFacts(int OperationType, List<LootChoiceFacts> Choices);

/// <summary>Something that a table of loot can yield: an item, or what another table yields.</summary>
/// <param name="Weight">
/// The chance in percent. In a table that takes only one choice, the chance is this weight's share of all weights.
/// </param>
internal sealed record LootChoiceFacts(int Weight, string LootTableDefID, string ItemDefID, int MinCount, int MaxCount);

/// <summary>A scripted player.</summary>
internal sealed record ResidentFacts
{
    /// <summary>Tells the residents of a level apart. Friendships are stored with it.</summary>
    public int Number { get; init; }

    public string Name { get; init; } = "";

    /// <summary>See <see cref="WorldFacts.Look"/>.</summary>
    public string Look { get; init; } = "";

    /// <summary>Corners of the path that the resident walks again and again.</summary>
    public List<Vector3> Round { get; init; } = [];

    /// <summary>Definitions of what the resident trades.</summary>
    public List<string> Goods { get; init; } = [];

    /// <summary>The quest for which the resident leads a party, and the level to which it goes. Null for most residents.</summary>
    public string? Party { get; init; }
    public string? Destination { get; init; }
}

/// <summary>A number that the server keeps for each player.</summary>
/// <param name="HasSeveralValues">False if only the value with index 0 exists.</param>
/// <param name="Start">The value for players who have none yet.</param>
internal sealed record VariableFacts(UserVarType Type, bool ClientMaySet, bool HasSeveralValues, long Start = 0);

/// <summary>Something that players can own.</summary>
/// <param name="IsCounted">Whether several of them are one item with a number.</param>
/// <param name="IsUnique">Whether a player can have only one.</param>
/// <param name="Cost">What one costs. Empty if it cannot be bought.</param>
/// <param name="Yields">What the buyer gets.</param>
/// <param name="When">When it can be bought. Null for always.</param>
/// <param name="Luck">What some buyers get in addition.</param>
/// <param name="Worth">What one is worth in likes. 0 for things that can't be bought or gathered.</param>
/// <param name="IsEarned">Nobody gets it for nothing, also while no shop sells it.</param>
internal sealed record ThingKindFacts(ItemType Type, bool IsCounted, bool IsUnique, List<AmountFacts> Cost, List<AmountFacts> Yields,
    Period? When, LuckFacts? Luck, int Worth = 0, bool IsEarned = false);

/// <param name="When">When the shop is open. Null for always.</param>
/// <param name="Offers">The definitions of the things that it sells.</param>
/// <param name="Riddles">Definitions of riddles. The shop can make what they unlock, for players who have solved them.</param>
/// <param name="Daily">Further things. The shop sells one of them each day, in turn.</param>
/// <param name="IsDebug">The shop is only for developers.</param>
internal sealed record ShopFacts(Period? When, List<string> Offers, List<string>? Riddles = null, List<string>? Daily = null, bool IsDebug = false);

/// <param name="Unlocks">The thing that players can buy after solving the riddle.</param>
/// <param name="Sketches">The sketches that solve it together.</param>
internal sealed record RiddleFacts(string Unlocks, List<string> Sketches);

/// <param name="Lists">The objectives of each list. -1 is the list of the main ones; its last one has no tasks and ends the quest.</param>
/// <param name="Finds">How many side quests, secrets and so on there are to find. Null if the quest has none.</param>
/// <param name="Prize">The loot for finding them all.</param>
/// <param name="When">The days of an event. Null for quests that are always there.</param>
/// <param name="IsInLog">Whether the quest log lists the quest.</param>
/// <param name="Next">The quest that follows in the quest log. Empty if none does.</param>
/// <param name="Land">The level that players must not leave before the end of the quest. Empty for most quests.</param>
/// <param name="Introduction">The variable that remembers whether a player has seen the introduction of the event.</param>
/// <param name="End">What players get at the end. Null if a talk gives it, or nothing does.</param>
internal sealed record QuestFacts(Dictionary<int, List<ObjectiveFacts>> Lists, List<int>? Finds = null, string Prize = "", Period? When = null,
    string Introduction = "", bool IsInLog = false, string Next = "", string Land = "", QuestEndFacts? End = null);

/// <param name="Name">The definition of its title. It stays the same if an author adds or removes others before it.</param>
/// <param name="Targets">How often each of its tasks must be done.</param>
/// <param name="Tasks">The definitions of the texts that describe its tasks. Like the name, they show which is which.</param>
internal sealed record ObjectiveFacts(string Name, List<int> Targets, List<string>? Tasks = null);

/// <param name="Again">The loot for players who have all things of the first one. Empty if they get nothing.</param>
internal sealed record QuestEndFacts(string First, string Again);

internal sealed record AmountFacts(string Item, int Count);

/// <param name="Chance">In percent.</param>
internal sealed record LuckFacts(string Item, int Chance);
