/*
 * Adds to each yard's definition what its game's XML files say about recipes, level names and
 * boards, and reports where the two disagree. Yards makes one instance per yard, and Describe does
 * the work on a copy of the JSON. It first fills _goods from the station list, because the goal
 * check, the recipes and the boards look products up there through Find. Mistakes in goals,
 * products and carts go to problems and the work continues, while a missing file or required
 * element throws.
 */
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Xml.Linq;
using Tamsel.Engine;
using Product = BuildersFollyRules.Product;

namespace Tamsel.Builder;

/// <summary>What the server knows of the builders' yards: the goals, the boards, and what stations can make.</summary>
/// <param name="assets">The folder with the sources of the content.</param>
/// <param name="problems">Levels that can't be passed are reported here.</param>
internal sealed class YardFile(string assets, Problems problems)
{
    /// <summary>The points of a goal that names none.</summary>
    private static readonly int _usualPoints = new BuildersFollyLevel_Scriptable.BuildersFollyGoal().goalPoints;

    /// <summary>
    /// Maps the resolved path of a product to its place: the index within its station's list, then
    /// the index of the station. It belongs to one yard, since station numbers mean nothing in
    /// another.
    /// </summary>
    private readonly Dictionary<string, Product> _goods = [];

    internal static JsonObject Yards(string assets, ChartSet definitions, Problems problems)
    {
        var yards = new JsonObject();
        // The clone is needed because Describe writes into it, and because a JsonNode that already
        // has a parent can't be put into another object.
        foreach (var (id, component) in definitions.Components<BuildersFollyDefComponent>(WorldFile.Levels))
            yards[id] = new YardFile(assets, problems).Describe((JsonObject)component.DeepClone(), definitions.Find(id)!);
        return yards;
    }

    private JsonObject Describe(JsonObject yard, ChartDefRow def)
    {
        string file = (string?)yard["game"] ?? "";
        // A yard that names no game goes out as it was defined, without recipes, names or boards.
        if (file.Length == 0)
            return yard;
        var game = Read(file);
        // The list keeps the order of the file, as a station's index here is the number that goals
        // use for it.
        var stations = game.Element("stationData")!.Elements()
            .Select(static station => (Kind: Text(station, "stationType"), Products: List(station, "resources"))).ToList();
        for (int i = 0; i < stations.Count; i++)
        {
            // If several stations list a product, TryAdd keeps the first. With the game
            // "a/b/game", "./wood" becomes "a/b/wood"; other paths stay as they are.
            for (int k = 0; k < stations[i].Products.Length; k++)
                _goods.TryAdd(Resolve(stations[i].Products[k], file), new Product(k, i, 0));
        }
        var paid = FieldJson.Read<BuildersFollyDefComponent>(yard.ToJsonString());
        CheckGoals(List(game, "furnitureLevels"), paid.levelGoals, "levelGoals", file, def);
        CheckGoals(List(game, "expertLevels"), paid.expertLevelGoals, "expertLevelGoals", file, def);
        // Serializing runs the lazy query here, so products that Recipe can't find are reported at
        // this point.
        yard["crafts"] = JsonSerializer.SerializeToNode(stations.Select(station =>
            new BuildersFollyCraft(station.Kind, [.. station.Products.Select(product => Recipe(Resolve(product, file)))])));
        // Names and boards come from the same lists in the same order, so index i means the same
        // level in both.
        yard["levelNames"] = JsonSerializer.SerializeToNode(List(game, "furnitureLevels"));
        yard["expertLevelNames"] = JsonSerializer.SerializeToNode(List(game, "expertLevels"));
        yard["boards"] = Boards(game, "furnitureLevels", file);
        yard["expertBoards"] = Boards(game, "expertLevels", file);
        return yard;
    }

    /// <summary>
    /// Players see the goals of the levels, but the server gives points for those of the definition. If these differ, players do what they are asked
    /// for, and don't pass the level.
    /// </summary>
    private void CheckGoals(string[] levels, List<BuildersFollyLevelGoals> paid, string list, string file, ChartDefRow def)
    {
        // Only surplus entries are caught here. A missing one counts as empty text in the loop
        // below, and so differs as soon as its level has goals.
        if (paid.Count > levels.Length)
            problems.Add(new Problem(def.source, def.line, $"\"{def.name}\" has {paid.Count} {list} for {levels.Length} levels."));
        for (int i = 0; i < levels.Length; i++)
        {
            string shown = GoalsIn(Resolve(levels[i], file));
            // This must have exactly the format of GoalsIn, since the two are compared as text:
            // station, resource, dye, points, as in "1 0 2 50 | 0 3 0 100". The order of the goals
            // counts too.
            string known = string.Join(" | ", (paid.ElementAtOrDefault(i)?.goals ?? [])
                .Select(static goal => $"{goal.stationIndex} {goal.resourceIndex} {goal.dyeIndex} {goal.goalPoints}"));
            if (shown != known)
            {
                problems.Add(new Problem(def.source, def.line, $"\"{def.name}\" would give no points for what {levels[i]} asks for: "
                    + $"number {i + 1} of its {list} must be <BuildersFollyLevelGoals goals=\"{shown}\" />."));
            }
        }
    }

