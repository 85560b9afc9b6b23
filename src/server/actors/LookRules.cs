using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Tamsel.Server;

/// <summary>
/// Checks the looks that clients send, because every player in the room receives them. Only known fields pass, with values that the
/// game's editor can make. The rest of the look doesn't suffer from a wrong value: that is left out.
/// </summary>
internal static class LookRules
{
    private const int MaxIdLength = 40, MaxListLength = 100, ColorPrecision = 10_000;

    /// <summary>Returns the value as it may be stored. Null if it is of another type, or too long.</summary>
    private delegate JsonNode? Field(JsonNode value);

    private static readonly Dictionary<string, Field> _place = new() { ["x"] = NumberText, ["y"] = NumberText };

    private static readonly Dictionary<string, Field> _decal = new()
    {
        ["defID"] = Id, ["isDefault"] = Flag, ["disabled"] = Flag, ["position"] = Record(_place), ["mirroredPosition"] = Record(_place),
        ["color1HSV"] = Color,
        ["rotation"] = NumberText, ["rotationCompensation"] = NumberText, ["mirrorRotationCompensation"] = NumberText, ["scale"] = ShareText,
        ["flipX"] = Flag, ["flipY"] = Flag, ["mirror"] = Flag,
    };

    private static readonly Dictionary<string, Field> _bodyPart = new()
    {
        ["bodyPartDefID"] = Id, ["attached"] = Flag, ["_decalEntries"] = ListOf(_decal),
    };

    private static readonly Dictionary<string, Field> _clothing = new()
    {
        ["itemInvID"] = Id, ["clothingItemDefID"] = Id, ["attached"] = Flag, ["_clothingColor1HSV"] = Color, ["_clothingColor2HSV"] = Color,
        ["_clothingColor3HSV"] = Color, ["_clothingColor4HSV"] = Color,
    };

    private static readonly Dictionary<string, Field> _scaleGroup = new() { ["scaleGroupDefID"] = Id, ["scale"] = Share };

    private static readonly Dictionary<string, Field> _look = new()
    {
        ["actorClassDefID"] = Id, ["bodyParts"] = ListOf(_bodyPart),
        ["_bodyColor1HSV"] = Color, ["_bodyColor2HSV"] = Color, ["_bodyColor3HSV"] = Color, ["_bodyColor4HSV"] = Color,
        ["eyeShapeDefID"] = Id, ["eyePupilDefID"] = Id, ["_eyeShapeColorHSV"] = Color, ["_eyePupilColorHSV"] = Color, ["_sparkColor1HSV"] = Color,
        ["_hornColor1HSV"] = Color, ["_hornColor2HSV"] = Color, ["_hornColor3HSV"] = Color, ["_hornColor4HSV"] = Color,
        ["_wingColor1HSV"] = Color, ["_wingColor2HSV"] = Color, ["_wingColor3HSV"] = Color, ["_wingColor4HSV"] = Color,
        ["eyeShapeScale"] = Share, ["eyePupilScale"] = Share, ["clothingItems"] = ListOf(_clothing), ["defaultDecalsEnabled"] = Flag,
        ["scaleGroups"] = ListOf(_scaleGroup),
    };

    /// <summary>Returns a copy with everything that a look may have.</summary>
    public static JsonObject Check(JsonObject look) => Copy(look, _look);

    private static JsonObject Copy(JsonObject source, Dictionary<string, Field> fields)
    {
        var copy = new JsonObject();
        foreach (var (name, check) in fields)
        {
            if (source[name] is { } member && check(member) is { } allowed)
                copy[name] = allowed;
        }
        return copy;
    }

    private static Field Record(Dictionary<string, Field> fields) => value => value is JsonObject record ? Copy(record, fields) : null;

    private static Field ListOf(Dictionary<string, Field> fields) => value => value is JsonArray list
        ? new JsonArray([.. list.OfType<JsonObject>().Take(MaxListLength).Select(entry => Copy(entry, fields))])
        : null;

    private static JsonNode? Flag(JsonNode value) => value.GetValueKind() is JsonValueKind.True or JsonValueKind.False ? (bool)value : null;

    private static string? TextOf(JsonNode value) => value.GetValueKind() == JsonValueKind.String ? (string?)value : null;

    private static JsonNode? Id(JsonNode value) => TextOf(value) is { Length: <= MaxIdLength } id
        && id.All(letter => char.IsAsciiLetterOrDigit(letter) || letter == '-') ? id : null;

    /// <summary>A number from 0 to 1.</summary>
    private static JsonNode? Share(JsonNode value) =>
        value.GetValueKind() == JsonValueKind.Number && (double)value is >= 0 and <= 1 and var share ? share : null;

    private static JsonNode? NumberText(JsonNode value) => ReadNumber(value) is >= -1000 and <= 1000 ? TextOf(value) : null;

    /// <summary>A number from 0 to 1, written as text.</summary>
    private static JsonNode? ShareText(JsonNode value) => ReadNumber(value) is >= 0 and <= 1 ? TextOf(value) : null;

    private static double? ReadNumber(JsonNode value) => TextOf(value) is { Length: <= MaxIdLength } text
        && double.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out double number) ? number : null;

    /// <summary>Hue, saturation and value as one text. The other three fields are always empty.</summary>
    private static JsonNode? Color(JsonNode value)
    {
        string color = value is JsonObject stored && stored["_hsv"] is { } text ? TextOf(text) ?? "" : "";
        string[] parts = color.Split(',');
        return parts.Length == 3
            && parts.All(part => int.TryParse(part, CultureInfo.InvariantCulture, out int number) && number is >= 0 and <= ColorPrecision)
            ? new JsonObject { ["_h"] = "", ["_s"] = "", ["_v"] = "", ["_hsv"] = color } : null;
    }
}
