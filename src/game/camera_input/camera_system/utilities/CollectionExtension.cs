/*
 * Adds, picks, filters and reorders elements of collections, with fallback results for many inputs
 * that would otherwise throw. Methods that go through IsMissing log a null collection and carry on
 * with a default, while others accept null silently. The Scrape methods build on each other:
 * ScrapeNonNullItems drops nulls, and the valid and unique versions filter its result further.
 * ToDictionary relies on that chain too.
 */
namespace Ardmoth;

/// <summary>General helpers for collections. The camera system uses few of them; new code uses LINQ instead.</summary>
public static class CollectionExtension
{
    private const string Reason = "A general helper of the camera system. The game uses LINQ and the engine instead.";

    /// <summary>
    /// Logs the exception instead of throwing it, so callers must return or use a default
    /// themselves when this is true.
    /// </summary>
    private static bool IsMissing(object? self, string name = "self")
    {
        if (self is not null)
            return false;
        Log.Exception(new ArgumentNullException(name));
        return true;
    }

    [NotYetUsed(Reason)]
    public static void AddOrSet<TKey, TValue>(this Dictionary<TKey, TValue>? self, TKey key, TValue value) where TKey : notnull
    {
        if (!IsMissing(self))
            self![key] = value;
    }

    /// <summary>Appends a part of another list. Ends early if that list is too short.</summary>
    [NotYetUsed(Reason)]
    public static void AddSubsetFromOther<T>(this List<T>? self, List<T>? other, int startIndex, int count)
    {
        // GetRange would throw if the range went past the end, so the count is cut: start 3 and
        // count 10 on 5 elements copies 2. GetRange returns a new list, which lets AddSubsetToSelf
        // pass the same list twice.
        if (self is not null && other is not null && startIndex >= 0 && startIndex < other.Count && count > 0)
            self.AddRange(other.GetRange(startIndex, Math.Min(count, other.Count - startIndex)));
    }

    [NotYetUsed(Reason)]
    public static void AddSubsetToSelf<T>(this List<T>? self, int startIndex, int count) => self.AddSubsetFromOther(self, startIndex, count);

    [NotYetUsed(Reason)]
    public static List<T> GenerateListWithValues<T>(T value, int count) => [.. Enumerable.Repeat(value, Math.Max(0, count))];

    /// <summary>Replaces an element by null. The array keeps its length.</summary>
    [NotYetUsed(Reason)]
    public static void Remove<T>(this T?[] self, T toRemove) where T : class
    {
        for (int i = 0; i < self.Length; i++)
        {
            // Compares identity, not Equals, so an equal but separate object stays. The loop goes
            // on after a match and clears repeated references too.
            if (ReferenceEquals(self[i], toRemove))
                self[i] = null;
        }
    }

    /// <summary>
    /// The result is a copy. For 3 elements, a length of 5 gives all 3 and a length of -1 gives an
    /// empty array.
    /// </summary>
    [NotYetUsed(Reason)]
    public static T[]? Subset<T>(this T[]? self, int length) => self?[..Math.Clamp(length, 0, self.Length)];

    /// <summary>Makes room for new elements, so that adding them later allocates nothing.</summary>
    [NotYetUsed(Reason)]
    public static void PreallocateCapacity(this HashSet<int>? self, int capacity) => self?.EnsureCapacity(capacity);

    [NotYetUsed(Reason)]
    public static T? ElementAtSafe<T>(this IList<T>? self, int index)
    {
        if (self is null)
            return default;
        // As uint, -1 becomes 4294967295, so this one comparison rejects negative indexes as well
        // as those past the end.
        if ((uint)index < (uint)self.Count)
            return self[index];
        Log.Error($"Requested index {index} is out of range of collection!");
        return default;
    }

    [NotYetUsed(Reason)]
    public static T? FirstOrDefaultQuick<T>(this IList<T>? self) => self is { Count: > 0 } ? self[0] : default;

    [NotYetUsed(Reason)]
    public static T? GetRandomElement<T>(this HashSet<T>? self) => IsMissing(self) ? default : Random(self!);
    [NotYetUsed(Reason)]
    public static T? GetRandomElement<T>(this List<T>? self) => IsMissing(self) ? default : Random(self!);
    /// <summary>
    /// The sequence is copied into a collection first, because Random needs its count and an
    /// element, and two passes over a lazy sequence could differ.
    /// </summary>
    [NotYetUsed(Reason)]
    public static T? GetRandomElement<T>(this IEnumerable<T>? self) => self is null ? default : Random([.. self]);

