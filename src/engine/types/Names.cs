using System.Collections.Concurrent;

namespace Tamsel.Engine;

/// <summary>Numbers for names that frame code asks for again and again; equal names have equal numbers while the program runs.</summary>
public static class Names
{
    private static readonly ConcurrentDictionary<string, int> _ids = new(StringComparer.Ordinal);
    private static readonly ConcurrentDictionary<int, string> _names = new();
    private static int _last;

    /// <summary>Above 0. Keep it in a static field.</summary>
    public static int Id(string name) => _ids.TryGetValue(name, out int id) ? id : _ids.GetOrAdd(name, static name =>
    {
        int number = Interlocked.Increment(ref _last);
        _names[number] = name;
        return number;
    });

    /// <summary>The name that has this number.</summary>
    public static string Of(int id) => _names[id];
}
