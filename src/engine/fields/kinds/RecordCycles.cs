/*
 * Searches the field types of a class depth first, looking through lists, and caches the answer,
 * which tells RecordKind.WriteJson whether null may be written as a new record.
 */
using System.Text.Json;

namespace Tamsel.Engine;

/// <summary>Finds out whether a record can contain another record of the same class.</summary>
internal static class RecordCycles
{
    private static readonly System.Collections.Concurrent.ConcurrentDictionary<Type, bool> _cache = new();

    internal static bool CanHoldItself(Type type) => _cache.GetOrAdd(type, static t => Reaches(t, t, []));

    private static bool Reaches(Type from, Type target, HashSet<Type> seen)
    {
        // Ends the search on cycles that don't include the target.
        if (!seen.Add(from))
            return false;
        foreach (var field in FieldTable.Of(from).Fields)
        {
            var kind = field.Kind is ISequenceKind sequence ? sequence.Item : field.Kind;
            // A field of a base class counts too, because it can hold the target.
            if (kind is IRecordKind && kind.IsInJson && (kind.Type.IsAssignableFrom(target) || Reaches(kind.Type, target, seen)))
                return true;
        }
        return false;
    }
}
