namespace Tamsel.Engine;

/// <summary>
/// A source file in memory. The file and its objects hold references to each other. So as long as one of them is in use, the
/// garbage collector keeps all of them.
/// </summary>
internal sealed class LoadedFile(string path, LoadBatch batch, RecordReader reader)
{
    internal readonly string Path = path;
    internal readonly LoadBatch Batch = batch;
    private readonly List<(string Name, EngineObject? Object)> _exports = reader.Exports;
    private readonly Asset[] _assets = [.. reader.Assets];

    /// <summary>True if the main object was destroyed. The next request then loads the file again.</summary>
    internal bool IsDead => _exports.Count > 0 && _exports[0].Object is { IsDead: true };

    /// <summary>Lets the objects of the file refer back to it.</summary>
    internal void Adopt()
    {
        foreach (var asset in _assets)
        {
            asset.Source = Path;
            asset.Origin = this;
        }
        foreach (var (_, exported) in _exports)
        {
            if (exported is SceneObject root)
                root.Origin = this;
        }
    }

    /// <summary>The object with a name or, if the name is empty, the first one of a suitable type.</summary>
    internal object? Get(Type type, string name)
    {
        foreach (var export in _exports)
        {
            if ((name.Length == 0 || export.Name == name) && RecordReader.As(export.Object, type) is { } match)
                return match;
        }
        return null;
    }

    /// <summary>The types of all objects in the file, for error messages.</summary>
    internal string Kinds => string.Join(", ",
        _exports.Where(export => export.Object is not null).Select(export => export.Object!.GetType().Name).Distinct());

    /// <summary>Destroys all objects of the file, even if they are still in use.</summary>
    internal void DestroyAll()
    {
        foreach (var (_, exported) in _exports)
            exported?.DestroyNow();
        foreach (var asset in _assets)
            asset.DestroyNow();
    }
}
