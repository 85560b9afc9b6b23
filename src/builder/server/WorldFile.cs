/*
 * Turns the built scenes and the definitions into one JSON file. Check runs the checks of this
 * class and of others, which all get the same problems to add to. The Write that takes scenes
 * describes each level whose scene was built, adds the facts from FactsOf and stores the text. The
 * FactsOf that takes a folder starts from that stored file instead, replaces the facts that follow
 * from definitions and runs DescribeUse over each thing again, so it needs no scenes. DescribeUse
 * must therefore get by with the JSON of a thing and the definitions.
 */
using System.Globalization;
using System.Numerics;
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;
using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>Writes "world.json", the extract of the content for the server. The server reads neither scenes nor definitions.</summary>
internal static partial class WorldFile
{
    internal const string Name = "world.json";
    internal const string Levels = "Level";
    internal const string Items = "CraftableItem";

    /// <summary>The charts with quick games: those of games that start anywhere, and of what players do at a place in the world.</summary>
    internal static readonly string[] Games = ["BundleID", "Interactable"];

    /// <summary>Seconds between the start and the end of taking a thing in flight.</summary>
    private const float FlightSeconds = 0.25f;

    /// <summary>The world map has room for exactly so many daily quests of a land, and shows none if there are more or fewer.</summary>
    private const int DailyQuestsOfLand = 4;

    /// <summary>The highest number that a resident of a level can have.</summary>
    private const int LastResident = 99;

    /// <summary>What players find at a place, and how long it takes to grow back.</summary>
    private sealed record Harvest(JsonArray Finds, int RecoverySeconds);

    /// <summary>Checks what the server relies on.</summary>
    internal static void Check(ChartSet definitions, Problems problems)
    {
        Economy.Check(definitions, problems);
        Match3File.Check(definitions, problems);
        CodeBreakerLevels.Check(definitions, problems);
        ProgressFile.Check(definitions, problems);
        Trade.Check(definitions, problems);
        HomeFile.Check(definitions, problems);
        NeededLevels.Check(definitions, problems);
        CheckQuests(definitions, problems);
        CheckLists(definitions, problems);
        CheckExpressions(definitions, problems);
    }

    /// <summary>A mark in a line of a talk, such as ##wave## or ##wave,2.5##.</summary>
    [GeneratedRegex("##([^#,]+)[^#]*##")] private static partial Regex Expression { get; }

    /// <summary>Reports marks that name no expression. Players would read them.</summary>
    private static void CheckExpressions(ChartSet definitions, Problems problems)
    {
        var known = definitions.Components<ExpressionDefComponent>("Dialog").Select(static one => $"{one.Component["expressionName"]}").ToList();
        foreach (var (id, text) in definitions.Components<LocalizationDefComponent>("Localization"))
        {
            // All languages of a text go into one sequence. Group 1 ends at the first comma, so
            // "##wave,2.5##" is compared as "wave", and Except drops repeats, so a wrong name is
            // reported once for a text even if each language has it.
            var names = text.SelectMany(static language => Expression.Matches($"{language.Value}")).Select(static mark => mark.Groups[1].Value);
            foreach (string name in names.Except(known, StringComparer.OrdinalIgnoreCase))
            {
                var def = definitions.Find(id)!;
                problems.Add(new Problem(def.source, def.line, $"Players would read \"##{name}##\" in \"{def.name}\": there is no such expression."
                    + Hints.For(name, known, "There are:")));
            }
        }
    }

