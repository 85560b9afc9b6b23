/// <summary>Helpers for numbers: ranges, rounding, and reading them from text.</summary>
public static class PrimitiveExtensions
{
    private const string Reason = "The game uses Math and Maths.";

    /// <summary>Wraps an index that has left its range: after the last index comes 0, before the first comes the last.</summary>
    [NotYetUsed(Reason)]
    public static int ClampIndex(this int value, int min, int max) => value > max ? 0 : value < min ? max : value;

    [NotYetUsed(Reason)]
    public static bool Between(this int input, int lowerBoundInclusive, int upperBoundInclusive) =>
        input >= lowerBoundInclusive && input <= upperBoundInclusive;

    [NotYetUsed(Reason)]
    public static int Flip(this int value) => value == 0 ? 1 : 0;

    /// <summary>True if the text can be read as the type. Only string, float, int and bool are supported.</summary>
    [NotYetUsed(Reason)]
    public static bool IsValidAsType(this string text, Type type) => type == typeof(string) || Parse(text, type) is not null;

    /// <summary>Reads the text as a value. The type's default value if that is not possible.</summary>
    public static T? ConvertToType<T>(this string text) =>
        typeof(T) == typeof(string) ? (T)(object)text : Parse(text, typeof(T)) is T value ? value : default;

    private static object? Parse(string text, Type type)
    {
        if (type == typeof(float))
            return float.TryParse(text, out float number) ? number : null;
        if (type == typeof(int))
            return int.TryParse(text, out int whole) ? whole : null;
        if (type == typeof(bool))
            return bool.TryParse(text, out bool flag) ? flag : null;
        return null;
    }

    [NotYetUsed(Reason)]
    public static double RoundUpToNearest(this double value, double step) => step == 0 ? value : Math.Ceiling(value / step) * step;
    [NotYetUsed(Reason)]
    public static float RoundUpToNearest(this float value, float step) => step == 0 ? value : MathF.Ceiling(value / step) * step;
    [NotYetUsed(Reason)]
    public static int RoundUpToNearest(this int value, int step) => step == 0 ? value : (int)((float)value).RoundUpToNearest(step);

    [NotYetUsed(Reason)]
    public static double RoundDownToNearest(this double value, double step) => step == 0 ? value : Math.Floor(value / step) * step;
    [NotYetUsed(Reason)]
    public static float RoundDownToNearest(this float value, float step) => step == 0 ? value : MathF.Floor(value / step) * step;
    [NotYetUsed(Reason)]
    public static int RoundDownToNearest(this int value, int step) => step == 0 ? value : (int)((float)value).RoundDownToNearest(step);
}
