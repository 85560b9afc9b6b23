namespace Tamsel.Builder;

/// <summary>The names of all definitions, so that content can refer to them by name, and the kinds in which they may be written.</summary>
internal sealed class DefinitionNames
{
    /// <summary>Ids by chart and name, such as "CraftableItem/Dye_Coral"; by "/Dye_Coral" if only one chart has that name.</summary>
    private readonly Dictionary<string, string> _ids = new(StringComparer.Ordinal);
    private readonly Dictionary<string, DefinitionKind> _kinds = new(StringComparer.Ordinal);

    internal DefinitionNames(SourceTree tree)
    {
        var files = new List<XmlFile>();
        foreach (string source in tree.XmlSources.Order(StringComparer.Ordinal))
        {
            string root = tree.RootOf(source);
            try
            {
                if (root == "Chart")
                    files.Add(tree.Xml(source));
                else if (root == "Kinds")
                    AddKinds(tree.Xml(source));
            }
            catch (ContentException)
            {
                // The importer of the file reports the fault.
            }
        }
        var charts = new Dictionary<string, string>(StringComparer.Ordinal);
        foreach (var file in files)
        {
            foreach (var element in file.Root.Elements())
            {
                string chart = Kind(element.Name.LocalName)?.ChartOf(this) ?? file.Root.Attribute("name")?.Value ?? "";
                if (element.Attribute("name") is not { } name || element.Attribute("id") is not { } id)
                    continue;
                _ids.TryAdd($"{chart}/{name.Value}", id.Value);
                if (charts.TryAdd(name.Value, chart))
                    _ids.Add($"/{name.Value}", id.Value);
                else if (charts[name.Value] != chart)
                    _ids.Remove($"/{name.Value}");
            }
        }
    }

    private void AddKinds(XmlFile file)
    {
        foreach (var element in file.Root.Elements())
        {
            if (element.Attribute("name") is { } name)
                _kinds.TryAdd(name.Value, new DefinitionKind(file, element));
        }
    }

    /// <summary>The id of a definition; null if there is none.</summary>
    /// <param name="name">The chart and the name: "CraftableItem/Dye_Coral". Without a chart, "/Dye_Coral", all charts are searched.</param>
    internal string? Find(string name) => _ids.GetValueOrDefault(name);

    internal IEnumerable<string> NamesOf(string chart) => _ids.Keys.Where(name => name.StartsWith(chart + '/', StringComparison.Ordinal)).Select(name => name[(chart.Length + 1)..]);

    internal DefinitionKind? Kind(string name) => _kinds.GetValueOrDefault(name);

    internal IEnumerable<string> Kinds => _kinds.Keys;

    internal IEnumerable<string> KindSources => _kinds.Values.Select(kind => kind.Source).Distinct();
}
