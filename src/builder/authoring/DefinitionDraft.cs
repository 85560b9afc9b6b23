using System.Text.Json.Nodes;
using Microsoft.Data.Sqlite;
using Tamsel.Engine;
using Tamsel.Protocol;

namespace Tamsel.Builder;

/// <summary>
/// The built definitions with the changes of authors. Changes that the game can't use, such as a price in a currency that is gone, are left out.
/// So one of them never costs the others.
/// </summary>
internal sealed class DefinitionDraft
{
    private const string NoValue = "-1";

    private readonly string _content;

    internal DefinitionDraft(string content, IEnumerable<AuthoredDefinition> changes)
    {
        _content = content;
        List<AuthoredDefinition> usable = [.. changes];
        List<Problem> faults = [];
        var mistakes = new Problems();
        while (FindFaults(usable, mistakes) is { Count: > 0 } found)
        {
            faults.AddRange(found);
            usable.RemoveAll(change => found.Exists(fault => fault.File == change.Id));
            mistakes = new Problems();
        }
        Problems = [.. faults.Select(static fault => new DefinitionProblem(fault.File, fault.Message, IsLeftOut: true)).Distinct(),
            .. Errors(mistakes).Select(static mistake => new DefinitionProblem(mistake.File, mistake.Message, IsLeftOut: false))];
    }

    internal ChartSet Definitions { get; private set; } = new([]);

    /// <summary>What the server must know of the content.</summary>
    internal JsonObject Facts { get; private set; } = [];

    internal IReadOnlyList<DefinitionProblem> Problems { get; }

    private static IEnumerable<Problem> Errors(Problems problems) => problems.Sorted.Where(static problem => !problem.IsWarning);

    /// <param name="mistakes">Gets what breaks the rules for good content, but not the game.</param>
    /// <returns>Why the game can't use some of the changes, each time with the id of the change.</returns>
    private List<Problem> FindFaults(List<AuthoredDefinition> changes, Problems mistakes)
    {
        try
        {
            return Read(changes, mistakes);
        }
        // No change is at fault if the built content can't be read.
        catch (Exception problem) when (changes.Count > 0 && problem is not (IOException or UnauthorizedAccessException or SqliteException))
        {
            var change = FindUnreadable(changes);
            return [new Problem(change.Id, 0, $"The server can't read \"{change.Name}\" ({change.Id}): {problem.Message}")];
        }
    }

    /// <summary>Finds a change with which reading fails, although it works with all changes before it.</summary>
    private AuthoredDefinition FindUnreadable(List<AuthoredDefinition> changes)
    {
        int good = 0, bad = changes.Count;
        while (bad - good > 1)
        {
            int middle = (good + bad) / 2;
            try
            {
                Read(changes[..middle], new Problems());
                good = middle;
            }
            catch (Exception)
            {
                bad = middle;
            }
        }
        return changes[bad - 1];
    }

    private List<Problem> Read(List<AuthoredDefinition> changes, Problems mistakes)
    {
        var faults = new Problems();
        Apply(changes, faults, mistakes);
        var ids = changes.Select(static change => change.Id).ToHashSet();
        if (changes.Count > 0)
        {
            FindReferences(ids);
            Definitions.Check([], [], faults);
            NeededLevels.Check(Definitions, faults);
            CheckRemovals([.. changes.Where(static change => change.IsRemoved)], faults);
            CheckAssets(faults);
        }
        // If a definition names what a change has removed, the removal is at fault, and one such place is enough to say so.
        var removed = changes.Where(static change => change.IsRemoved).Select(static change => change.Id).ToHashSet();
        var errors = Errors(faults).ToLookup(fault => ids.Contains(fault.File) && !removed.Contains(fault.Named));
        List<Problem> found = [.. errors[true], .. errors[false].Where(fault => ids.Contains(fault.Named))
            .DistinctBy(static fault => fault.Named).Select(static fault => fault with { File = fault.Named })];
        if (found.Count == 0)
        {
            WorldFile.Check(Definitions, mistakes);
            Facts = WorldFile.FactsOf(Definitions, _content);
        }
        return found;
    }

    /// <summary>Finds what the built definitions refer to. The builder has checked the files that they name.</summary>
    private void FindReferences(HashSet<string> changed)
    {
        foreach (var def in Definitions.Files.SelectMany(static file => file.defs).Where(def => !changed.Contains(def.id)))
        {
            if (DefinitionFiles.CellsOf(def)[2] is not { Length: > 0 } json)
                continue;
            foreach (var component in DefinitionText.Read(json).Components)
                ChartReferences.Find(component, def, static _ => { });
            def.assets.Clear();
        }
    }

