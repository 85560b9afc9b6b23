/*
 * Keeps two numbers as texts and converts at each access: the getters parse the text, the setters
 * write the short form with at most six decimals. The implicit conversions let it stand in for
 * vectors.
 */
using System.Globalization;

/// <summary>A pair of numbers, each stored as a short text.</summary>
[Authored]
public class StringSerializableVector2
{
    public string x = "0";
    public string y = "0";

    public StringSerializableVector2() { }

    public StringSerializableVector2(Vector2 value) => (xFloat, yFloat) = (value.X, value.Y);

    public float xFloat
    {
        // Throws if the text isn't a number, unlike MakeFloatFromString, which gives 0.
        get => float.Parse(x, CultureInfo.InvariantCulture);
        set => x = StringSerializableUtils.MakeStringFromFloat(value);
    }

    public float yFloat
    {
        get => float.Parse(y, CultureInfo.InvariantCulture);
        set => y = StringSerializableUtils.MakeStringFromFloat(value);
    }

    public Vector2 ToVector2() => new(xFloat, yFloat);
    public Vector3 ToVector3() => new(xFloat, yFloat, 0);

    /// <summary>
    /// Converting a null reference throws.
    /// </summary>
    public static implicit operator Vector2(StringSerializableVector2 value) => value.ToVector2();
    public static implicit operator Vector3(StringSerializableVector2 value) => value.ToVector3();
    public static implicit operator StringSerializableVector2(Vector2 value) => new(value);
}
