using System.Text.Json;
using System.Text.Json.Nodes;
using Microsoft.Extensions.Logging;

namespace Tamsel.Server;

/// <summary>What the server must know of the content. The asset builder writes it into "world.json".</summary>
[ServerPart]
internal sealed class WorldFacts
{
    private sealed record Content
    {
        /// <summary>First colours of things that can be dyed, by their definitions.</summary>
        public Dictionary<string, JsonObject> Colors { get; init; } = [];

        /// <summary>How many areas of a thing can be dyed, by its definition.</summary>
        public Dictionary<string, int> DyeAreas { get; init; } = [];

        /// <summary>Colours of dyes, by their definitions.</summary>
        public Dictionary<string, JsonObject> Dyes { get; init; } = [];

        public Dictionary<string, LevelFacts> Levels { get; init; } = [];

        /// <summary>Definitions of the levels that consist of a game.</summary>
        public List<string> Minigames { get; init; } = [];

        public Dictionary<string, ParlorFacts> Parlors { get; init; } = [];
        public Dictionary<string, RunesFacts> Runes { get; init; } = [];
        public Dictionary<string, List<List<string>>> GamePrizes { get; init; } = [];
        public Dictionary<string, QuickGameFacts> QuickGames { get; init; } = [];
        public Dictionary<string, CodeBreakerFacts> CodeBreakers { get; init; } = [];
        public Dictionary<string, Match3Facts> Match3 { get; init; } = [];
        public Dictionary<string, BuildersFollyFacts> BuildersYards { get; init; } = [];

        /// <summary>First looks of creatures by their class, and other complete looks by their ids.</summary>
        public Dictionary<string, JsonObject> Looks { get; init; } = [];

        /// <summary>Actions of creatures, by the definitions of the gestures that start them.</summary>
        public Dictionary<string, int> Gestures { get; init; } = [];

        /// <summary>Definitions of heads, tails and all other parts of creatures.</summary>
        public List<string> BodyParts { get; init; } = [];

        /// <summary>
        /// Where each part of a creature and each piece of clothing belongs, such as to the head. Also the parts that stand for having nothing there.
        /// </summary>
        public Dictionary<string, string> LookPlaces { get; init; } = [];

        /// <summary>Those <see cref="BodyParts"/> that are wings.</summary>
        public List<string> Wings { get; init; } = [];

        /// <summary>The types of what looks are made of (body parts, eyes and decals), by their definitions.</summary>
        public Dictionary<string, ItemType> LookParts { get; init; } = [];

        /// <summary>The most decals of a creature.</summary>
        public int MaxDecals { get; init; } = int.MaxValue;

        /// <summary>Numbers that the content can tune, by their definitions.</summary>
        public Dictionary<string, int?> Numbers { get; init; } = [];

        public Dictionary<string, VariableFacts> Variables { get; init; } = [];

        public Dictionary<string, LootFacts> Loot { get; init; } = [];
        public Dictionary<string, ThingKindFacts> Things { get; init; } = [];
        public Dictionary<string, ShopFacts> Shops { get; init; } = [];
        public Dictionary<string, Period> LevelDates { get; init; } = [];
        public Dictionary<string, QuestFacts> Quests { get; init; } = [];
        public Dictionary<string, RiddleFacts> Riddles { get; init; } = [];
        public Dictionary<string, HomeFacts> Homes { get; init; } = [];
        public Dictionary<string, FurnitureFacts> Furniture { get; init; } = [];
        public Dictionary<string, List<string>> FirstCoverings { get; init; } = [];

        /// <summary>The levels that players reach by experience, in their order.</summary>
        public List<ExperienceLevelFacts> ExperienceLevels { get; init; } = [];

        /// <summary>What players get experience for.</summary>
        public List<ExperienceFacts> Experience { get; init; } = [];
        public SeasonFacts? Season { get; init; }

        /// <summary>Gifts that wait for players.</summary>
        public List<OccasionFacts> Occasions { get; init; } = [];

        /// <summary>Definitions of the characters with whom players can talk.</summary>
        public List<string> Characters { get; init; } = [];

        /// <summary>Definitions of the colours that the light of a room can have.</summary>
        public List<string> RoomLights { get; init; } = [];
    }

    private static readonly JsonSerializerOptions _withFields = new() { IncludeFields = true, PropertyNameCaseInsensitive = true };

    private Content _content = new();
    private Dictionary<string, int> _earned = [];
    private Dictionary<string, ValueList> _valueLists = [];

    public WorldFacts(ServerOptions options, ILogger<WorldFacts> log)
    {
        string file = FileIn(options.ContentFolder);
        if (options.ContentFolder.Length > 0 && File.Exists(file))
            Read(file);
        else
            log.LogInformation("There is no \"{File}\". Players can enter any level, and arrive at its origin.", file);
    }

    internal static string FileIn(string folder) => Path.Combine(folder, "world.json");

