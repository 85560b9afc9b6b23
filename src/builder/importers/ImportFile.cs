using System.Runtime.CompilerServices;
using System.Xml;
using System.Xml.Linq;
using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>
/// A source file while it is imported. Importers read it here, add their results and report mistakes. All files that they
/// read are noted, so that the file is built again when one of them changes.
/// </summary>
public sealed class ImportFile
{
    private readonly ContentIndex _index;
    private readonly Problems _problems;
    private readonly Dictionary<EngineObject, FileReference> _placeholders = new(ReferenceEqualityComparer.Instance);
    private readonly Dictionary<(Type, FileReference), EngineObject> _placeholderOf = [];
    private readonly HashSet<string> _inputs = [];

    internal ImportFile(ContentIndex index, string source, Problems problems)
    {
        (_index, Source, _problems) = (index, source, problems);
        Path = ContentIndex.PathOf(source);
        FullPath = index.Tree.FullPath(source);
        _inputs.Add(source);
        if (source.EndsWith(".xml", StringComparison.Ordinal))
            _inputs.Add(ContentIndex.ProjectSource);
    }

    /// <summary>The path below "assets", without extension. Other content refers to the file by it.</summary>
    public string Path { get; }

    public string FullPath { get; }

    /// <summary>The path below "assets", with extension.</summary>
    internal string Source { get; }

    public byte[] Read() => File.ReadAllBytes(FullPath);
    public string ReadText() => File.ReadAllText(FullPath);

    /// <summary>Reads another file, whose name is relative to this one.</summary>
    public byte[] ReadBeside(string name) => Find(name) is { } source
        ? File.ReadAllBytes(_index.Tree.FullPath(source))
        : throw Fail($"There is no file \"{name}\" beside this one.");

    /// <summary>Reads the settings of the file: "panel.png.xml" for "panel.png". Values that are not written there keep their defaults.</summary>
    public T Settings<T>(T defaults) where T : class
    {
        if (Find(System.IO.Path.GetFileName(Source) + ".xml") is { } settings)
            new LanguageReader(this).ReadSettings(defaults, _index.Tree.Xml(settings));
        return defaults;
    }

    /// <summary>Fills an object with the attributes and elements of this XML file.</summary>
    public T Record<T>(T defaults) where T : class
    {
        new LanguageReader(this).ReadSettings(defaults, Xml);
        return defaults;
    }

    internal XmlFile Xml => _index.Tree.Xml(Source);

    internal byte[]? BytesBeside(string name, XObject at, Scope scope)
    {
        if (Find(name, scope.File.Source) is { } source)
            return File.ReadAllBytes(_index.Tree.FullPath(source));
        string folder = ContentIndex.FolderOf(scope.File.Source);
        Report(new Problem(scope.File.Source, XmlFile.LineOf(at), $"There is no file \"{name}\" beside this one."
            + Hints.For(name, _index.Tree.States.Select(state => state.source).Where(s => s.StartsWith(folder, StringComparison.Ordinal))
                .Select(s => s[folder.Length..]))));
        return null;
    }

    /// <summary>
    /// Finds a file by its name relative to another one. Files outside "assets" are never found, whatever the name says.
    /// </summary>
    private string? Find(string name, string? from = null)
    {
        string source = _index.Tree.Beside(from ?? Source, name);
        _inputs.Add(source);
        return _index.Tree.Has(source) ? source : null;
    }

    internal IEnumerable<string> TemplatePaths => _index.Templates;

    internal DefinitionNames Definitions => _index.Tree.Definitions;

    /// <summary>A kind of definition. This file is built again when any kind changes.</summary>
    internal DefinitionKind? KindOf(string name)
    {
        if (Definitions.Kind(name) is not { } kind)
            return null;
        foreach (string source in Definitions.KindSources)
            _inputs.Add(source);
        return kind;
    }