    /// <summary>The goals of a level, written as in the definition.</summary>
    private string GoalsIn(string level) => string.Join(" | ", (Read(level).Element("goals")?.Elements() ?? []).Select(goal =>
    {
        var product = Find(Text(goal, "goalResource"), level);
        // A missing or unknown color becomes 0.
        int color = Enum.TryParse(Text(goal, "dyeColor"), out BuildersFollyResource.EResourceColor dyed) ? (int)dyed : 0;
        return $"{product.Station} {product.Resource} {color} {Number(goal, "goalPoints", _usualPoints)}";
    }));

    /// <summary>The place of a product in the lists of the stations.</summary>
    /// <param name="file">The file that names the product.</param>
    private Product Find(string product, string file)
    {
        // On a miss the problem is reported and the default value of Product is returned.
        if (!_goods.TryGetValue(Resolve(product, file), out var found))
            problems.Add(new Problem(file + ".xml", 0, $"No station has \"{product}\": name it in the game's stationData, among the resources."));
        return found;
    }

    private BuildersFollyRecipe Recipe(string product)
    {
        var good = Read(product);
        // Inputs are resolved from the product's own file. The option counts from 1 in the XML and
        // from 0 in the recipe, so 3 becomes 2, and a missing one 0. Only the exact text "false"
        // rules out dyeing.
        return new BuildersFollyRecipe([.. List(good, "input").Select(input => Find(input, product))],
            Math.Max(0, Number(good, "resourceOption", 1) - 1), Text(good, "canBeDyed") != "false");
    }

    private JsonNode? Boards(XElement game, string list, string file) =>
        JsonSerializer.SerializeToNode(List(game, list).Select(level => Board(Resolve(level, file))));

    private BuildersFollyBoard Board(string file)
    {
        var level = Read(file);
        // Rows are indexed by z and columns by x. Unlike Number, int.Parse throws on anything that
        // isn't a number.
        int[][] rows =
            [.. level.Element("rowsInfo_CenterGrid")!.Elements().Select(static row => List(row, "columnsInfo").Select(int.Parse).ToArray())];
        // Collects the cells with one of the given types, row by row: a match in the third column
        // of the second row gives x 2, z 1.
        List<BuildersFollyCell> Where(params BuildersFollyData.ETileTypes[] types) =>
            [.. rows.SelectMany((row, z) => row.Select((type, x) => (type, new BuildersFollyCell(x, z))))
                .Where(tile => types.Contains((BuildersFollyData.ETileTypes)tile.type)).Select(static tile => tile.Item2)];
        var carts = Where(BuildersFollyData.ETileTypes.FixedDeliver);
        if (carts.Count == 0)
            problems.Add(new Problem(file + ".xml", 0, $"The board has no cart, so nothing can be delivered: put a "
                + $"{(int)BuildersFollyData.ETileTypes.FixedDeliver} into rowsInfo_CenterGrid."));
        // The first row sets the width, so the grid needs at least one. A station kind is left out
        // only if its number is 0; a missing number reads as -1 and keeps it.
        return new BuildersFollyBoard(rows[0].Length, rows.Length,
            Where(BuildersFollyData.ETileTypes.FixedBlock1, BuildersFollyData.ETileTypes.FixedBlock2, BuildersFollyData.ETileTypes.FixedBlock3),
            carts,
            [.. level.Element("resourceInfos")!.Elements().Select(pile => new BuildersFollyPile(
                new BuildersFollyCell(Number(pile, "gridXspot"), Number(pile, "gridZspot")),
                Find(Text(pile, "resource"), file), Number(pile, "startAmount")))],
            [.. new[] { "Cut", "Sew", "Build", "Kiln", "Dye" }.Where(kind => Number(level, $"numberOf{kind}Stations", -1) != 0)]);
    }

    private XElement Read(string file) => XElement.Load(Path.Combine(assets, file + ".xml"));

    /// <summary>The path below "assets". Files can refer to others beside them.</summary>
    private static string Resolve(string path, string from) =>
        path.StartsWith("./", StringComparison.Ordinal) ? from[..(from.LastIndexOf('/') + 1)] + path[2..] : path;

    private static string Text(XElement element, string name) => (string?)element.Attribute(name) ?? "";

    /// <summary>
    /// Leading underscores are dropped, so "_3" reads as 3. Missing or unreadable text gives the
    /// value of missing.
    /// </summary>
    private static int Number(XElement element, string name, int missing = 0) =>
        int.TryParse(Text(element, name).TrimStart('_'), out int number) ? number : missing;

    private static string[] List(XElement element, string name) => Text(element, name).Split(' ', StringSplitOptions.RemoveEmptyEntries);
}
