namespace Tamsel.Builder;

/// <summary>The names of all definitions, so that content can refer to them by name, and the kinds in which they may be written.</summary>
internal sealed class DefinitionNames
{
    /// <summary>Stands for a name that several definitions have. No id is empty.</summary>
    private const string Ambiguous = "";

    /// <summary>Ids by chart and name, such as "CraftableItem/Dye_Coral". "/Dye_Coral" is the same for all charts.</summary>
    private readonly Dictionary<string, string> _ids = new(StringComparer.Ordinal);

    /// <summary>The place of each definition, or all places of those that share a name.</summary>
    private readonly Dictionary<string, string> _places = new(StringComparer.Ordinal);
    private readonly Dictionary<string, DefinitionKind> _kinds = new(StringComparer.Ordinal);
    private readonly List<string> _unreadable = [];

    internal DefinitionNames(SourceTree tree)
    {
        var files = new List<XmlFile>();
        foreach (string source in tree.XmlSources.Order(StringComparer.Ordinal))
        {
            string root = tree.RootOf(source);
            try
            {
                // If a file has a mistake at its very beginning, it may hold definitions. Files with the settings of a picture or sound never do.
                if (root == "Chart" || root.Length == 0 && !tree.Has(Path.ChangeExtension(source, null)))
                    files.Add(tree.Xml(source));
                else if (root == "Kinds")
                    AddKinds(tree.Xml(source));
            }
            catch (ContentException)
            {
                // The importer of the file reports the fault.
                _unreadable.Add(source);
            }
        }
        foreach (var file in files)
            AddNames(file);
    }

    private void AddNames(XmlFile file)
    {
        string chart = file.Root.Attribute("name")?.Value ?? "";
        foreach (var element in file.Root.Elements())
        {
            var kind = Kind(element.Name.LocalName);
            if (element.Attribute("name") is not { } name || element.Attribute("id") is not { } id)
                continue;
            string place = $"{file.Source}:{XmlFile.LineOf(element)}";
            Add(kind?.ChartOf(this) ?? chart, name.Value, id.Value, place);
            foreach (var companion in kind?.CompanionsOf(element, chart, this) ?? [])
                Add(companion.Chart, companion.Name, companion.Id, place);
        }
    }

    private void Add(string chart, string name, string id, string place)
    {
        foreach (string key in (string[])[$"{chart}/{name}", $"/{name}"])
        {
            if (!_ids.TryAdd(key, id))
                _ids[key] = Ambiguous;
            _places[key] = _places.TryGetValue(key, out string? others) ? $"{others} and {place}" : place;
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

    /// <summary>Files that are no valid XML and may hold definitions or kinds. Nobody knows what is in them.</summary>
    internal IReadOnlyList<string> Unreadable => _unreadable;

    /// <summary>The name by which <see cref="Find"/> knows a definition.</summary>
    /// <param name="chart">Empty if definitions of all charts are allowed. The name can then begin with a chart: "Color/Sand".</param>
    internal static string KeyOf(string chart, string name) => chart.Length == 0 && name.Contains('/') ? name : $"{chart}/{name}";

    /// <summary>The id of a definition. Null if there is none, or several of that name.</summary>
    internal string? Find(string key) => _ids.GetValueOrDefault(key) is { Length: > 0 } id ? id : null;

    internal bool IsAmbiguous(string key) => _ids.GetValueOrDefault(key) is Ambiguous;

    /// <summary>Where the definitions with this name stand, for messages.</summary>
    internal string PlacesOf(string key) => _places.GetValueOrDefault(key, "");

    internal IEnumerable<string> NamesOf(string chart) =>
        _ids.Keys.Where(name => name.StartsWith(chart + '/', StringComparison.Ordinal)).Select(name => name[(chart.Length + 1)..]);

    internal DefinitionKind? Kind(string name) => _kinds.GetValueOrDefault(name);

    internal IEnumerable<string> Kinds => _kinds.Keys;

    internal IEnumerable<string> KindSources => _kinds.Values.Select(kind => kind.Source).Distinct();
}
