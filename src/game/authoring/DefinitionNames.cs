using System.Text.Json;
using System.Text.Json.Nodes;

/// <summary>Lets developers read and write the names of definitions where fields hold ids, also inside lists and records.</summary>
internal static class DefinitionNames
{
    private static readonly JsonSerializerOptions _readable = new()
    {
        Encoder = System.Text.Encodings.Web.JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
    };

    /// <summary>The chart of the definitions that a field can hold, or the one with all definitions. Null if it holds something else.</summary>
    private static PropertyEditor.Chart? TargetOf(Field field)
    {
        var project = PropertyEditor.CurrentProject;
        if (PropertyEditor.FastCustomAttributes(field.Info.DeclaringType!, field.Name).OfType<ChartDefAttribute>().FirstOrDefault() is { } target)
            return project?.GetChart(target.TargetChartName);
        return field.Type == typeof(ChartDef) || field.Type == typeof(ChartDefList) ? project?.Charts[0] : null;
    }

    private static PropertyEditor.DefEntry? Find(string id, PropertyEditor.Chart chart) =>
        chart.commitable ? chart.GetDefEntry(id) : chart.parentProject.GetDefEntry(id);

    /// <summary>Replaces the ids in the text of a field. Definitions that share their name with another one keep the id.</summary>
    public static string Show(string text, Field field) => Replace(text, field, static (id, chart) =>
        Find(id, chart) is { } entry && chart.GetDefEntryWithDefName(entry.DefName) == entry ? entry.DefName : id);

    /// <summary>Replaces the names in a text that was typed.</summary>
    /// <param name="before">The field's text with ids. What stands there may stay, even if its definition is gone.</param>
    /// <param name="unknown">Gets what is no definition.</param>
    /// <returns>Null if there is no such definition.</returns>
    public static string? Read(string text, string before, Field field, out string unknown)
    {
        string missing = "";
        string ids = Replace(text, field, (name, chart) =>
        {
            if ((chart.GetDefEntryWithDefName(name) ?? Find(name, chart)) is { } entry)
                return entry.defID;
            if (name is not ("" or "-1") && before != name && !before.Contains($"\"{name}\""))
                missing = name;
            return name;
        });
        unknown = missing;
        return missing.Length > 0 ? null : ids;
    }

    private static string Replace(string text, Field field, Func<string, PropertyEditor.Chart, string> replace)
    {
        var target = TargetOf(field);
        if (field.Type == typeof(string))
            return target is null ? text : replace(text, target);
        if (field.Type.IsPrimitive || field.Type.IsEnum)
            return text;
        try
        {
            return Replace(JsonNode.Parse(text), field.Type, target, replace)?.ToJsonString(_readable) ?? text;
        }
        catch (JsonException)
        {
            // Whoever writes the text into the field says so.
            return text;
        }
    }

    private static JsonNode? Replace(JsonNode? value, Type type, PropertyEditor.Chart? target, Func<string, PropertyEditor.Chart, string> replace)
    {
        switch (value)
        {
            case JsonArray list:
                var part = type.IsGenericType ? type.GetGenericArguments()[0] : type;
                return new JsonArray([.. list.Select(entry => Replace(entry, part, target, replace))]);
            case JsonObject members:
                var fields = FieldTable.Of(type).Fields.ToDictionary(static field => field.Name);
                return new JsonObject(members.Select(member => KeyValuePair.Create(member.Key, fields.TryGetValue(member.Key, out var field)
                    ? Replace(member.Value, field.Type, TargetOf(field) ?? target, replace) : member.Value?.DeepClone())));
            case JsonValue text when target is not null && type == typeof(string) && text.TryGetValue(out string? id):
                return replace(id, target);
            default:
                return value?.DeepClone();
        }
    }
}
