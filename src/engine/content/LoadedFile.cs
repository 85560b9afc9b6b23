namespace Tamsel.Engine;

/// <summary>
/// One source file in memory. Its objects hold on to it and it to them: what came out of one file lives as long as
/// something refers to any of it.
/// </summary>
internal sealed class LoadedFile(string path, LoadBatch batch, RecordReader reader)
{
    internal readonly string Path = path;
    internal readonly LoadBatch Batch = batch;
    private readonly List<(string Name, EngineObject? Object)> _exports = reader.Exports;
    private readonly Asset[] _assets = [.. reader.Assets];

    /// <summary>Something destroyed its main object: the next one who asks gets a new copy.</summary>
    internal bool IsDead => _exports.Count > 0 && _exports[0].Object is { IsDead: true };

    internal void Adopt()
    {
        foreach (var asset in _assets)
        {
            asset.Source = Path;
            asset.Origin = this;
        }
        foreach (var (_, made) in _exports)
        {
            if (made is SceneObject root)
                root.Origin = this;
        }
    }

    /// <summary>The object of a name, or without one the first that fits the type.</summary>
    internal object? Get(Type type, string name)
    {
        foreach (var export in _exports)
        {
            if ((name.Length == 0 || export.Name == name) && RecordReader.As(export.Object, type) is { } match)
                return match;
        }
        return null;
    }

    internal string Kinds => string.Join(", ", _exports.Where(export => export.Object is not null).Select(export => export.Object!.GetType().Name).Distinct());

    /// <summary>Ends everything that came out of it, whoever still refers to it.</summary>
    internal void DestroyAll()
    {
        foreach (var (_, made) in _exports)
            made?.DestroyNow();
        foreach (var asset in _assets)
            asset.DestroyNow();
    }
}
