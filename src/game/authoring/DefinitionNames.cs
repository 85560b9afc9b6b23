using System.Text.Json;
using System.Text.Json.Nodes;

/// <summary>Lets developers read and write the names of definitions where fields hold ids, also inside lists and records.</summary>
internal static class DefinitionNames
{
    private static readonly JsonSerializerOptions _readable = new()
    {
        Encoder = System.Text.Encodings.Web.JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
    };

    /// <summary>The definitions that a field can hold.</summary>
    /// <param name="Chart">Their chart, or the one with all definitions.</param>
    /// <param name="Templates">They are made from one of these templates. Empty for any.</param>
    private sealed record Target(PropertyEditor.Chart Chart, string[] Templates)
    {
        internal PropertyEditor.DefEntry? Find(string id) => Chart.commitable ? Chart.GetDefEntry(id) : Chart.parentProject.GetDefEntry(id);

        internal bool Takes(PropertyEditor.DefEntry entry) => Templates.Length == 0 || Templates.Contains(entry.TemplateClass);
    }

    /// <summary>Null if the field doesn't hold definitions.</summary>
    private static Target? TargetOf(Field field)
    {
        if (PropertyEditor.CurrentProject is not { } project)
            return null;
        if (PropertyEditor.FastCustomAttributes(field.Info.DeclaringType!, field.Name).OfType<ChartDefAttribute>().FirstOrDefault() is { } target)
            return project.GetChart(target.TargetChartName) is { } chart ? new Target(chart, target.TargetChartTemplates) : null;
        return field.Type == typeof(ChartDef) || field.Type == typeof(ChartDefList) ? new Target(project.Charts[0], []) : null;
    }

    /// <summary>Replaces the ids in the text of a field. Definitions that share their name with another one keep the id.</summary>
    public static string Show(string text, Field field) => Replace(text, field, static (id, target) =>
        target.Find(id) is { } entry && target.Chart.GetDefEntryWithDefName(entry.DefName) == entry ? entry.DefName : id);

    /// <summary>Replaces the names in a text that was typed.</summary>
    /// <param name="before">The field's text with ids. What stands there may stay, even if its definition is gone.</param>
    /// <param name="mistake">Says which name can't stand there.</param>
    /// <returns>Null after a mistake.</returns>
    public static string? Read(string text, string before, Field field, out string mistake)
    {
        string wrong = "";
        string ids = Replace(text, field, (name, target) =>
        {
            var entry = target.Chart.GetDefEntryWithDefName(name) ?? target.Find(name);
            string id = entry?.defID ?? name;
            if (id is "" or "-1" || before == id || before.Contains($"\"{id}\""))
                return id;
            if (entry is null)
                wrong = $"there is no definition \"{name}\"";
            else if (!target.Takes(entry))
                wrong = $"\"{name}\" is made from {entry.TemplateClass}, not from {string.Join(" or ", target.Templates)}";
            return id;
        });
        mistake = wrong;
        return wrong.Length > 0 ? null : ids;
    }

    private static string Replace(string text, Field field, Func<string, Target, string> replace)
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

    private static JsonNode? Replace(JsonNode? value, Type type, Target? target, Func<string, Target, string> replace)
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
