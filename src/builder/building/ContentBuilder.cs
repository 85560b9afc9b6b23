using System.Collections.Concurrent;
using System.Diagnostics;
using System.Globalization;
using System.Reflection;
using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>
/// Builds the content of the folder "assets". It imports the files that changed, checks the references between all files, and
/// writes the base set, the bundles and the definition databases.
/// </summary>
/// <param name="game">The game's assemblies. The builder reports ids in their code that have no definition. May be empty.</param>
internal sealed class ContentBuilder(string assets, string output, TextWriter log, params IReadOnlyList<Assembly> game)
{
    private readonly string _cache = Path.Combine(output, "cache");
    private readonly string _content = Path.Combine(output, "content");

    private string StateFile => Path.Combine(_cache, "state.json");

    /// <returns>True if the content has no errors.</returns>
    internal bool Run()
    {
        // The content is the same in every country. In Swedish, for example, numbers have another minus, which the server can't read.
        CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;
        long start = Stopwatch.GetTimestamp();
        Directory.CreateDirectory(_cache);
        using var buildLock = TakeLock();

        var state = BuildState.Read(StateFile);
        ForgetUnfinished(state);
        var tree = new SourceTree(assets, state.sources);
        if (!tree.HasChanged && state.isGood && state.code == ClassStamps.OfCode
            && state.archives.Concat(state.databases).All(file => File.Exists(Path.Combine(_content, file.file))))
            return true;

        var problems = new Problems();
        Log.Written += problems.Add;
        try
        {
            Build(state, tree, problems, start);
        }
        finally
        {
            Log.Written -= problems.Add;
        }
        return !problems.HasErrors;
    }

    /// <summary>
    /// Forgets results that are newer than the state. A build that was killed has written them, perhaps from files that were changed back since.
    /// </summary>
    private void ForgetUnfinished(BuildState state)
    {
        var lastEnd = File.GetLastWriteTimeUtc(StateFile);
        if (state.files.RemoveAll(file => File.GetLastWriteTimeUtc(Path.Combine(_cache, "files", file.path + ".data")) > lastEnd) == 0)
            return;
        // The killed build may have packed them, too. The dates of archives don't tell, because the game changes them.
        state.archives.Clear();
        state.databases.Clear();
        state.isGood = false;
    }

    private void Build(BuildState state, SourceTree tree, Problems problems, long start)
    {
        var index = new ContentIndex(tree, _cache, problems);
        index.ReadProject(problems);
        var refusedReferences = new ConcurrentBag<BuiltReference>();
        var files = BuildFiles(index, state, problems, refusedReferences, out int built);
        // Where disks don't distinguish case, the results of a file "Chair" are also those of "chair", its new name.
        var paths = index.Assets.Keys.ToHashSet(StringComparer.OrdinalIgnoreCase);
        DeleteResults(state.files.Where(file => !paths.Contains(file.path)));
        References.Check(index, files, files.Values.SelectMany(file => file.references).Concat(refusedReferences), problems);

        // Definitions go into databases, not into archives.
        var charts = files.Values.Where(file => file.importer == nameof(ChartImporter)).ToList();
        var assets = new SortedDictionary<string, BuiltFile>(files
            .Where(file => file.Value.importer is not (nameof(ChartImporter) or nameof(KindImporter))).ToDictionary(), StringComparer.Ordinal);
        var definitions = new ChartSet(charts, Path.Combine(_cache, "files"));
        var ids = game.SelectMany(CodeIds.In).ToList();
        bool isComplete = index.Tree.Definitions.Unreadable.Count == 0
            && index.Assets.All(asset => files.ContainsKey(asset.Key) || index.ImporterOf(asset.Value) is not ChartImporter);
        definitions.Check(files.Values.SelectMany(file => file.names), ids, problems, isComplete);
        if (isComplete)
            new DefinitionConstants(game).Check(definitions, ids, problems);
        if (!problems.HasErrors)
        {
            References.CheckSounds(tree, files.Values.SelectMany(file => file.sounds), problems);
            WorldFile.Check(definitions, problems);
        }

        int written = 0;
        if (!problems.HasErrors)
        {
            LevelScripts.Write(files.Values, definitions, problems);
            WorldFile.Write(tree.Folder, _content, files.Values, definitions, problems);
            DefinitionUses.Write(_content, files.Values);
            var plan = new ArchivePlan(index, assets, problems);
            definitions.CheckAssets([.. plan.Bundles.Select(bundle => bundle.Id)], assets.Values.Select(file => file.scene), problems);
            ThingModels.Check(tree.Folder, assets.Values, definitions, problems);
            if (!problems.HasErrors)
            {
                state.archives = new Packer(_cache, _content).Write(plan, state.archives, out written);
                definitions.Files.Add(BundleList.Read(_content).ToChart());
                state.databases = new ChartDatabases(_content, ReadKeys(index, problems)).Write(definitions, state.databases);
            }
        }
        state.code = ClassStamps.OfCode;
        state.isGood = !problems.HasErrors;
        state.sources = [.. tree.States];
        state.files = [.. files.Values];
        state.Write(StateFile);

        var sorted = problems.Sorted;
        foreach (var problem in sorted)
            log.WriteLine(problem);
        var errors = sorted.Where(problem => !problem.IsWarning).ToList();
        int faultyFiles = errors.Select(problem => problem.File).Distinct().Count();
        double seconds = Stopwatch.GetElapsedTime(start).TotalSeconds;
        log.WriteLine(errors.Count > 0
            ? $"Content: {errors.Count} {(errors.Count == 1 ? "error" : "errors")} in {faultyFiles} of {index.Assets.Count} files."
            : $"Content: {built} of {index.Assets.Count} files built, {written} archives written in {seconds:0.0} s.");
    }

