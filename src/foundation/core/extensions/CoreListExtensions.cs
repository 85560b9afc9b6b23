using System.Diagnostics.CodeAnalysis;

/// <summary>Helpers for lists: searching, random choice, shuffling and moving elements.</summary>
public static class CoreListExtensions
{
    private const string Reason = "The game uses the methods of List itself.";

    [NotYetUsed(Reason)]
    public static bool IsNullOrEmpty<T>([NotNullWhen(false)] this List<T>? list) => list is null || list.Count == 0;

    [NotYetUsed(Reason)]
    public static bool IndexInRange<T>(this List<T> list, int index) => (uint)index < (uint)list.Count;

    [NotYetUsed(Reason)]
    public static bool InRange(this IList list, int index) => (uint)index < (uint)list.Count;

    /// <returns>True if the value was added.</returns>
    public static bool AddIfAbsent<T>(this List<T> list, T value)
    {
        if (list.Contains(value))
            return false;
        list.Add(value);
        return true;
    }

    [NotYetUsed(Reason)]
    public static T? GetExistingEntryOrNull<T>(this List<T> list, T value) => list.Contains(value) ? value : default;

    public static T? GetLastItem<T>(this List<T> list) => list.Count > 0 ? list[^1] : default;

    [NotYetUsed(Reason)]
    public static List<T> GetWhenTrue<T>(this List<T> list, Predicate<T> predicate) => list.FindAll(predicate);

    /// <summary>The first element that passes the test. Null if there is none, or if the test throws an exception.</summary>
    [NotYetUsed(Reason)]
    public static T? SafeFind<T>(this List<T> list, Predicate<T> predicate)
    {
        try
        {
            return list.Find(element => element is not null && predicate(element));
        }
        catch (Exception)
        {
            return default;
        }
    }

    public static T? GetRandom<T>(this List<T> list)
    {
        if (list.Count == 0)
            Dbg.LogError("No elements in list on GetRandom call");
        return list.Count switch
        {
            0 => default,
            1 => list[0],
            _ => list[Rng.Range(0, list.Count)],
        };
    }

    [NotYetUsed("For draws in which nothing comes twice.")]
    public static T? RemoveRandom<T>(this List<T> list, bool isErrorTolerant = false)
    {
        const string empty = "No elements in list on RemoveRandom call";
        if (list.Count > 0)
        {
            int index = Rng.Range(0, list.Count);
            var removed = list[index];
            list.RemoveAt(index);
            return removed;
        }
        if (!isErrorTolerant)
            throw new IndexOutOfRangeException(empty);
        Dbg.LogError(empty);
        return default;
    }

    [NotYetUsed("For draws in which nothing comes twice.")]
    public static T? RemoveRandomOrDefault<T>(this List<T> list) => list.RemoveRandom(isErrorTolerant: true);

    public static void Shuffle<T>(this List<T> list) => Shuffle(list, Rng.Range);

    [NotYetUsed("For orders that must repeat.")]
    public static void Shuffle<T>(this List<T> list, Random generator) => Shuffle(list, generator.Next);

    /// <summary>Shuffles so that the same state always gives the same order. The shared random generator stays as it was.</summary>
    [NotYetUsed("For orders that must repeat.")]
    public static void Shuffle<T>(this List<T> list, ref (ulong, ulong) state)
    {
        var kept = Rng.State;
        Rng.State = state;
        list.Shuffle();
        state = Rng.State;
        Rng.State = kept;
    }

    private static void Shuffle<T>(List<T> list, Func<int, int, int> draw)
    {
        int count = list.Count;
        for (int i = 0; i < count; i++)
        {
            int other = i + draw(0, count - i);
            (list[i], list[other]) = (list[other], list[i]);
        }
    }

    /// <summary>The elements from last to first, without a copy of the list.</summary>
    [NotYetUsed(Reason)]
    public static IEnumerable<T> FastReverse<T>(this IList<T> list)
    {
        for (int i = list.Count - 1; i >= 0; i--)
            yield return list[i];
    }

    /// <summary>Moves an element to another index. An index past the end means the end.</summary>
    public static void MoveElement(this IList list, int fromIndex, int toIndex)
    {
        if (fromIndex == toIndex || toIndex < 0)
            return;
        object? element = list[fromIndex];
        list.RemoveAt(fromIndex);
        list.Insert(Math.Min(toIndex, list.Count), element);
    }
}