    /// <summary>
    /// Warns of riddles, landmarks, emojis, daily quests and notices that stand in no list. Players would never see them. Refuses lists of daily
    /// quests that don't fit onto the world map.
    /// </summary>
    private static void CheckLists(ChartSet definitions, Problems problems)
    {
        var listed = definitions.Components<ListDefComponent>("List")
            .SelectMany(static list => list.Component["list"]?["_defIDs"]?.AsArray() ?? []).Select(static id => $"{id}");
        var all = definitions.Components<EnigmaDefComponent>(Items).Concat(definitions.Components<LandmarkDefComponent>(Items))
            .Concat(definitions.Components<ChatEmojiDefComponent>("Global")).Concat(definitions.Components<DailyQuestDefComponent>("DailyQuest"))
            .Concat(definitions.Components<DecreeDefComponent>("CraftableItem")).Select(static known => known.Id);
        foreach (var def in all.Except(listed).Select(id => definitions.Find(id)!))
        {
            problems.Add(new Problem(def.source, def.line,
                $"The game would leave out \"{def.name}\": add it to the list with the others of its kind, or take it out.", IsWarning: true));
        }
        var dailyQuests = definitions.Components<DailyQuestDefComponent>("DailyQuest").Select(static quest => quest.Id).ToHashSet();
        foreach (var (id, list) in definitions.Components<ListDefComponent>("List"))
        {
            // A list counts as one of daily quests by what is in it, not by its name. With 0 daily
            // quests it is some other list, 4 fit onto the map, and 3 or 5 are reported.
            int count = (list["list"]?["_defIDs"]?.AsArray() ?? []).Count(quest => dailyQuests.Contains($"{quest}"));
            if (count is not (0 or DailyQuestsOfLand) && definitions.Find(id) is { } def)
                problems.Add(new Problem(def.source, def.line, $"The world map would show none of the {count} quests in \"{def.name}\": it has room "
                    + $"for exactly {DailyQuestsOfLand}. A new one takes the place of another."));
        }
    }

    /// <summary>
    /// Refuses quests whose end isn't clear, and tasks that ask for nothing. The server looks for an objective without tasks, the client for
    /// the final one.
    /// </summary>
    private static void CheckQuests(ChartSet definitions, Problems problems)
    {
        foreach (var (id, quest) in AllQuests(definitions))
        {
            var def = definitions.Find(id)!;
            // The primary list has to come first, because the test of titles below leaves it out
            // with Skip(1). A missing list stays null here and is read as empty later.
            var lists = (quest["secondaryObjectiveLists"]?.AsArray() ?? []).Select(static side => side!["objectives"])
                .Prepend(quest["primaryObjectives"]).ToList();
            if (!lists.TrueForAll(static list => HasEnd(list?.AsArray() ?? [])))
                problems.Add(new Problem(def.source, def.line, $"\"{def.name}\" would end too early or never: its last objective needs "
                    + "isFinalObjective=\"true\" and no tasks, and all others need tasks."));
            // Distinct works inside each side quest, so one quest may repeat a title, but two may
            // not share one. Titles A, A, B in the first and B, C in the second leave A, B, B, C:
            // four titles of which three differ, and the quest is reported. A missing title
            // becomes empty text and clashes in the same way.
            var titles = lists.Skip(1).SelectMany(static side => (side?.AsArray() ?? []).Select(TitleOf).Distinct()).ToList();
            if (titles.Distinct().Count() < titles.Count)
                problems.Add(new Problem(def.source, def.line, $"Two side quests of \"{def.name}\" have the same title for an objective, or none. "
                    + "Players would lose what they have done if one of them is taken out: give each a title of its own."));
            // Targets reads a missing targetProgress as 1, so only a written value of 0 or less is
            // found.
            if (lists.SelectMany(static list => list?.AsArray() ?? []).SelectMany(Targets).Any(static target => (int)target! < 1))
                problems.Add(new Problem(def.source, def.line, $"A task of \"{def.name}\" has a targetProgress below 1: players could never do it."));
        }
    }

    /// <summary>
    /// Of three objectives, the first two must have tasks and no final mark, and the third must be
    /// marked as final and have no tasks. A single objective has to be such an end itself. An empty
    /// list passes, because All holds for no elements.
    /// </summary>
    private static bool HasEnd(JsonArray objectives) => objectives.Index().All(objective =>
    {
        bool isLast = objective.Index == objectives.Count - 1;
        bool isFinal = (bool?)objective.Item!["isFinalObjective"] == true, hasTasks = objective.Item["tasks"] is JsonArray { Count: > 0 };
        return isFinal == isLast && hasTasks != isLast;
    });

