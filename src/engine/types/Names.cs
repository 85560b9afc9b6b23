using System.Collections.Concurrent;

namespace Tamsel.Engine;

/// <summary>
/// Turns names into numbers, because comparing numbers is faster for code that runs each frame. A name keeps its number
/// until the program ends.
/// </summary>
public static class Names
{
    private static readonly ConcurrentDictionary<string, int> _ids = new(StringComparer.Ordinal);
    private static readonly ConcurrentDictionary<int, string> _names = new();
    private static int _last;

    /// <summary>The number of a name, always above 0. Keep it in a static field.</summary>
    public static int Id(string name) => _ids.TryGetValue(name, out int id) ? id : _ids.GetOrAdd(name, static name =>
    {
        int number = Interlocked.Increment(ref _last);
        _names[number] = name;
        return number;
    });

    /// <summary>The name with this number.</summary>
    public static string Of(int id) => _names[id];
}
