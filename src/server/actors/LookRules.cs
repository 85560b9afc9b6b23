using System.Globalization;
using System.Text.Json.Nodes;

namespace Tamsel.Server;

/// <summary>
/// Checks the looks that clients send, because every player in the room receives them. Only known fields pass, with values that the
/// game's editor can make.
/// </summary>
internal static class LookRules
{
    private const int MaxIdLength = 40, MaxListLength = 100, ColorPrecision = 10_000;

    /// <summary>Returns the value as it may be stored.</summary>
    /// <exception cref="FormatException">The value is of another type, or too long.</exception>
    private delegate JsonNode Field(JsonNode value);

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
    /// <exception cref="FormatException">The look cannot come from the game's editor.</exception>
    public static JsonObject Check(JsonObject look) => Copy(look, _look);

    private static JsonObject Copy(JsonNode value, Dictionary<string, Field> fields)
    {
        var source = value as JsonObject ?? throw Wrong(value);
        var copy = new JsonObject();
        foreach (var (name, check) in fields)
        {
            if (source[name] is { } member)
                copy[name] = check(member);
        }
        return copy;
    }

    private static Field Record(Dictionary<string, Field> fields) => value => Copy(value, fields);

    private static Field ListOf(Dictionary<string, Field> fields) => value => value is JsonArray { Count: <= MaxListLength } list
        ? new JsonArray([.. list.Select(entry => (JsonNode)Copy(entry ?? throw Wrong(value), fields))])
        : throw Wrong(value);

    private static FormatException Wrong(JsonNode value) => new($"A look with a wrong value at {value.GetPath()}.");

    private static T Read<T>(JsonNode value) => value is JsonValue known && known.TryGetValue(out T? read) ? read : throw Wrong(value);

    private static JsonNode Flag(JsonNode value) => Read<bool>(value);

    private static JsonNode Id(JsonNode value) => Read<string>(value) is { Length: <= MaxIdLength } id
        && id.All(letter => char.IsAsciiLetterOrDigit(letter) || letter == '-') ? id : throw Wrong(value);

    /// <summary>A number from 0 to 1.</summary>
    private static JsonNode Share(JsonNode value) => Read<double>(value) is >= 0 and <= 1 and var share ? share : throw Wrong(value);

    private static JsonNode NumberText(JsonNode value) => ReadNumber(value) is >= -1000 and <= 1000 ? Read<string>(value) : throw Wrong(value);

    /// <summary>A number from 0 to 1, written as text.</summary>
    private static JsonNode ShareText(JsonNode value) => ReadNumber(value) is >= 0 and <= 1 ? Read<string>(value) : throw Wrong(value);

    private static double ReadNumber(JsonNode value) => Read<string>(value) is { Length: <= MaxIdLength } text
        && double.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out double number) ? number : throw Wrong(value);

    /// <summary>Hue, saturation and value as one text. The other three fields are always empty.</summary>
    private static JsonNode Color(JsonNode value)
    {
        string color = value is JsonObject stored && stored["_hsv"] is { } text ? Read<string>(text) : throw Wrong(value);
        string[] parts = color.Split(',');
        if (parts.Length != 3
            || !parts.All(part => int.TryParse(part, CultureInfo.InvariantCulture, out int number) && number is >= 0 and <= ColorPrecision))
            throw Wrong(value);
        return new JsonObject { ["_h"] = "", ["_s"] = "", ["_v"] = "", ["_hsv"] = color };
    }
}