    /// <summary>
    /// Quests come in four kinds of component, all in the same chart. CheckQuests and Quests both
    /// go through here, so a further kind has to be added only once.
    /// </summary>
    private static IEnumerable<(string Id, JsonObject Component)> AllQuests(ChartSet definitions) =>
        definitions.Components<QuestDefComponent>("Quest").Concat(definitions.Components<TutorialQuestDefComponent>("Quest"))
            .Concat(definitions.Components<QueensQuestEventDefComponent>("Quest")).Concat(definitions.Components<SocialExpanseDefComponent>("Quest"));

    internal static void Write(string assets, string content, IEnumerable<BuiltFile> files, ChartSet definitions, Problems problems)
    {
        // Several files may carry the same scene. The first one counts, since ToDictionary would
        // throw on the second.
        var scenes = files.Where(file => file.scene.Length > 0).DistinctBy(file => file.scene).ToDictionary(file => file.scene);
        var finds = Finds(definitions);
        var uses = Uses(definitions);
        var levels = new JsonObject();
        // Walks the scenes and not the levels, because two levels can share a scene, as "island"
        // in NeededLevels shows, and the same residents would be reported twice.
        foreach (var scene in scenes.Values)
            CheckResidents(scene, problems);
        foreach (var (id, component) in definitions.Components<LevelDefComponent>(Levels))
        {
            // A level whose scene isn't among the built files gets no entry.
            if (scenes.TryGetValue((string?)component["_levelSceneName"] ?? "", out var scene))
                levels[id] = Describe(scene.places, uses, finds, LevelScripts.Of(scene, definitions));
        }
        // The three facts added below need scenes or asset files, so they can't come from the
        // definitions alone. The FactsOf that takes a folder finds them in the stored file.
        var facts = FactsOf(definitions);
        facts["levels"] = levels;
        facts["buildersYards"] = YardFile.Yards(assets, definitions, problems);
        facts["firstCoverings"] = HomeFile.FirstCoverings(assets, definitions);
        Write(content, facts);
    }

    /// <summary>The server tells residents apart by their numbers, so no two of a level can have the same one.</summary>
    private static void CheckResidents(BuiltFile scene, Problems problems)
    {
        // A group passes if it has one resident and a number from 0 to 99. Two residents with the
        // number 7 make one problem that names both, and a single one with 100 makes one, too.
        foreach (var same in scene.places.walks.GroupBy(static resident => resident.number)
            .Where(static same => same.Count() > 1 || same.Key is < 0 or > LastResident))
        {
            string names = string.Join(" and ", same.Select(static resident => resident.name));
            problems.Add(new Problem(scene.source, 0, $"{names} can't have the number {same.Key}: give a new resident one that nobody "
                + $"else has or had, up to {LastResident}. Players' friendships are stored by it."));
        }
    }

    internal static void Write(string folder, JsonObject facts, string name = Name)
    {
        string file = Path.Combine(folder, name), text = facts.ToJsonString();
        // An unchanged file isn't touched, so its time of writing stays the same, too.
        if (File.Exists(file) && File.ReadAllText(file) == text)
            return;
        Directory.CreateDirectory(folder);
        // The text goes into a neighbouring file first, which then takes the place of the old one.
        // If writing breaks off, the old file is still whole, and a reader doesn't meet half a
        // text.
        File.WriteAllText(file + ".new", text);
        File.Move(file + ".new", file, overwrite: true);
    }

