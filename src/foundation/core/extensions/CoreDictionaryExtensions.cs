/*
 * Small additions to Dictionary: null-tolerant tests and comparison, lookup with a default,
 * copying and loops written as calls. They hold no state of their own, and only CopyOver changes a
 * dictionary itself.
 */
using System.Diagnostics.CodeAnalysis;

/// <summary>Helpers for dictionaries.</summary>
public static class CoreDictionaryExtensions
{
    private const string Reason = "The game uses the methods of Dictionary itself.";

    [NotYetUsed(Reason)]
    public static bool IsNullOrEmpty<K, V>([NotNullWhen(false)] this Dictionary<K, V>? table) where K : notnull =>
        table is null || table.Count == 0;

    /// <summary>
    /// For a value type a missing key gives its default, so with int values an absent key and a
    /// stored 0 both return 0.
    /// </summary>
    [NotYetUsed(Reason)]
    public static V? GetExistingEntryOrNull<K, V>(this Dictionary<K, V> table, K key) where K : notnull => table.GetValueOrDefault(key);

    /// <summary>Replaces the content of the target with that of the source.</summary>
    public static void CopyOver<K, V>(this Dictionary<K, V> source, Dictionary<K, V> target) where K : notnull
    {
        // Clearing first drops keys that the source lacks. Source and target must be two different
        // dictionaries, because the source is read only afterwards.
        target.Clear();
        foreach (var (key, value) in source)
            target[key] = value;
    }

    [NotYetUsed(Reason)]
    public static void ForEach<K, V>(this Dictionary<K, V> table, Action<K, V> action) where K : notnull
    {
        foreach (var (key, value) in table)
            action(key, value);
    }

    [NotYetUsed(Reason)]
    public static void ForEachValue<K, V>(this Dictionary<K, V> table, Action<V> action) where K : notnull
    {
        foreach (var value in table.Values)
            action(value);
    }

    /// <param name="equal">Compares two values. The first one comes from the second table.</param>
    [NotYetUsed(Reason)]
    public static bool IsEqual<K, V>(this Dictionary<K, V>? first, Dictionary<K, V>? second, Func<V, V, bool> equal) where K : notnull
    {
        if (first is null || second is null)
            return first is null && second is null;
        // With equal counts, looking up the first table's keys is enough: {a, b} against {a, c}
        // already fails at b.
        if (first.Count != second.Count)
            return false;
        foreach (var (key, value) in first)
        {
            if (!second.TryGetValue(key, out var other) || !equal(other, value))
                return false;
        }
        return true;
    }
}
