/*
 * Treats a struct of floats as a span over its own memory, so that one generic class can store,
 * write and parse vectors, rotations and colours. Save and Load take the struct whole, while JSON
 * goes part by part through the kind for float. A JSON string takes the same path as attribute
 * text, TryParse, which the rotation and colour kinds override, so their spellings work in JSON
 * too. Parsing fills a local first, so text that is not valid leaves the field as it was.
 */
using System.Globalization;
using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text.Json;

namespace Tamsel.Engine;

/// <summary>Handles structs that consist of floats only: vectors, rotations and colours.</summary>
internal class FloatsKind<T>(params string[] names) : FieldKind<T> where T : unmanaged
{
    /// <summary>
    /// The order must be that of the floats in memory, because one index is used for both the name
    /// and the part.
    /// </summary>
    private readonly JsonEncodedText[] _names = [.. names.Select(name => JsonEncodedText.Encode(name))];

    internal override string Form => typeof(T).Name;
    internal override string Spelling => $"{names.Length} numbers, such as {string.Join(' ', Enumerable.Range(1, names.Length))}";
    internal override bool IsPlain => true;

    /// <summary>
    /// The span is a view of the value, not a copy, so writing to it changes the struct. A Vector3
    /// has 12 bytes, which gives 12 / 4 = 3 parts.
    /// </summary>
    private protected static Span<float> Parts(ref T value) =>
        MemoryMarshal.CreateSpan(ref Unsafe.As<T, float>(ref value), Unsafe.SizeOf<T>() / sizeof(float));

    internal override void Save(ref T value, RecordWriter writer) => writer.WriteRaw(value);
    internal override void Load(ref T value, RecordReader reader) => value = reader.ReadRaw<T>();

    internal override void WriteJson(ref T value, Utf8JsonWriter json)
    {
        var number = (NumberKind<float>)Of(typeof(float))!;
        var parts = Parts(ref value);
        json.WriteStartObject();
        for (int i = 0; i < parts.Length; i++)
        {
            json.WritePropertyName(_names[i]);
            number.WriteJson(ref parts[i], json);
        }
        json.WriteEndObject();
    }

    /// <summary>
    /// Parts that the object does not name keep their values. The result of TryParse is ignored,
    /// because it leaves the value alone when it fails.
    /// </summary>
    internal override void ReadJson(ref T value, ref Utf8JsonReader json)
    {
        if (json.TokenType == JsonTokenType.String)
        {
            TryParse(ref value, json.GetString()!);
            return;
        }
        if (json.TokenType != JsonTokenType.StartObject)
        {
            json.Skip();
            return;
        }
        var number = (NumberKind<float>)Of(typeof(float))!;
        var parts = Parts(ref value);
        while (json.Read() && json.TokenType == JsonTokenType.PropertyName)
        {
            // Ends at -1 for an unknown name, whose value is then passed over.
            int part = _names.Length - 1;
            while (part >= 0 && !json.ValueTextEquals(_names[part].EncodedUtf8Bytes))
                part--;
            json.Read();
            if (part >= 0)
                number.ReadJson(ref parts[part], ref json);
            // Moves to the end of a nested object or array, so that the loop goes on with the next
            // name. On a simple value it does nothing.
            json.Skip();
        }
    }

    /// <summary>A single number sets all parts.</summary>
    internal override bool TryParse(ref T value, string text)
    {
        var read = default(T);
        var parts = Parts(ref read);
        // For a Vector3, "2" gives 2 2 2, "1 2 3" gives the three parts, and "1 2" is refused.
        int count = ReadNumbers(text, parts);
        if (count == 1)
            parts.Fill(parts[0]);
        else if (count != parts.Length)
            return false;
        value = read;
        return true;
    }

    /// <returns>The number of values. -1 if one of them is not a number, or if there are too many.</returns>
    private protected static int ReadNumbers(string text, Span<float> into)
    {
        int count = 0;
        foreach (var part in text.AsSpan().SplitAny(' ', ',', '\t', '\n'))
        {
            // Neighbouring separators, as in "1, 2", have an empty piece between them.
            if (text.AsSpan(part).IsEmpty)
                continue;
            // The count is tested first, because the number is parsed straight into the span and a
            // surplus one would be out of range.
            if (count == into.Length || !float.TryParse(text.AsSpan(part), CultureInfo.InvariantCulture, out into[count++]))
                return -1;
        }
        return count;
    }
}

/// <summary>Handles rotations. Content writes them as three angles: "0 90 0".</summary>
internal sealed class RotationKind() : FloatsKind<Quaternion>("x", "y", "z", "w")
{
    internal override string Spelling => "three angles in degrees, such as 0 90 0";

    internal override bool TryParse(ref Quaternion value, string text)
    {
        // All three angles are needed. A single number does not stand for all of them, as it does
        // in the base class.
        Span<float> angles = stackalloc float[3];
        if (ReadNumbers(text, angles) != 3)
            return false;
        value = Rotations.FromAngles(angles[0], angles[1], angles[2]);
        return true;
    }
}

/// <summary>Handles colours. Content writes a name from the palette or #RRGGBB, with an optional alpha: "night 94%".</summary>
internal sealed class ColorKind() : FloatsKind<Color>("r", "g", "b", "a")
{
    internal override string Spelling => "a colour, such as coral, #FF7A59 or coral 50%";

    internal override bool TryParse(ref Color value, string text)
    {
        text = text.Trim();
        int space = text.IndexOf(' ');
        if (!Color.TryParse(space < 0 ? text : text.AsSpan(0, space), out var color))
            return false;
        if (space >= 0)
        {
            // In "coral 50%" the space is at 5 and the length is 9, so the 3 characters " 50" are
            // parsed. The parser accepts the leading space.
            if (text[^1] != '%' || !float.TryParse(text.AsSpan(space, text.Length - space - 1), CultureInfo.InvariantCulture, out float alpha))
                return false;
            // Scales the alpha that the colour already has: 0.8 with 50% becomes 0.4.
            color.A *= alpha / 100;
        }
        value = color;
        return true;
    }
}