    /// <summary>The facts of the built content, brought up to date after definitions have changed.</summary>
    internal static JsonObject FactsOf(ChartSet definitions, string content)
    {
        // Needs the file from an earlier Write: without it, ReadAllText throws.
        var facts = JsonNode.Parse(File.ReadAllText(Path.Combine(content, Name)))!.AsObject();
        // Names that the definitions alone don't give, such as levels, keep their stored value.
        // The clone is needed because each value still belongs to the object that the loop walks
        // through.
        foreach (var (name, value) in FactsOf(definitions))
            facts[name] = value?.DeepClone();
        var (uses, finds) = (Uses(definitions), Finds(definitions));
        // The things lie inside the levels, which come from scenes, but their finds, times and
        // ranges follow from definitions. So only these are worked out again, from what Write
        // stored in the thing.
        foreach (var thing in facts["levels"]!.AsObject().SelectMany(static level => level.Value!["things"]!.AsArray()))
            DescribeUse(thing!.AsObject(), uses, finds);
        return facts;
    }

    /// <summary>The facts that follow from the definitions alone, without scenes.</summary>
    private static JsonObject FactsOf(ChartSet definitions)
    {
        JsonObject colors = [], dyeAreas = [];
        foreach (var (id, component) in definitions.Components<ColorableDefComponent>(Items))
        {
            // Always writes four entries, whatever channelCount says: color1HSV comes from
            // color1HSVDefault, and so on up to 4. A channel without a default becomes null.
            colors[id] = new JsonObject(Enumerable.Range(1, 4)
                .Select(channel => KeyValuePair.Create($"color{channel}HSV", component[$"color{channel}HSVDefault"]?.DeepClone())));
            dyeAreas[id] = component["channelCount"]?.DeepClone();
        }
        var dyes = new JsonObject();
        foreach (var (id, component) in definitions.Components<ColorDefComponent>(Items))
            dyes[id] = component["color"]?.DeepClone();
        var looks = new JsonObject();
        foreach (var (id, component) in definitions.Components<ActorInfoDefComponent>(Items))
            looks[id] = component["serializedActorInfo"]?.DeepClone();

        var gestures = new JsonObject();
        foreach (var (id, component) in definitions.Components<AvatarActionDefComponent>(Items))
            gestures[id] = component["actorActionType"]?.DeepClone();

        // A blank part means that the creature wears nothing there. Nobody has to own it.
        var bodyParts = new JsonArray([.. definitions.Components<ActorBodyPartDefComponent>(Items)
            .Where(static part => (bool?)part.Component["blank"] != true).Select(static part => (JsonNode)part.Id)]);

        var lookParts = new JsonObject();
        foreach (var (id, component) in definitions.Components<ItemDefComponent>(Items))
        {
            // An item without itemType gives null, which matches none of the three, so the node is
            // surely there when it is cloned.
            if ((ItemType?)(int?)component["itemType"] is ItemType.BodyPart or ItemType.Decal or ItemType.Eye)
                lookParts[id] = component["itemType"]!.DeepClone();
        }

        var loot = new JsonObject();
        foreach (var (id, component) in definitions.Components<LootDefComponent>("Loot"))
            loot[id] = component.DeepClone();

        var variables = new JsonObject();
        foreach (var (id, component) in definitions.Components<UserVarDefComponent>(Items))
        {
            variables[id] = new JsonObject
            {
                ["type"] = component["type"]?.DeepClone(), ["clientMaySet"] = component["clientAllowedToSet"]?.DeepClone(),
                ["hasSeveralValues"] = component["allowMultiples"]?.DeepClone(), ["start"] = (int?)component["defaultValue"] ?? 0,
            };
        }

        // Each name here overwrites the stored one when a file is brought up to date, so facts
        // that need scenes mustn't be added here. Where two sequences are joined for one object,
        // as body parts with clothing, they can't share an id, because JsonObject refuses a key
        // that comes twice. Without the global value MAXDECALS, the limit becomes int.MaxValue,
        // which amounts to none.
        return new JsonObject
        {
            ["minigames"] = Minigames(definitions),
            ["parlors"] = new JsonObject(definitions.Components<ParlorDefComponent>(Levels)
                .Select(static parlor => KeyValuePair.Create(parlor.Id, (JsonNode?)parlor.Component.DeepClone()))),
            ["runes"] = new JsonObject(definitions.Components<RunesDataDefComponent>(Levels)
                .Select(static table => KeyValuePair.Create(table.Id, (JsonNode?)table.Component.DeepClone()))),
            ["codeBreakers"] = new JsonObject(definitions.Components<CodeBreakerDefComponent>(Levels)
                .Select(static game => KeyValuePair.Create(game.Id, (JsonNode?)game.Component.DeepClone()))),
            ["gamePrizes"] = new JsonObject(definitions.Components<MinigameRewardDefComponent>(Levels)
                .Concat(definitions.Components<MinigameRewardDefComponent>("BundleID"))
                .Select(static game => KeyValuePair.Create(game.Id, (JsonNode?)GamePrizes(game.Component)))),
            ["quickGames"] = new JsonObject(Games.SelectMany(definitions.Components<QuickGameDefComponent>)
                .Select(static game => KeyValuePair.Create(game.Id, (JsonNode?)game.Component.DeepClone()))),
            ["match3"] = Match3File.Games(definitions),
            ["looks"] = looks,
            ["gestures"] = gestures,
            ["colors"] = colors,
            ["dyeAreas"] = dyeAreas,
            ["dyes"] = dyes,
            ["bodyParts"] = bodyParts,
            ["lookPlaces"] = new JsonObject(definitions.Components<ActorBodyPartDefComponent>(Items)
                .Select(static part => KeyValuePair.Create(part.Id, part.Component["bodyPartNodeDefID"]?.DeepClone()))
                .Concat(definitions.Components<ActorClothingDefComponent>(Items)
                    .Select(static piece => KeyValuePair.Create(piece.Id, piece.Component["attachNodeGroupDefID"]?.DeepClone())))),
            ["wings"] = new JsonArray([.. definitions.Components<ActorBodyPartDefComponent>(Items)
                .Where(static part => (string?)part.Component["bodyPartNodeDefID"] == ActorBodyPartNodeDefDefines.WINGS
                    && (bool?)part.Component["blank"] != true).Select(static part => (JsonNode)part.Id)]),
            ["lookParts"] = lookParts,
            ["maxDecals"] = definitions.Components<GlobalDefComponent>("Global")
                .FirstOrDefault(value => value.Id == GlobalDefDefines.MAXDECALS).Component?["intValue"]?.DeepClone() ?? int.MaxValue,
            ["numbers"] = new JsonObject(definitions.Components<GlobalDefComponent>("Global")
                .Select(static value => KeyValuePair.Create(value.Id, value.Component["intValue"]?.DeepClone()))),
            ["variables"] = variables,
            ["loot"] = loot,
            ["things"] = Trade.Things(definitions),
            ["shops"] = Trade.Shops(definitions),
            ["levelDates"] = Trade.LevelDates(definitions),
            ["quests"] = Quests(definitions),
            ["riddles"] = Trade.Riddles(definitions),
            ["experienceLevels"] = ProgressFile.Levels(definitions),
            ["experience"] = ProgressFile.Experience(definitions),
            ["characters"] = new JsonArray([.. definitions.Components<ActorInfoDefComponent>("ActorNPC")
                .Select(static character => (JsonNode)character.Id)]),
            ["season"] = ProgressFile.Season(definitions),
            ["occasions"] = ProgressFile.Occasions(definitions),
            ["homes"] = HomeFile.Homes(definitions),
            ["furniture"] = HomeFile.Furniture(definitions),
            ["roomLights"] = new JsonArray([.. definitions.Components<SanctuaryLightDefComponent>(Items).Select(static light => (JsonNode)light.Id)]),
        };
    }

