using System.Text.Json.Nodes;
using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>All definitions of the game. The game also looks them up by id alone, so two definitions must never share one.</summary>
internal sealed class ChartSet
{
    internal const string ScenePrefix = "scene:";

    private const string TextChart = "Localization";

    private readonly Dictionary<string, (ChartDefRow Row, string Chart)> _byId = [];

    /// <summary>The components of each chart that was asked for, by the names of their classes.</summary>
    private readonly Dictionary<string, ILookup<string, (string Id, JsonObject Component)>> _components = [];

    internal ChartSet(IEnumerable<BuiltFile> files, string cache)
        : this(files.Select(file => FieldJson.Read<ChartFile>(File.ReadAllText(Path.Combine(cache, file.media[0])))))
    {
    }

    internal ChartSet(IEnumerable<ChartFile> files)
    {
        Files = [.. files];
        foreach (var chart in Files)
        {
            foreach (var def in chart.defs)
                _byId.TryAdd(def.id, (def, def.chart));
        }
    }

    internal List<ChartFile> Files { get; }

    internal ChartDefRow? Find(string id) => _byId.GetValueOrDefault(id).Row;

    /// <summary>
    /// The components of a class and of those that derive from it, as the game finds them, with the ids of their definitions. Callers must not
    /// change them.
    /// </summary>
    internal IEnumerable<(string Id, JsonObject Component)> Components<T>(string chart) where T : DefComponent =>
        ComponentsOf(typeof(T), ChartClasses.ByName[chart].FullName!);

    /// <param name="chart">The full name of the chart's class.</param>
    private IEnumerable<(string Id, JsonObject Component)> ComponentsOf(Type type, string chart)
    {
        if (!_components.TryGetValue(chart, out var found))
            _components[chart] = found = ReadComponents(chart);
        return found.Where(known => known.Key == type.Name || TypeRegistry.Find(known.Key)?.IsSubclassOf(type) == true)
            .SelectMany(static known => known);
    }

    private ILookup<string, (string Id, JsonObject Component)> ReadComponents(string chart) => Files.SelectMany(file => file.defs)
        // Some definitions only have columns.
        .Where(def => def.chart == chart && def.data.Contains("\"{"))
        // A row holds the id, the name, and JSON in quotes. Quotes inside the JSON are written as backticks.
        .SelectMany(def => JsonNode.Parse(def.data[(def.data.IndexOf("\"{", StringComparison.Ordinal) + 1)..(def.data.LastIndexOf('}') + 1)]
            .Replace('`', '"'))!["components"]!.AsArray().Select(component => (def.id, component)))
        .ToLookup(found => (string)found.component!["componentClass"]!, found => (found.id, found.component!["componentJSON"]!.AsObject()));

    /// <param name="names">Definitions that scenes, windows and other files name.</param>
    /// <param name="code">Ids that the game's code names.</param>
    /// <param name="isComplete">
    /// False if a faulty file was left out. Then definitions that seem to be missing may stand there, and only the file's own mistakes are
    /// reported.
    /// </param>
    internal void Check(IEnumerable<BuiltName> names, IEnumerable<CodeId> code, Problems problems, bool isComplete = true)
    {
        foreach (var chart in Files)
        {
            foreach (var def in chart.defs)
            {
                var first = _byId[def.id].Row;
                if (first != def)
                    problems.Add(new Problem(def.source, def.line,
                        $"The id {def.id} is taken by \"{first.name}\" in {PlaceOf(first)}. Free ones begin at {NextFreeId()}."));
                if (def.missingLanguages.Contains("en"))
                    problems.Add(new Problem(def.source, def.line, $"The text {Name(def)} has no English: give it en=\"…\"."));
                else if (def.missingLanguages.Count > 0)
                    problems.Add(new Problem(def.source, def.line,
                        $"The text {Name(def)} shows nothing in {string.Join(", ", def.missingLanguages)}.", IsWarning: true));
                foreach (var reference in isComplete ? def.references : [])
                {
                    if ((Missing(reference.chart, reference.id) ?? Lacking(reference.id, reference.needs)) is { } message)
                        problems.Add(new Problem(def.source, reference.line, $"In \"{def.name}\": {message}", Named: reference.id));
                    else if (OtherTemplate(reference) is { } warning)
                        problems.Add(new Problem(def.source, reference.line, $"In \"{def.name}\": {warning}", IsWarning: true));
                }
            }
        }
        if (!isComplete)
            return;
        foreach (var name in names)
        {
            if ((Missing(name.chart, name.id) ?? Lacking(name.id, name.needs)) is { } message)
                problems.Add(new Problem(name.source, name.line, message));
        }
        foreach (var use in code)
        {
            if (use.IsLookUp && Missing(use.Chart, use.Id) is { } message)
                problems.Add(new Problem("", 0, $"{use.Place}: {message}"));
        }
    }

