namespace Server;

/// <summary>Records as fields of a command: their authored fields as JSON.</summary>
public static class XtRecords
{
    public static INetMessageWriter WriteJson(this INetMessageWriter writer, object record) => writer.WriteString(XtText.JsonToField(FieldJson.Write(record)));

    public static T ReadJson<T>(this INetMessageReader reader) where T : new() => FieldJson.Read<T>(reader.ReadString());

    public static T ReadJsonCompressed<T>(this INetMessageReader reader) where T : new() => FieldJson.Read<T>(XtText.Unpack(reader.ReadString()));
}