    /// <summary>
    /// When the content last changed. Texts, for example, are only in the databases, and not in the server's own file. Leaves
    /// out dates in the future, which come from a time when the machine's date was wrong. They would hide later changes.
    /// </summary>
    internal static DateTime BuildTimeOf(string folder)
    {
        DateTime[] dates = [File.GetLastWriteTimeUtc(FileIn(folder)), Directory.GetLastWriteTimeUtc(Path.Combine(folder, "charts", "plain"))];
        return dates.Where(static date => date <= DateTime.UtcNow).DefaultIfEmpty(dates.Max()).Max();
    }

    /// <summary>Replaces all facts. Parts of the server that ask again get the new ones.</summary>
    /// <exception cref="OutdatedContentException">Another version of the program has built the file.</exception>
    internal void Read(string file)
    {
        var former = (_content, _earned, _valueLists);
        try
        {
            _content = JsonSerializer.Deserialize<Content>(File.ReadAllText(file), _withFields) ?? _content;
            LeaveOutMissing();
            _earned = FindEarned();
            _valueLists = ValueList.FindAll(this);
        }
        catch (Exception problem)
        {
            (_content, _earned, _valueLists) = former;
            if (problem is JsonException)
                throw new OutdatedContentException(file, problem);
            throw;
        }
    }

    /// <summary>A copy that stays as it is when the facts are replaced.</summary>
    internal WorldFacts Copy() => (WorldFacts)MemberwiseClone();

    /// <summary>Layouts and scenes can name things that an author has deleted. Everybody who uses these facts relies on the things.</summary>
    private void LeaveOutMissing()
    {
        foreach (var resident in _content.Levels.Values.SelectMany(static level => level.Residents))
            resident.Goods.RemoveAll(thing => !_content.Things.ContainsKey(thing));
        foreach (var coverings in _content.FirstCoverings.Values)
            coverings.RemoveAll(covering => !_content.Furniture.ContainsKey(covering));
    }

    /// <summary>What players can buy, find or get as a reward, and in how many ways.</summary>
    private Dictionary<string, int> FindEarned()
    {
        var sold = _content.Things.SelectMany(static thing => thing.Value.Yields
            .Where(gain => thing.Value.Cost.Count > 0 || gain.Item != thing.Key).Select(static gain => gain.Item));
        var found = _content.Loot.Values.SelectMany(static loot => loot.Choices).Select(static choice => choice.ItemDefID);
        var rewards = (_content.Season?.Tiers ?? []).Select(static tier => tier.Reward)
            .Concat(_content.Occasions.Select(static occasion => occasion.Gives))
            .Concat(_content.ExperienceLevels.Select(static level => level.Reward).OfType<AmountFacts>()).Select(static reward => reward.Item);
        return sold.Concat(found).Concat(rewards).CountBy(static thing => thing).ToDictionary();
    }

    /// <summary>
    /// Whether players have to buy or find a body part. Everybody has all others. The mark in the definition also counts while no shop sells the
    /// part. Authors may have sold parts without it.
    /// </summary>
    internal bool MustBeEarned(string part) => Things.GetValueOrDefault(part) is { IsEarned: true } || _earned.ContainsKey(part);

    /// <summary>Whether players get the thing in one way only, such as with one pack of a shop.</summary>
    internal bool HasOneSource(string thing) => _earned.GetValueOrDefault(thing) == 1;

    /// <summary>The levels that have a scene, by their definitions.</summary>
    internal Dictionary<string, LevelFacts> Levels => _content.Levels;

    internal IReadOnlyList<string> Minigames => _content.Minigames;

    /// <summary>The tables of the parlors, by the definitions of their levels.</summary>
    internal IReadOnlyDictionary<string, ParlorFacts> Parlors => _content.Parlors;

    /// <summary>The rune tables, by the definitions of their levels.</summary>
    internal IReadOnlyDictionary<string, RunesFacts> Runes => _content.Runes;

    /// <summary>
    /// The tables of loot that a game gives, by the definition of its level or, for quick games, of its template. The game's own
    /// settings refer to them by their indexes.
    /// </summary>
    internal IReadOnlyDictionary<string, List<List<string>>> GamePrizes => _content.GamePrizes;

    /// <summary>The quick games, by the definitions of their templates.</summary>
    internal IReadOnlyDictionary<string, QuickGameFacts> QuickGames => _content.QuickGames;

    /// <summary>The settings of the code breakers, by the definitions of their levels.</summary>
    internal IReadOnlyDictionary<string, CodeBreakerFacts> CodeBreakers => _content.CodeBreakers;

    /// <summary>The games of match-3, by the definitions of their levels.</summary>
    internal IReadOnlyDictionary<string, Match3Facts> Match3 => _content.Match3;

    /// <summary>The levels of the builders' yards, by the definitions of their rooms.</summary>
    internal IReadOnlyDictionary<string, BuildersFollyFacts> BuildersYards => _content.BuildersYards;