    /// <summary>
    /// Empty gives default, and a single element is returned without drawing a random number.
    /// ElementAt also works for sets, which have no indexer, by stepping through them.
    /// </summary>
    private static T? Random<T>(ICollection<T> from) => from.Count switch
    {
        0 => default,
        1 => from.First(),
        _ => from.ElementAt(Rng.Range(0, from.Count)),
    };

    [NotYetUsed(Reason)]
    public static void Shuffle<T>(this T[]? self)
    {
        if (IsMissing(self))
            return;
        // Slots above i are settled. Each round swaps slot i with one from the part not yet
        // settled, possibly itself, and slot 0 needs no round of its own.
        for (int i = self!.Length - 1; i > 0; i--)
        {
            int other = Rng.Range(0, i + 1);
            (self[i], self[other]) = (self[other], self[i]);
        }
    }

    /// <summary>Gets one value of each element. Skips elements that are null.</summary>
    [NotYetUsed(Reason)]
    public static IEnumerable<TField> Field<T, TField>(this IEnumerable<T?>? source, Func<T, TField>? extractor) where T : class =>
        source is null || extractor is null ? [] : source.Where(static item => item is not null).Select(item => extractor(item!));

    [NotYetUsed(Reason)]
    public static IEnumerable<T> ScrapeNonNullItems<T>(this IEnumerable<T?>? source) where T : class => source is null ? [] : source.OfType<T>();

    /// <summary>
    /// ToHashSet runs through the source at once, unlike the lazy ScrapeNonNullItems, and uses the
    /// default equality of T to find duplicates.
    /// </summary>
    [NotYetUsed(Reason)]
    public static IEnumerable<T> ScrapeNonNullAndUniqueItems<T>(this IEnumerable<T?>? source) where T : class =>
        source.ScrapeNonNullItems().ToHashSet();

    /// <summary>
    /// Nulls have to go first, because IsValid is called on each remaining item.
    /// </summary>
    [NotYetUsed(Reason)]
    public static IEnumerable<T> ScrapeValidItems<T>(this IEnumerable<T?>? source) where T : class, IValidates =>
        source.ScrapeNonNullItems().Where(static item => item.IsValid());

    [NotYetUsed(Reason)]
    public static HashSet<T> ScrapeValidAndUniqueItems<T>(this IEnumerable<T?>? source) where T : class, IValidates =>
        IsMissing(source, nameof(source)) ? [] : source.ScrapeValidItems().ToHashSet();

    [NotYetUsed(Reason)]
    public static IEnumerable<T> ToEnumerable<T>(this T? item) where T : class => item is null ? [] : [item];

    /// <summary>Creates a dictionary. If an id occurs several times, the first element counts.</summary>
    [NotYetUsed(Reason)]
    public static Dictionary<TKey, TValue?> ToDictionary<TKey, TValue>(this List<IndexedItem<TKey, TValue>?>? self) where TKey : notnull
    {
        var found = new Dictionary<TKey, TValue?>();
        // A null list gives an empty dictionary, as ScrapeValidItems turns it into an empty
        // sequence. The key is used unchecked, so an override of IsValid must still reject items
        // without an id. TryAdd keeps the earlier value: (1, a) then (1, b) leaves a.
        foreach (var item in self.ScrapeValidItems())
            found.TryAdd(item.ID!, item.Value);
        return found;
    }

    [NotYetUsed(Reason)]
    public static bool IsNullOrEmpty<T>(this ICollection<T>? self) => self is not { Count: > 0 };

    /// <summary>Continues at the other end of the collection: -1 is the last index.</summary>
    [NotYetUsed(Reason)]
    public static int WrapIndex<T>(this ICollection<T>? self, int index) => IsMissing(self) ? 0 : WrapIndex(index, self!.Count);

    /// <summary>
    /// With a count of 5, index -1 gives 4, 5 gives 0 and 7 gives 2. A count of 0 is handled apart
    /// because the remainder would divide by zero.
    /// </summary>
    [NotYetUsed(Reason)]
    public static int WrapIndex(int index, int count) => count == 0 ? 0 : (index + count) % count;

    /// <summary>
    /// An empty collection has to be caught before Math.Clamp, which throws when the maximum, here
    /// -1, is below the minimum. The 0 returned then is not a usable index.
    /// </summary>
    [NotYetUsed(Reason)]
    public static int ClampIndex<T>(this ICollection<T>? self, int index) =>
        IsMissing(self) || self!.Count == 0 ? 0 : Math.Clamp(index, 0, self.Count - 1);
}
