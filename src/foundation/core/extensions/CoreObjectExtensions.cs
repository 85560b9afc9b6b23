/// <summary>Copies records by writing and reading them as JSON. Only authored fields are copied.</summary>
[NotYetUsed("For tools that copy records. The game's own records have methods for that.")]
public static class CoreObjectExtensions
{
    public static T? CloneWithJson<T>(this T? source) where T : class, new() =>
        source is null ? null : FieldJson.Read<T>(FieldJson.Write(source));

    public static void CloneWithJsonOverwrite<T>(this T? source, T? copy) where T : class
    {
        if (source is not null && copy is not null)
            FieldJson.ReadOver(copy, FieldJson.Write(source));
    }
}
