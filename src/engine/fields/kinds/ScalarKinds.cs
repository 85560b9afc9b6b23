/*
 * Converts numbers, booleans, texts and enums between a field and three forms: raw bytes in a
 * record, JSON, and text typed by a person. ReadJson picks a path by token type and, except for
 * texts, hands string tokens to TryParse. Input that cannot be read leaves the field's old value
 * in place, so callers can load over defaults.
 */
using System.Globalization;
using System.Numerics;
using System.Text.Json;

namespace Tamsel.Engine;

internal sealed class NumberKind<T> : FieldKind<T> where T : unmanaged, INumber<T>, IMinMaxValue<T>
{
    internal override string Form => typeof(T).Name;
    /// <summary>
    /// Dividing 1 by 2 tells the types apart: an integer type gives 0, which is whole, while a
    /// float gives 0.5, which is not.
    /// </summary>
    internal override string Spelling => T.IsInteger(T.One / (T.One + T.One)) ? "a whole number" : "a number, such as 1.5";
    internal override bool IsPlain => true;

    internal override void Save(ref T value, RecordWriter writer) => writer.WriteRaw(value);
    internal override void Load(ref T value, RecordReader reader) => value = reader.ReadRaw<T>();

    internal override void WriteJson(ref T value, Utf8JsonWriter json)
    {
        // JSON has no infinity. But readers turn a number that is too large into infinity.
        if (T.IsNaN(value))
            json.WriteNumberValue(0);
        else if (!T.IsFinite(value))
            json.WriteRawValue(value > T.Zero ? "1e999" : "-1e999", skipInputValidation: true);
        else if (json.Options.Indented)
            WriteIndented(value, json);
        else
        {
            // A double needs at most 24 bytes in this format, for example
            // -1.7976931348623157E+308, so 64 leaves room.
            Span<byte> text = stackalloc byte[64];
            value.TryFormat(text, out int length, default, CultureInfo.InvariantCulture);
            json.WriteRawValue(text[..length], skipInputValidation: true);
        }
    }

    /// <summary>The writer only puts numbers of a list on lines of their own if it knows that they are numbers.</summary>
    private static void WriteIndented(object value, Utf8JsonWriter json)
    {
        // Float and double keep their own overloads. A float of 0.1 widened to double would print
        // as 0.10000000149011612, and decimal holds neither the range nor all digits of a double.
        switch (value)
        {
            case float number:
                json.WriteNumberValue(number);
                break;
            case double number:
                json.WriteNumberValue(number);
                break;
            default:
                // Decimal holds every built-in integer up to the largest ulong exactly, so one
                // call covers those types.
                json.WriteNumberValue(Convert.ToDecimal(value, CultureInfo.InvariantCulture));
                break;
        }
    }

    internal override void ReadJson(ref T value, ref Utf8JsonReader json)
    {
        if (json.TokenType is JsonTokenType.True or JsonTokenType.False)
            value = json.GetBoolean() ? T.One : T.Zero;
        else if (json.TokenType == JsonTokenType.Number)
            TryParse(json.ValueSpan, ref value);
        else if (json.TokenType == JsonTokenType.String)
            TryParse(ref value, json.GetString()!);
    }

    private static void TryParse(ReadOnlySpan<byte> text, ref T value)
    {
        // The exact parse comes first because a detour through double would round integers above
        // 2^53. The fallback serves integer types: 1.5 becomes 1, and 300 in a byte field is
        // clamped to 255.
        if (T.TryParse(text, CultureInfo.InvariantCulture, out var exact))
            value = exact;
        else if (double.TryParse(text, CultureInfo.InvariantCulture, out double number))
            value = T.CreateSaturating(number);
    }

    internal override bool TryParse(ref T value, string text)
    {
        // Typed text is stricter than a JSON number: 1.5 for an integer or 300 for a byte is
        // refused, not adjusted. The Float style also forbids thousands separators, so "1,5" fails
        // instead of being read as 15.
        if (!T.TryParse(text.AsSpan().Trim(), NumberStyles.Float, CultureInfo.InvariantCulture, out var number))
            return false;
        value = number;
        return true;
    }
}

internal sealed class BoolKind : FieldKind<bool>
{
    internal override string Form => "Boolean";
    internal override string Spelling => "true or false";
    internal override bool IsPlain => true;

    internal override void Save(ref bool value, RecordWriter writer) => writer.WriteRaw(value);
    /// <summary>
    /// Reading a byte and comparing it turns any nonzero byte into a proper true.
    /// </summary>
    internal override void Load(ref bool value, RecordReader reader) => value = reader.ReadRaw<byte>() != 0;
    internal override void WriteJson(ref bool value, Utf8JsonWriter json) => json.WriteBooleanValue(value);

