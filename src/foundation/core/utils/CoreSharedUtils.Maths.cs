// Calculations with numbers, and small helpers for lists.
public static partial class CoreSharedUtils
{
    public static readonly Vector3 Zero = Vector3.Zero;
    public static readonly Vector3 One = Vector3.One;
    /// <summary>
    /// Instance and Instantiate fall back to this when they get no rotation, because a default
    /// Quaternion is all zeros and turns nothing properly.
    /// </summary>
    public static readonly Quaternion Identity = Quaternion.Identity;

    /// <summary>Converts a value from one range to another. Values outside the range are not clamped.</summary>
    [NotYetUsed(Reason)]
    public static float Map(double value, double fromStart, double fromEnd, double toStart, double toEnd) =>
        (float)((toEnd - toStart) / (fromEnd - fromStart) * (value - fromStart) + toStart);

    /// <summary>
    /// Each axis has its own ranges, so one value can land at different shares: 5 in 0 to 10 and in
    /// 0 to 20, both mapped to 0 to 100, gives (50, 25).
    /// </summary>
    [NotYetUsed(Reason)]
    public static Vector2 Map(double value, Vector2 fromStart, Vector2 fromEnd, Vector2 toStart, Vector2 toEnd) => new(
        Map(value, fromStart.X, fromEnd.X, toStart.X, toEnd.X),
        Map(value, fromStart.Y, fromEnd.Y, toStart.Y, toEnd.Y));

    [NotYetUsed(Reason)]
    public static Vector3 Map(double value, Vector3 fromStart, Vector3 fromEnd, Vector3 toStart, Vector3 toEnd) => new(
        Map(value, fromStart.X, fromEnd.X, toStart.X, toEnd.X),
        Map(value, fromStart.Y, fromEnd.Y, toStart.Y, toEnd.Y),
        Map(value, fromStart.Z, fromEnd.Z, toStart.Z, toEnd.Z));

    /// <summary>Where a value lies between two others, from 0 to 1.</summary>
    [NotYetUsed(Reason)]
    public static float GetPercentage(float value, float min, float max) => Maths.InverseLerp(min, max, value);

    /// <summary>
    /// Reverses GetPercentage, so the percentage is a share of 1, not of 100: 0.25 between 10 and
    /// 30 gives 15.
    /// </summary>
    [NotYetUsed(Reason)]
    public static float GetValueFromPercentage(float percentage, float min, float max) => Maths.Lerp(min, max, percentage);

    /// <summary>
    /// The lowest bit also tells odd from even for negative numbers, where a remainder could be -1.
    /// </summary>
    [NotYetUsed(Reason)]
    public static bool IsEven(int value) => (value & 1) == 0;
    [NotYetUsed(Reason)]
    public static bool IsOdd(int value) => !IsEven(value);
    [NotYetUsed(Reason)]
    public static bool IsEven(float value) => value % 2 == 0;
    [NotYetUsed(Reason)]
    public static bool IsOdd(float value) => !IsEven(value);

    /// <summary>Sorts in place; equal elements keep their order.</summary>
    public static void InsertionSort<T>(IList<T>? list, Comparison<T>? comparison)
    {
        if (list is null || comparison is null)
            return;
        // Everything before i is already in order.
        for (int i = 1; i < list.Count; i++)
        {
            // Kept aside because the shift below overwrites its slot.
            var item = list[i];
            int index = i;
            // Only strictly greater elements move up, which keeps equal ones in order. With 2, 5,
            // 3 and i = 2, the 5 moves to slot 2, the 2 stops the loop, and 3 goes into slot 1.
            for (; index > 0 && comparison(list[index - 1], item) > 0; index--)
                list[index] = list[index - 1];
            list[index] = item;
        }
    }

    [NotYetUsed("The game uses LINQ.")]
    public static List<(A, B)> MakeTupleList<A, B>(List<A> list1, List<B> list2)
    {
        var pairs = new List<(A, B)>(list1.Count);
        // The first list sets the length. Extra elements of the second are ignored, but a shorter
        // second list throws.
        for (int i = 0; i < list1.Count; i++)
            pairs.Add((list1[i], list2[i]));
        return pairs;
    }
}
