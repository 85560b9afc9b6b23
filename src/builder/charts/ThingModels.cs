using System.Xml.Linq;

namespace Tamsel.Builder;

/// <summary>Checks the models of clothes and furniture. Most authors begin with one of these, and copy another one for it.</summary>
internal static class ThingModels
{
    /// <summary>The game shows the file of this name in the folder of the thing.</summary>
    private const string Model = "Model";

    /// <summary>Warns of things that nobody would see, and of those whose models have more or fewer areas to dye than they say.</summary>
    /// <param name="assets">The folder with the sources of the content.</param>
    /// <param name="files">All files of the content but definitions.</param>
    /// <param name="definitions">The things.</param>
    /// <param name="problems">Gets the warnings.</param>
    internal static void Check(string assets, IReadOnlyCollection<BuiltFile> files, ChartSet definitions, Problems problems)
    {
        var shown = definitions.Components<ActorClothingGetModelDefComponent>(WorldFile.Items)
            .Concat(definitions.Components<SanctuaryItemGetModelDefComponent>(WorldFile.Items)).Select(static thing => thing.Id).ToHashSet();
        var areas = definitions.Components<ColorableDefComponent>(WorldFile.Items)
            .ToDictionary(static thing => thing.Id, static thing => (int?)thing.Component["channelCount"] ?? 0);
        foreach (var (id, named) in definitions.Components<BundleIDDefComponent>(WorldFile.Items).Where(thing => shown.Contains(thing.Id)))
        {
            string path = $"{named["bundle"]?["bundlePath"]}", folder = path + '/';
            var parts = files.Where(file => file.path == path || file.path.StartsWith(folder, StringComparison.Ordinal)).ToList();
            // If there is nothing at all, the check of all bundles reports it.
            if (parts.Count == 0)
                continue;
            var def = definitions.Find(id)!;
            if (!parts.Exists(file => file.path.StartsWith(folder + Model, StringComparison.OrdinalIgnoreCase)))
            {
                problems.Add(new Problem(def.source, def.line, $"\"{def.name}\" would be invisible: the game looks for \"{Model}.model\" in a folder "
                    + $"\"{path}\", and there is none.", IsWarning: true));
                continue;
            }
            int dyed = areas.GetValueOrDefault(id), painted = parts.SelectMany(static file => file.inputs).Select(static input => input.source)
                .Where(static source => source.EndsWith(".model", StringComparison.Ordinal)).Distinct()
                .Select(source => Path.Combine(assets, source)).Where(File.Exists).Select(HighestChannel).DefaultIfEmpty().Max();
            if (dyed != painted)
            {
                problems.Add(new Problem(def.source, def.line, $"Players can dye {dyed} areas of \"{def.name}\", but its model has {painted}: "
                    + $"its ColorableDefComponent needs channelCount=\"{painted}\", and a first colour for each.", IsWarning: true));
            }
        }
    }

    private static int HighestChannel(string model) =>
        XElement.Load(model).DescendantsAndSelf().Max(static form => (int?)form.Attribute("channel") ?? 0);
}
