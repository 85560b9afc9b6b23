/// <summary>One copied value on the clipboard of an authoring tool.</summary>
[NotYetUsed("For authoring tools with a clipboard.")]
[Authored]
public class ChartCopyPastePrimitive
{
    public string stringValue = "";
    public int intValue;
    public float floatValue;
    public string jsonValue = "";

    public ChartCopyPastePrimitive() { }

    public ChartCopyPastePrimitive(object value) => SetValue(value);

    public void SetValue(object value)
    {
        // Fills only the field that fits the value's runtime type; the others keep what they held.
        // A long shares intValue and keeps its low 32 bits: 5 stays 5, 4294967297 becomes 1.
        if (value is string text)
            stringValue = text;
        else if (value is int number)
            intValue = number;
        else if (value is long large)
            intValue = unchecked((int)large);
        else if (value is float real)
            floatValue = real;
        else
            jsonValue = FieldJson.Write(value);
    }

    /// <summary>
    /// Chooses by the requested type, not by what was stored last. Asking for an int after copying
    /// a text gives intValue, which is 0 if never set.
    /// </summary>
    public object? GetValue(Type type) =>
        type == typeof(string) ? stringValue
        : type == typeof(int) ? intValue
        : type == typeof(long) ? (long)intValue
        : type == typeof(float) ? floatValue
        : jsonValue.Length == 0 ? null
        : FieldJson.Read(type, jsonValue);

    public string ToJSON() => FieldJson.Write(this);
}
