using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>All defs of the game. They are found by id across charts, so no two may share one.</summary>
internal sealed class ChartSet
{
    internal const string ScenePrefix = "scene:";

    private readonly Dictionary<string, (ChartDefRow Row, string Chart)> _byId = [];

    internal ChartSet(IEnumerable<BuiltFile> files, string cache)
    {
        Files = [.. files.Select(file => FieldJson.Read<ChartFile>(File.ReadAllText(Path.Combine(cache, file.media[0]))))];
        foreach (var chart in Files)
        {
            foreach (var def in chart.defs)
                _byId.TryAdd(def.id, (def, def.chart));
        }
    }

    internal List<ChartFile> Files { get; }

    /// <param name="texts">Texts that scenes, windows and other files show.</param>
    /// <param name="code">Ids that the game's code names.</param>
    internal void Check(IEnumerable<BuiltText> texts, IEnumerable<CodeId> code, Problems problems)
    {
        foreach (var chart in Files)
        {
            foreach (var def in chart.defs)
            {
                var first = _byId[def.id].Row;
                if (first != def)
                    problems.Add(new Problem(def.source, def.line, $"The id {def.id} is taken by \"{first.name}\" in {first.source}:{first.line}. Free ones begin at {Free()}."));
                if (def.isIncomplete)
                    problems.Add(new Problem(def.source, def.line, $"The text {def.id} has no English: give it en=\"…\"."));
                foreach (var reference in def.references)
                    Check(reference, def, problems);
            }
        }
        foreach (var text in texts)
        {
            if (!IsText(text.id))
                problems.Add(new Problem(text.source, text.line, MissingText(text.id)));
        }
        foreach (var use in code)
        {
            if (!(use.Chart is null ? _byId.ContainsKey(use.Id) : use.Chart == "Localization" ? IsText(use.Id) : Has(use.Chart, use.Id)))
                problems.Add(new Problem("", 0, $"{use.Place}: {(use.Chart == "Localization" ? MissingText(use.Id) : MissingDef(use.Chart, use.Id))}"));
        }
    }

    /// <summary>A def can name the folder of its bundles too.</summary>
    internal void CheckAssets(ArchivePlan plan, IEnumerable<string> scenes, Problems problems)
    {
        var known = plan.Bundles.Select(bundle => Normal(bundle.Id)).ToList();
        var names = scenes.ToHashSet();
        foreach (var def in Files.SelectMany(file => file.defs))
        {
            foreach (string asset in def.assets)
            {
                if (asset.StartsWith(ScenePrefix, StringComparison.Ordinal) ? names.Contains(asset[ScenePrefix.Length..]) : known.Exists(id => id.StartsWith(Normal(asset), StringComparison.Ordinal)))
                    continue;
                string message = asset.StartsWith(ScenePrefix, StringComparison.Ordinal)
                    ? $"There is no scene \"{asset[ScenePrefix.Length..]}\".{Hints.For(asset[ScenePrefix.Length..], names)}"
                    : $"There is no bundle \"{asset}\".{Hints.For(asset, plan.Bundles.Select(bundle => bundle.Id))} Name its folder under \"bundles\" in project.xml if the game loads it by id.";
                problems.Add(new Problem(def.source, def.line, message, IsWarning: true));
            }
        }

        static string Normal(string id) => id.Trim('/').Replace('_', '/').ToLowerInvariant() + "/";
    }

    private void Check(ChartReference reference, ChartDefRow def, Problems problems)
    {
        if (!Has(reference.chart, reference.id))
            problems.Add(new Problem(def.source, reference.line, $"\"{def.name}\" names {MissingDef(reference.chart, reference.id)}"));
    }

    private bool Has(string chart, string id) => _byId.TryGetValue(id, out var found)
        && (!ChartClasses.ByName.TryGetValue(chart, out var type) || found.Chart == type.FullName);

    private bool IsText(string id) => Has("Localization", id) || Has("SystemLocalization", id);

    private static string MissingText(string id) => $"There is no text {id}: write <Text id=\"{id}\" en=\"…\" /> in a chart \"Localization\".";

    private string MissingDef(string? chart, string id) => _byId.TryGetValue(id, out var other)
        ? $"the def {id} of chart \"{chart}\", but {id} is \"{other.Row.name}\" of {other.Chart} ({other.Row.source}:{other.Row.line})."
        : $"the def {id}, which {(chart is null ? "no chart" : $"chart \"{chart}\"")} has not: write it, or name another one.";

    private int Free() => _byId.Keys.Select(id => id.Length <= DefinitionKind.LongestId && int.TryParse(id, out int number) ? number : 0).Max() + 1;
}