    /// <summary>The objectives of each quest, and how often their tasks must be done.</summary>
    internal static JsonObject Quests(ChartSet definitions)
    {
        var quests = new JsonObject();
        var periods = Trade.Periods(definitions, "Quest");
        var ends = definitions.Components<QuestPrizeDefComponent>("Quest").ToDictionary(static quest => quest.Id, static quest => quest.Component);
        string[] log = [.. definitions.Components<ListDefComponent>("List").Where(static list => list.Id == ListDefDefines.QUESTLOG)
            .SelectMany(static list => list.Component["list"]?["_defIDs"]?.AsArray() ?? []).Select(static quest => $"{quest}")];
        // A server that delivers definitions writes this, too, in the language of its machine. In Swedish, for example, -1 has another minus.
        string primary = RecievedQuestCommandMessage.PrimaryKey.ToString(CultureInfo.InvariantCulture);
        foreach (var (id, quest) in AllQuests(definitions))
        {
            var lists = new JsonObject { [primary] = Objectives(quest["primaryObjectives"]) };
            // The primary list is already in when the loop starts, so Count - 1 numbers the side
            // quests from 0: the first gets "0" while one list is there, the second "1" while
            // there are two.
            foreach (var side in quest["secondaryObjectiveLists"]?.AsArray() ?? [])
                lists[$"{lists.Count - 1}"] = Objectives(side!["objectives"]);
            // The next quest is the one that follows in the log. In a log of A, B and C, B gives
            // C. C gives empty text, and so does a quest that isn't in the log, because SkipWhile
            // then leaves nothing.
            var known = new JsonObject
            {
                ["lists"] = lists, ["prize"] = (string?)quest["allCompleteLootDefId"] ?? "", ["isInLog"] = log.Contains(id),
                ["next"] = log.SkipWhile(other => other != id).ElementAtOrDefault(1) ?? "",
            };
            if (ends.GetValueOrDefault(id) is { } end)
                known["end"] = new JsonObject { ["first"] = (string?)end["lootDefId"], ["again"] = (string?)end["againLootDefId"] ?? "" };
            if (quest["socialExpanseArea"] is { } area)
                known["land"] = QuestManager.SocialExpanseAreaToLevelDefId((SocialExpanseArea)(int)area);
            // Dates and introduction go together: a quest without a cachedUserVarDefId gets
            // neither, even if the chart has dates for it.
            if (quest["cachedUserVarDefId"] is { } variable)
                (known["when"], known["introduction"]) = (periods.GetValueOrDefault(id)?.DeepClone(), variable.DeepClone());
            // The summary is JSON inside a string, so it has to be parsed by itself. Only the
            // targetMax of each tally is kept, in the order of All.
            if ((string?)quest["summaryJson"] is { Length: > 0 } summary)
                known["finds"] = new JsonArray([.. FieldJson.Read<QuestSummary>(summary).All.Select(static tally => (JsonNode)tally.targetMax)]);
            quests[id] = known;
        }
        return quests;
    }

