using System.Globalization;

/// <summary>Numbers as short as saved looks want them: ".5", "2.0".</summary>
public static class StringSerializableUtils
{
    public static string MakeStringFromFloat(float value)
    {
        if (value == 0)
            return "0";
        string text = value.ToString("0.000000", CultureInfo.InvariantCulture).TrimEnd('0');
        if (text.EndsWith('.'))
            text += "0";
        return text.StartsWith("0.") ? text[1..] : text;
    }

    /// <summary>0 for a text that spells no number.</summary>
    public static float MakeFloatFromString(string text) => float.TryParse(text, CultureInfo.InvariantCulture, out float value) ? value : 0;
}

/// <summary>A pair of numbers that is stored as two short texts.</summary>
[Authored]
public class StringSerializableVector2
{
    public string x = "0";
    public string y = "0";

    public StringSerializableVector2() { }

    public StringSerializableVector2(Vector2 value) => (xFloat, yFloat) = (value.X, value.Y);

    public float xFloat
    {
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

    public static implicit operator Vector2(StringSerializableVector2 value) => value.ToVector2();
    public static implicit operator Vector3(StringSerializableVector2 value) => value.ToVector3();
    public static implicit operator StringSerializableVector2(Vector2 value) => new(value);
}