    /// <summary>Reads the keys for scrambled databases from the asset that the client loads too. Null if there is none.</summary>
    private static ChartKeys? ReadKeys(ContentIndex index, Problems problems)
    {
        string? source = index.Assets.Values.FirstOrDefault(source => source.EndsWith(".xml", StringComparison.Ordinal)
            && index.Tree.RootOf(source) == nameof(ChartKeys));
        return source is null ? null : new ImportFile(index, source, problems).Record(new ChartKeys());
    }

    /// <summary>Deletes the results of source files that no longer exist.</summary>
    private void DeleteResults(IEnumerable<BuiltFile> gone)
    {
        foreach (var file in gone)
        {
            foreach (string name in file.media.Prepend(file.path + ".data"))
                File.Delete(Path.Combine(_cache, "files", name));
            File.Delete(ModelStore.StoredTemplate(_cache, file.path));
        }
    }

    /// <summary>Waits until no other build runs on this folder. Two builds at once would write the same files.</summary>
    private FileStream TakeLock()
    {
        for (int tries = 0; ; tries++)
        {
            try
            {
                return new FileStream(Path.Combine(_cache, "lock"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
            }
            catch (IOException) when (tries < 1200)
            {
                if (tries == 10)
                    log.WriteLine("Another build of the content is running: waiting for it.");
                Thread.Sleep(100);
            }
        }
    }

    private SortedDictionary<string, BuiltFile> BuildFiles(ContentIndex index, BuildState state, Problems problems,
        ConcurrentBag<BuiltReference> refusedReferences, out int built)
    {
        var known = state.files.ToDictionary(file => file.source, StringComparer.Ordinal);
        var files = new SortedDictionary<string, BuiltFile>(StringComparer.Ordinal);
        var stale = new List<string>();
        foreach (var (path, source) in index.Assets)
        {
            if (known.TryGetValue(source, out var file) && IsFresh(file, index, state))
                files[path] = file;
            else
                stale.Add(source);
        }
        // Whatever names a definition of an unreadable file would seem to have a mistake, too.
        if (index.Tree.Definitions.Unreadable is { Count: > 0 } unreadable)
            stale.RemoveAll(source => !unreadable.Contains(source));
        index.Models.Unchanged = files.Values.Where(static file => file.importer == nameof(ModelImporter)).ToDictionary(static file => file.source);
        Parallel.ForEach(Packer.OneByOne(stale.OrderBy(source => Rank(source, index)).ThenByDescending(index.Tree.SizeOf)), source =>
        {
            if (Build(source, index, problems, refusedReferences) is not { } file)
                return;
            lock (files)
                files[file.path] = file;
        });
        built = stale.Count;
        return files;
    }

    /// <summary>
    /// The place of a file in the order of building. Sounds take longest. Scenes and maps wait for the models that they show, so models come
    /// before them. Pictures and all that is small come last: with them all cores are busy until the end.
    /// </summary>
    private static int Rank(string source, ContentIndex index) => index.ImporterOf(source) switch
    {
        SoundBankImporter => 0,
        ModelImporter => 1,
        LevelMapImporter => 2,
        LanguageImporter => 3,
        _ => 4,
    };

    private static bool IsFresh(BuiltFile file, ContentIndex index, BuildState state)
    {
        var importer = index.ImporterOf(file.source);
        return file.importer == importer.GetType().Name && file.version == importer.Version
            && file.inputs.TrueForAll(input => StampOf(input.source, index) == input.hash)
            && (state.code == ClassStamps.OfCode || file.classes.TrueForAll(named => ClassStamps.Of(named.name) == named.stamp));
    }

    /// <summary>
    /// A text that changes when a file must be imported again. That of a model contains the importer's version, because a new version can
    /// rename parts of models, and scenes refer to these names.
    /// </summary>
    private static string StampOf(string source, ContentIndex index) =>
        index.Tree.HashOf(source) + (source.EndsWith(".model", StringComparison.Ordinal) ? $" {index.ImporterOf(source).Version}" : "");

    private BuiltFile? Build(string source, ContentIndex index, Problems problems, ConcurrentBag<BuiltReference> refusedReferences)
    {
        var importer = index.ImporterOf(source);
        var file = new ImportFile(index, source, problems);
        try
        {
            importer.Import(file);
            if (file.Scene.Length > 0)
                LevelPlaces.CheckGates(file);
            if (file.HasFailed)
            {
                // Check the references of a faulty file too, so that one run reports all mistakes.
                file.References.ForEach(refusedReferences.Add);
                return null;
            }
            var stored = RecordWriter.Write(file.Exports, file.ExternalOf, out var writer);
            var result = new BuiltFile
            {
                source = source,
                path = file.Path,
                importer = importer.GetType().Name,
                version = importer.Version,
                inputs = [.. file.Inputs.Select(input => new BuiltInput { source = input, hash = StampOf(input, index) })],
                classes = [.. writer.Types.Union(file.Classes).Select(type => type.FullName!)
                    .Select(name => new BuiltClass { name = name, stamp = ClassStamps.Of(name) })],
                exports = [.. file.Exports.Select(Describe)],
                references = file.References,
                scene = file.Scene,
                places = file.Scene.Length > 0 ? LevelPlaces.Of(file.Exports.Select(export => export.Object).OfType<SceneObject>())
                    : new LevelPlaces(),
                script = file.Script,
                scriptOwner = file.ScriptOwner,
                bundle = file.Bundle,
                listed = file.Listed,
                names = file.Named,
                sounds = file.Sounds,
            };
            Store(result, stored);
            if (importer is ModelImporter)
                index.Models.SaveTemplate(source);
            return result;
        }
        catch (ContentException problem)
        {
            problems.Add(problem.Problem);
        }
        catch (Exception problem)
        {
            problems.Add(new Problem(source, 0, $"{importer.GetType().Name} failed: {problem.Message}\n{problem.StackTrace}"));
        }
        return null;
    }

    private static BuiltExport Describe((string Name, EngineObject Object) export) => new()
    {
        name = export.Name,
        type = export.Object.GetType().FullName!,
        parts = export.Object is SceneObject root ? [.. root.Components.Select(component => component.GetType().FullName!)] : [],
    };

    private void Store(BuiltFile file, StoredFile stored)
    {
        string name = Path.Combine(_cache, "files", file.path);
        Directory.CreateDirectory(Path.GetDirectoryName(name)!);
        File.WriteAllBytes(name + ".data", stored.Data);
        string sums = Archive.Check(stored.Data);
        for (int i = 0; i < stored.Media.Count; i++)
        {
            byte[] bytes = stored.Media[i].Read();
            file.media.Add($"{file.path}.{i}{stored.Media[i].Extension}");
            File.WriteAllBytes(Path.Combine(_cache, "files", file.media[i]), bytes);
            sums += Archive.Check(bytes);
        }
        file.stamp = ClassStamps.Hash(sums);
    }
}