    /// <summary>Clients would show nothing for a missing bundle, and nobody could enter a level without its scene.</summary>
    private void CheckAssets(Problems faults)
    {
        var missing = new Problems();
        var bundles = BundleList.Read(_content).bundles;
        Definitions.CheckAssets([.. bundles.Select(static bundle => bundle.id)],
            Packer.ScenesInBaseSet(_content).Concat(bundles.SelectMany(static bundle => bundle.scenes)), missing);
        foreach (var problem in missing.Sorted)
            faults.Add(problem with { IsWarning = false });
    }

    /// <summary>Nothing may still refer to what was deleted.</summary>
    private void CheckRemovals(AuthoredDefinition[] removals, Problems faults)
    {
        foreach (var removal in removals)
            FindLists(removal, faults);
        if (removals.Length > 0)
            FindUses(removals, faults);
    }

    /// <summary>Lists of mixed definitions, such as the shelves of shops, don't say to which chart their ids belong.</summary>
    private void FindLists(AuthoredDefinition removal, Problems faults)
    {
        // Rows have backticks in place of double quotes.
        string id = $"`{removal.Id}`";
        foreach (var def in Definitions.Files.SelectMany(static file => file.defs)
            .Where(def => def.data.Contains(id) && !def.references.Exists(reference => reference.id == removal.Id)))
            faults.Add(new Problem(removal.Id, 0, $"\"{def.name}\" still names \"{removal.Name}\" ({removal.Id}), which was deleted."));
    }

    /// <summary>Scenes, windows, layouts and the program's code name definitions, too.</summary>
    private void FindUses(AuthoredDefinition[] removals, Problems faults)
    {
        var uses = new DefinitionUses(_content);
        foreach (var removal in removals)
        {
            if (uses.Of(removal.Id) is { Length: > 0 } places)
            {
                string named = string.Join(", ", places);
                faults.Add(new Problem(removal.Id, 0, $"\"{removal.Name}\" ({removal.Id}) was deleted, but is still named in {named}."));
            }
        }
    }

    private void Apply(List<AuthoredDefinition> changes, Problems faults, Problems mistakes)
    {
        var charts = DefinitionFiles.ReadCharts(_content).ToList();
        foreach (var change in changes)
        {
            if (charts.Find(chart => chart.Name == change.Chart) is { File: { } file } chart)
                Apply(change, file, chart.Type, faults, mistakes);
            else
                faults.Add(new Problem(change.Id, 0, $"There is no chart \"{change.Chart}\" any more."));
        }
        Definitions = new ChartSet(charts.Select(static chart => chart.File));
    }

    private static void Apply(AuthoredDefinition change, ChartFile file, Type chart, Problems faults, Problems mistakes)
    {
        int at = file.defs.FindIndex(def => def.id == change.Id);
        var built = at < 0 ? null : file.defs[at];
        if (change.IsRemoved)
        {
            if (built is not null)
                file.defs.RemoveAt(at);
            return;
        }
        var row = new ChartDefRow { id = change.Id, name = change.Name, chart = chart.FullName!, source = change.Id };
        var cells = built is null ? null : DefinitionFiles.CellsOf(built);
        string json = "";
        if (change.Data.Length > 0)
        {
            try
            {
                var (template, components) = DefinitionText.ForGame(change.Data, cells?[2] ?? "", built is null);
                if (components.CountBy(static component => component.GetType()).FirstOrDefault(static same => same.Value > 1).Key is { } twice)
                    throw new FormatException($"It has two components \"{twice.Name}\": take one out.");
                row.template = template;
                json = DefJson.Write(template, components).Replace("`", @"\u0060");
                components.ForEach(component => ChartReferences.Find(component, row, static _ => { }));
                foreach (string mistake in components.OfType<LocalizationDefComponent>().SelectMany(LanguageReader.FindWrongValues))
                    mistakes.Add(new Problem(change.Id, 0, $"\"{change.Name}\" ({change.Id}): {mistake}"));
            }
            catch (Exception problem)
            {
                faults.Add(new Problem(change.Id, 0, $"\"{change.Name}\" ({change.Id}): {problem.Message}"));
                return;
            }
        }
        row.data = ChartRow.Write([row.id, row.name, json, .. ChartClasses.ColumnsOf(chart)
            .Select((column, i) => change.Columns[column.name]?.ToString() ?? cells?[i + 3] ?? NoValue)]);
        if (built is null)
            file.defs.Add(row);
        else
            file.defs[at] = row;
    }
}
