namespace Tamsel.Engine;

/// <summary>Knows, while a copy is made, what becomes of the references in it. Main thread.</summary>
internal sealed class Copier
{
    private static readonly Stack<Copier> _free = new();
    private readonly Dictionary<object, object> _records = new(ReferenceEqualityComparer.Instance);

    internal static Copier Take() => _free.TryPop(out var free) ? free : new Copier();

    internal void Return()
    {
        _records.Clear();
        _free.Push(this);
    }

    /// <summary>The twin of an object inside the copied tree; any other object itself.</summary>
    internal static T? Map<T>(T? reference) where T : class => reference is EngineObject { Twin: { } twin } ? (T)(object)twin : reference;

    /// <summary>Records are copied once, however many fields share them.</summary>
    internal bool TryGetRecord(object record, out object? copy) => _records.TryGetValue(record, out copy);

    internal void Add(object record, object copy) => _records.Add(record, copy);
}
