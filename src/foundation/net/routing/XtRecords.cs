namespace Server;

/// <summary>Writes and reads a record as one field of a command, in JSON.</summary>
[NotYetUsed("For commands with a whole record in one field. The messages so far write their fields one by one.")]
public static class XtRecords
{
    public static INetMessageWriter WriteJson(this INetMessageWriter writer, object record) =>
        writer.WriteString(XtText.JsonToField(FieldJson.Write(record)));

    public static T ReadJson<T>(this INetMessageReader reader) where T : new() => FieldJson.Read<T>(reader.ReadString());

    public static T ReadJsonCompressed<T>(this INetMessageReader reader) where T : new() =>
        FieldJson.Read<T>(XtText.Unpack(reader.ReadString()));
}