    /// <summary>The id of a definition with this name. This file is built again when the id changes.</summary>
    internal string? IdOf(string chart, string name)
    {
        string key = DefinitionNames.KeyOf(chart, name);
        _inputs.Add(SourceTree.DefinitionInput + key);
        return Definitions.Find(key);
    }

    /// <summary>The templates that ask for a place. This file is built again when their list changes.</summary>
    internal IEnumerable<string> TemplatesFor(string place)
    {
        _inputs.Add(SourceTree.PlaceInput + place);
        return _index.Tree.TemplatesFor(place);
    }

    /// <summary>The texts of all files with an extension. This file is built again when one of them changes.</summary>
    internal IEnumerable<(string Source, string Text)> FilesWith(string extension)
    {
        _inputs.Add(SourceTree.FilesInput + extension);
        foreach (string source in _index.Tree.FilesWith(extension))
        {
            _inputs.Add(source);
            yield return (source, File.ReadAllText(_index.Tree.FullPath(source)));
        }
    }

    internal XmlFile? TemplateAt(string path, string from)
    {
        string resolved = _index.Resolve(path, from);
        if (_index.Tree.Has(resolved + ".model"))
        {
            var (template, inputs) = _index.Models.Template(resolved + ".model");
            _inputs.UnionWith(inputs);
            if (template is null)
                ModelAt(resolved + ".model");
            return template;
        }
        string source = resolved + ".xml";
        _inputs.Add(source);
        return _index.Tree.Has(source) && _index.Tree.Xml(source) is { Root.Name.LocalName: "Template" } xml ? xml : null;
    }

    /// <summary>The shape of the first land that a scene uses.</summary>
    internal LandShape? LandOf(XElement scene) => GroundOf(scene) as LandShape;

    /// <summary>The first land or run that a scene uses.</summary>
    internal IGround? GroundOf(XElement scene)
    {
        string? source = scene.Descendants("Use").Attributes("template").Select(use => _index.Resolve(use.Value, Source) + ".model")
            .FirstOrDefault(source => _index.Tree.Has(source) && _index.Models.IsGround(source));
        if (source is null)
            return null;
        _inputs.Add(source);
        return ReadRecipe(source, _index.Models.Ground);
    }

    /// <summary>The pieces of a model. Empty for a land, null if there is no model with this path.</summary>
    internal IReadOnlyList<ModelPiece>? PiecesAt(string path, string from)
    {
        string source = _index.Resolve(path, from) + ".model";
        if (!_index.Tree.Has(source))
            return null;
        _inputs.Add(source);
        return _index.Models.IsGround(source) ? [] : ModelAt(source).Pieces;
    }

    /// <summary>Builds the models that a scene shows side by side, so that <see cref="PiecesAt"/> has them at once.</summary>
    internal void BuildModelsOf(XElement scene)
    {
        var sources = scene.Descendants("Use").Attributes("template").Select(use => _index.Resolve(use.Value, Source) + ".model").Distinct()
            .Where(source => _index.Tree.Has(source) && !_index.Models.IsGround(source)).ToList();
        Parallel.ForEach(sources, source => _index.Models.TryGet(source));
    }

    /// <summary>The model of a source file. It is built once for all files that need it.</summary>
    internal ModelPieces ModelAt(string source)
    {
        var model = ReadRecipe(source, _index.Models.Get);
        _inputs.UnionWith(model.Inputs);
        return model.Pieces;
    }

    /// <exception cref="ContentException">The recipe is faulty. All files that need it fail with this one mistake.</exception>
    private static T ReadRecipe<T>(string source, Func<string, T> read)
    {
        try
        {
            return read(source);
        }
        catch (RecipeException mistake)
        {
            throw new ContentException(new Problem(mistake.File.Length > 0 ? mistake.File : source, mistake.Line, mistake.Message));
        }
        catch (XmlException mistake)
        {
            throw new ContentException(new Problem(source, mistake.LineNumber, mistake.Message));
        }
        catch (FormatException mistake)
        {
            throw new ContentException(new Problem(source, 0, mistake.Message));
        }
    }

