using System.Collections.Concurrent;
using System.Security.Cryptography;
using System.Xml;
using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>The size, time and hash of a source file. While size and time are the same, the hash is taken as unchanged.</summary>
[Authored]
internal sealed class SourceState
{
    public string source = "";
    public long size;
    public long changed;
    public string hash = "";

    /// <summary>The name of an XML file's root element. Empty if it is broken, or not read yet.</summary>
    public string root = "";
}

/// <summary>All files below "assets".</summary>
internal sealed class SourceTree
{
    private readonly Dictionary<string, SourceState> _states = new(StringComparer.Ordinal);
    private readonly ConcurrentDictionary<string, Lazy<XmlFile>> _xml = new(StringComparer.Ordinal);
    private readonly Lazy<ILookup<string, string>> _templatesByPlace;
    private readonly Lazy<DefinitionNames> _definitions;

    internal SourceTree(string folder, IEnumerable<SourceState> known)
    {
        Folder = Path.GetFullPath(folder);
        _templatesByPlace = new Lazy<ILookup<string, string>>(FindPlaces);
        _definitions = new Lazy<DefinitionNames>(() => new DefinitionNames(this));
        var before = known.ToDictionary(state => state.source, StringComparer.Ordinal);
        if (!Directory.Exists(Folder))
            return;
        foreach (var info in new DirectoryInfo(Folder).EnumerateFiles("*", SearchOption.AllDirectories))
        {
            string source = Path.GetRelativePath(Folder, info.FullName).Replace('\\', '/');
            if (source.Split('/').Any(step => step[0] is '.' or '~') || source.EndsWith('~'))
                continue;
            var old = before.GetValueOrDefault(source);
            bool same = old is not null && old.size == info.Length && old.changed == info.LastWriteTimeUtc.Ticks;
            HasChanged |= !same;
            _states[source] = same ? old! : new SourceState { source = source, size = info.Length, changed = info.LastWriteTimeUtc.Ticks };
        }
        HasChanged |= before.Count != _states.Count;
    }

    internal string Folder { get; }

    /// <summary>True if a file was written, added or removed since the last build.</summary>
    internal bool HasChanged { get; }

    internal IReadOnlyCollection<SourceState> States => _states.Values;

    internal bool Has(string source) => _states.ContainsKey(source);

    internal long SizeOf(string source) => _states[source].size;

    internal string FullPath(string source) => Path.Combine(Folder, source);

    /// <summary>
    /// The hash of a source file, empty if there is none. Inputs that begin with <see cref="PlaceInput"/>, <see cref="FilesInput"/> or
    /// <see cref="DefinitionInput"/> have a text of their own instead, which changes when they do.
    /// </summary>
    internal string HashOf(string source)
    {
        if (source.StartsWith(PlaceInput, StringComparison.Ordinal))
            return string.Join(' ', TemplatesFor(source[PlaceInput.Length..]));
        if (source.StartsWith(FilesInput, StringComparison.Ordinal))
            return string.Join(' ', FilesWith(source[FilesInput.Length..]));
        if (source.StartsWith(DefinitionInput, StringComparison.Ordinal))
            return Definitions.Find(source[DefinitionInput.Length..]) ?? "";
        if (!_states.TryGetValue(source, out var state))
            return "";
        lock (state)
        {
            if (state.hash.Length == 0)
            {
                using var stream = File.OpenRead(FullPath(source));
                state.hash = Convert.ToHexString(SHA256.HashData(stream)[..12]);
            }
            return state.hash;
        }
    }

    /// <summary>Begins an input that changes when other templates say place="…" with the name behind it.</summary>
    internal const string PlaceInput = "place:";

    /// <summary>Begins an input that changes when the definition whose name stands behind it gets another id.</summary>
    internal const string DefinitionInput = "definition:";

    /// <summary>Begins an input that changes when files with the extension behind it come or go.</summary>
    internal const string FilesInput = "files:";

    /// <summary>All files with an extension, in the order of their paths.</summary>
    internal IEnumerable<string> FilesWith(string extension) =>
        _states.Keys.Where(source => source.EndsWith(extension, StringComparison.Ordinal)).Order(StringComparer.Ordinal);

    internal DefinitionNames Definitions => _definitions.Value;

    /// <summary>All XML files below "assets".</summary>
    internal IEnumerable<string> XmlSources => _states.Keys.Where(source => source.EndsWith(".xml", StringComparison.Ordinal));

    /// <summary>The templates whose root says place="…" with that name, by their "order", then by path.</summary>
    internal IEnumerable<string> TemplatesFor(string place) => _templatesByPlace.Value[place];

    private ILookup<string, string> FindPlaces()
    {
        var found = new List<(string Place, int Order, string Path)>();
        foreach (string source in XmlSources)
        {
            try
            {
                using var reader = XmlFile.Open(FullPath(source));
                if (reader.MoveToContent() == XmlNodeType.Element && reader.GetAttribute("place") is { } place)
                    found.Add((place, int.TryParse(reader.GetAttribute("order"), out int order) ? order : 0, Path.ChangeExtension(source, null)));
            }
            catch (XmlException)
            {
                // The importer of the file reports the fault.
            }
        }
        return found.OrderBy(entry => entry.Order).ThenBy(entry => entry.Path, StringComparer.Ordinal)
            .ToLookup(entry => entry.Place, entry => entry.Path);
    }

    /// <summary>The name of an XML file's root element; empty if it is broken.</summary>
    internal string RootOf(string source)
    {
        var state = _states[source];
        if (state.root.Length > 0)
            return state.root;
        try
        {
            using var reader = XmlFile.Open(FullPath(source));
            return state.root = reader.MoveToContent() == XmlNodeType.Element ? reader.LocalName : "";
        }
        catch (XmlException)
        {
            return "";
        }
    }

    /// <summary>
    /// The path below "assets" of a file that another one names. <see cref="Has"/> is false for files outside "assets", whatever the name says.
    /// </summary>
    internal string Beside(string source, string name) =>
        Path.GetRelativePath(Folder, Path.GetFullPath(Path.Combine(Folder, ContentIndex.FolderOf(source), name))).Replace('\\', '/');

    internal XmlFile Xml(string source) => _xml.GetOrAdd(source, s => new Lazy<XmlFile>(() => XmlFile.Read(s, FullPath(s)))).Value;
}