    /// <summary>
    /// "targets" and "tasks" both come from TasksOf in the same order, so an index means the same
    /// task in both. A task without a description therefore gets empty text instead of being left
    /// out.
    /// </summary>
    private static JsonArray Objectives(JsonNode? objectives) => new([.. (objectives?.AsArray() ?? []).Select(static objective => new JsonObject
    {
        ["name"] = TitleOf(objective), ["targets"] = Targets(objective),
        ["tasks"] = new JsonArray([.. TasksOf(objective).Select(static task => task!["localizedDescriptionDefID"]?.DeepClone() ?? "")]),
    })]);

    private static string TitleOf(JsonNode? objective) => (string?)objective!["localizedTitleDefID"] ?? "";

    /// <summary>
    /// A task that gives no targetProgress must be done once. CheckQuests reads targets through
    /// here, too, so the check and the file agree.
    /// </summary>
    private static JsonArray Targets(JsonNode? objective) =>
        new([.. TasksOf(objective).Select(static task => task!["targetProgress"]?.DeepClone() ?? 1)]);

    private static JsonArray TasksOf(JsonNode? objective) => objective!["tasks"]?.AsArray() ?? [];

    private static JsonArray Minigames(ChartSet definitions) =>
        new([.. definitions.Components<LevelDefComponent>(Levels)
            .Where(static level => (int?)level.Component["levelType"] == (int)ELevelType.MINIGAME).Select(static level => (JsonNode)level.Id)]);