    internal IReadOnlyCollection<string> Tags => _index.Tags;

    internal List<(string Name, EngineObject Object)> Exports { get; } = [];
    internal List<BuiltReference> References { get; } = [];
    internal List<string> Listed { get; } = [];

    /// <summary>Definitions that the file names. Definitions that name each other keep these references themselves.</summary>
    internal List<BuiltName> Named { get; } = [];

    /// <summary>Sounds that the file mentions.</summary>
    internal List<BuiltName> Sounds { get; } = [];

    /// <summary>Classes whose fields the importer wrote into raw data. The file is built again when one of them changes.</summary>
    internal HashSet<Type> Classes { get; } = [];
    internal IReadOnlyCollection<string> Inputs => _inputs;
    internal string Scene { get; set; } = "";

    /// <summary>For a scene: the script that the server runs for its objects, as JSON, and the definition that gets the script.</summary>
    internal string Script { get; set; } = "";
    internal string ScriptOwner { get; set; } = "";
    internal string Bundle { get; set; } = "";

    /// <summary>True after an error. The file then has no result.</summary>
    internal bool HasFailed { get; private set; }

    /// <summary>Adds an asset or the root of a template. The first one is the main asset; others are called "path#name".</summary>
    public void Add(EngineObject asset, string name = "")
    {
        if (asset.Name.Length == 0)
            asset.Name = name.Length > 0 ? name : System.IO.Path.GetFileName(Path);
        Exports.Add((name, asset));
    }

    /// <summary>A stand-in for an asset of another file, for fields that refer to it.</summary>
    public T Refer<T>(string path) where T : EngineObject => (T)Refer(typeof(T), path, new Problem(Source, 0, ""));

    /// <summary>
    /// A stand-in for an object of another file. Nothing calls it: it is stored as a reference. The builder checks all references
    /// at the end, when all files are known.
    /// </summary>
    internal EngineObject Refer(Type type, string path, Problem at)
    {
        string[] parts = path.Split('#', 2);
        var reference = new FileReference(_index.Resolve(parts[0], at.File), parts.Length > 1 ? parts[1] : "");
        References.Add(new BuiltReference { path = reference.Path, name = reference.Name, type = type.FullName!, source = at.File, line = at.Line });
        if (_placeholderOf.TryGetValue((type, reference), out var known))
            return known;
        var placeholder = (EngineObject)RuntimeHelpers.GetUninitializedObject(type.IsAbstract ? ConcreteClassOf(type) : type);
        GC.SuppressFinalize(placeholder);
        _placeholders.Add(placeholder, reference);
        return _placeholderOf[(type, reference)] = placeholder;
    }

    private static Type ConcreteClassOf(Type type) => TypeRegistry.All.First(known =>
        known.IsAssignableTo(type) && known.IsAssignableTo(typeof(EngineObject)) && !known.IsAbstract && !known.ContainsGenericParameters);

    internal void List(string path, int line)
    {
        Listed.Add(_index.Resolve(path, Source));
        References.Add(new BuiltReference
        {
            path = Listed[^1],
            type = typeof(EngineObject).FullName!,
            source = Source,
            line = line,
            isListing = true
        });
    }

    internal FileReference? ExternalOf(EngineObject entry) => _placeholders.TryGetValue(entry, out var reference) ? reference : null;

    /// <summary>An exception that stops the import of this file. The message says what is wrong and what to do.</summary>
    public Exception Fail(string message, int line = 0) => new ContentException(new Problem(Source, line, message));

    /// <summary>Reports a mistake without stopping the import, so that one run finds all of them. The file gets no result.</summary>
    public void Report(string message, int line = 0) => Report(new Problem(Source, line, message));

    /// <summary>Reports something that works but is probably a mistake.</summary>
    public void Warn(string message, int line = 0) => _problems.Add(new Problem(Source, line, message, IsWarning: true));

    internal void Report(Problem problem)
    {
        HasFailed = true;
        _problems.Add(problem);
    }
}