    /// <summary>Checks the bundles and scenes that definitions name. A definition can also name a folder of bundles.</summary>
    internal void CheckAssets(IReadOnlyList<string> bundles, IEnumerable<string> scenes, Problems problems)
    {
        var known = bundles.Select(Normal).ToList();
        var places = bundles.Concat(bundles.Select(static id => ContentIndex.FolderOf(id).TrimEnd('/'))).ToList();
        var names = scenes.ToHashSet();
        foreach (var def in Files.SelectMany(file => file.defs))
        {
            foreach (string asset in def.assets)
            {
                if (asset.StartsWith(ScenePrefix, StringComparison.Ordinal) ? names.Contains(asset[ScenePrefix.Length..])
                    : known.Exists(id => id.StartsWith(Normal(asset), StringComparison.Ordinal)))
                    continue;
                string message = asset.StartsWith(ScenePrefix, StringComparison.Ordinal)
                    ? $"There is no scene \"{asset[ScenePrefix.Length..]}\".{Hints.For(asset[ScenePrefix.Length..], names)}"
                    : $"There is no bundle \"{asset}\".{Hints.For(asset, places)} "
                        + "Name its folder under \"bundles\" in project.xml if the game loads it by id.";
                problems.Add(new Problem(def.source, def.line, message, IsWarning: true));
            }
        }

        static string Normal(string id) => id.Trim('/').Replace('_', '/').ToLowerInvariant() + "/";
    }

    private bool Has(string chart, string id) => _byId.TryGetValue(id, out var found)
        && (!ChartClasses.ByName.TryGetValue(chart, out var type) || found.Chart == type.FullName);

    /// <summary>The error message for a definition that does not exist. Null if it exists.</summary>
    /// <param name="chart">Empty if definitions of all charts are allowed.</param>
    private string? Missing(string chart, string id)
    {
        if (chart == TextChart)
            return Has(chart, id) || Has("SystemLocalization", id) ? null
                : $"There is no text {id}: write <Text id=\"{id}\" en=\"…\" /> in a chart \"{TextChart}\".";
        if (Has(chart, id))
            return null;
        return _byId.TryGetValue(id, out var other)
            ? $"There is no definition {id} in chart \"{chart}\": "
                + $"{id} is \"{other.Row.name}\" of {other.Chart} ({PlaceOf(other.Row)})."
            : $"There is no definition {id} in {(chart.Length == 0 ? "any chart" : $"chart \"{chart}\"")}: write it, or name another one.";
    }

    /// <summary>The error message for a definition without a component that it must have. Null if it has it.</summary>
    private string? Lacking(string id, string component) => component.Length == 0 || TypeRegistry.Find(component) is not { } type
        || !_byId.TryGetValue(id, out var found) || ComponentsOf(type, found.Chart).Any(known => known.Id == id) ? null
        : $"\"{found.Row.name}\" ({PlaceOf(found.Row)}) has no {component}, so the server doesn't know it here.";

    /// <summary>The warning for a definition that wasn't made from one of the right templates. Null if it was.</summary>
    private string? OtherTemplate(ChartReference reference) => reference.templates.Count == 0 || Find(reference.id) is not { } found
        || reference.templates.Contains(found.template) ? null
        : $"\"{found.name}\" is made from \"{found.template}\", but {string.Join(" or ", reference.templates)} is asked for.";

    /// <summary>The file and the line, or the id if the definition comes from a database.</summary>
    private static string PlaceOf(ChartDefRow def) => def.line > 0 ? $"{def.source}:{def.line}" : def.source;

    private static string Name(ChartDefRow def) => def.name.Length == 0 || def.name == def.id ? def.id : $"{def.name} ({def.id})";

    private int NextFreeId() =>
        _byId.Keys.Select(id => id.Length <= DefinitionKind.LongestId && int.TryParse(id, out int number) ? number : 0).Max() + 1;
}
