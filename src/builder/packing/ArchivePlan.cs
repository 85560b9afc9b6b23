using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>One archive that will be written: a bundle, or the base set.</summary>
internal sealed class PlannedArchive(string id, IReadOnlyList<BuiltFile> main)
{
    /// <summary>The bundle id; empty for the base set.</summary>
    internal string Id { get; } = id;

    /// <summary>The assets that the game can load from this archive, in order.</summary>
    internal IReadOnlyList<BuiltFile> Main { get; } = main;

    /// <summary>Files that the main assets refer to and that no other archive needs.</summary>
    internal List<BuiltFile> Others { get; } = [];

    /// <summary>The path below the content folder. The game makes the same file name from the id of a bundle.</summary>
    internal string FileName => Id.Length == 0 ? Assets.BaseSetFile : $"bundles/{Id.Replace('/', '_').ToLowerInvariant()}.bundle";
}

/// <summary>
/// Decides in which archive each file lies. An asset that the game loads by id gets a bundle, together with all files that only
/// it uses. The base set holds files that several bundles use, scenes without a bundle, and the shipped folders.
/// </summary>
internal sealed class ArchivePlan
{
    private static readonly PlannedArchive _nowhere = new("", []);
    private readonly IReadOnlyDictionary<string, BuiltFile> _files;
    private readonly Dictionary<BuiltFile, PlannedArchive> _owners = [];

    internal ArchivePlan(ContentIndex index, IReadOnlyDictionary<string, BuiltFile> files, Problems problems)
    {
        _files = files;
        BaseSet = new PlannedArchive("", []);
        var unused = new List<string>();
        var used = files.Values.SelectMany(file => file.references.Where(reference => reference.path != file.path))
            .Select(reference => reference.path).ToHashSet();

        // Files that were built into another file need no archive. Templates do, since the game can also load them alone.
        var parts = files.Values.SelectMany(file => file.inputs.Where(input => input.source != file.source)).Select(input => input.source)
            .Where(source => !source.EndsWith(".xml", StringComparison.Ordinal)).ToHashSet();

        foreach (var file in files.Values)
        {
            bool isShipped = file.source == ContentIndex.ProjectSource || index.ShippedFolders.Any(folder => IsIn(file, folder));
            bool isLoadedById = file.bundle.Length > 0 || file.listed.Count > 0 || index.BundledFolders.Any(folder => IsIn(file, folder))
                || WindowId(file) is not null;
            if (isShipped || file.scene.Length > 0 && file.bundle.Length == 0)
                Claim(file, BaseSet);
            else if (isLoadedById || !used.Contains(file.path) && !parts.Contains(file.source))
            {
                Bundles.Add(new PlannedArchive(IdOf(file), file.listed.Count > 0 ? [.. file.listed.Select(path => files[path])] : [file]));
                if (!isLoadedById && file.scene.Length == 0 && !file.source.EndsWith(".xml", StringComparison.Ordinal))
                    unused.Add(file.source);
            }
        }
        foreach (var folder in unused.GroupBy(ContentIndex.FolderOf))
        {
            problems.Add(new Problem(folder.Key, 0, $"Nothing uses {string.Join(", ", folder.Select(Path.GetFileName))}. "
                + "Remove what is not needed; if the game loads it by id or path, name the folder in project.xml.", IsWarning: true));
        }
        foreach (var bundle in Bundles)
            Claim(bundle);
        // Files that only refer to each other have no owner yet. The first one of such a circle gets a bundle with all of them.
        foreach (var file in files.Values.Where(file => !_owners.ContainsKey(file) && file.listed.Count == 0 && !parts.Contains(file.source)))
        {
            if (_owners.ContainsKey(file))
                continue;
            Bundles.Add(new PlannedArchive(IdOf(file), [file]));
            Claim(Bundles[^1]);
        }
        CheckNames(problems);
        foreach (var (file, owner) in _owners)
        {
            if (!owner.Main.Contains(file))
                owner.Others.Add(file);
        }
    }

    internal PlannedArchive BaseSet { get; }
    internal List<PlannedArchive> Bundles { get; } = [];

    internal bool IsInBaseSet(BuiltFile file) => _owners[file] == BaseSet;

    private static bool IsIn(BuiltFile file, string folder) => file.path.StartsWith(folder.TrimEnd('/') + "/", StringComparison.Ordinal);

    private static string IdOf(BuiltFile file) => file.bundle.Length > 0 ? file.bundle.Trim('/') : WindowId(file) ?? file.path;

    /// <summary>The bundle id of a window. The game opens windows by class, so the id holds the class and not the path.</summary>
    private static string? WindowId(BuiltFile file)
    {
        if (TypeRegistry.Find("UI_Window") is not { } window || file.exports is not [{ parts.Count: > 0 } root])
            return null;
        string? part = root.parts.Find(part => TypeRegistry.Find(part)?.IsAssignableTo(window) == true);
        return part is null ? null : "UI/Windows/" + part[(part.LastIndexOf('.') + 1)..];
    }

    private void Claim(PlannedArchive bundle)
    {
        foreach (var file in bundle.Main)
            Claim(file, bundle);
    }

    /// <summary>Puts a file and all files that it refers to into an archive. A file that two archives need goes into the base set.</summary>
    private void Claim(BuiltFile file, PlannedArchive archive)
    {
        var owner = _owners.GetValueOrDefault(file, _nowhere);
        if (owner == archive || owner == BaseSet)
            return;
        if (owner != _nowhere)
            archive = BaseSet;
        _owners[file] = archive;
        foreach (var reference in file.references)
            Claim(_files[reference.path], archive);
    }

    private void CheckNames(Problems problems)
    {
        var ids = new Dictionary<string, BuiltFile>();
        foreach (var bundle in Bundles)
        {
            if (!ids.TryAdd(bundle.Id.Replace('_', '/').ToLowerInvariant(), bundle.Main[0]))
                problems.Add(new Problem(bundle.Main[0].source, 0,
                    $"Its bundle id \"{bundle.Id}\" is that of {ids[bundle.Id.Replace('_', '/').ToLowerInvariant()].source} too."));
        }
        var scenes = new Dictionary<string, BuiltFile>();
        foreach (var file in _files.Values.Where(file => file.scene.Length > 0))
        {
            if (!scenes.TryAdd(file.scene, file))
                problems.Add(new Problem(file.source, 0,
                    $"There is a scene \"{file.scene}\" already: {scenes[file.scene].source}. Scenes are loaded by name, so names must differ."));
        }
    }
}