    /// <summary>
    /// One array for each loot list, in their order. An entry without a list becomes an empty
    /// array, so the ones after it keep their positions.
    /// </summary>
    private static JsonArray GamePrizes(JsonObject rewards) => new([.. (rewards["lootLists"]?.AsArray() ?? [])
        .Select(static loot => loot!["list"]?["_defIDs"]?.DeepClone() ?? new JsonArray())]);

    /// <summary>The items that players can find, by the definition of the interaction that yields them.</summary>
    private static Dictionary<string, Harvest> Finds(ChartSet definitions)
    {
        var points = new Dictionary<string, Harvest>();
        foreach (var (id, point) in definitions.Components<HarvestPointDefComponent>("HarvestPoint"))
        {
            var items = point["craftableItemRefArray"]!["_defIDs"]!.AsArray();
            // Items, amounts and chances stand in parallel lists that are matched by index. Where
            // a list is missing or shorter, At gives 0: with three items and the chances 100 and
            // 50, the third gets the chance 0.
            var found = new JsonArray([.. items.Select((item, index) => (JsonNode)new JsonObject
            {
                ["item"] = (string?)item,
                ["least"] = At("minimumCraftableItemsPerHarvest", index),
                ["most"] = At("maximumCraftableItemsPerHarvest", index),
                ["chance"] = At("percentChance", index),
            })]);
            points[id] = new Harvest(found, (int)point["recoverySeconds"]!);

            int At(string list, int index) => point[list] is JsonArray numbers && index < numbers.Count ? (int)numbers[index]! : 0;
        }
        // Goes from harvest points to the interactions that name them. Interactions with the same
        // point share one Harvest, so DescribeUse has to clone its Finds before writing them into
        // a thing. An interaction that names no known point is left out.
        return definitions.Components<InteractableDefComponent>("Interactable")
            .Where(use => points.ContainsKey((string?)use.Component["harvestPointRef"] ?? ""))
            .ToDictionary(use => use.Id, use => points[(string)use.Component["harvestPointRef"]!]);
    }

    private static JsonObject Describe(LevelPlaces level, Dictionary<string, JsonObject> uses, Dictionary<string, Harvest> finds, string? script)
    {
        // The group of a thing comes from the level's script, whose actors are matched with the
        // things by uuid. A level without a script has no groups.
        var groups = script is null ? [] : QuestExportObject.FromJson(QuestExportObject.Unpack(script)).actors
            .Where(static actor => actor.groupUuid is { Length: > 0 }).ToDictionary(static actor => actor.uuid);
        // A JsonObject takes a key only once, so places without an id are dropped and the first of
        // several with the same id counts.
        var places = level.places.Where(place => place.id.Length > 0).DistinctBy(place => place.id)
            .Select(place => KeyValuePair.Create(place.id, (JsonNode?)Describe(place)));
        return new JsonObject
        {
            ["spawns"] = new JsonArray([.. level.spawns.Select(Describe)]),
            ["places"] = new JsonObject(places),
            ["residents"] = new JsonArray([.. level.walks.Select(Describe)]),
            ["things"] = new JsonArray([.. level.things.Select(thing => Describe(thing, uses, finds, groups.GetValueOrDefault(thing.id)))]),
            ["landmarks"] = new JsonArray([.. level.landmarks.Select(static landmark => (JsonNode)new JsonObject
            {
                ["id"] = landmark.id, ["position"] = Describe(landmark.position), ["range"] = landmark.range,
            })]),
            ["script"] = script,
        };
    }

