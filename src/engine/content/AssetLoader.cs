using System.Collections.Concurrent;
using System.Diagnostics;

namespace Tamsel.Engine;

/// <summary>Brings files of archives into memory, at once or on a worker thread.</summary>
internal static class AssetLoader
{
    // One request reads its files at a time, so that no asset is ever made twice. Decoding, the long part, is outside.
    private static readonly Lock _gate = new();
    private static readonly ConcurrentQueue<(LoadBatch Batch, Action Done)> _read = new();
    private static int _run;

    /// <summary>The archive whose files all others may refer to.</summary>
    internal static Archive? BaseSet { get; set; }

    /// <summary>Loads a file and everything that it refers to.</summary>
    /// <returns>None when it is missing, damaged or no <typeparamref name="T"/>; the log says so.</returns>
    internal static T? Load<T>(Archive archive, string path, string name) where T : class
    {
        // An asset is finished on the main thread; elsewhere this would upload pictures without a device.
        if (!LoopContext.IsMainThread)
            throw new InvalidOperationException($"\"{path}\" was to be loaded on a worker thread, perhaps by the constructor of something that is loaded itself. Load it in OnCreate, or with LoadAsync.");
        var batch = new LoadBatch();
        var found = Read<T>(archive, path, name, batch);
        batch.Decode();
        batch.Finish();
        return found;
    }

    internal static Loading<T> LoadAsync<T>(Archive archive, string path, string name) where T : class =>
        Start<T>(batch => Read<T>(archive, path, name, batch));

    /// <summary>Runs the reading of a request on a worker thread; the result is there once its assets are finished.</summary>
    /// <param name="found">Called with it on the main thread, before anybody else sees it.</param>
    internal static Loading<T> Start<T>(Func<LoadBatch, T?> read, Action<T>? found = null) where T : class
    {
        var loading = new Loading<T>();
        int run = _run;
        // With a stepped clock the same frame must bring the same result in every run.
        if (GameLoop.Options.Headless)
            Work();
        else
            Task.Run(Work);
        return loading;

        void Work()
        {
            var batch = new LoadBatch();
            T? result = null;
            try
            {
                result = read(batch);
                loading.Progress = 0.5f;
            }
            catch (Exception exception)
            {
                Log.Exception(exception);
            }
            batch.Decode();
            if (run == _run)
                _read.Enqueue((batch, Done));

            void Done()
            {
                if (result is not null)
                    found?.Invoke(result);
                loading.End(result);
            }
        }
    }

    private static T? Read<T>(Archive archive, string path, string name, LoadBatch batch) where T : class
    {
        lock (_gate)
        {
            batch.IsReading = true;
            try
            {
                var file = Open(archive, path, batch, "");
                if (file is null)
                    return null;
                if (file.Get(typeof(T), name) is T found)
                    return found;
                Log.Error($"\"{(name.Length > 0 ? $"{path}#{name}" : path)}\" was asked for as a {typeof(T).Name}, but it holds {file.Kinds}.");
                return null;
            }
            finally
            {
                batch.IsReading = false;
            }
        }
    }

    /// <summary>The file in memory, or read now. The gate is held.</summary>
    private static LoadedFile? Open(Archive archive, string path, LoadBatch batch, string user)
    {
        var entry = archive.Find(path);
        if (entry is null or { inBaseSet: true } && BaseSet is not null && archive != BaseSet)
            (archive, entry) = (BaseSet, BaseSet.Find(path));
        if (entry is null or { inBaseSet: true })
        {
            Log.Error($"There is no asset \"{path}\"{(user.Length > 0 ? $", which \"{user}\" uses" : "")}.");
            return null;
        }
        if (archive.Loaded.TryGetValue(path, out var known) && known.TryGetTarget(out var loaded) && !loaded.IsDead)
        {
            batch.Need(loaded.Batch);
            return loaded;
        }
        try
        {
            var reader = ReaderFor(archive, entry, batch);
            reader.Create();
            var file = new LoadedFile(path, batch, reader);
            file.Adopt();
            // Known before its fields are read: two files may refer to each other.
            archive.Loaded[path] = new WeakReference<LoadedFile>(file);
            reader.Fill();
            batch.Add(reader);
            return file;
        }
        catch (InvalidDataException damage)
        {
            archive.Loaded.Remove(path);
            Log.Error($"\"{path}\" of {Path.GetFileName(archive.FileName)} cannot be read: {damage.Message}.");
            return null;
        }
    }

    private static RecordReader ReaderFor(Archive archive, ArchiveFile entry, LoadBatch batch) =>
        new(archive.Read(entry.path + ".data"), [.. entry.media.Select(media => new Media(archive, media))],
            (reference, type) => Open(archive, reference.Path, batch, entry.path)?.Get(type, reference.Name), entry.path);

    /// <summary>The roots of a scene, new each time.</summary>
    internal static List<SceneObject>? ReadScene(Archive archive, ArchiveFile entry, LoadBatch batch)
    {
        lock (_gate)
        {
            batch.IsReading = true;
            try
            {
                var reader = ReaderFor(archive, entry, batch);
                reader.Create();
                reader.Fill();
                foreach (var asset in reader.Assets)
                    asset.Source = entry.path;
                batch.Add(reader);
                return [.. reader.Exports.Select(export => export.Object).OfType<SceneObject>()];
            }
            catch (InvalidDataException damage)
            {
                Log.Error($"Scene \"{entry.scene}\" of {Path.GetFileName(archive.FileName)} cannot be read: {damage.Message}.");
                return null;
            }
            finally
            {
                batch.IsReading = false;
            }
        }
    }

    /// <summary>Ends everything that was loaded from an archive.</summary>
    internal static void DestroyAll(Archive archive)
    {
        var files = new List<LoadedFile>();
        lock (_gate)
        {
            foreach (var known in archive.Loaded.Values)
            {
                if (known.TryGetTarget(out var file))
                    files.Add(file);
            }
            archive.Loaded.Clear();
        }
        foreach (var file in files)
            file.DestroyAll();
    }

    /// <summary>Finishes what the workers have read, at least one asset and then until the time is up.</summary>
    internal static void Step(float milliseconds)
    {
        if (!_read.IsEmpty)
            FinishRead(milliseconds);
    }

    // Apart from the test above, which runs in every frame: the local function allocates.
    private static void FinishRead(float milliseconds)
    {
        long start = Stopwatch.GetTimestamp();
        bool InTime() => Stopwatch.GetElapsedTime(start).TotalMilliseconds < milliseconds;
        while (_read.TryPeek(out var next))
        {
            if (!next.Batch.Finish(InTime))
                return;
            _read.TryDequeue(out _);
            next.Done();
            if (!InTime())
                return;
        }
    }

    internal static void Stop()
    {
        _run++;
        _read.Clear();
        BaseSet = null;
    }
}
