/*
 * Turns the component JSON of a def into objects and back. Reading goes forward once over UTF-8
 * bytes in a pooled buffer: the outer object is walked first, each array entry becomes one
 * component, and FieldJson fills it from its slice of the same bytes. These slices are valid only
 * until the buffer returns to the pool. Writing nests the same way and leaves the fields to
 * FieldJson.
 */
using System.Buffers;
using System.Text.Json;

/// <summary>
/// Reads and writes the components of a def as JSON:
/// <c>{"templateClass":"…","components":[{"componentClass":"…","componentJSON":{…}}]}</c>.
/// </summary>
public static class DefJson
{
    /// <summary>
    /// Refused names are kept too, as null, so the search in TypeOf is not repeated for them.
    /// </summary>
    private static readonly Dictionary<string, Type?> _componentTypes = [];

    /// <summary>Adds the components to a def. Stops with a logged error at the first unknown component.</summary>
    /// <exception cref="JsonException">The text is not valid JSON.</exception>
    public static void Read(string json, BaseDef into)
    {
        byte[] shared = ArrayPool<byte>.Shared.Rent(Encoding.UTF8.GetMaxByteCount(json.Length));
        try
        {
            // The rented array can be longer than asked for and hold old bytes, so only the part
            // just written is parsed.
            Read(shared.AsSpan(0, Encoding.UTF8.GetBytes(json, shared)), into);
        }
        finally
        {
            ArrayPool<byte>.Shared.Return(shared);
        }
    }

    private static void Read(ReadOnlySpan<byte> json, BaseDef into)
    {
        var reader = new Utf8JsonReader(json);
        if (!reader.Read() || reader.TokenType != JsonTokenType.StartObject)
            throw new JsonException($"The components of def {into.defID} are no JSON object.");
        // Each branch must leave the reader on the last token of its value, so that the next Read
        // gives a property name or the closing brace.
        while (reader.Read() && reader.TokenType == JsonTokenType.PropertyName)
        {
            if (reader.ValueTextEquals("templateClass"))
            {
                reader.Read();
                into.templateType = TypeRegistry.Find(reader.GetString() ?? "");
            }
            else if (reader.ValueTextEquals("components"))
            {
                reader.Read();
                while (reader.Read() && reader.TokenType == JsonTokenType.StartObject)
                {
                    // Components added before the unknown one stay in the def; everything after it
                    // is left unread.
                    if (ReadComponent(json, ref reader, into) is not { } component)
                        return;
                    into.AddComponentByTypeof(component);
                }
            }
            else
                reader.Skip();
        }
    }

    private static DefComponent? ReadComponent(ReadOnlySpan<byte> json, ref Utf8JsonReader reader, BaseDef owner)
    {
        string name = "";
        ReadOnlySpan<byte> fields = default;
        while (reader.Read() && reader.TokenType == JsonTokenType.PropertyName)
        {
            if (reader.ValueTextEquals("componentClass"))
            {
                reader.Read();
                name = reader.GetString() ?? "";
            }
            else if (reader.ValueTextEquals("componentJSON"))
            {
                reader.Read();
                // Cuts out the raw value by byte offsets. In
                // {"componentClass":"A","componentJSON":{"x":1}} the value starts at 38, Skip
                // moves to its closing brace, and 45 bytes are consumed: the slice is the 7 bytes
                // {"x":1}.
                int start = (int)reader.TokenStartIndex;
                reader.Skip();
                fields = json[start..(int)reader.BytesConsumed];
            }
            else
                reader.Skip();
        }
        // Checked after the whole entry is read, so the class name may also follow the fields.
        if (TypeOf(name) is not { } type)
        {
            // "Type" means that the name is not found at all, "Instance" that it is found but
            // TypeOf refuses it.
            Dbg.LogError($"#Def# Null {(TypeRegistry.Find(name) is null ? "Type" : "Instance")} {name} in {owner.defName} - {owner.defID}");
            return null;
        }
        var component = (DefComponent)Activator.CreateInstance(type, nonPublic: true)!;
        if (!fields.IsEmpty)
            FieldJson.ReadOver(component, fields);
        return component;
    }

    /// <summary>
    /// The class of a component. The name comes from downloaded data, so only subclasses of <see cref="DefComponent"/> are
    /// allowed.
    /// </summary>
    private static Type? TypeOf(string name)
    {
        if (!_componentTypes.TryGetValue(name, out var type))
            _componentTypes[name] = type = TypeRegistry.Find<DefComponent>(name) is { IsAbstract: false } found ? found : null;
        return type;
    }

    public static string Write(string templateClass, IEnumerable<DefComponent> components)
    {
        var buffer = new ArrayBufferWriter<byte>();
        var options = new JsonWriterOptions { Encoder = System.Text.Encodings.Web.JavaScriptEncoder.UnsafeRelaxedJsonEscaping };
        // Disposing the writer flushes it; the buffer must not be read before that.
        using (var json = new Utf8JsonWriter(buffer, options))
        {
            json.WriteStartObject();
            json.WriteString("templateClass", templateClass);
            json.WriteStartArray("components");
            foreach (var component in components)
            {
                json.WriteStartObject();
                json.WriteString("componentClass", component.GetType().FullName);
                // FieldJson must now write exactly one value, or the JSON is broken.
                json.WritePropertyName("componentJSON");
                FieldJson.Write(json, component);
                json.WriteEndObject();
            }
            json.WriteEndArray();
            json.WriteEndObject();
        }
        return Encoding.UTF8.GetString(buffer.WrittenSpan);
    }
}
