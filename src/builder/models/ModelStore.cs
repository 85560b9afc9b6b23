using System.Collections.Concurrent;
using System.Xml;
using System.Xml.Linq;

namespace Tamsel.Builder;

/// <summary>A built model and the names of all files that went into it.</summary>
internal sealed record StoredModel(ModelPieces Pieces, IReadOnlyCollection<string> Inputs);

/// <summary>Builds each model once, for its own file and for all scenes and maps that show it.</summary>
/// <param name="tree">The source files.</param>
/// <param name="cache">The folder with the results of earlier builds.</param>
internal sealed class ModelStore(SourceTree tree, string cache)
{
    private const string TemplateExtension = ".template";

    private readonly ConcurrentDictionary<string, Lazy<StoredModel>> _models = new(StringComparer.Ordinal);
    private readonly ConcurrentDictionary<string, Lazy<(XmlFile? File, IReadOnlyCollection<string> Inputs)>> _templates = new(StringComparer.Ordinal);

    /// <summary>The models that haven't changed since an earlier build. Scenes use the template that was stored then.</summary>
    internal IReadOnlyDictionary<string, BuiltFile> Unchanged { get; set; } = new Dictionary<string, BuiltFile>();

    /// <exception cref="FormatException">The recipe is faulty.</exception>
    /// <exception cref="XmlException">The recipe is no valid XML.</exception>
    internal StoredModel Get(string source) => _models.GetOrAdd(source, s => new Lazy<StoredModel>(() =>
    {
        var inputs = new HashSet<string> { s };
        var recipe = Parse(s);
        var pieces = ModelPieces.Build(recipe, name =>
        {
            string other = tree.Beside(s, name);
            inputs.Add(other);
            return tree.Has(other) ? Parse(other) : throw new FormatException($"There is no file \"{name}\" beside {Path.GetFileName(s)}.");
        });
        RecipeAttributes.RejectUnread(recipe);
        return new StoredModel(pieces, inputs);
    })).Value;

    /// <summary>A model, or null if its recipe is faulty. The importer of the recipe reports that.</summary>
    internal StoredModel? TryGet(string source)
    {
        try
        {
            return Get(source);
        }
        catch (Exception exception) when (exception is FormatException or XmlException or IOException)
        {
            return null;
        }
    }

    /// <summary>True for lands and runs, which scenes stand on.</summary>
    internal bool IsGround(string source) => tree.RootOf(source) is "Land" or "Run";

    /// <summary>The shape of a land or run.</summary>
    /// <exception cref="FormatException">The recipe is faulty.</exception>
    /// <exception cref="XmlException">The recipe is no valid XML.</exception>
    internal IGround Ground(string source)
    {
        var recipe = Parse(source);
        return recipe.Name.LocalName == "Run" ? new RunShape(recipe) : new LandShape(recipe);
    }

    private XElement Parse(string source)
    {
        var recipe = ModelImporter.Parse(File.ReadAllBytes(tree.FullPath(source)));
        recipe.AddAnnotation(source);
        return recipe;
    }

    /// <summary>
    /// A model as a template for scenes, with the names of all files that went into it. The template is null if the recipe is faulty: the
    /// importer of the recipe reports that.
    /// </summary>
    internal (XmlFile? File, IReadOnlyCollection<string> Inputs) Template(string source) => _templates.GetOrAdd(source, s =>
        new Lazy<(XmlFile?, IReadOnlyCollection<string>)>(() =>
        {
            string path = ContentIndex.PathOf(s), stored = StoredTemplate(cache, path);
            if (Unchanged.TryGetValue(s, out var built) && File.Exists(stored))
                return (new XmlFile(s, XElement.Load(stored)), [.. built.inputs.Select(static input => input.source)]);
            return TryGet(s) is { } model ? (new XmlFile(s, model.Pieces.Describe(path)), model.Inputs) : (null, [s]);
        })).Value;

    /// <summary>Stores the template of a model for later builds.</summary>
    internal void SaveTemplate(string source)
    {
        if (Template(source).File is { } template)
            template.Root.Save(StoredTemplate(cache, ContentIndex.PathOf(source)), SaveOptions.DisableFormatting);
    }

    internal static string StoredTemplate(string cache, string path) => Path.Combine(cache, "files", path + TemplateExtension);
}