    internal override void ReadJson(ref bool value, ref Utf8JsonReader json)
    {
        if (json.TokenType is JsonTokenType.True or JsonTokenType.False)
            value = json.GetBoolean();
        else if (json.TokenType == JsonTokenType.Number)
            value = json.GetDouble() != 0;
        else if (json.TokenType == JsonTokenType.String)
            TryParse(ref value, json.GetString()!);
    }

    /// <summary>
    /// Ignores case and surrounding spaces but accepts only the two words. A JSON number 1
    /// therefore reads as true, while the JSON string "1" changes nothing.
    /// </summary>
    internal override bool TryParse(ref bool value, string text)
    {
        if (!bool.TryParse(text, out bool read))
            return false;
        value = read;
        return true;
    }
}

internal sealed class TextKind : FieldKind<string?>
{
    internal override string Form => "String";
    internal override string Spelling => "a text";
    internal override bool IsPlain => true;

    internal override void Save(ref string? value, RecordWriter writer) => writer.WriteText(value);
    internal override void Load(ref string? value, RecordReader reader) => value = reader.ReadText();
    /// <summary>
    /// Null becomes an empty string here and a JSON null is read back as one, so the difference
    /// between them does not survive JSON.
    /// </summary>
    internal override void WriteJson(ref string? value, Utf8JsonWriter json) => json.WriteStringValue(value ?? "");

    /// <summary>
    /// A number keeps the spelling it has in the JSON, so 1.50 becomes the text "1.50". Arrays and
    /// objects leave the value alone.
    /// </summary>
    internal override void ReadJson(ref string? value, ref Utf8JsonReader json) => value = json.TokenType switch
    {
        JsonTokenType.String => json.GetString(),
        JsonTokenType.Null => "",
        JsonTokenType.True => "true",
        JsonTokenType.False => "false",
        JsonTokenType.Number => System.Text.Encoding.UTF8.GetString(json.ValueSpan),
        _ => value,
    };

    internal override bool TryParse(ref string? value, string text)
    {
        value = text;
        return true;
    }
}

internal sealed class EnumKind<T> : FieldKind<T> where T : unmanaged, Enum
{
    /// <summary>
    /// Each enum type has its own copy of this field, so the attribute is looked up once per type.
    /// </summary>
    private static readonly bool _isFlags = typeof(T).IsDefined(typeof(FlagsAttribute), false);

    /// <summary>
    /// Includes the size because Save writes the raw bytes: an enum based on byte gives "Enum1",
    /// one based on int "Enum4".
    /// </summary>
    internal override string Form => "Enum" + System.Runtime.CompilerServices.Unsafe.SizeOf<T>();
    internal override string Spelling => (_isFlags ? "any of " : "one of ") + string.Join(", ", Enum.GetNames<T>());
    internal override bool IsPlain => true;

    internal override void Save(ref T value, RecordWriter writer) => writer.WriteRaw(value);
    internal override void Load(ref T value, RecordReader reader) => value = reader.ReadRaw<T>();

    internal override void WriteJson(ref T value, Utf8JsonWriter json)
    {
        // Both branches write the number, not the name, so renaming a member keeps existing JSON
        // valid but renumbering does not.
        if (json.Options.Indented)
            json.WriteNumberValue(Convert.ToDecimal(value, CultureInfo.InvariantCulture));
        else
            json.WriteRawValue(value.ToString("D"), skipInputValidation: true);
    }

    internal override void ReadJson(ref T value, ref Utf8JsonReader json)
    {
        // A number is taken without checking that the enum defines it, unlike text. A fraction or
        // a number beyond the range of long is ignored.
        if (json.TokenType == JsonTokenType.Number && json.TryGetInt64(out long number))
            value = (T)Enum.ToObject(typeof(T), number);
        else if (json.TokenType == JsonTokenType.String)
            TryParse(ref value, json.GetString()!);
    }

    internal override bool TryParse(ref T value, string text)
    {
        // Flags may be separated by spaces, commas or both: "Red, Blue" becomes "Red,Blue". Other
        // enums must refuse commas, because Enum.TryParse would combine the names even without the
        // attribute.
        if (_isFlags)
            text = string.Join(',', text.Split([' ', ','], StringSplitOptions.RemoveEmptyEntries));
        else if (text.Contains(','))
            return false;
        // A combination such as 1 | 2 = 3 often has no name of its own, so only enums without
        // flags must pass IsDefined. That check also stops numeric text such as "99" if no member
        // has that value.
        if (!Enum.TryParse<T>(text, ignoreCase: true, out var read) || !_isFlags && !Enum.IsDefined(read))
            return false;
        value = read;
        return true;
    }
}