    private static JsonNode Describe(LevelThing thing, Dictionary<string, JsonObject> uses, Dictionary<string, Harvest> finds,
        CompileNetworkObjectInfo? inGroup)
    {
        // DescribeUse reads "use", "item", "ownRange", "reach" and "isTakenInFlight" from here,
        // now and later from the stored file. Renaming or leaving out one of them breaks it there,
        // too.
        var described = new JsonObject
        {
            ["id"] = thing.id, ["type"] = thing.type, ["kind"] = thing.kind, ["position"] = Describe(thing.position),
            ["use"] = thing.use, ["item"] = thing.item, ["ownRange"] = thing.range, ["reach"] = thing.reach,
            ["isTakenInFlight"] = thing.takenInFlight,
        };
        if (inGroup is not null)
            (described["group"], described["groupCount"]) = (inGroup.groupUuid, int.Parse(inGroup.groupCount!, CultureInfo.InvariantCulture));
        DescribeUse(described, uses, finds);
        return described;
    }

    /// <summary>Writes into a thing what follows from the definition of its use.</summary>
    private static void DescribeUse(JsonObject thing, Dictionary<string, JsonObject> uses, Dictionary<string, Harvest> finds)
    {
        // The id must be a string, because a dictionary takes no null as key. It may be unknown,
        // though: then use is null and the fallbacks below apply.
        string id = (string)thing["use"]!;
        var use = uses.GetValueOrDefault(id);
        // A harvest comes first, then the thing's own item, of which exactly one is found with a
        // chance of 100. If there is neither, "finds" is null. These properties are assigned anew
        // on each run, so a thing can be described again.
        thing["finds"] = finds.GetValueOrDefault(id)?.Finds.DeepClone() ?? ((string)thing["item"]! is { Length: > 0 } item
            ? new JsonArray(new JsonObject { ["item"] = item, ["least"] = 1, ["most"] = 1, ["chance"] = 100 }) : null);
        thing["recovery"] = finds.GetValueOrDefault(id)?.RecoverySeconds ?? 0;
        // A thing taken in flight has its fixed time, even if its use has a timer. Without either
        // it takes 0 seconds.
        thing["seconds"] = (bool)thing["isTakenInFlight"]! ? FlightSeconds : (float?)use?["interactTimer"] ?? 0;
        // The range from the definition counts unless twice the thing's own range is larger, and
        // the reach is added on top. With 3 from the definition, an own range of 2 and a reach of
        // 0.5, that is max(3, 4) + 0.5 = 4.5.
        thing["range"] = Math.Max((float?)use?["serverAllowedInteractRange"] ?? 0, 2 * (float)thing["ownRange"]!) + (float)thing["reach"]!;
    }

    private static Dictionary<string, JsonObject> Uses(ChartSet definitions) =>
        definitions.Components<InteractableDefComponent>("Interactable").ToDictionary(static use => use.Id, static use => use.Component);

    private static JsonNode Describe(ArrivalPlace place) => Describe(place.position, place.rotation);

    internal static JsonNode Describe(Vector3 position, Quaternion rotation) => new JsonObject
    {
        ["position"] = Describe(position),
        ["rotation"] = new JsonObject { ["x"] = rotation.X, ["y"] = rotation.Y, ["z"] = rotation.Z, ["w"] = rotation.W },
    };

    /// <summary>
    /// A resident without a party or a destination has empty text in the scene, which becomes null
    /// here. "number" is what CheckResidents wants to be unique within a scene.
    /// </summary>
    private static JsonNode Describe(ResidentWalk walk) => new JsonObject
    {
        ["number"] = walk.number,
        ["name"] = walk.name,
        ["look"] = walk.look,
        ["round"] = new JsonArray([.. walk.points.Select(Describe)]),
        ["party"] = walk.party.Length > 0 ? walk.party : null,
        ["destination"] = walk.destination.Length > 0 ? walk.destination : null,
        ["goods"] = new JsonArray([.. walk.goods.Select(static thing => (JsonNode)thing)]),
    };

    private static JsonNode Describe(Vector3 point) => new JsonObject { ["x"] = point.X, ["y"] = point.Y, ["z"] = point.Z };
}
