/*
 * Reads one scene of an archive, either ahead through Prepare, whose finished result Build hands
 * out, or on the spot inside Build.
 */
namespace Tamsel.Engine;

/// <summary>Loads a scene from an archive.</summary>
internal sealed class StoredScene(Archive archive, ArchiveFile file) : ISceneContent
{
    private Loading<List<SceneObject>>? _reading;

    internal static StoredScene? Find(Archive archive, string name)
    {
        foreach (var file in archive.Index.files)
        {
            if (file.scene == name)
                return new StoredScene(archive, file);
        }
        return null;
    }

    public bool IsReady => _reading is { IsOver: true };

    public float Progress => _reading?.Progress ?? 0;

    /// <summary>
    /// Keeps the first request, even a failed one, so further calls start no second read.
    /// </summary>
    public void Prepare() => _reading ??= AssetLoader.Start(batch => AssetLoader.ReadScene(archive, file, batch));

    public List<SceneObject> Build()
    {
        if (_reading is { IsOver: true })
            return _reading.Result ?? throw new InvalidDataException("Its content is damaged.");
        // Also reached while a request is still running: Build does not wait for it, but reads the
        // scene itself.
        var batch = new LoadBatch();
        var roots = AssetLoader.ReadScene(archive, file, batch);
        batch.Decode();
        batch.Finish();
        return roots ?? throw new InvalidDataException("Its content is damaged.");
    }
}
