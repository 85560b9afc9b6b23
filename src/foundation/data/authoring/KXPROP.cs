using System.Globalization;
using System.Text.Json.Nodes;

/// <summary>One value of a definition that a tool changes, such as a column of its chart.</summary>
/// <param name="id">The definition's id.</param>
/// <param name="key">The value's name. Blanks are left out.</param>
/// <param name="value">A text, a number, a bool, a vector or a list of ids.</param>
/// <param name="newDef">The definition doesn't exist yet.</param>
[NotYetUsed("Belongs to KxDataServer.")]
public class KXPROP(uint id, string key, object? value, bool newDef)
{
    public uint id { get; } = id;
    public string key { get; } = string.Concat(key.Where(static letter => !char.IsWhiteSpace(letter)));
    public object? value { get; } = value;
    public bool NewDef { get; } = newDef;

    /// <summary>The whole change as the service wants it.</summary>
    public JsonObject toJson()
    {
        var record = new JsonObject { [key] = valueToJson(value), ["_id"] = id };
        if (NewDef)
            record["_vxk_new"] = true;
        return record;
    }

    /// <exception cref="ArgumentException">The service knows no such values.</exception>
    public static JsonNode valueToJson(object? value) => value switch
    {
        bool flag => flag,
        int number => number,
        float number => number,
        string text => text,
        Vector3 vector => string.Create(CultureInfo.InvariantCulture, $"{vector.X},{vector.Y},{vector.Z}"),
        List<int> ids => new JsonObject { ["values"] = new JsonArray([.. ids.Select(static id => new JsonObject { ["defId"] = id })]) },
        _ => throw new ArgumentException($"A definition can't hold a {value?.GetType().Name ?? "missing value"}."),
    };
}
