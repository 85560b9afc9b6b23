using System.Collections.Concurrent;
using System.Diagnostics;

namespace Tamsel.Engine;

/// <summary>Loads files from archives into memory, at once or on a worker thread.</summary>
internal static class AssetLoader
{
    /// <summary>
    /// How many assets a frame finishes in tests. With a limit of time instead, a busy machine would finish some of them in later frames, and
    /// tests would differ from run to run.
    /// </summary>
    private const int AssetsPerTestFrame = 100;

    // Only one request reads files at a time, so that no asset is created twice. Decoding takes longer and needs no lock.
    private static readonly Lock _gate = new();
    private static readonly ConcurrentQueue<(LoadBatch Batch, Action Done)> _finishQueue = new();

    /// <summary>Changes when the engine stops. Requests from before are then dropped.</summary>
    private static int _run;

    /// <summary>The archive that files of all other archives may refer to.</summary>
    internal static Archive? BaseSet { get; set; }

    /// <summary>Loads a file and everything that it refers to.</summary>
    /// <returns>Null, with an error in the log, if it is missing, damaged or no <typeparamref name="T"/>.</returns>
    internal static T? Load<T>(Archive archive, string path, string name) where T : class
    {
        // Assets must be finished on the main thread, because pictures are uploaded to the graphics device there.
        if (!LoopContext.IsMainThread)
            throw new InvalidOperationException(
                $"\"{path}\" can't be loaded on a worker thread. Perhaps the constructor of a loaded object asks for it: use OnCreate or LoadAsync.");
        var batch = new LoadBatch();
        var found = Read<T>(archive, path, name, batch);
        batch.Decode();
        batch.Finish();
        return found;
    }

    internal static Loading<T> LoadAsync<T>(Archive archive, string path, string name) where T : class =>
        Start<T>(batch => Read<T>(archive, path, name, batch));

    /// <summary>Reads something on a worker thread. The result is available when its assets are finished.</summary>
    /// <param name="found">Called on the main thread with the result, before the request counts as over.</param>
    internal static Loading<T> Start<T>(Func<LoadBatch, T?> read, Action<T>? found = null) where T : class
    {
        var loading = new Loading<T>();
        int run = _run;
        // Tests step the clock themselves, and need the same result in the same frame each time. So don't use a thread there.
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
                _finishQueue.Enqueue((batch, Done));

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
                string fullName = name.Length > 0 ? $"{path}#{name}" : path;
                Log.Error($"\"{fullName}\" was asked for as a {typeof(T).Name}, but it holds {file.Kinds}.");
                return null;
            }
            finally
            {
                batch.IsReading = false;
            }
        }
    }

    /// <summary>Finds the file in memory, or reads it. The caller must hold the lock.</summary>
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
        if (archive.Loaded.TryGetValue(path, out var cached) && cached.TryGetTarget(out var loaded) && !loaded.IsDead)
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
            // Register the file before its fields are read, because two files may refer to each other.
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

    /// <summary>Creates the root objects of a scene. Each call creates new ones.</summary>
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

    /// <summary>Destroys everything that was loaded from an archive.</summary>
    internal static void DestroyAll(Archive archive)
    {
        var files = new List<LoadedFile>();
        lock (_gate)
        {
            foreach (var reference in archive.Loaded.Values)
            {
                if (reference.TryGetTarget(out var file))
                    files.Add(file);
            }
            archive.Loaded.Clear();
        }
        foreach (var file in files)
            file.DestroyAll();
    }

    /// <summary>Finishes what the workers have read: at least one asset, then more until the time is up.</summary>
    internal static void Step(float milliseconds)
    {
        if (!_finishQueue.IsEmpty)
            FinishQueue(milliseconds);
    }

    // Separate from Step, which runs each frame, because the local function allocates memory.
    private static void FinishQueue(float milliseconds)
    {
        long start = Stopwatch.GetTimestamp();
        int left = AssetsPerTestFrame;
        bool InTime() => GameLoop.Options.Headless ? --left > 0 : Stopwatch.GetElapsedTime(start).TotalMilliseconds < milliseconds;
        while (_finishQueue.TryPeek(out var next))
        {
            if (!next.Batch.Finish(InTime))
                return;
            _finishQueue.TryDequeue(out _);
            next.Done();
            if (!InTime())
                return;
        }
    }

    internal static void Stop()
    {
        _run++;
        _finishQueue.Clear();
        BaseSet = null;
    }
}
