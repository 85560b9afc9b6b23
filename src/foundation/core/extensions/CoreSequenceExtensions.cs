/// <summary>Loops written as calls. Each returns its sequence. Without an action, the sequence is not read at all.</summary>
[NotYetUsed("The game uses foreach.")]
public static class CoreSequenceExtensions
{
    /// <summary>
    /// A null action is passed on as null, not wrapped in a lambda, so that the indexed overload
    /// can see it and leave the sequence unread.
    /// </summary>
    public static IEnumerable<T> ForEach<T>(this IEnumerable<T> sequence, Action<T>? action) =>
        sequence.ForEach(action is null ? null : (_, element) => action(element));

    public static IEnumerable<T> ForEach<T>(this IEnumerable<T> sequence, Action<int, T>? action)
    {
        if (action is null)
            return sequence;
        int index = 0;
        // The loop runs at once, not when the result is read. A lazy sequence is therefore
        // evaluated here, and again if the caller loops over the returned one.
        foreach (var element in sequence)
            action(index++, element);
        return sequence;
    }

    public static IEnumerable ForEach(this IEnumerable sequence, Action<object?>? action) =>
        sequence.ForEach(action is null ? null : (_, element) => action(element));

    public static IEnumerable ForEach(this IEnumerable sequence, Action<int, object?>? action)
    {
        if (action is null)
            return sequence;
        int index = 0;
        foreach (object? element in sequence)
            action(index++, element);
        return sequence;
    }
}