    /// <summary>Numbers that the content can tune, by their definitions.</summary>
    internal IReadOnlyDictionary<string, int?> Numbers => _content.Numbers;

    /// <summary>Variables that the server keeps for players, by their definitions.</summary>
    internal Dictionary<string, VariableFacts> Variables => _content.Variables;

    /// <summary>The lists for whose entries the server keeps values, by the definitions of the variables.</summary>
    internal IReadOnlyDictionary<string, ValueList> ValueLists => _valueLists;

    /// <summary>What players can get from chests and other finds, by the definitions of the loot.</summary>
    public IReadOnlyDictionary<string, LootFacts> Loot => _content.Loot;

    /// <summary>What players can own, by its definition.</summary>
    public IReadOnlyDictionary<string, ThingKindFacts> Things => _content.Things;

    /// <summary>The shops, by their definitions.</summary>
    public IReadOnlyDictionary<string, ShopFacts> Shops => _content.Shops;

    public IReadOnlyDictionary<string, QuestFacts> Quests => _content.Quests;
    public IReadOnlyDictionary<string, RiddleFacts> Riddles => _content.Riddles;

    /// <summary>The homes that players can have, by the definitions of their classes.</summary>
    public IReadOnlyDictionary<string, HomeFacts> Homes => _content.Homes;

    /// <summary>What players can place in their homes, by its definition.</summary>
    public IReadOnlyDictionary<string, FurnitureFacts> Furniture => _content.Furniture;

    /// <summary>The coverings that the rooms of a house have at first, by the definition of the house.</summary>
    public IReadOnlyDictionary<string, List<string>> FirstCoverings => _content.FirstCoverings;

    /// <summary>Whether homes have the thing from the start. Players can own others of its kind that they have bought.</summary>
    internal bool BelongsToHomes(string thing) => Furniture.GetValueOrDefault(thing) is { Place: not null }
        || FirstCoverings.Values.Any(coverings => coverings.Contains(thing));

    public IReadOnlyList<ExperienceLevelFacts> ExperienceLevels => _content.ExperienceLevels;
    public IReadOnlyList<ExperienceFacts> Experience => _content.Experience;
    public IReadOnlyList<string> Characters => _content.Characters;
    public SeasonFacts? Season => _content.Season;
    public IReadOnlyList<OccasionFacts> Occasions => _content.Occasions;
    public IReadOnlyList<string> RoomLights => _content.RoomLights;

    public IReadOnlyDictionary<string, int> Gestures => _content.Gestures;
    public IReadOnlyList<string> BodyParts => _content.BodyParts;
    public IReadOnlyDictionary<string, string> LookPlaces => _content.LookPlaces;
    public IReadOnlyList<string> Wings => _content.Wings;
    public int MaxDecals => _content.MaxDecals;

    /// <summary>Whether a creature with this look wears wings.</summary>
    public bool HasWings(JsonObject look) => (look["bodyParts"] as JsonArray ?? [])
        .Any(part => (bool?)part?["attached"] == true && Wings.Contains((string?)part["bodyPartDefID"] ?? ""));

    /// <param name="defId">The id in a look, which may lack it.</param>
    public bool IsPartOfLook(JsonNode? defId, ItemType type) =>
        _content.LookParts.Count == 0 || defId is not null && _content.LookParts.GetValueOrDefault((string)defId!) == type;

    /// <summary>False for levels of events that are over, and for those that are switched off.</summary>
    public bool IsOpen(string levelDefId, DateTime now) => _content.LevelDates.GetValueOrDefault(levelDefId)?.Contains(now) != false;

    /// <summary>Returns null for a level without a scene.</summary>
    public LevelFacts? Level(string defId) => Levels.TryGetValue(defId, out var level) ? level
        : Levels.Count == 0 && defId.Length is > 0 and < 10 && defId.All(char.IsAsciiDigit) ? new LevelFacts()
        : null;

    /// <summary>Returns null for things that cannot be dyed.</summary>
    public JsonObject? Colors(string item) => (JsonObject?)_content.Colors.GetValueOrDefault(item)?.DeepClone();

    public int DyeAreas(string item) => _content.DyeAreas.GetValueOrDefault(item);

    /// <summary>
    /// Whether an area has no colour yet. Things keep black for the areas that their definition lacks. Once it has them, only a black dye can have
    /// made them black.
    /// </summary>
    public bool IsBlank(JsonNode? color) =>
        color is null || (string?)color["_hsv"] == "0,0,0" && !_content.Dyes.Values.Any(dye => JsonNode.DeepEquals(dye, color));

    /// <summary>Returns null for things that are no dye.</summary>
    public JsonObject? Dye(string item) => (JsonObject?)_content.Dyes.GetValueOrDefault(item)?.DeepClone();

    public JsonObject Look(string creature) =>
        _content.Looks.TryGetValue(creature, out var look) ? (JsonObject)look.DeepClone() : new JsonObject { ["actorClassDefID"] = creature };
}
