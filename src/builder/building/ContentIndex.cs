using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>Knows which source file holds which asset and which importer reads it, and what the project file lists.</summary>
internal sealed class ContentIndex
{
    internal const string ProjectSource = "project.xml";

    private readonly Dictionary<string, Importer> _importers = new(StringComparer.Ordinal);
    private readonly Dictionary<string, Importer> _roots = new(StringComparer.Ordinal);
    private readonly Dictionary<string, string> _sourceOf = new(StringComparer.Ordinal);

    /// <param name="tree">The source files.</param>
    /// <param name="cache">The folder with the results of earlier builds.</param>
    /// <param name="problems">Gets files with the same id.</param>
    internal ContentIndex(SourceTree tree, string cache, Problems problems)
    {
        Tree = tree;
        Models = new ModelStore(tree, cache);
        foreach (var type in TypeRegistry.All.Where(type => type.IsSubclassOf(typeof(Importer)) && !type.IsAbstract))
        {
            var importer = (Importer)Activator.CreateInstance(type, nonPublic: true)!;
            foreach (string root in importer.Roots)
                _roots.Add(root, importer);
            foreach (string extension in importer.Roots.Count > 0 ? [] : importer.Extensions)
                _importers.Add(extension, importer);
        }
        var ids = new Dictionary<string, string>(StringComparer.Ordinal);
        foreach (string source in tree.States.Select(state => state.source).Order(StringComparer.Ordinal))
        {
            if (!IsAsset(source))
                continue;
            string path = PathOf(source);
            string id = path.Replace('_', '/').ToLowerInvariant();
            if (!ids.TryAdd(id, source))
                problems.Add(new Problem(source, 0, $"It has the same id as \"{ids[id]}\": ids must differ in more than extension, case, / and _."));
            else
                _sourceOf[path] = source;
        }
    }

    internal SourceTree Tree { get; }

    internal ModelStore Models { get; }

    internal IReadOnlyDictionary<string, string> Assets => _sourceOf;

    internal Importer ImporterOf(string source)
    {
        string extension = Path.GetExtension(source).ToLowerInvariant();
        return extension == ".xml" && _roots.TryGetValue(Tree.RootOf(source), out var own) ? own : _importers[extension];
    }

    /// <summary>True for files that an importer reads. "panel.png.xml" is no asset of its own: it holds the settings of "panel.png".</summary>
    private bool IsAsset(string source) => _importers.ContainsKey(Path.GetExtension(source).ToLowerInvariant())
        && !(source.EndsWith(".xml", StringComparison.OrdinalIgnoreCase) && Tree.Has(source[..^4]));

    /// <summary>A file that would be this asset if an importer knew its extension, such as "photo.webp". Null if there is none.</summary>
    internal string? FindUnknownFile(string path) => Tree.States.Select(static state => state.source)
        .FirstOrDefault(source => PathOf(source) == path && !_importers.ContainsKey(Path.GetExtension(source).ToLowerInvariant()));

    internal IEnumerable<string> KnownExtensions => _importers.Keys.Order(StringComparer.Ordinal);

    internal static string PathOf(string source) => Path.ChangeExtension(source, null);

    /// <summary>The folder of a file, with a slash at the end. Empty for files directly in "assets".</summary>
    internal static string FolderOf(string source) => source[..(source.LastIndexOf('/') + 1)];

    /// <summary>Turns a path that content names into one below "assets". "./panel" means a file beside the one that names it.</summary>
    internal string Resolve(string path, string from) => path.StartsWith("./", StringComparison.Ordinal) ? FolderOf(from) + path[2..] : path;

    internal IEnumerable<string> Templates => _sourceOf
        .Where(pair => pair.Value.EndsWith(".xml", StringComparison.Ordinal) || pair.Value.EndsWith(".model", StringComparison.Ordinal))
        .Select(pair => pair.Key);

    internal IReadOnlyCollection<string> Tags { get; private set; } = [];
    internal IReadOnlyList<string> BundledFolders { get; private set; } = [];
    internal IReadOnlyList<string> ShippedFolders { get; private set; } = [];

    /// <summary>Reads the project file. This comes before all other files, since they name its layers and tags.</summary>
    internal void ReadProject(Problems problems)
    {
        Layers.Reset();
        if (!Tree.Has(ProjectSource))
            return;
        try
        {
            var file = new ImportFile(this, ProjectSource, problems);
            new LanguageReader(file).Read();
            if (file.Exports is not [(_, Project project)])
                return;
            project.Apply();
            Tags = project.tags;
            BundledFolders = project.bundles;
            ShippedFolders = project.shipped;
        }
        catch (ContentException problem)
        {
            problems.Add(problem.Problem);
        }
    }
}
