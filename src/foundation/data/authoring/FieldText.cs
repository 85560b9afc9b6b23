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

    /// <returns>False if the field can't hold such a text. It keeps its value then.</returns>
    public static bool Write(object component, Field field, string text)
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
