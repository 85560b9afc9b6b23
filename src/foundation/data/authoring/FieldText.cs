using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;

/// <summary>Shows a field of a component as one text, and reads it back. Lists and records are JSON.</summary>
public static class FieldText
{
    private static readonly JsonSerializerOptions _readable = new()
    {
        Encoder = System.Text.Encodings.Web.JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
    };

    public static string Read(object component, Field field) => field.Get(component) switch
    {
        string text => text,
        Enum value => $"{value}",
        bool value => value ? "true" : "false",
        int or long or float or double => Convert.ToString(field.Get(component), CultureInfo.InvariantCulture)!,
        _ => JsonNode.Parse(FieldJson.Write(component))![field.Name]?.ToJsonString(_readable) ?? "",
    };

    /// <returns>Why the field can't hold such a text: it keeps its value then. Null after a success.</returns>
    public static string? Write(object component, Field field, string text)
    {
        // The value is tried in a copy, because lists and records are changed in place.
        object copy = FieldJson.Read(component.GetType(), FieldJson.Write(component));
        if (!TryWrite(copy, field, text))
            return $"can't hold \"{text}\"" + (field.Type.IsEnum ? $", only {string.Join(", ", Enum.GetNames(field.Type))}" : "");
        // Wrong values that are already there may stay, so that the rest of a list can be edited.
        var wrong = FieldLimits.FindWrong(field, field.Get(copy)).Except(FieldLimits.FindWrong(field, field.Get(component))).FirstOrDefault();
        if (wrong is null)
            TryWrite(component, field, text);
        return wrong?.ToString();
    }

    private static bool TryWrite(object component, Field field, string text)
    {
        if (field.Type == typeof(string))
            field.Set(component, text);
        else if (field.Type.IsEnum)
        {
            if (!Enum.TryParse(field.Type, text, ignoreCase: true, out object? value))
                return false;
            field.Set(component, value);
        }
        else if (field.Type == typeof(bool))
        {
            if (!bool.TryParse(text, out bool value))
                return false;
            field.Set(component, value);
        }
        else
            return WriteJson(component, field, text);
        return true;
    }

    private static bool WriteJson(object component, Field field, string json)
    {
        try
        {
            var value = JsonNode.Parse(json);
            bool isNumber = field.Type.IsPrimitive;
            if (value is null || isNumber != (value.GetValueKind() == JsonValueKind.Number))
                return false;
            FieldJson.ReadOver(component, new JsonObject { [field.Name] = value }.ToJsonString());
            return true;
        }
        catch (Exception problem) when (problem is JsonException or FormatException or InvalidOperationException)
        {
            return false;
        }
    }
}
