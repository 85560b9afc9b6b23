using System.Buffers;
using System.Runtime.CompilerServices;
using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;

namespace Tamsel.Engine;

/// <summary>
/// Writes and reads authored fields as JSON, with their exact names, in the order of declaration, those of the base class first.
/// Enumerations are numbers, vectors {x, y, z} and colours {r, g, b, a}. Null texts become "". References to engine objects are
/// left out.
/// </summary>
public static class FieldJson
{
    private const int MaxDepth = 64;

    // Don't escape characters that are only dangerous in web pages: this JSON goes into databases and messages, and stays readable.
    private static readonly JsonWriterOptions _compact = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping, SkipValidation = true };
    private static readonly JsonWriterOptions _pretty = _compact with { Indented = true };

    [ThreadStatic] private static ArrayBufferWriter<byte>? _buffer;

    public static string Write(object record, bool pretty = false)
    {
        var buffer = _buffer ?? new ArrayBufferWriter<byte>(1024);
        _buffer = null; // BeforeWrite of a record may write other JSON meanwhile.
        using (var json = new Utf8JsonWriter(buffer, pretty ? _pretty : _compact))
            Write(json, record);
        string text = Encoding.UTF8.GetString(buffer.WrittenSpan);
        buffer.ResetWrittenCount();
        _buffer = buffer;
        return text;
    }

    /// <summary>Writes a record as part of a larger document.</summary>
    public static void Write(Utf8JsonWriter json, object record)
    {
        var table = TableOf(record);
        table.BeforeWrite(record);
        WriteFields(json, table, ref RawData.Of(record));
    }

    internal static void WriteFields(Utf8JsonWriter json, FieldTable table, ref byte at)
    {
        if (json.CurrentDepth > MaxDepth)
            throw new InvalidOperationException(
                $"A {table.Type.Name} holds itself, directly or through other records. Mark the field that leads back with [Runtime].");
        json.WriteStartObject();
        foreach (var field in table.Fields)
        {
            if (!field.Kind.IsInJson)
                continue;
            json.WritePropertyName(field.JsonName);
            field.Kind.WriteJson(ref Unsafe.AddByteOffset(ref at, field.Offset), json);
        }
        json.WriteEndObject();
    }

    /// <summary>Creates a record. Fields that are not in the text keep the value from the constructor.</summary>
    /// <exception cref="JsonException">The text is not a JSON object.</exception>
    public static T Read<T>(string json) where T : new() => (T)Read(typeof(T), json);

    public static object Read(Type type, string json)
    {
        object record = FieldTable.Of(type).Create();
        ReadOver(record, json);
        return record;
    }

    /// <summary>Sets the fields that are in the text, and leaves all others as they are. Unknown names are ignored.</summary>
    /// <exception cref="JsonException">The text is not a JSON object. The record is unchanged.</exception>
    public static void ReadOver(object record, string json)
    {
        byte[] shared = ArrayPool<byte>.Shared.Rent(Encoding.UTF8.GetMaxByteCount(json.Length));
        try
        {
            ReadOver(record, shared.AsSpan(0, Encoding.UTF8.GetBytes(json, shared)));
        }
        finally
        {
            ArrayPool<byte>.Shared.Return(shared);
        }
    }

    public static void ReadOver(object record, ReadOnlySpan<byte> json)
    {
        var options = new JsonReaderOptions { AllowTrailingCommas = true, CommentHandling = JsonCommentHandling.Skip };
        // Check the whole text first. Otherwise an error in the middle would leave the record half changed.
        var check = new Utf8JsonReader(json, options);
        if (!check.Read() || check.TokenType != JsonTokenType.StartObject)
        {
            string start = Encoding.UTF8.GetString(json[..Math.Min(json.Length, 40)]);
            throw new JsonException($"No JSON object for a {record.GetType().Name}: it begins with \"{start}\".");
        }
        while (check.Read()) { }

        var reader = new Utf8JsonReader(json, options);
        reader.Read();
        ReadOver(record, ref reader);
    }

    private static FieldTable TableOf(object record) =>
        FieldKind.Of(record.GetType()) is null or IRecordKind or IReferenceKind
            ? FieldTable.Of(record.GetType())
            : throw new ArgumentException($"A {record.GetType().Name} is no record: put it into a field of one.");

    internal static void ReadOver(object record, ref Utf8JsonReader json)
    {
        var table = TableOf(record);
        ReadFields(table, ref RawData.Of(record), ref json);
        table.AfterRead(record);
    }

    internal static void ReadFields(FieldTable table, ref byte at, ref Utf8JsonReader json)
    {
        var fields = table.Fields;
        int next = 0;
        while (json.Read() && json.TokenType == JsonTokenType.PropertyName)
        {
            var field = FindField(fields, ref json, ref next);
            json.Read();
            if (field is not null && field.Kind.IsInJson)
                field.Kind.ReadJson(ref Unsafe.AddByteOffset(ref at, field.Offset), ref json);
            else
                json.Skip();
        }
    }

    /// <summary>Finds a field by name. The names usually have the order of the fields, so the search starts after the last one found.</summary>
    private static Field? FindField(IReadOnlyList<Field> fields, ref Utf8JsonReader json, ref int next)
    {
        for (int i = 0; i < fields.Count; i++)
        {
            int at = next + i < fields.Count ? next + i : next + i - fields.Count;
            if (!json.ValueTextEquals(fields[at].NameBytes))
                continue;
            next = at + 1;
            return fields[at];
        }
        foreach (var field in fields)
        {
            foreach (string former in field.FormerNames)
            {
                if (json.ValueTextEquals(former))
                    return field;
            }
        }
        return null;
    }
}
