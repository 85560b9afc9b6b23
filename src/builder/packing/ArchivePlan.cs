using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>One archive to be written.</summary>
internal sealed class PlannedArchive(string id, IReadOnlyList<BuiltFile> main)
{
    /// <summary>The bundle id; empty for the base set.</summary>
    internal string Id { get; } = id;

    /// <summary>What it is asked for, in order.</summary>
    internal IReadOnlyList<BuiltFile> Main { get; } = main;

    /// <summary>Files that only this archive needs.</summary>
    internal List<BuiltFile> Others { get; } = [];

    /// <summary>The base set's own file; a bundle's name is its id as the game turns it into a file name.</summary>
    internal string FileName => Id.Length == 0 ? Assets.BaseSetFile : $"bundles/{Id.Replace('/', '_').ToLowerInvariant()}.bundle";
}

/// <summary>
/// Decides where each file ends up. What the game asks for by id is a bundle, with everything that only it uses; what
/// several use, scenes that ship with the program and the shipped folders are the base set.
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
        var used = files.Values.SelectMany(file => file.references.Where(reference => reference.path != file.path)).Select(reference => reference.path).ToHashSet();

        // What went into another file's result is needed no more. Templates are: they can also be loaded alone.
        var parts = files.Values.SelectMany(file => file.inputs.Where(input => input.source != file.source)).Select(input => input.source)
            .Where(source => !source.EndsWith(".xml", StringComparison.Ordinal)).ToHashSet();

        foreach (var file in files.Values)
        {
            bool shipped = file.source == ContentIndex.ProjectSource || index.ShippedFolders.Any(folder => IsIn(file, folder));
            bool asked = file.bundle.Length > 0 || file.listed.Count > 0 || index.BundledFolders.Any(folder => IsIn(file, folder)) || WindowId(file) is not null;
            if (shipped || file.scene.Length > 0 && file.bundle.Length == 0)
                Claim(file, BaseSet);
            else if (asked || !used.Contains(file.path) && !parts.Contains(file.source))
            {
                Bundles.Add(new PlannedArchive(IdOf(file), file.listed.Count > 0 ? [.. file.listed.Select(path => files[path])] : [file]));
                if (!asked && file.scene.Length == 0 && !file.source.EndsWith(".xml", StringComparison.Ordinal))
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
        // Files that only refer to each other: the first one stands for all.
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

    /// <summary>Windows are opened by their class, wherever their file lies.</summary>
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

    /// <summary>Gives a file, and all that it refers to, to an archive; what two want goes to the base set.</summary>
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
                problems.Add(new Problem(bundle.Main[0].source, 0, $"Its bundle id \"{bundle.Id}\" is that of {ids[bundle.Id.Replace('_', '/').ToLowerInvariant()].source} too."));
        }
        var scenes = new Dictionary<string, BuiltFile>();
        foreach (var file in _files.Values.Where(file => file.scene.Length > 0))
        {
            if (!scenes.TryAdd(file.scene, file))
                problems.Add(new Problem(file.source, 0, $"There is a scene \"{file.scene}\" already: {scenes[file.scene].source}. Scenes are loaded by name, so it must be the only one."));
        }
    }
}
