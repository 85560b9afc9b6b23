namespace Tamsel.Engine;

/// <summary>Maps references from the originals to their copies while something is copied. For the main thread only.</summary>
internal sealed class Copier
{
    private static readonly Stack<Copier> _pool = new();
    private readonly Dictionary<object, object> _records = new(ReferenceEqualityComparer.Instance);

    internal static Copier Take() => _pool.TryPop(out var copier) ? copier : new Copier();

    internal void Return()
    {
        _records.Clear();
        _pool.Push(this);
    }

    /// <summary>For an object inside the copied tree, its copy. Any other object is returned unchanged.</summary>
    internal static T? Map<T>(T? reference) where T : class => reference is EngineObject { Twin: { } twin } ? (T)(object)twin : reference;

    /// <summary>Finds the copy of a record that was already copied. So fields that share a record also share its copy.</summary>
    internal bool TryGetRecord(object record, out object? copy) => _records.TryGetValue(record, out copy);

    internal void Add(object record, object copy) => _records.Add(record, copy);
}
