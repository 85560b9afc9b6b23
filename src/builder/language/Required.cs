using System.Collections.Concurrent;
using System.Reflection;

namespace Tamsel.Builder;

/// <summary>Tells whether content must set a field. It may stay empty if its type has a question mark.</summary>
internal static class Required
{
    private static readonly ConcurrentDictionary<FieldInfo, bool> _known = new();

    internal static bool Is(FieldInfo field) =>
        _known.GetOrAdd(field, static field => new NullabilityInfoContext().Create(field).ReadState == NullabilityState.NotNull);
}
